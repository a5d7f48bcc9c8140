#include "lib/window/menus/MenuItem.h"

#include "lib/window/menus/Actions.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr int CommandMask = 0xFFFF;
constexpr int ChildCountShift = 8;

} // namespace

TQorMenuItem::TQorMenuItem(std::string_view caption, TActionList* actions, unsigned flags, int command)
    : TMenuItem(std::string(caption), command & CommandMask)
{
    SetFlags(flags);
    if (actions && !IsSeparator())
        Action = &GetOrCreateAction(*actions, Command, Caption);
}

std::unique_ptr<TQorMenuItem> TQorMenuItem::CreateEmpty()
{
    return std::make_unique<TQorMenuItem>("", nullptr, MF_POPUP, PopupCommand);
}

std::unique_ptr<TQorMenuItem> TQorMenuItem::CreateCopy(const TMenuItem& item)
{
    auto copy = std::make_unique<TQorMenuItem>(item.Caption, nullptr, MF_STRING, item.Command);
    copy->Action = item.Action;
    copy->Enabled = item.Enabled;
    copy->Visible = item.Visible;
    copy->Checked = item.Checked;
    copy->Break = item.Break;
    for (const auto& child : item.Items())
        copy->Add(CreateCopy(*child));
    return copy;
}

void TQorMenuItem::SetFlags(unsigned flags)
{
    Enabled = !(flags & (MF_GRAYED | MF_DISABLED));
    Checked = flags & MF_CHECKED;
    if (flags & MF_MENUBREAK)
        Break = TMenuBreak::Break;
    else
        Break = flags & MF_MENUBARBREAK ? TMenuBreak::BarBreak : TMenuBreak::None;
    if ((flags & MF_SEPARATOR) && !(flags & MF_POPUP))
        Caption = "-";
}

unsigned MenuItemStateFlags(const TMenuItem* item)
{
    if (!item)
        return 0;
    unsigned flags = item->Checked ? MF_CHECKED : MF_UNCHECKED;
    if (!item->Enabled)
        flags |= MF_GRAYED | MF_DISABLED;
    if (item->Break != TMenuBreak::None)
        flags |= item->Break == TMenuBreak::Break ? MF_MENUBREAK : MF_MENUBARBREAK;
    if (item->Count() > 0)
        flags |= MF_POPUP | item->Count() << ChildCountShift;
    else if (item->IsSeparator())
        flags |= MF_SEPARATOR;
    return flags;
}

bool MenuItemCaption(const TMenuItem* item, std::string& caption)
{
    if (item)
        caption = item->Caption;
    return item != nullptr;
}

std::unique_ptr<TQorMenuItem> CloneMenuItem(const TMenuItem* item)
{
    return dynamic_cast<const TQorMenuItem*>(item) ? TQorMenuItem::CreateCopy(*item) : nullptr;
}

TQorMenuItem* FindMenuItem(TMenuItem* menu, const std::function<bool(const TQorMenuItem&)>& test)
{
    if (!menu)
        return nullptr;
    if (auto* own = dynamic_cast<TQorMenuItem*>(menu); own && test(*own))
        return own;
    for (const auto& child : menu->Items()) {
        if (TQorMenuItem* found = FindMenuItem(dynamic_cast<TQorMenuItem*>(child.get()), test))
            return found;
    }
    return nullptr;
}

TQorMenuItem* FindMenuItemByCommand(TMenuItem* menu, int command)
{
    return FindMenuItem(menu, [=](const TQorMenuItem& item) { return item.Command == (command & CommandMask); });
}

TQorMenuItem* FindMenuItemByCaption(TMenuItem* menu, std::string_view caption)
{
    return FindMenuItem(menu, [=](const TQorMenuItem& item) { return item.Caption == caption; });
}

TQorMenuItem* FindMenuItemByHandle(TMenuItem* menu, std::uint32_t handle)
{
    return FindMenuItem(menu, [=](const TQorMenuItem& item) { return item.Handle() == handle; });
}

} // namespace qor::window
