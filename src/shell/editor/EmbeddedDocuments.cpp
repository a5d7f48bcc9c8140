// Documents that are edited for a container in another program.

#include "editor/canvas/EditWnd.h"
#include "hostlink/Manager.h"
#include "shell/editor/DocumentNames.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace document;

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
