#pragma once

// Operations on menu trees. A menu is an item whose children are its entries, and may be null. `item` is a position
// from 0 when the flags have MF_BYPOSITION, and otherwise a command id, which is looked for in the whole tree.

#include "lib/window/menus/MenuItem.h"

namespace qor::gui {
class TForm;
}

namespace qor::window {

/// The answer about an item or menu that does not exist.
inline constexpr int MenuNotFound = -1;

/// What a new entry leads to: a command, or with MF_POPUP a sub-menu, which the menu takes over.
struct TMenuTarget
{
    TMenuTarget(int command) : Command(command) {}
    template <std::derived_from<gui::TMenuItem> T>
    TMenuTarget(std::unique_ptr<T> subMenu) : SubMenu(std::move(subMenu))
    {}

    int Command = 0;
    std::unique_ptr<gui::TMenuItem> SubMenu;
};

std::unique_ptr<TQorMenuItem> MenuCreate();
std::unique_ptr<TQorMenuItem> MenuCreatePopup();
/// True when there was a menu.
bool MenuFree(std::unique_ptr<gui::TMenuItem> menu);

/// Null when the module has no such MENU resource.
std::unique_ptr<TQorMenuItem> LoadMenuResource(system::HMODULE module, const system::TResourceId& name);
/// Rebuilds a tree of plain platform items.
std::unique_ptr<TQorMenuItem> MenuFromHandle(std::unique_ptr<gui::TMenuItem> menu, gui::TActionList* actions = nullptr);

int MenuItemCount(const gui::TMenuItem* menu);
/// `MenuNotFound` also for a pop-up.
int MenuItemCommand(const gui::TMenuItem* menu, int position);
/// Null unless the entry is a pop-up.
gui::TMenuItem* MenuSubMenuAt(const gui::TMenuItem* menu, int position);
int MenuItemState(gui::TMenuItem* menu, int item, unsigned flags = gui::MF_BYCOMMAND);
/// Empty for a separator and for no item.
std::string MenuGetString(gui::TMenuItem* menu, int item, unsigned flags = gui::MF_BYCOMMAND);

/// Both answer the state that the item had.
int MenuCheckItem(gui::TMenuItem* menu, int item, unsigned flags);
int MenuEnableItem(gui::TMenuItem* menu, int item, unsigned flags);

/// These three refuse a command that occurs below the same parent already.
bool MenuAppendItem(gui::TMenuItem* menu, unsigned flags, TMenuTarget target, std::string_view caption = {},
                    gui::TActionList* actions = nullptr);
/// Inserts before the item; the position behind the last one appends.
bool MenuInsertItem(gui::TMenuItem* menu, int item, unsigned flags, TMenuTarget target, std::string_view caption = {},
                    gui::TActionList* actions = nullptr);
bool MenuModifyItem(gui::TMenuItem* menu, int item, unsigned flags, TMenuTarget target, std::string_view caption = {},
                    gui::TActionList* actions = nullptr);
bool MenuDeleteItem(gui::TMenuItem* menu, int item, unsigned flags = gui::MF_BYCOMMAND);

/// Shows the menu at a point of the screen; the window gets the choice as WM_COMMAND. Flags are `TPM_` bits.
/// Unless `keepSingle` is set, a menu of one entry shows that entry's sub-menu.
bool MenuTrackPopup(gui::TMenuItem* menu, unsigned flags, TPoint point, gui::HWND window, bool keepSingle = false);

/// Null when the window is no form or has no menu.
gui::TMenuItem* FormMenu(gui::HWND window);
/// The tree stays the caller's. False when there is no form.
bool SetFormMenu(gui::TForm* form, gui::TMenuItem* menu);
bool SetFormMenuByHandle(gui::HWND window, gui::TMenuItem* menu);

/// Leaves no separator at either end and none beside another.
void TidySeparators(gui::TMenuItem* menu);
void RemoveTrailingSeparator(gui::TMenuItem* menu);
/// Appends copies of the source's entries whose commands the target lacks.
void MergeMenuItems(gui::TMenuItem* target, const gui::TMenuItem* source);
/// Merges into the item with that caption; when there is none, a copy of the source is appended under it.
void MergeSubMenu(gui::TMenuItem* menu, std::string_view caption, const gui::TMenuItem* source, bool clearFirst);

} // namespace qor::window
