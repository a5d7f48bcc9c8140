#pragma once

// What the editor offers to other programs; docs/AUTOMATION.md is the guide. Indexes count from 0. A member that has
// no object to answer gives null, and one whose object has left the editor fails with RPC_E_DISCONNECTED.

#include "automation/Values.h"
#include "platform/com/Activation.h"
#include "platform/com/Interface.h"

namespace qor::automation {

using com::IUnknown;
using com::TBytes;
using com::TNativeText;
using com::TRef;
using com::TVariant;

inline constexpr com::TClassInfo QorVardex{"Vardex", "{3594ACDA-68DE-40E9-A569-7DE624C07B47}", "vardex"};

// clang-format off
QOR_INTERFACE(IQorObjectIdentity, IUnknown, "{52742AA8-D131-467E-9189-7FA6A04D2521}",
    (QorObjectIdentity, GetIdentity));

QOR_INTERFACE(IQorVardexAtom, IUnknown, "{BB3DC2D1-B8E1-4938-B231-8A14FBF969D0}",
    (TRef<IUnknown>, get_Molecule),
    (std::string, get_Name), (void, put_Name, (const std::string&, name)),
    (QorPoint3D, get_Coords), (void, put_Coords, (const QorPoint3D&, coords)),
    (int, get_Valence), (void, put_Valence, (int, valence)),
    (int, get_Charge), (void, put_Charge, (int, charge)),
    (int, get_Isotope), (void, put_Isotope, (int, massNumber)),
    (std::string, get_Numbering), (void, put_Numbering, (const std::string&, text)),
    (int, get_ImplicitHydrogens));

QOR_INTERFACE(IQorVardexBond, IUnknown, "{2D0D159A-3B53-4A6A-B1D3-85B5E17FA2E4}",
    (TRef<IUnknown>, get_Molecule),
    (QorVardexBondType, get_BondType), (void, put_BondType, (QorVardexBondType, type)));

QOR_INTERFACE(IQorGraphObject, IUnknown, "{0DB1B57C-71F0-4C29-8876-B8F1F946F5E9}",
    (TRef<IUnknown>, get_Picture),
    (QorGraphObjectType, get_ObjType),
    (QorRect, get_Bounds), (void, put_Bounds, (const QorRect&, bounds)),
    (QorRect, get_TrueRect), (void, put_TrueRect, (const QorRect&, frame)),
    (void, OffsetPos, (double, dx), (double, dy)),
    (void, Rotate, (double, centreX), (double, centreY), (double, radians)),
    (void, Delete),
    (QorPen, get_Pen), (void, put_Pen, (const QorPen&, pen)),
    (QorBrush, get_Brush), (void, put_Brush, (const QorBrush&, brush)),
    (QorFont, get_Font), (void, put_Font, (const QorFont&, font)),
    (QorAutoResult, FileExport, (const TNativeText&, fileName), (QorVardexFileType, type), (bool, usePageColor)),
    (bool, get_ScaleStyles), (void, put_ScaleStyles, (bool, scale)));

QOR_INTERFACE(IQorVardexMolecule, IQorGraphObject, "{3E666262-660B-4EFE-8C42-0EFE82975925}",
    (int, get_AtomsCount),
    (TRef<IQorVardexAtom>, Atoms, (int, index)),
    (int, get_BondsCount),
    (TRef<IQorVardexBond>, Bonds, (int, index)),
    (TRef<IQorVardexAtom>, AddAtom, (const std::string&, name), (double, x), (double, y), (double, z)),
    (TRef<IQorVardexBond>, SetBond, (int, atom1), (int, atom2), (QorVardexBondType, type)),
    (double, get_MolWeight),
    (std::string, get_BruttoFormula));

// Line 0 is the header. A block is the record (first line, first column, array of lines); `SetBlock` also takes a
// bare array of lines, which starts at the top left.
QOR_INTERFACE(IQorVardexTable, IQorGraphObject, "{0F26F97C-5AB6-42A3-90F5-8C3A1077A249}",
    (QorSize, get_Dimensions), (void, put_Dimensions, (const QorSize&, size)),
    (std::string, get_Cells, (int, x), (int, y)), (void, put_Cells, (int, x), (int, y), (const std::string&, text)),
    (com::TVariant, GetBlock, (int, row), (int, column), (int, rowsCount), (int, columnsCount)),
    (bool, SetBlock, (const com::TVariant&, data)),
    (bool, AddColumn), (bool, InsertColumn, (int, position)), (bool, DeleteColumn, (int, position)),
    (bool, AddLine), (bool, InsertLine, (int, position)), (bool, DeleteLine, (int, position)),
    (int, get_ColumnWidth, (int, index)), (void, put_ColumnWidth, (int, index), (int, width)),
    (void, AdjustColumns, (int, firstColumn), (int, lastColumn)),
    (int, get_Parts), (void, put_Parts, (int, parts)));

QOR_INTERFACE(IQorVardexText, IQorGraphObject, "{CAFE9029-B104-4112-B4B4-5DED16BCE62E}",
    (bool, InsertPlain, (const std::string&, text), (int, width)),
    (bool, InsertRTF, (const std::string&, rtf), (int, width)),
    (std::string, GetPlain),
    (std::string, GetRTF),
    (void, Clear));

QOR_INTERFACE(IQorPicture, IUnknown, "{6D7A5461-00D8-4514-8382-BE71FEF9C7A4}",
    (TRef<IUnknown>, get_Page),
    (int, get_ObjectsCount),
    (TRef<IQorGraphObject>, Objects, (int, index)),
    (QorAutoResult, Load, (const TBytes&, stream)),
    (QorAutoResult, LoadInRect, (const TBytes&, stream), (const QorRect&, rect), (bool, isotropicScale),
                                (bool, allowEnlarge), (QorRect&, covered)),
    (TBytes, Store),
    (void, UpdateChanges),
    (TRef<IQorVardexMolecule>, CreateMolecule),
    (void, DeleteAll),
    (TRef<IQorVardexTable>, CreateTable),
    (TRef<IQorVardexText>, CreateText),
    (QorAutoResult, FileImport, (const TNativeText&, fileName), (QorVardexFileType, type)),
    (QorAutoResult, FileExport, (const TNativeText&, fileName), (QorVardexFileType, type), (bool, usePageColor)),
    (TRef<IQorGraphObject>, CreateGraphObject, (QorGraphObjectType, type)),
    (TRef<IQorGraphObject>, CreateGraphObjectCopy, (const TRef<IQorGraphObject>&, source)));

QOR_INTERFACE(IQorVardexPage, IUnknown, "{FBCD94FA-E2FB-4C45-AAEC-D1C17CD518EC}",
    (TRef<IUnknown>, get_Document),
    (std::string, get_Name), (void, put_Name, (const std::string&, name)),
    (TRef<IQorPicture>, get_Picture),
    (QorSize, get_Size), (void, put_Size, (const QorSize&, sheet)),
    (QorSize, get_PosterSize),
    (QorRect, get_Margins), (void, put_Margins, (const QorRect&, margins)),
    (QorRect, get_Workspace),
    (QorPageOrientation, get_Orientation), (void, put_Orientation, (QorPageOrientation, orientation)),
    (QorSize, get_PosterFactor), (void, put_PosterFactor, (const QorSize&, sheets)),
    (int, get_DPI),
    (void, Delete),
    (QorAutoResult, PrintPage, (bool, execDlg)),
    (bool, ExecPageSetup),
    (bool, LoadPageSetup, (const std::string&, key)),
    (bool, StorePageSetup, (const std::string&, key)));

QOR_INTERFACE(IQorDocument, IQorObjectIdentity, "{05B2E0B5-C98E-4AA0-9C42-7EA761135872}",
    (TRef<IUnknown>, get_Window),
    (TNativeText, get_Name),
    (TNativeText, get_FullName),
    (std::string, get_DocumentType),
    (QorAutoResult, Save, (const TNativeText&, fileName), (const TVariant&, reserved)),
    (QorAutoResult, ReservedC, (const TVariant&, first), (const TVariant&, second)),
    (QorAutoResult, Print, (bool, execDlg)),
    (QorAutoResult, ReservedD));

QOR_INTERFACE(IQorVardexDocument, IQorDocument, "{120EFE1C-FCC1-40F5-835C-3F7951518C0D}",
    (TRef<IQorVardexPage>, get_ActivePage), (void, put_ActivePage, (const TRef<IQorVardexPage>&, page)),
    (int, get_PagesCount),
    (TRef<IQorVardexPage>, Pages, (int, index)),
    (TRef<IQorVardexPage>, NewPage),
    (void, DeletePage, (const TRef<IQorVardexPage>&, page)),
    (TRef<IQorVardexPage>, AddPageCopy, (const TRef<IQorVardexPage>&, page), (bool, replaceLastEmptyPage)));

QOR_INTERFACE(IQorDocumentFactory, IUnknown, "{C3159E23-4382-4AE1-A36D-D6AC242BEB99}",
    (TRef<IQorDocument>, NewDocument, (const std::string&, docType)),
    (TRef<IQorDocument>, OpenDocument, (const std::string&, docType), (const TNativeText&, fileName),
                                       (const TVariant&, reserved)),
    (TRef<IQorDocument>, ReservedA, (const TVariant&, first), (const TVariant&, second), (const TVariant&, third)),
    (QorAutoResult, get_LastResult));

QOR_INTERFACE(IQorProgWindow, IQorDocumentFactory, "{F1D947C2-0BC2-4D62-A4F7-E9A9B6F70E00}",
    (TRef<IUnknown>, get_Application),
    (std::string, get_Caption),
    (TRef<IQorDocument>, get_ActiveDocument),
    (void, ActivateDocument, (const TRef<IQorDocument>&, document)),
    (int, get_DocumentsCount),
    (TRef<IQorDocument>, Documents, (int, index)),
    (bool, get_ReservedB),
    (bool, CloseDocument, (const TRef<IQorDocument>&, document)));

QOR_INTERFACE(IQorVardexWindow, IQorProgWindow, "{04D2B4AF-97A6-40A9-9B74-F48FC277F03F}",
    (QorVardexMode, get_ActiveMode), (void, put_ActiveMode, (QorVardexMode, mode)),
    (TRef<IQorVardexPage>, CreateVirtualPage),
    (TRef<IQorVardexDocument>, CreateVirtualDocument),
    (bool, AddDocument, (const TRef<IQorVardexDocument>&, document)),
    (bool, IsSelectionEmpty),
    (TBytes, StoreSelectionAsPicture),
    (void, SelectAll),
    (void, UnselectAll),
    (void, DeleteSelection),
    (bool, StickPictureOnCursor, (const TBytes&, stream)),
    (void, Snapshot),
    (double, get_AngstroemsPerPixel),
    (TRef<IQorVardexDocument>, AddDocumentCopy, (const TRef<IQorVardexDocument>&, document)));

QOR_INTERFACE(IQorApplicationBar, IUnknown, "{F5325DE4-5B2E-4A13-ABC7-A2B5AE8061F5}",
    (int, get_ButtonsCount),
    (std::string, ButtonCaption, (int, index)),
    (void, ClickButton, (int, index)));

QOR_INTERFACE(IQorApplication, IUnknown, "{293D8366-8EBA-4B23-94C3-661460F6806D}",
    (std::string, get_Name),
    (TNativeText, get_FullName),
    (int, get_Version),
    (TRef<IQorProgWindow>, get_ActiveWindow),
    (TRef<IQorProgWindow>, GetWindow, (const std::string&, windowIID)),
    (TRef<IQorApplicationBar>, get_ApplicationBar),
    (TRef<IUnknown>, GetObject, (const std::string&, iid)),
    (std::uint32_t, get_MainWindowHandle),
    (void, ProcessCommandLine, (const TNativeText&, commandLine)),
    (int, get_KindCode),
    (void, Quit),
    (bool, IsSameObject, (const QorObjectIdentity&, first), (const QorObjectIdentity&, second)));

QOR_INTERFACE(IQorVardex, IQorApplication, "{38F21E5E-F13B-479C-B21E-4D758501CD1C}");

QOR_INTERFACE(IQorVardexEvents, IUnknown, "{DB83F56E-A6EA-4C14-8575-99B16FD80A44}",
    (void, FileEditingFinished, (bool, dataChanged), (int, pageNo), (int, seId)));

QOR_INTERFACE(IQorVardexSE, IUnknown, "{2DFE3E16-E2FE-49CF-ACDD-6FC13C8F4D95}",
    (bool, EditFile, (const TNativeText&, fileName), (QorVardexFileType, type), (int, pageNo), (bool, readOnly),
                     (std::uint32_t, wndToHide)));

QOR_INTERFACE(IQorVardexQuillet, IUnknown, "{29370CB1-ACA1-430D-BB61-E947E57B68BF}",
    (void, ProgramFinished),
    (int, GetMolecule, (const TRef<IQorVardexMolecule>&, molecule), (TBytes&, stream)),
    (bool, DepictMolecule, (const TBytes&, stream), (const TRef<IQorVardexMolecule>&, molecule)),
    (bool, CloseDocUnsaved, (const TRef<IQorVardexDocument>&, document)),
    (bool, ProgramStarted));
// clang-format on

} // namespace qor::automation
