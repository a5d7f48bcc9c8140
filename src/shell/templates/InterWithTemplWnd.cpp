#include "shell/templates/InterWithTemplWnd.h"

#include "controls/MainWindow.h"
#include "document/editing/TemplateObjectInfo.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace document;

namespace {

constexpr int ifcNotifyMainWindow = 42;
constexpr int ifcPlaceTemplate =
    59; ///< index of a local handler, picked object (std::unique_ptr<TTemplateObjectInfo>*)
constexpr int ifcOpenTemplateDocument = 66; ///< file name
/// For `ifcObjectRequest`, with a file name.
constexpr int OpenTemplateRequest = 13;

constexpr unsigned WM_EDITORNOTICE = 0x560;

} // namespace

bool TInterWithTemplWnd::HandleCommand(int code, TInterfaceArg first, TInterfaceArg second)
{
    if (code == ifcPlaceTemplate)
        PlacePicked(first.Int(), second.As<std::unique_ptr<TTemplateObjectInfo>>());
    else if (code == ifcOpenTemplateDocument)
        OpenTemplateDocument(first.As<const char>());
    else if (code == ifcObjectRequest && first.Int() == OpenTemplateRequest)
        OpenTemplateDocument(second.As<const char>());
    else if (code == ifcNotifyMainWindow)
        gui::PostMessage(window::ControlHandle(controls::ApplicationMainWindow()), WM_EDITORNOTICE);
    else
        return TEditBaseInter::HandleCommand(code, first, second);
    return true;
}

void TInterWithTemplWnd::PlacePicked(int handlerIndex, std::unique_ptr<TTemplateObjectInfo>* picked) const
{
    const auto& handlers = EditHandler().LocalHandlers();
    if (!picked || handlerIndex < 0 || handlerIndex >= std::ssize(handlers))
        return;
    EditHandler().SetActiveHandler(handlers[handlerIndex].get());
    EditHandler().HandOverTemplate(std::move(*picked));
}

void TInterWithTemplWnd::OpenTemplateDocument(const char* fileName) const
{
    if (fileName && *fileName)
        EditHandler().OpenRecentFile(fileName);
}

} // namespace qor::shell
