#pragma once

// A help file is a folder of HTML topics among the program's resources: "VARDEX.HLP" is res/help/vardex/*.html.
// index.html is the first page, each <title> is an entry of the topic list, and a topic names the contexts that it
// answers with <meta name="contexts" content="10 11 3400-3499">.

#include "platform/gui/Types.h"

#include <string_view>

namespace qor::gui {

inline constexpr unsigned HELP_CONTEXT = 1, HELP_QUIT = 2, HELP_HELPONHELP = 4, HELP_FINDER = 11, HELP_KEY = 0x101;

/// The folder and a ">window" suffix of the path are ignored. A context without a topic shows the first page.
/// Without such a help file the user is told so, and the answer is false.
bool WinHelp(HWND owner, std::string_view path, unsigned command, std::uintptr_t data = 0);

/// Shows a tooltip at a point of the screen until HideHintWindow or the next click.
void ShowHintWindow(std::string_view text, TPoint point);
void HideHintWindow();

} // namespace qor::gui
