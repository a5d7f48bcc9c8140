// The life of the handler, and its list of documents.

#include "shell/editor/ExtEditHandler.h"

#include "editor/drawing/DrawCommands.h"
#include "editor/undo/ActionList.h"
#include "exchange/ole/VardexCDSHelper.h"
#include "hostlink/Manager.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/MessageQueue.h"
#include "shell/editor/EditorStrings.h"
#include "shell/templates/InterWithTemplWnd.h"

namespace qor::shell {

using namespace document;

namespace {

/// Tells the visible window of the suite that the editor has another mode.
constexpr unsigned WM_MODECHANGED = 0x56B;

TExtEditHandler* editorHandler = nullptr;

} // namespace

TExtEditHandler* EditorHandler()
{
    return editorHandler;
}

TExtEditHandler::TExtEditHandler(editor::TEditTable& table)
    : TBaseEditHandler(table), m_actions(std::make_unique<editor::TGraphActionList>(*this)), m_tracer(*this, *this)
{
    editorHandler = this;
    ConnectEmbedding(true);
}

TExtEditHandler::~TExtEditHandler()
{
    ConnectEmbedding(false);
    // The records know the modes, and the modes and the interface know this class.
    m_actions->Clear();
    FreeLocalHandlers();
    Interface.reset();
    editorHandler = nullptr;
}

void TExtEditHandler::CreateInterface()
{
    Interface = std::make_unique<TInterWithTemplWnd>(*this);
}

void TExtEditHandler::ActiveModeChanged()
{
    const hostlink::TQorManager* manager = hostlink::QorManager();
    if (const gui::HWND window = manager ? manager->OwnerWindow() : gui::HWND{})
        gui::PostMessage(window, WM_MODECHANGED);
}

void TExtEditHandler::ActionsChanged()
{
    UpdateUndoCommands();
    SendInterfaceCommand(ifcUpdateModifiedMark);
}

void TExtEditHandler::EndTextEditing()
{
    if (TLocalHandler* mode = ActiveHandler(); mode && mode->CurrentCommandId() == editor::DrawCommand::Text)
        mode->EnterSelectMode();
}

void TExtEditHandler::MarkModified()
{
    Document->Modified = true;
    SendInterfaceCommand(ifcUpdateModifiedMark);
}

bool TExtEditHandler::CheckRoomForDocument() const
{
    if (!CanAddDocument())
        window::ErrorMessageBox({}, IDS_CANNOT_OPEN_DOCUMENT, IDS_TOO_MANY_DOCUMENTS);
    return CanAddDocument();
}

void TExtEditHandler::NewDocument(bool noUndo)
{
    if (!CanAddDocument())
        return;
    if (Document) {
        NotifyPictureChanging();
        if (!noUndo)
            m_tracer.RecordDocumentSwitch();
    }
    AppendDocument(TGraphDocument::Create(m_untitledCount++), {});
}

void TExtEditHandler::FreeDocuments()
{
    m_viewStates.clear();
    TBaseEditHandler::FreeDocuments();
}

bool TExtEditHandler::AddDocument(std::unique_ptr<TGraphDocument> document)
{
    if (!document || !CanAddDocument())
        return false;
    NotifyPictureChanging();
    const TDocumentViewState state{document->CurrentPageIndex(), {Zoom, ViewOrigin}};
    ReplaceUntouchedDocument();
    AppendDocument(std::move(document), state);
    return true;
}

bool TExtEditHandler::AddLoadedDocument(std::unique_ptr<TGraphDocument> document)
{
    if (!document || !CheckRoomForDocument())
        return false;
    NotifyPictureChanging();
    const TDocumentViewState state{document->CurrentPageIndex(), {}};
    AppendDocument(std::move(document), state);
    return true;
}

void TExtEditHandler::SwitchToDocument(int index)
{
    if (index < 0)
        index = Documents.Count() - 1;
    else if (index >= Documents.Count())
        index = 0;
    if (!Document || Documents[index] == Document)
        return;

    StoreViewState();
    NotifyPictureChanging();
    m_tracer.RecordDocumentSwitch();
    ShowDocument(index);
}

void TExtEditHandler::SwitchToDocument(TGraphDocument& document)
{
    if (const int index = IndexOfDocument(&document); index >= 0)
        SwitchToDocument(index);
}

void TExtEditHandler::CloseDocument(TGraphDocument* document)
{
    // The container comes first, since other calls are served while it answers.
    if (auto* helper = IndexOfDocument(document) < 0 ? nullptr : exchange::TVardexCDSHelper::Of(*document))
        helper->DocumentClosing();
    const int index = IndexOfDocument(document);
    if (index < 0)
        return;

    const bool wasCurrent = document == Document;
    if (wasCurrent)
        NotifyPictureChanging();
    RemoveDocument(index);

    if (Documents.IsEmpty())
        NewDocument(false);
    else if (wasCurrent)
        ShowDocument(std::min(index, Documents.Count() - 1));
    else
        RefreshAll();
}

bool TExtEditHandler::CloseAll()
{
    bool noToAll = false;
    for (int left = Documents.Count(); left > 0; --left) {
        SwitchToDocument(0);
        if (!AskCloseCurrent(&noToAll))
            return false;
    }
    return true;
}

bool TExtEditHandler::CanCloseAll()
{
    return CloseAll() && std::ranges::all_of(LocalHandlers(), &TLocalHandler::PrepareToLeave);
}

bool TExtEditHandler::HasOnlyUntouchedDocument() const
{
    return Documents.Count() == 1 && Document->Kind == TDocumentKind::New && !Document->Modified;
}

void TExtEditHandler::ReplaceUntouchedDocument()
{
    if (HasOnlyUntouchedDocument()) {
        RemoveDocument(0);
        m_untitledCount = std::max(m_untitledCount - 1, 0);
    } else if (Document) {
        m_tracer.RecordDocumentSwitch();
    }
}

/// Leaves no document current when it removes the current one.
void TExtEditHandler::RemoveDocument(int index)
{
    m_actions->DropActionsOf(Documents[index]);
    if (Documents[index] == Document)
        SetCurrentDocument(nullptr);
    m_viewStates.erase(m_viewStates.begin() + index);
    Documents.FreeAt(index);
}

void TExtEditHandler::AppendDocument(std::unique_ptr<TGraphDocument> document, const TDocumentViewState& state)
{
    StoreViewState();
    document->GoToPage(state.Page);
    Documents.Add(std::move(document));
    m_viewStates.push_back(state);
    ShowDocument(Documents.Count() - 1);
}

/// The second half of a change of document; the modes have been told that it is coming.
void TExtEditHandler::ShowDocument(int index)
{
    SetCurrentDocument(Documents[index]);
    if (Interface) {
        ApplyZoomState(m_viewStates[index].View);
        UpdatePageView();
        RefreshAll();
    }
    NotifyPictureChanged();
}

void TExtEditHandler::StoreViewState()
{
    if (Document)
        m_viewStates[IndexOfDocument(Document)] = ViewStateOf(*Document);
}

/// For an open document.
TDocumentViewState TExtEditHandler::ViewStateOf(const TGraphDocument& document) const
{
    const TZoomState view =
        &document == Document ? TZoomState{Zoom, ViewOrigin} : m_viewStates[IndexOfDocument(&document)].View;
    return {document.CurrentPageIndex(), view};
}

} // namespace qor::shell
