#pragma once

// Searches among the direct entries of a menu. Each answers a position from 0, or window::MenuNotFound.

#include "lib/window/menus/Menus.h"

namespace qor::controls {

/// Without its first "&".
std::string StripAccelerator(std::string_view caption);

/// The whole caption must be equal, the mnemonics apart.
int FindMenuItemByText(const gui::TMenuItem& menu, std::string_view text);
/// The caption must hold the name as a whole word, at its first occurrence.
int FindMenuItemByCaption(const gui::TMenuItem& menu, std::string_view name);
int FindMenuItemById(const gui::TMenuItem& menu, int command);

/// Unless the menu is empty or ends in one. window::RemoveTrailingSeparator is the reverse.
void AppendMenuSeparator(gui::TMenuItem& menu);

} // namespace qor::controls
