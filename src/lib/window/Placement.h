#pragma once

#include "lib/core/StringColl.h"
#include "platform/gui/Window.h"

namespace qor::window {

/// The name under which the suite's main windows hand their place on to each other.
inline constexpr std::string_view SuitePlacementName = "QorVaze";

/// False, with a maximised default, when none is stored under the name.
bool ReadWindowPlacement(std::string_view name, gui::WINDOWPLACEMENT& placement);
void SaveWindowPlacement(std::string_view name, const gui::WINDOWPLACEMENT& placement);

void CenterWindowOnScreen(gui::HWND window);

/// The families that documents can be set in.
core::TStringColl ListTrueTypeFonts();

} // namespace qor::window
