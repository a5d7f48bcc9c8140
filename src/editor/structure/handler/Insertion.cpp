// How a `TMolLocalHandler` puts structures and results on the page.

#include "chemobjects/chemistry/ExternEdMol.h"
#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/model/Monomer.h"
#include "chemobjects/styles/Preferences.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "graphics/text/TextBuilders.h"
#include "lib/core/Exceptions.h"
#include "lib/core/Paths.h"
#include "lib/window/messages/MessageBoxes.h"
#include "molecule/EdMolecule.h"
#include "platform/gui/Messages.h"
#include "platform/system/CodePages.h"

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

constexpr int ClearContentsCaption = 8026;
constexpr int ClearContentsQuestion = 8135;
constexpr int CannotCreatePage = 8043;
constexpr int DocumentIsFull = 8180;
constexpr int LongestResultName = 8320;

TAtomStyle InsertedAtomStyle()
{
    TAtomStyle style = CurrentAtomStyle;
    style.Font(TLabelPart::Numbering).Color = MolPref.NumberingColor;
    return style;
}

/// Null when the molecule cannot be drawn.
std::unique_ptr<TEdMol> BuildStructure(const molecule::TMolecule& source, const TBondStyle& bondStyle,
                                       const TAtomStyle& atomStyle, TPicture& picture)
{
    try {
        const auto* labelled = dynamic_cast<const molecule::TEdMolecule*>(&source);
        const auto built = labelled ? TExternEdMol::CreateFromEdMolecule(*labelled, bondStyle, atomStyle, &picture)
                                    : TExternEdMol::CreateFromMolecule(source, bondStyle, atomStyle, &picture);
        return built ? TEdMol::CreateCopy(*built, &picture) : nullptr;
    } catch (const core::EFail&) {
        return nullptr;
    }
}

/// The factor that gives the structure's typical bond the length.
float ScaleToLength(const TEdMol& structure, float length)
{
    constexpr float Shortest = 1e-5F;
    const TEdBond* typical = structure.TypicalBond();
    return typical && typical->Length3D() >= Shortest ? length / typical->Length3D() : 1;
}

void MoveBy(TEdMol& structure, TPoint offset)
{
    structure.MoveBy(static_cast<float>(offset.X), static_cast<float>(offset.Y));
}

std::unique_ptr<TDrawText> CreateResultText(std::span<const std::string> lines, TPicture& picture, const TRect& frame)
{
    constexpr int ColumnGap = 40;
    constexpr int MaxTextWidth = 32767;
    const TFontStyle font(DefaultFontInfo, LogicalResolution);
    const TParStyle paragraph({.TabStep = font.TextWidth(core::LoadStringRes(LongestResultName)) + ColumnGap});
    TMarkupFonts fonts;
    TFormatText text(paragraph, font, MaxTextWidth);
    TMacroEditor editor(text);
    for (const std::string& line : lines)
        InsertMarkup(editor, line, &line != lines.data(), font, fonts);
    return std::make_unique<TDrawText>(&picture, RectToRealRect(frame), text, true);
}

} // namespace

bool TMolLocalHandler::InsertMolecule(const molecule::TMolecule& source, bool ask)
{
    return InsertStructureAs(BuildStructure(source, CurrentBondStyle, InsertedAtomStyle(), Picture()), ask);
}

bool TMolLocalHandler::InsertEdMolecule(const molecule::TEdMolecule& source, bool ask)
{
    return InsertMolecule(source, ask);
}

bool TMolLocalHandler::InsertStructureObject(const TEdMol& source, bool ask, TInsertStyles styles)
{
    auto copy = TEdMol::CreateCopy(source, &Picture());
    const TAtomStyle atomStyle = InsertedAtomStyle();
    if (styles == TInsertStyles::Current)
        copy->ApplyStyles(atomStyle, CurrentBondStyle, 1);
    else if (styles == TInsertStyles::CurrentAtomStyle)
        ForEachAtom({copy.get()}, [&](TEdAtom& atom) { atom.SetStyle(atomStyle); });
    return InsertStructureAs(std::move(copy), ask);
}

/// The structure is whole before the page is touched, so a conversion that fails loses nothing.
bool TMolLocalHandler::InsertStructureAs(std::unique_ptr<TEdMol> structure, bool ask)
{
    if (!structure || structure->IsEmpty())
        return false;
    EditHandler().SetActiveHandler(this);

    int answer = gui::IDYES;
    if (ask && !Picture().IsEmpty())
        answer = window::ShowMessageBox({}, ClearContentsCaption, ClearContentsQuestion,
                                        gui::MB_YESNOCANCEL | gui::MB_ICONQUESTION);
    if (answer != gui::IDYES && answer != gui::IDNO)
        return false;

    structure->ClearStateBits(StateBit::All);
    ForEachAtom({structure.get()}, [](TEdAtom& atom) { atom.SetNumberText(std::string(atom.NumberText)); });
    if (answer == gui::IDYES) {
        ReplaceContents(std::move(structure));
    } else {
        ScaleEdMolToBondLength(*structure, DefaultBondLength());
        AddForPlacing(std::move(structure), false);
    }
    EditHandler().UpdateCommandStates();
    NotifyInterface();
    return true;
}

void TMolLocalHandler::ReplaceContents(std::unique_ptr<TEdMol> structure)
{
    UndoHandler.RecordWholePicture(MolAction::CopyStructureToEditor);
    EditHandler().NotifyPictureChanging();
    Picture().Clear();
    EditHandler().NotifyPictureChanged();

    PlaceStructureOnPage(*Picture().AddObject(std::move(structure)));
    RefreshPictureMolecules(Picture());
    EditHandler().InvalidateAll();
    RingRecomputeDue = NewRingBondsPossible = true;
}

void TMolLocalHandler::AddForPlacing(std::unique_ptr<TEdMol> structure, bool restyle)
{
    RestoreTemporaryMode();
    SelectNone();
    Select(*Picture().AddObject(std::move(structure)));
    StartPlacing(restyle);
}

bool TMolLocalHandler::ImportStructureFile(exchange::TStructureReader* filter, const std::string& fileName)
{
    const auto structure = filter ? filter->ReadStructure(fileName, Picture()) : nullptr;
    if (!structure || structure->IsEmpty())
        return false;
    if (!Picture().IsEmpty() && !EditHandler().AddPage()) {
        window::ErrorMessageBox({}, CannotCreatePage, DocumentIsFull);
        return false;
    }
    if (!InsertStructureObject(*structure, false, TInsertStyles::Current))
        return false;

    EditHandler().Document->CurrentPage()->Name = system::FromUtf8(core::ExtractFileNameSafe(fileName));
    EditHandler().SendInterfaceCommand(document::ifcUpdatePageSelector);
    return true;
}

void TMolLocalHandler::PlaceImportedStructure(TEdMol& structure, bool restyle)
{
    EditHandler().SetActiveHandler(this);
    auto copy = TEdMol::CreateCopy(structure, &Picture());
    if (Picture().IndexOf(&structure) >= 0) {
        ClearHotObject();
        Picture().DeleteObject(&structure);
    }
    AddForPlacing(std::move(copy), restyle);
}

void TMolLocalHandler::PlaceStructureOnPage(TEdMol& structure)
{
    constexpr int BelowMargin = 40;
    structure.ScaleAndMove(ScaleToLength(structure, DefaultBondLength()), {});
    const TPageStruct& page = *EditHandler().PageLayout;
    const TRect bounds = structure.GetBounds();
    MoveBy(structure, {page.PageWidth / 2 - bounds.Centre().X, page.Margins.Top + BelowMargin - bounds.Top});
    structure.ShiftIntoView();
    EditHandler().ApplyZoomState({});
}

TEdMol* TMolLocalHandler::ReplaceStructure(TEdMol& old, const molecule::TMolecule& source)
{
    constexpr int Margin = 3;
    const TEdAtom* firstAtom = old.AtomAt(0);
    const TAtomStyle& atomStyle = firstAtom ? firstAtom->Style() : CurrentAtomStyle;
    const TBondStyle& bondStyle = old.BondAt(0) ? old.BondAt(0)->Style() : CurrentBondStyle;
    auto built = Picture().IndexOf(&old) >= 0 ? BuildStructure(source, bondStyle, atomStyle, Picture()) : nullptr;
    if (!built)
        return nullptr;

    if (const TEdBond* typical = old.TypicalBond())
        built->ScaleAndMove(ScaleToLength(*built, typical->Length3D()), {});
    built->ApplyStyles(atomStyle, bondStyle, firstAtom ? firstAtom->Scale : 1);
    built->RecomputeLayout();
    MoveBy(*built, old.GetBounds().Centre() - built->GetBounds().Centre());
    built->AtomAt(0)->MarkChanged();

    HideMarks();
    TRect changed = old.GetBounds().United(built->GetBounds()).Inflated(Margin, Margin);
    Widen(&changed, Picture().LinkedObjects.GetBounds());
    RecomputeCrossings(old, changed);
    ForEachPart({&old}, [this](const TEdObject& part) { ForgetPart(part); });
    auto* replacement = static_cast<TEdMol*>(Picture().ReplaceObject(&old, std::move(built)));
    ResetMonomers(Picture());
    {
        const TFlagScope noMarks(SuppressMarks);
        if (Mode)
            Mode->Invalidate(changed);
    }
    ShowMarks();
    RequestRingRecompute();
    CrossingsDue = true;
    return replacement;
}

void TMolLocalHandler::AddResultText(std::span<const std::string> lines, const TRect& beside)
{
    constexpr int Gap = 20;
    constexpr TSize FirstSize{100, 100};
    if (lines.empty())
        return;
    auto text = CreateResultText(lines, Picture(), TRect::At({beside.Right + Gap, beside.Top}, FirstSize));
    UndoHandler.RecordNewObject(MolAction::CreateObject, Picture().Count());
    EditHandler().InvalidateRect(Picture().AddObject(std::move(text))->GetBounds());
}

} // namespace qor::editor
