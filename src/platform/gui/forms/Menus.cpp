#include "platform/gui/Menus.h"

#include "platform/gui/toolkit/Toolkit.h"
#include "platform/system/CodePages.h"

#include <algorithm>
#include <unordered_map>

namespace qor::gui {
namespace {

struct TItemTable
{
    std::unordered_map<std::uint32_t, TMenuItem*> Items;
    std::uint32_t LastHandle = 0;
};

/// Reads the classic template: a header of two words, then flags, command and text for each item.
class TMenuReader
{
public:
    explicit TMenuReader(std::string_view bytes) : m_bytes(bytes) {}

    std::unique_ptr<TMenuItem> Read()
    {
        auto root = std::make_unique<TMenuItem>("", TMenuItem::PopupCommand);
        const bool classic = Word() == 0 && Word() == 0;
        if (classic)
            ReadItems(*root);
        return classic && !m_damaged ? std::move(root) : nullptr;
    }

private:
    static constexpr unsigned LastItem = 0x80;

    char16_t Word()
    {
        m_damaged |= m_bytes.size() < 2;
        if (m_damaged)
            return 0;
        const auto word =
            static_cast<char16_t>(static_cast<unsigned char>(m_bytes[0]) | static_cast<unsigned char>(m_bytes[1]) << 8);
        m_bytes.remove_prefix(2);
        return word;
    }

    std::string Text()
    {
        std::u16string text;
        while (const char16_t character = Word())
            text += character;
        return system::FromUtf16(text);
    }

    void ReadItems(TMenuItem& menu)
    {
        for (unsigned flags = 0; !(flags & LastItem) && !m_damaged;) {
            flags = Word();
            const int command = flags & MF_POPUP ? TMenuItem::PopupCommand : Word();
            const std::string text = Text();
            TMenuItem& item = menu.Add(text.empty() && command == 0 ? "-" : text, command);
            item.Enabled = !(flags & (MF_GRAYED | MF_DISABLED));
            item.Checked = flags & MF_CHECKED;
            item.Break = flags & MF_MENUBREAK      ? TMenuBreak::Break
                         : flags & MF_MENUBARBREAK ? TMenuBreak::BarBreak
                                                   : TMenuBreak::None;
            if (flags & MF_POPUP)
                ReadItems(item);
        }
    }

    std::string_view m_bytes;
    bool m_damaged = false;
};

} // namespace

bool TAction::Execute()
{
    if (!Enabled || !OnExecute)
        return false;
    OnExecute();
    return true;
}

std::vector<TAction*> TActionList::Actions() const
{
    std::vector<TAction*> actions;
    for (TComponent* component : Components())
        if (auto* action = dynamic_cast<TAction*>(component))
            actions.push_back(action);
    return actions;
}

bool TActionList::ExecuteShortCut(int key, TShiftState modifiers) const
{
    return std::ranges::any_of(Actions(), [&](TAction* action) {
        return action->ShortCutKey == key && action->ShortCutModifiers == modifiers && action->Execute();
    });
}

TMenuItem::TMenuItem(std::string caption, int command)
    : Caption(std::move(caption)), Command(command), m_handle(++Immortal<TItemTable>().LastHandle)
{
    Immortal<TItemTable>().Items[m_handle] = this;
}

TMenuItem::~TMenuItem()
{
    Immortal<TItemTable>().Items.erase(m_handle);
}

TMenuItem* TMenuItem::FromHandle(std::uint32_t handle)
{
    const auto& items = Immortal<TItemTable>().Items;
    const auto found = items.find(handle);
    return found == items.end() ? nullptr : found->second;
}

int TMenuItem::IndexOf(const TMenuItem& item) const
{
    const auto found = std::ranges::find(m_items, &item, &std::unique_ptr<TMenuItem>::get);
    return found == m_items.end() ? -1 : static_cast<int>(found - m_items.begin());
}

TMenuItem& TMenuItem::Add(std::unique_ptr<TMenuItem> item)
{
    return Insert(Count(), std::move(item));
}

TMenuItem& TMenuItem::Add(std::string caption, int command)
{
    return Add(std::make_unique<TMenuItem>(std::move(caption), command));
}

TMenuItem& TMenuItem::Insert(int index, std::unique_ptr<TMenuItem> item)
{
    item->m_parent = this;
    return **m_items.insert(m_items.begin() + std::clamp(index, 0, Count()), std::move(item));
}

std::unique_ptr<TMenuItem> TMenuItem::Remove(int index)
{
    auto item = std::move(m_items.at(index));
    m_items.erase(m_items.begin() + index);
    item->m_parent = nullptr;
    return item;
}

TMenuItem* TMenuItem::FindCommand(int command) const
{
    for (const auto& item : m_items)
        if (TMenuItem* found = item->Command == command ? item.get() : item->FindCommand(command))
            return found;
    return nullptr;
}

void TMenuItem::Click()
{
    // A copy, since the handler may rebuild the menu.
    if (const TNotifyEvent handler = OnClick; Enabled && handler)
        handler();
    else if (Enabled && Action)
        Action->Execute();
}

std::unique_ptr<TMenuItem> LoadMenu(system::HMODULE module, const system::TResourceId& name)
{
    const auto bytes = system::FindResource(module, name, system::RT_MENU);
    return bytes ? TMenuReader(*bytes).Read() : nullptr;
}

} // namespace qor::gui
