// Documents that are edited for a container in another program, and objects of other programs in documents.

#include "controls/Messages.h"
#include "editor/canvas/EditWnd.h"
#include "exchange/ole/DrawOleObject.h"
#include "exchange/ole/OleEditor.h"
#include "exchange/ole/VardexCDSHelper.h"
#include "hostlink/Manager.h"
#include "lib/window/Application.h"
#include "lib/window/TitledBoxes.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "shell/editor/DocumentNames.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace document;
using exchange::TVardexCDSHelper;

namespace {

/// The container's request may have come in the middle of anything, so the closing waits for the message loop.
/// A document that a dialog or a drag is working on stays open.
void CloseWhenIdle(TGraphDocument& closed)
{
    gui::PostCall([document = &closed] {
        TExtEditHandler* editor = EditorHandler();
        if (!editor || editor->IndexOfDocument(document) < 0 || !IsEmbedded(*document) || document->OleServer)
            return;
        if (gui::IsWindowEnabled(window::MainWindowHandle()) && !editor->IsTracking())
            editor->CloseDocument(document);
    });
}

} // namespace

void TExtEditHandler::ConnectEmbedding(bool connected)
{
    using namespace exchange;
    OleEditor = connected ? this : nullptr;
    NewObjectDocumentProc = [] { return OleEditor ? EditorHandler()->OpenEmbeddedDocument({}) : nullptr; };
    ShowObjectDocumentProc = [](TGraphDocument& document) { EditorHandler()->ShowEmbeddedDocument(document); };
    SetObjectHostNamesProc = [](TGraphDocument& document, const std::string& container) {
        EditorHandler()->SetEmbeddedTitle(document, container);
    };
    CloseObjectDocumentProc = CloseWhenIdle;

    for (int index = 0; !connected && index < Documents.Count(); ++index)
        if (TVardexCDSHelper* helper = TVardexCDSHelper::Of(*Documents[index]))
            helper->DocumentClosing();
}

TExtEditHandler::TSaveResult TExtEditHandler::UpdateContainer(TGraphDocument& document)
{
    EndTextEditing();
    TVardexCDSHelper* helper = TVardexCDSHelper::Of(document);
    if (!helper || !helper->UpdateAndSave()) {
        window::ErrorBox(IDS_UPDATE_FAILED, ShortenForMessage(DisplayName(document)));
        return TSaveResult::Failed;
    }
    document.Modified = false;
    UpdateDocumentCommands();
    UpdatePageCommands();
    return TSaveResult::Saved;
}

void TExtEditHandler::InsertOleObject()
{
    EndTextEditing();
    TPicture& picture = *Picture;
    const TGraphObject* object = exchange::InsertOleObject(picture, Document->CurrentPage()->PrintableRect().TopLeft());
    if (!object || &picture != Picture)
        return;
    m_tracer.RecordPaste(picture.Count() - 1, 1);
    gui::PostMessage(WindowHandle(), controls::WM_EDITORREQUEST, RepaintObjectRequest, gui::ToParam(object));
}

void TExtEditHandler::RepaintObject(const TGraphObject* object)
{
    if (Picture->IndexOf(object) >= 0)
        exchange::RepaintOleObject(*object);
}

TGraphDocument* TExtEditHandler::OpenEmbeddedDocument(std::string name)
{
    if (!CanAddDocument())
        return nullptr;
    if (const hostlink::TQorManager* manager = hostlink::QorManager())
        manager->RestoreWindow(EditorWindowName);
    NotifyPictureChanging();
    ReplaceUntouchedDocument();
    AppendDocument(TGraphDocument::CreateWithName(std::move(name)), {});
    return Document;
}

void TExtEditHandler::SetEmbeddedTitle(TGraphDocument& document, std::string title)
{
    document.SetTitle(std::move(title));
    UpdateDocumentCommands();
}

void TExtEditHandler::ShowEmbeddedDocument(TGraphDocument& document)
{
    if (IndexOfDocument(&document) < 0)
        return;
    SwitchToDocument(document);
    ApplyZoomState({Zoom, Frame().ViewOriginForRect(Zoom, Picture->GetBounds(), editor::ViewCentre)});
}

} // namespace qor::shell
