#pragma once

#include <algorithm>
#include <memory>
#include <vector>

namespace qor::graphics {

/// An owning list with a current position, which is an item or the end marker after the last one.
/// Items keep their addresses for as long as they are in the list.
template <typename Item>
class TList
{
public:
    TList() = default;
    TList(const TList&) = delete;
    TList& operator=(const TList&) = delete;
    virtual ~TList() = default;

    /// Inserts before the current position, which stays on its item.
    virtual void Insert(std::unique_ptr<Item> item) { m_items.insert(m_items.begin() + m_current++, std::move(item)); }

    /// Takes the current item out and moves to the next; null at the end marker.
    virtual std::unique_ptr<Item> Delete()
    {
        if (m_current == Count())
            return nullptr;
        auto item = std::move(m_items[m_current]);
        m_items.erase(m_items.begin() + m_current);
        return item;
    }

    bool DeleteAndFree() { return Delete() != nullptr; }

    void Clear()
    {
        m_items.clear();
        m_current = 0;
    }

    /// Inserts at an index and makes the item current.
    Item& InsertAt(int index, std::unique_ptr<Item> item)
    {
        Seek(index);
        Insert(std::move(item));
        return *Prev();
    }

    Item& Append(std::unique_ptr<Item> item) { return InsertAt(Count(), std::move(item)); }

    std::unique_ptr<Item> DeleteAt(int index)
    {
        Seek(index);
        return Delete();
    }

    Item* Seek(int index)
    {
        m_current = std::clamp(index, 0, Count());
        return Current();
    }

    Item* First() { return Seek(0); }
    Item* End() { return Seek(Count()); }
    Item* Next() { return Seek(m_current + 1); }
    Item* Prev() { return m_current > 0 ? Seek(m_current - 1) : nullptr; }

    int Count() const { return static_cast<int>(m_items.size()); }
    int CurrentIndex() const { return m_current; }
    /// Null outside the list.
    Item* At(int index) const { return index >= 0 && index < Count() ? m_items[index].get() : nullptr; }
    Item* Current() const { return At(m_current); }
    Item* PeekPrev() const { return At(m_current - 1); }
    Item* PeekNext() const { return At(m_current + 1); }
    Item* FirstData() const { return At(0); }
    Item* LastData() const { return At(Count() - 1); }
    bool IsFirst(const Item* item) const { return item == FirstData(); }
    bool IsLast(const Item* item) const { return item == LastData(); }

    /// -1 when the item is not in the list.
    int IndexOf(const Item* item) const
    {
        const auto found = std::find_if(begin(), end(), [item](const auto& held) { return held.get() == item; });
        return found == end() ? -1 : static_cast<int>(found - begin());
    }

    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

private:
    std::vector<std::unique_ptr<Item>> m_items;
    int m_current = 0;
};

/// Walks a list without moving the list's own position.
template <typename Item>
class TListIterator
{
public:
    explicit TListIterator(const TList<Item>& list) : m_list(&list), m_index(list.CurrentIndex()) {}

    void Reset() { m_index = m_list->CurrentIndex(); }

    Item* Seek(int index)
    {
        m_index = std::clamp(index, 0, m_list->Count());
        return Current();
    }

    Item* First() { return Seek(0); }
    Item* Last() { return Seek(m_list->Count() - 1); }
    Item* End() { return Seek(m_list->Count()); }
    Item* Next() { return Seek(m_index + 1); }
    Item* Prev() { return AtFirst() ? nullptr : Seek(m_index - 1); }

    Item* Current() const { return m_list->At(m_index); }
    int Index() const { return m_index; }
    bool AtFirst() const { return m_index == 0; }
    bool AtLast() const { return m_index == m_list->Count() - 1; }

private:
    const TList<Item>* m_list;
    int m_index;
};

} // namespace qor::graphics
