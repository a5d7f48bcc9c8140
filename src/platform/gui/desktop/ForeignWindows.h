#pragma once

#include <string_view>

namespace qor::gui {

/// Whether any program on the desktop has a top-level window of this class. False without a display.
bool DesktopHasWindowOfClass(std::string_view className);

} // namespace qor::gui
