#pragma once

#include "platform/gui/Menus.h"

namespace qor::window {

/// A menu item that carries one of the program's command ids. Flags are the `MF_` bits.
class TQorMenuItem : public gui::TMenuItem
{
public:
    /// With an action list, an item that is no separator is linked to the action of its command.
    TQorMenuItem(std::string_view caption, gui::TActionList* actions, unsigned flags, int command);

    /// The root of a menu, or a pop-up that has no caption yet.
    static std::unique_ptr<TQorMenuItem> CreateEmpty();
    /// Copies any item with everything below it.
    static std::unique_ptr<TQorMenuItem> CreateCopy(const gui::TMenuItem& item);

    void SetFlags(unsigned flags);
};

/// The item's `MF_` bits, with the number of its children above the low byte; 0 for no item.
unsigned MenuItemStateFlags(const gui::TMenuItem* item);
/// False for no item.
bool MenuItemCaption(const gui::TMenuItem* item, std::string& caption);
/// Null unless the item is a `TQorMenuItem`.
std::unique_ptr<TQorMenuItem> CloneMenuItem(const gui::TMenuItem* item);

/// Tests the menu itself and then its tree, depth first. Plain platform items hide all that is below them.
TQorMenuItem* FindMenuItem(gui::TMenuItem* menu, const std::function<bool(const TQorMenuItem&)>& test);
TQorMenuItem* FindMenuItemByCommand(gui::TMenuItem* menu, int command);
/// The caption must match exactly, with its "&".
TQorMenuItem* FindMenuItemByCaption(gui::TMenuItem* menu, std::string_view caption);
TQorMenuItem* FindMenuItemByHandle(gui::TMenuItem* menu, std::uint32_t handle);

} // namespace qor::window
