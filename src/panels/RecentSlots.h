#pragma once

#include <algorithm>
#include <array>
#include <vector>

namespace qor::panels {

/// A fixed number of places for things that are owned elsewhere. The one unused for longest gives way to a new one.
template <typename Item, int Size>
class TRecentSlots
{
public:
    /// Null for an empty slot and outside 0 to `Size` - 1.
    Item* At(int slot) const { return slot >= 0 && slot < Size ? m_items[slot] : nullptr; }
    int Count() const { return static_cast<int>(Items().size()); }

    /// In the order of their slots.
    std::vector<Item*> Items() const
    {
        std::vector<Item*> items(m_items.begin(), m_items.end());
        std::erase(items, nullptr);
        return items;
    }

    template <typename Test>
    Item* FirstThat(Test test) const
    {
        const auto found = std::ranges::find_if(m_items, [&](Item* item) { return item && test(*item); });
        return found != m_items.end() ? *found : nullptr;
    }

    /// The first empty slot, or else that of the item to be dropped.
    int NextSlot() const { return static_cast<int>(std::ranges::min_element(m_stamps) - m_stamps.begin()); }

    void Put(int slot, Item& item)
    {
        m_items.at(slot) = &item;
        m_stamps[slot] = ++m_clock;
    }

    /// Ignores what is in no slot.
    void MarkUsed(const Item* item)
    {
        for (int slot = 0; slot < Size; ++slot)
            if (item && m_items[slot] == item)
                m_stamps[slot] = ++m_clock;
    }

    void Clear() { *this = {}; }

private:
    std::array<Item*, Size> m_items{};
    std::array<int, Size> m_stamps{}; ///< 0 while empty
    int m_clock = 0;
};

} // namespace qor::panels
