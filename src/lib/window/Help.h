#pragma once

#include "platform/gui/Control.h"

namespace qor::window {

/// Contexts that name no topic.
inline constexpr int HelpFinderContext = 0, HelpKeywordContext = -1;

/// Empty when the module has no help.
const std::string& GetHelpFileName();
void SetHelpFileName(std::string_view name);
void SetSecondaryHelpFile(std::string_view name);

/// The topic that ShowCurrentHelp opens, in the module's own help file or in the second one.
void SetHelpContext(int context);
void SetSecondaryHelpContext(int context);
int GetHelpContext();
bool UsesSecondaryHelpFile();

// Each answers whether help could be shown. A null control stands for the main window.

bool ShowHelp(const gui::TControl* control, std::string_view file, int context, std::string_view windowName = {});
bool ShowHelpTopic(const gui::TControl* control, int context, std::string_view windowName = {});
bool ShowCurrentHelp();
/// `command` is a HELP_ value; all but HELP_HELPONHELP need a file.
bool ShowHelpCommand(const gui::TControl* control, std::string_view file, unsigned command,
                     std::string_view windowName = {}, std::uintptr_t data = 0);

} // namespace qor::window
