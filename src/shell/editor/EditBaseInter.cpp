// The bands of the editor, and the codes that reach them.

#include "shell/editor/EditBaseInter.h"

#include "appbase/Messages.h"
#include "appbase/files/PathTexts.h"
#include "bindings/Companions.h"
#include "bindings/Naming.h"
#include "controls/bands/Rulers.h"
#include "controls/lines/DocumentControls.h"
#include "controls/lines/LineToolBar.h"
#include "controls/lines/PaletteLine.h"
#include "document/editing/ViewPref.h"
#include "editor/canvas/EditTable.h"
#include "editor/canvas/EditWnd.h"
#include "exchange/filters/FilterDialogs.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "lib/window/Application.h"
#include "lib/window/menus/Menus.h"
#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"
#include "shell/editor/DocumentNames.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/res/Editor.rh"
#include "shell/res/Templates.rh"

namespace qor::shell {

using namespace controls;
using namespace document;
using namespace gui;

namespace {

/// For `ifcObjectRequest`, from the page selector.
constexpr int ShowPageRequest = 10;

/// Stores the answer of a code where its argument points; false when that is nowhere.
template <typename T>
bool Answer(TInterfaceArg out, T value)
{
    T* target = out.As<T>();
    if (target)
        *target = std::move(value);
    return target != nullptr;
}

} // namespace

TEditBaseInter::TEditBaseInter(TExtEditHandler& handler)
    : TGraphInterface(handler.Frame().ParentWindow()), m_handler(handler), m_frame(*handler.Frame().ParentWindow()),
      m_menu(window::LoadMenuResource({}, IDM_EDITOR)), m_modeId(StructureModeCommand),
      m_accelerators(LoadAccelerators({}, IDA_EDITOR)), m_controlLine(Make<TControlLine>(&m_frame)),
      m_statusLine(Make<TStatusLine>(&m_frame, TDockSide::Bottom)), m_paletteLine(Make<TPaletteLine>(&m_frame)),
      m_ruler(Make<TDrawRuller>(&m_frame, handler.Table()))
{
    exchange::SetImportFolder(ViewPref().DefaultDir);
    BuildControlLine();
    BuildStatusLine();

    m_paletteLine.SetHelpContext(TOPIC_PALETTE);
    ShowChild(&m_paletteLine, ViewPref().PaletteShown);
    m_ruler.SetHelpContext(TOPIC_RULERS);
    ShowChild(&m_ruler, ViewPref().RulerShown);

    m_recentFiles.LoadFromSettings();
}

TEditBaseInter::~TEditBaseInter()
{
    m_recentFiles.SaveToSettings();
    // They refer to this object and to the canvas, which the frame outlives.
    for (TControl* band : std::initializer_list<TControl*>{&m_ruler, &m_paletteLine, &m_statusLine, &m_controlLine})
        band->Free();
}

TEditBaseInter::TCompanions TEditBaseInter::FindCompanions()
{
    return {.StructureGenerator = bindings::StructureGeneratorExists(),
            .Naming = bindings::NamingLibraryExists() || bindings::FreeNamingLibraryExists(),
            .Smiles = bindings::SmilesLibraryExists()};
}

// The lines

TSLBmpHelpBtn& TEditBaseInter::AddButton(int hintId, int command, int bitmap)
{
    auto& button = Make<TSLBmpHelpBtn>(&m_controlLine, &m_controlLine, bitmap, command, hintId);
    m_controlLine.InsertLeft(-1, &button);
    return button;
}

void TEditBaseInter::AddSpacer()
{
    m_controlLine.InsertLeft(-1, &Make<TSLSpacer>(&m_controlLine, &m_controlLine));
}

void TEditBaseInter::BuildControlLine()
{
    m_controlLine.SetHelpContext(TOPIC_CONTROL_LINE);
    // The buttons of the modes will stand in front of it.
    AddSpacer();

    AddButton(IDS_HINT_NEW_PAGE, CM_PAGE_NEW, IDB_NEW_PAGE);
    AddButton(IDS_HINT_OPEN, CM_FILE_OPEN, IDB_OPEN);
    AddButton(IDS_HINT_SAVE, CM_FILE_SAVE, IDB_SAVE);
    AddButton(IDS_HINT_PRINT, CM_FILE_PRINT, IDB_PRINT);
    AddButton(IDS_HINT_EXPORT_PDF, CM_FILE_EXPORT_PDF, IDB_EXPORT_PDF);
    AddSpacer();
    m_undoButton = &AddButton(IDS_HINT_UNDO, CM_EDIT_UNDO, IDB_UNDO);
    m_redoButton = &AddButton(IDS_HINT_REDO, CM_EDIT_REDO, IDB_REDO);
    AddSpacer();
    AddButton(IDS_HINT_DELETE, CM_DELETE_TOOL, IDB_DELETE);
    AddButton(IDS_HINT_CUT, CM_EDIT_CUT, IDB_CUT);
    AddButton(IDS_HINT_COPY, CM_EDIT_COPY, IDB_COPY);
    AddButton(IDS_HINT_PASTE, CM_EDIT_PASTE, IDB_PASTE);
    AddSpacer();
    AddButton(IDS_HINT_ZOOM_IN, CM_ZOOM_IN, IDB_ZOOM_IN);
    AddButton(IDS_HINT_ZOOM_OUT, CM_ZOOM_OUT, IDB_ZOOM_OUT);
    AddSpacer();
    m_zoomControl = &Make<TSLZoomControl>(m_controlLine, *this);
    m_zoomControl->SetZoom(m_handler.Zoom);
    m_controlLine.InsertLeft(-1, m_zoomControl);
    AddSpacer();
    m_controlLine.InsertLeft(-1, &Make<TSLToolBarControl>(&m_controlLine, &m_controlLine, IDT_ZOOM));
    AddSpacer();
    AddButton(IDS_HINT_TEMPLATE_WINDOW, CM_TEMPLATE_WINDOW, IDB_TEMPLATE_WINDOW);

    if (m_companions.Naming || m_companions.StructureGenerator)
        AddSpacer();
    if (m_companions.Naming)
        AddButton(IDS_HINT_NAME_FROM_STRUCTURE, CM_NAME_FROM_STRUCTURE, IDB_NAME_FROM_STRUCTURE);
    if (m_companions.StructureGenerator)
        AddButton(IDS_HINT_STRUCTURE_FROM_NAME, CM_STRUCTURE_FROM_NAME, IDB_STRUCTURE_FROM_NAME);
}

void TEditBaseInter::BuildStatusLine()
{
    m_statusLine.SetHelpContext(TOPIC_STATUS_LINE);
    m_fileName = &Make<TFileNameControl>(m_statusLine, m_handler.Document->FileName);
    m_modifiedMark = &Make<TFileModifiedControl>(m_statusLine, IDS_MODIFIED);
    m_pageSelector = &Make<TSLPageSelector>(m_statusLine, *this, CM_PAGE_NEXT, CM_PAGE_PREVIOUS);
    m_statusLine.InsertLeft(-1, m_fileName);
    m_statusLine.InsertLeft(-1, m_modifiedMark);
    m_statusLine.InsertLeft(-1, m_pageSelector);
}

void TEditBaseInter::AddModeButton(int command, std::string caption)
{
    auto& button = Make<TSLTextButton>(&m_controlLine, &m_controlLine, caption, command);
    m_controlLine.InsertLeft(static_cast<int>(m_modeButtons.size()), &button);
    m_modeButtons.push_back({std::move(caption), command});
}

void TEditBaseInter::SelectModeButton(int command)
{
    for (const THandBtn& button : m_modeButtons) {
        m_controlLine.CheckCommand(button.CommandId, button.CommandId == command);
        SendToMode(ifcCheckCommand, button.CommandId, button.CommandId == command);
    }
}

// The codes

bool TEditBaseInter::HandleCommand(int code, TArg first, TArg second)
{
    using TSelf = TEditBaseInter;
    for (const auto handle : {&TSelf::HandleMenuCode, &TSelf::HandleWindowCode, &TSelf::HandleViewCode,
                              &TSelf::HandleDocumentCode, &TSelf::HandleModeCode, &TSelf::HandleDialogCode}) {
        if (const std::optional<bool> answer = (this->*handle)(code, first, second))
            return *answer;
    }
    return false;
}

std::optional<bool> TEditBaseInter::HandleWindowCode(int code, TArg first, TArg second)
{
    switch (code) {
    case ifcPing:
        break;
    case ifcArrangeChild:
        return ArrangeChild(first.As<TControl>());
    case ifcShowWindow:
    case ifcHideWindow:
        return ShowChild(first.As<TControl>(), code == ifcShowWindow);
    case ifcCloseWindow:
        window::CloseWindowObject(first.As<TControl>());
        return first.Bool();
    case ifcShowRuler:
        ShowBand(m_ruler, first.Bool(), ViewPref().RulerShown);
        break;
    case ifcShowPaletteLine:
        ShowBand(m_paletteLine, first.Bool(), ViewPref().PaletteShown);
        break;
    case ifcRelayout:
        Relayout();
        break;
    case ifcGetStatusLine:
        return Answer(first, &m_statusLine);
    case ifcSetCommandHelp:
        SendToFrame(appbase::WM_SETCOMMANDHELP, 0, second.Int());
        break;
    case ifcAddCommandHelp:
        SendToFrame(appbase::WM_ADDCOMMANDHELP, 0, second.Int());
        break;
    case ifcAddHelpRange:
        SendToFrame(appbase::WM_ADDCOMMANDHELPRANGE, first.Param(), second.Int());
        break;
    case ifcRunMessageLoop:
        while (!Application().Terminated())
            Application().HandleMessage();
        break;
    default:
        return std::nullopt;
    }
    return true;
}

std::optional<bool> TEditBaseInter::HandleViewCode(int code, TArg first, TArg second)
{
    const HWND canvas = m_handler.Table().ExistingHandle();
    switch (code) {
    case ifcSetRulerOrigin:
        m_ruler.SetOrigin(PointFromParam(first.Param()));
        break;
    case ifcResetRulers:
        m_ruler.SyncScroll();
        break;
    case ifcInvalidateRulers:
        m_ruler.Refresh(first.Bool());
        break;
    case ifcInvalidateCanvas:
        InvalidateRect(canvas);
        if (first.Bool() || second.Bool())
            UpdateWindow(canvas);
        break;
    case ifcGetCanvasRect:
        return Answer(first, GetWindowRect(m_handler.Frame().ExistingHandle())) && canvas;
    case ifcPeekCanvasMessage: {
        MSG message;
        return canvas && PeekMessage(message, canvas, first.Int(), first.Int(), PM_NOREMOVE);
    }
    case ifcFlushCanvasMessages:
        FlushCanvasMessages(first.Int());
        break;
    case ifcZoom:
        return Zoom(first.Int(), second.Int());
    case ifcUpdateZoomControl:
        m_zoomControl->SetZoom(m_handler.Zoom);
        break;
    default:
        return std::nullopt;
    }
    return true;
}

std::optional<bool> TEditBaseInter::HandleDocumentCode(int code, TArg first, TArg second)
{
    switch (code) {
    case ifcUpdateDocumentView:
        UpdateFileName();
        UpdateRecentEntries();
        break;
    case ifcUpdateTitle:
        appbase::SetCaptionDocument(window::MainWindowHandle(), {});
        break;
    case ifcUpdateFileName:
        UpdateFileName();
        break;
    case ifcUpdateModifiedMark:
        m_modifiedMark->SetModified(m_handler.Document && m_handler.Document->Modified);
        break;
    case ifcUpdatePageSelector:
        UpdatePageSelector();
        break;
    case ifcObjectRequest:
        if (first.Int() == TExtEditHandler::RepaintObjectRequest)
            m_handler.RepaintObject(PointerFromParam<const graphics::TGraphObject>(second.Param()));
        return first.Int() == ShowPageRequest && m_handler.HandleRequest(TExtEditHandler::RequestGoToPage, {}, second);
    case ifcChooseOpenFile:
    case ifcChooseSaveFile:
        return first.Bool() && ChooseFile(*first.As<std::string>(), code == ifcChooseSaveFile);
    case ifcAddRecentFile:
        if (first.Bool())
            m_recentFiles.Add(first.As<const char>());
        return first.Bool();
    case ifcTakeRecentFile: {
        const std::optional<std::string> name = m_recentFiles.Take(first.Int());
        UpdateRecentEntries();
        return name && Answer(second, *name);
    }
    case ifcRefreshAll:
        m_handler.RefreshAll();
        break;
    default:
        return std::nullopt;
    }
    return true;
}

std::optional<bool> TEditBaseInter::HandleModeCode(int code, TArg first, TArg second)
{
    switch (code) {
    case ifcAddModeButton:
        AddModeButton(first.Int(), second.As<const char>());
        break;
    case ifcSelectModeButton:
        SelectModeButton(first.Int());
        break;
    case ifcHideOpenPanels:
    case ifcShowOpenPanels:
        SendToMode(code);
        break;
    case ifcBroadcast:
    case ifcBroadcast + 1:
    case ifcBroadcast + 2:
        for (const auto& mode : m_handler.LocalHandlers())
            mode->SendInterfaceCommand(code, first, second);
        break;
    case ifcGetBaseHandler:
        return Answer<TGrBaseHandler*>(first, &m_handler);
    case ifcGetPrivateFolder:
        return Answer(first, ViewPref().PrivateDir);
    case ifcIsAvailable:
        return IsAvailable(first.Int());
    default:
        return std::nullopt;
    }
    return true;
}

// Windows

LRESULT TEditBaseInter::SendToFrame(unsigned message, WPARAM wParam, LPARAM lParam) const
{
    return SendMessage(m_frame.ExistingHandle(), message, wParam, lParam);
}

bool TEditBaseInter::SendToMode(int code, TArg first, TArg second) const
{
    return m_handler.ActiveHandler() && m_handler.ActiveHandler()->SendInterfaceCommand(code, first, second);
}

void TEditBaseInter::Relayout() const
{
    if (m_frame.HandleAllocated())
        PostMessage(m_frame.ExistingHandle(), WM_REDOCK);
}

/// Bands dock in the order of the frame's children; this one will be the last before the rulers.
bool TEditBaseInter::ArrangeChild(TControl* window) const
{
    if (window::ChildIndexOf(&m_frame, window) == 0)
        return false;
    for (TControl* child : std::initializer_list<TControl*>{window, &m_ruler}) {
        window::RemoveChildWindow(&m_frame, child);
        window::AddChildWindow(&m_frame, child);
        child->SetParent(&m_frame);
    }
    return true;
}

bool TEditBaseInter::ShowChild(TControl* window, bool shown) const
{
    if (!window)
        return false;
    if (window::TWindowObject* object = window::AsWindowObject(window); object && !window->HandleAllocated())
        object->SetStyle(shown ? object->GetStyle() | WS_VISIBLE : object->GetStyle() & ~WS_VISIBLE);
    window->SetVisible(shown);
    Relayout();
    return true;
}

void TEditBaseInter::ShowBand(TControl& band, bool shown, bool& preference) const
{
    preference = shown;
    if (band.Visible() != shown)
        ShowChild(&band, shown);
}

void TEditBaseInter::FlushCanvasMessages(unsigned message) const
{
    const HWND canvas = m_handler.Table().ExistingHandle();
    std::optional<MSG> last;
    for (MSG waiting; canvas && PeekMessage(waiting, canvas, message, message);) {
        if (waiting.Msg == WM_QUIT)
            return PostQuitMessage(static_cast<int>(waiting.WParam));
        last = waiting;
    }
    if (last)
        SendMessage(canvas, message, last->WParam, last->LParam);
}

/// The kind 0 takes the value; the others are the entries of the zoom list that fit something into the view.
bool TEditBaseInter::Zoom(int value, int kind) const
{
    static constexpr TZoomFit Fits[] = {TZoomFit::Page, TZoomFit::PageWidth, TZoomFit::Selection, TZoomFit::Contents};
    const int before = m_handler.Zoom;
    if (kind == 0)
        m_handler.SetZoomKeepView(value);
    else if (kind > 0 && kind <= std::ssize(Fits))
        m_handler.ZoomToFit(Fits[kind - 1]);
    return m_handler.Zoom != before;
}

// The document

void TEditBaseInter::UpdateFileName() const
{
    const TGraphDocument& document = *m_handler.Document;
    m_fileName->SetFileName(DisplayName(document));
    appbase::SetCaptionDocument(window::MainWindowHandle(), DisplayName(document), IsEmbedded(document));
}

void TEditBaseInter::UpdatePageSelector() const
{
    const TGraphDocument& document = *m_handler.Document;
    std::vector<std::string> names;
    for (int index = 0; index < document.PageCount(); ++index)
        names.push_back(core::PadLeftBlanks(std::to_string(index + 1), 2) + ". " + document.PageCaption(index));
    m_pageSelector->SetPages(std::move(names), document.CurrentPageIndex());
}

bool TEditBaseInter::ChooseFile(std::string& fileName, bool forSaving) const
{
    if (forSaving)
        return exchange::ShowSaveFileDialog({}, fileName, IDS_SAVE_TITLE, TOPIC_SAVE_DIALOG, IDS_DOCUMENT_TYPE,
                                            IDS_DOCUMENT_MASK);
    return exchange::ShowOpenFileDialog({}, fileName, IDS_OPEN_TITLE, TOPIC_OPEN_DIALOG, IDS_DOCUMENT_TYPE,
                                        IDS_DOCUMENT_MASK);
}

bool TEditBaseInter::IsAvailable(int command) const
{
    return (command == CM_STRUCTURE_FROM_NAME && m_companions.StructureGenerator) ||
           (command == CM_SMILES_FROM_STRUCTURE && m_companions.Smiles) ||
           (command == CM_NAME_FROM_STRUCTURE && m_companions.Naming);
}

} // namespace qor::shell
