#pragma once

#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Messages.h"

namespace qor::panels {

/// True for Yes. `insert` takes the place of "%s"; without an owner the box belongs to the main window.
inline bool AskYesNo(gui::HWND owner, int captionId, int questionId, std::string_view insert)
{
    return window::ShowMessageBox(owner, captionId, questionId, gui::MB_YESNO | gui::MB_ICONQUESTION, insert) ==
           gui::IDYES;
}

} // namespace qor::panels
