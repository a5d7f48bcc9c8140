#include "lib/window/menus/Menus.h"

#include "lib/core/ErrorBox.h"
#include "platform/gui/Form.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr unsigned DisabledFlags = MF_GRAYED | MF_DISABLED;

enum class TInsertMode
{
    Append,
    Insert,
    Modify
};

TMenuItem* ItemAt(const TMenuItem* menu, int position)
{
    return menu && position >= 0 && position < menu->Count() ? &menu->Item(position) : nullptr;
}

TMenuItem* ChosenItem(TMenuItem* menu, int item, unsigned flags)
{
    return flags & MF_BYPOSITION ? ItemAt(menu, item) : FindMenuItemByCommand(menu, item);
}

/// Null when the entry cannot go below that parent.
std::unique_ptr<TMenuItem> MakeEntry(TMenuItem& parent, unsigned flags, TMenuTarget target, std::string_view caption,
                                     TActionList* actions)
{
    if (flags & MF_POPUP) {
        if (target.SubMenu)
            target.SubMenu->Caption = caption;
        return std::move(target.SubMenu);
    }
    if (!(flags & MF_SEPARATOR) && FindMenuItemByCommand(&parent, target.Command))
        return nullptr;
    return std::make_unique<TQorMenuItem>(caption, actions, flags, target.Command);
}

bool MenuInsertCore(TMenuItem* menu, int item, unsigned flags, TMenuTarget target, std::string caption,
                    TInsertMode mode, TActionList* actions)
{
    if (flags & (MF_BITMAP | MF_OWNERDRAW)) {
        core::NotImplementedPrompt();
        return false;
    }
    if (!menu)
        return false;

    TMenuItem* parent = menu;
    int index = menu->Count();
    const bool behindLast = mode == TInsertMode::Insert && (flags & MF_BYPOSITION) && item == index;
    if (mode != TInsertMode::Append && !behindLast) {
        const TMenuItem* chosen = ChosenItem(menu, item, flags);
        if (!chosen || !chosen->Parent())
            return false;
        parent = chosen->Parent();
        index = parent->IndexOf(*chosen);
        if (mode == TInsertMode::Modify)
            parent->Remove(index);
    }

    auto entry = MakeEntry(*parent, flags, std::move(target), caption, actions);
    if (!entry)
        return false;
    parent->Insert(index, std::move(entry));
    return true;
}

void ConvertEntries(const TMenuItem& from, TMenuItem& to, TActionList* actions)
{
    for (const auto& entry : from.Items()) {
        const int command = entry->Count() > 0 ? TMenuItem::PopupCommand : entry->Command;
        auto converted =
            std::make_unique<TQorMenuItem>(entry->Caption, actions, MenuItemStateFlags(entry.get()), command);
        ConvertEntries(*entry, to.Add(std::move(converted)), actions);
    }
}

bool IsSeparatorAt(const TMenuItem* menu, int position)
{
    const TMenuItem* entry = ItemAt(menu, position);
    return entry && entry->IsSeparator();
}

} // namespace

std::unique_ptr<TQorMenuItem> MenuCreate()
{
    return TQorMenuItem::CreateEmpty();
}

std::unique_ptr<TQorMenuItem> MenuCreatePopup()
{
    return TQorMenuItem::CreateEmpty();
}

bool MenuFree(std::unique_ptr<TMenuItem> menu)
{
    return menu != nullptr;
}

std::unique_ptr<TQorMenuItem> LoadMenuResource(system::HMODULE module, const system::TResourceId& name)
{
    return MenuFromHandle(LoadMenu(module, name));
}

std::unique_ptr<TQorMenuItem> MenuFromHandle(std::unique_ptr<TMenuItem> menu, TActionList* actions)
{
    if (!menu)
        return nullptr;
    auto root = TQorMenuItem::CreateEmpty();
    ConvertEntries(*menu, *root, actions);
    return root;
}

int MenuItemCount(const TMenuItem* menu)
{
    return menu ? menu->Count() : MenuNotFound;
}

int MenuItemCommand(const TMenuItem* menu, int position)
{
    const TMenuItem* entry = ItemAt(menu, position);
    if (!entry || entry->Command == TMenuItem::PopupCommand || entry->Count() > 0)
        return MenuNotFound;
    return entry->Command;
}

TMenuItem* MenuSubMenuAt(const TMenuItem* menu, int position)
{
    TMenuItem* entry = ItemAt(menu, position);
    return entry && entry->Command == TMenuItem::PopupCommand ? entry : nullptr;
}

int MenuItemState(TMenuItem* menu, int item, unsigned flags)
{
    const TMenuItem* chosen = ChosenItem(menu, item, flags);
    return chosen ? static_cast<int>(MenuItemStateFlags(chosen)) : MenuNotFound;
}

std::string MenuGetString(TMenuItem* menu, int item, unsigned flags)
{
    const TMenuItem* chosen = ChosenItem(menu, item, flags);
    return chosen && !chosen->IsSeparator() ? chosen->Caption : std::string();
}

int MenuCheckItem(TMenuItem* menu, int item, unsigned flags)
{
    TMenuItem* chosen = ChosenItem(menu, item, flags);
    if (!chosen)
        return MenuNotFound;
    return std::exchange(chosen->Checked, (flags & MF_CHECKED) != 0) ? MF_CHECKED : MF_UNCHECKED;
}

int MenuEnableItem(TMenuItem* menu, int item, unsigned flags)
{
    TMenuItem* chosen = ChosenItem(menu, item, flags);
    if (!chosen)
        return MenuNotFound;
    return std::exchange(chosen->Enabled, !(flags & DisabledFlags)) ? MF_ENABLED : DisabledFlags;
}

bool MenuAppendItem(TMenuItem* menu, unsigned flags, TMenuTarget target, std::string_view caption, TActionList* actions)
{
    return MenuInsertCore(menu, 0, flags, std::move(target), std::string(caption), TInsertMode::Append, actions);
}

bool MenuInsertItem(TMenuItem* menu, int item, unsigned flags, TMenuTarget target, std::string_view caption,
                    TActionList* actions)
{
    return MenuInsertCore(menu, item, flags, std::move(target), std::string(caption), TInsertMode::Insert, actions);
}

bool MenuModifyItem(TMenuItem* menu, int item, unsigned flags, TMenuTarget target, std::string_view caption,
                    TActionList* actions)
{
    return MenuInsertCore(menu, item, flags, std::move(target), std::string(caption), TInsertMode::Modify, actions);
}

bool MenuDeleteItem(TMenuItem* menu, int item, unsigned flags)
{
    const TMenuItem* chosen = ChosenItem(menu, item, flags);
    if (!chosen || chosen == menu)
        return false;
    chosen->Parent()->Remove(chosen->Parent()->IndexOf(*chosen));
    return true;
}

bool MenuTrackPopup(TMenuItem* menu, unsigned flags, TPoint point, HWND window, bool keepSingle)
{
    if (MenuItemCount(menu) == 1 && !keepSingle)
        menu = &menu->Item(0);
    return MenuItemCount(menu) > 0 && TrackPopupMenu(*menu, flags, point, window) != 0;
}

TMenuItem* FormMenu(HWND window)
{
    const TForm* form = FindControlAs<TForm>(window);
    return form ? form->Menu() : nullptr;
}

bool SetFormMenu(TForm* form, TMenuItem* menu)
{
    if (form)
        form->SetMenu(menu);
    return form != nullptr;
}

bool SetFormMenuByHandle(HWND window, TMenuItem* menu)
{
    return SetFormMenu(FindControlAs<TForm>(window), menu);
}

void TidySeparators(TMenuItem* menu)
{
    for (int position = MenuItemCount(menu) - 2; position >= 0; --position) {
        if (IsSeparatorAt(menu, position) && IsSeparatorAt(menu, position + 1))
            menu->Remove(position);
    }
    if (IsSeparatorAt(menu, 0))
        menu->Remove(0);
    RemoveTrailingSeparator(menu);
}

void RemoveTrailingSeparator(TMenuItem* menu)
{
    const int last = MenuItemCount(menu) - 1;
    if (IsSeparatorAt(menu, last))
        menu->Remove(last);
}

void MergeMenuItems(TMenuItem* target, const TMenuItem* source)
{
    if (!target)
        return;
    for (int position = 0, count = MenuItemCount(source); position < count; ++position) {
        const auto* entry = dynamic_cast<const TQorMenuItem*>(&source->Item(position));
        if (entry && !FindMenuItemByCommand(target, entry->Command))
            target->Add(TQorMenuItem::CreateCopy(*entry));
    }
    TidySeparators(target);
}

void MergeSubMenu(TMenuItem* menu, std::string_view caption, const TMenuItem* source, bool clearFirst)
{
    TMenuItem* existing = FindMenuItemByCaption(menu, caption);
    if (!existing) {
        MenuAppendItem(menu, MF_POPUP, CloneMenuItem(source), caption);
        return;
    }
    if (clearFirst)
        existing->Clear();
    MergeMenuItems(existing, source);
}

} // namespace qor::window
