#include "platform/gui/Keyboard.h"

#include "platform/gui/Form.h"
#include "platform/gui/Menus.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/system/CodePages.h"

#include <cstring>
#include <map>

namespace qor::gui {
namespace {

constexpr int FromAccelerator = 1;

struct TAcceleratorTables : std::map<const char*, std::vector<TAccelerator>>
{};

std::vector<TAccelerator> ReadAccelerators(std::string_view bytes)
{
    constexpr int VirtualKey = 0x1, Shift = 0x4, Control = 0x8, Alt = 0x10;
    struct TEntry
    {
        std::uint16_t Flags, Key, Command, Padding;
    };

    std::vector<TAccelerator> table;
    for (TEntry entry{}; bytes.size() >= sizeof entry; bytes.remove_prefix(sizeof entry)) {
        std::memcpy(&entry, bytes.data(), sizeof entry);
        const auto has = [&entry](int flag) { return (entry.Flags & flag) != 0; };
        table.push_back({entry.Key, {has(Shift), has(Control), has(Alt)}, entry.Command, !has(VirtualKey)});
    }
    return table;
}

bool Matches(const TAccelerator& accelerator, const MSG& message)
{
    if (static_cast<WPARAM>(accelerator.Key) != message.WParam)
        return false;
    if (accelerator.IsCharacter)
        return message.Msg == (accelerator.Modifiers.Alt ? WM_SYSCHAR : WM_CHAR);
    return (message.Msg == WM_KEYDOWN || message.Msg == WM_SYSKEYDOWN) && accelerator.Modifiers == GetShiftState();
}

TMenuItem* FindMenuCommand(HWND window, int command)
{
    const auto* form = FindControlAs<TForm>(window);
    return form && form->Menu() ? form->Menu()->FindCommand(command) : nullptr;
}

/// The window first brings the item's menu up to date, as it does when that opens.
bool IsGreyedInMenu(HWND window, int command)
{
    const TMenuItem* item = FindMenuCommand(window, command);
    if (!item)
        return false;
    const TMenuItem& menu = *item->Parent();
    SendMessage(window, WM_INITMENUPOPUP, ToParam(&menu), menu.Parent() ? menu.Parent()->IndexOf(menu) : 0);
    item = FindMenuCommand(window, command);
    return item && !item->Enabled;
}

} // namespace

TShiftState GetShiftState()
{
    return {GetKeyState(VK_SHIFT) < 0, GetKeyState(VK_CONTROL) < 0, GetKeyState(VK_MENU) < 0};
}

bool IsAccel(int character, std::string_view caption)
{
    for (auto mark = caption.find('&'); mark != caption.npos && mark + 1 < caption.size();
         mark = caption.find('&', mark + 2))
        if (caption[mark + 1] != '&')
            return system::CharUpper(caption[mark + 1]) == system::CharUpper(static_cast<char>(character));
    return false;
}

HACCEL LoadAccelerators(system::HMODULE module, const system::TResourceId& name)
{
    const auto bytes = system::FindResource(module, name, system::RT_ACCELERATOR);
    if (!bytes)
        return nullptr;
    return &Immortal<TAcceleratorTables>().try_emplace(bytes->data(), ReadAccelerators(*bytes)).first->second;
}

bool TranslateAccelerator(HWND window, HACCEL table, const MSG& message)
{
    const TControl* control = FindControl(window);
    if (!table || !control || !control->Enabled())
        return false;
    for (const TAccelerator& accelerator : *table) {
        if (!Matches(accelerator, message))
            continue;
        if (!IsGreyedInMenu(window, accelerator.Command))
            SendMessage(window, WM_COMMAND, MAKEWPARAM(accelerator.Command, FromAccelerator));
        return true;
    }
    return false;
}

} // namespace qor::gui
