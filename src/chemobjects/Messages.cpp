#include "chemobjects/Messages.h"

#include "lib/window/messages/MessageBoxes.h"

namespace qor::chemobjects {

using namespace window;

void ShowConversionFailure(gui::HWND owner, std::string_view caption, const EConversion& failure)
{
    ErrorMessageBox(owner, std::string(caption), failure.what());
}

void ShowOperationFailed(gui::HWND owner)
{
    ErrorMessageBox(owner, "Internal Error", "Operation Failed");
}

void ShowExternCommandError(gui::HWND owner)
{
    ErrorMessageBox(owner, "Cannot Proceed", "Extern command cannot be performed because of an error in DLL.");
}

bool AskToRescaleImport()
{
    return MessageDialogWithKey(
               "Sizes specified in imported molecule(s) are not feasible.\rRescale to normal sizes before pasting?",
               "Import Warning", {Box::YesNo, Box::Question}, "Vardex_ResizeOnImport") == Box::Yes;
}

} // namespace qor::chemobjects
