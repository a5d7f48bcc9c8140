#pragma once

#include "lib/core/CollBase.h"

#include <algorithm>
#include <iterator>

namespace qor::core {

namespace detail {

template <class T>
struct TItemTraits
{
    using Slot = std::unique_ptr<T>;
    using Item = T*;
    using ConstItem = const T*;
    static constexpr bool Owned = true;
    static Item Get(const Slot& slot) { return slot.get(); }
};

template <class T>
struct TItemTraits<T*>
{
    using Slot = T*;
    using Item = T*;
    using ConstItem = const T*;
    static constexpr bool Owned = false;
    static Item Get(Slot slot) { return slot; }
};

template <class T>
requires std::is_arithmetic_v<T>
struct TItemTraits<T>
{
    using Slot = T;
    using Item = T;
    using ConstItem = T;
    static constexpr bool Owned = false;
    static Item Get(Slot slot) { return slot; }
};

template <>
struct TItemTraits<std::string>
{
    using Slot = std::string;
    using Item = const std::string&;
    using ConstItem = std::string_view;
    static constexpr bool Owned = false;
    static Item Get(const Slot& slot) { return slot; }
};

/// Walks the slots of a collection and shows them as items.
template <class Traits>
class TCollIterator
{
public:
    using iterator_category = std::bidirectional_iterator_tag;
    using reference = typename Traits::Item;
    using value_type = std::remove_cvref_t<reference>;
    using difference_type = std::ptrdiff_t;
    using pointer = void;

    TCollIterator() = default;
    explicit TCollIterator(const typename Traits::Slot* slot) : m_slot(slot) {}

    reference operator*() const { return Traits::Get(*m_slot); }
    TCollIterator& operator++()
    {
        ++m_slot;
        return *this;
    }
    TCollIterator& operator--()
    {
        --m_slot;
        return *this;
    }
    TCollIterator operator++(int) { return TCollIterator(m_slot++); }
    TCollIterator operator--(int) { return TCollIterator(m_slot--); }
    bool operator==(const TCollIterator&) const = default;

private:
    const typename Traits::Slot* m_slot = nullptr;
};

} // namespace detail

/// A list that can be stored in a stream. The argument says who owns the items:
///
///     collection            takes and gives up (Slot)    shows (Item)
///     TColl<TAtom>          std::unique_ptr<TAtom>       TAtom*, may be null
///     TColl<TAtom*>         TAtom*, never freed          TAtom*
///     TColl<int>            int                          int
///     TColl<std::string>    std::string                  const std::string&
///
/// `for (TAtom* atom : atoms)` walks the items; nothing may be added or removed meanwhile.
/// A list that is neither stored nor derived from is better off as a `std::vector`.
template <class T = TBaseObject>
class TColl : public TCollBase
{
    using Traits = detail::TItemTraits<T>;

public:
    using Slot = typename Traits::Slot;
    using Item = typename Traits::Item;
    using ConstItem = typename Traits::ConstItem;
    /// The item (null when refused) for pointers, a success flag for numbers and texts.
    using AddResult = std::conditional_t<std::is_pointer_v<Item>, Item, bool>;
    using Iterator = detail::TCollIterator<Traits>;

    static constexpr bool ShouldFreeItem = !std::is_pointer_v<T>;

    TColl() : TColl(0, 0) {}
    TColl(int limit, int delta) : TCollBase(limit, delta) {}
    TColl(const TColl&) requires(!Traits::Owned) = default;
    TColl& operator=(const TColl&) requires(!Traits::Owned) = default;
    TColl(TColl&&) noexcept = default;
    TColl& operator=(TColl&&) noexcept = default;
    ~TColl() override = default;

    int Count() const { return static_cast<int>(m_slots.size()); }
    bool IsEmpty() const { return m_slots.empty(); }
    Iterator begin() const { return Iterator(m_slots.data()); }
    Iterator end() const { return Iterator(m_slots.data() + m_slots.size()); }

    /// A bad index throws `EColl`, or gives null when `RaiseOnError` is off.
    Item ItemAt(int index) const
    {
        if (CheckIndex(index, Count()))
            return Traits::Get(At(index));
        static const Slot none{};
        return Traits::Get(none);
    }
    Item operator[](int index) const { return ItemAt(index); }
    Item Last() const { return ItemAt(Count() - 1); }

    /// Appends; sorted collections insert in order and may refuse the item, which frees an owned one.
    virtual AddResult Add(Slot item) { return PushLast(std::move(item)); }
    AddResult PushLast(Slot item) { return InsertAt(Count(), std::move(item)); }

    AddResult InsertAt(int index, Slot item)
    {
        if (!CheckIndex(index, Count() + 1) || !MakeRoom(Count()))
            return {};
        m_slots.insert(m_slots.begin() + index, std::move(item));
        ItemChanged(TItemChange::Stored, index);
        if constexpr (std::is_pointer_v<Item>)
            return Traits::Get(At(index));
        else
            return true;
    }

    /// Constructs an owned item and adds it; null when it was refused.
    template <class U = T, class... Args>
    requires Traits::Owned U* Emplace(Args&&... args)
    {
        return static_cast<U*>(Add(std::make_unique<U>(std::forward<Args>(args)...)));
    }

    // Taking items out without freeing them: an owned item goes to the caller.

    [[nodiscard]] Slot DeleteAt(int index) requires Traits::Owned { return Take(index); }
    Slot DeleteAt(int index) requires(!Traits::Owned) { return Take(index); }

    /// Null when the item is absent.
    [[nodiscard]] Slot Remove(ConstItem item) requires Traits::Owned { return TakeItem(item); }
    void Remove(ConstItem item) requires(!Traits::Owned) { TakeItem(item); }

    [[nodiscard]] std::vector<Slot> RemoveAll() requires Traits::Owned { return TakeAll(); }
    void RemoveAll() requires(!Traits::Owned) { TakeAll(); }

    /// Stores `item` and gives up the one that was there; the index `Count()` appends.
    [[nodiscard]] Slot PutAt(int index, Slot item) requires Traits::Owned { return Exchange(index, std::move(item)); }
    void PutAt(int index, Slot item) requires(!Traits::Owned) { Exchange(index, std::move(item)); }

    /// Throws `EColl` when the collection is empty.
    Slot PopLast()
    {
        if (IsEmpty())
            ReportError(CollError::Empty, 0);
        return Take(Count() - 1);
    }

    // Taking items out and freeing them

    void FreeAt(int index)
    {
        if (CheckIndex(index, Count()))
            DisposeItem(Take(index));
    }

    /// Does nothing when the item is absent.
    void RemoveAndFree(ConstItem item)
    {
        if (const int index = IndexOfItem(item); index >= 0)
            FreeAt(index);
    }

    /// The index `Count()` appends.
    void ReplaceAt(int index, Slot item)
    {
        if (index == Count())
            PushLast(std::move(item));
        else if (CheckIndex(index, Count()))
            DisposeItem(Exchange(index, std::move(item)));
    }

    void FreeAllItems()
    {
        for (Slot& slot : TakeAll())
            DisposeItem(std::move(slot));
    }

    /// Removes the null entries, keeping the order of the others.
    void Pack() requires std::is_pointer_v<Item>
    {
        for (int index = 0; index < Count(); ++index)
            if (At(index) == nullptr)
                ItemChanged(TItemChange::Leaving, index);
        std::erase(m_slots, nullptr);
    }

    /// Moves an item to another index; those in between close up.
    void Move(int from, int to)
    {
        if (CheckIndex(from, Count()) && CheckIndex(to, Count()))
            InsertAt(to, Take(from));
    }

    /// Appends the items of `other`, which keeps owning them.
    template <class U>
    requires(!Traits::Owned) void AppendItemsOf(const TColl<U>& other)
    {
        if (!AcceptsItemsInOrder())
            return;
        const int added = other.Count();
        if (const int count = Count() + added; Limit() < count || count + Delta < Limit())
            SetCapacity(count);
        for (int index = 0; index < added; ++index)
            PushLast(other[index]);
    }

    /// The index of the first entry equal to `item`, or -1.
    int IndexOfPointer(ConstItem item) const
    {
        for (int index = 0; index < Count(); ++index)
            if (Traits::Get(At(index)) == item)
                return index;
        return -1;
    }
    /// -1 when absent; sorted collections search by key.
    virtual int IndexOfItem(ConstItem item) const { return IndexOfPointer(item); }
    bool Contains(ConstItem item) const { return IndexOfItem(item) >= 0; }

    template <class Action>
    void ForEachItem(Action action) const
    {
        for (int index = 0; index < Count(); ++index)
            action(Traits::Get(At(index)));
    }

    template <class Test>
    requires std::is_pointer_v<Item> Item FindFirst(Test test)
    const
    {
        for (Item item : *this)
            if (test(item))
                return item;
        return nullptr;
    }

    template <class Test>
    requires std::is_pointer_v<Item> Item FindLast(Test test)
    const
    {
        for (int index = Count() - 1; index >= 0; --index)
            if (Item item = Traits::Get(At(index)); test(item))
                return item;
        return nullptr;
    }

protected:
    /// Receives an item that is to be freed. The destructor cannot reach an override: a subclass
    /// that has one calls `FreeAllItems` in its own destructor.
    virtual void DisposeItem(Slot /*item*/) {}

    /// By default owned objects are stored as registered objects and texts with a 16-bit length.
    /// An override that throws `EFail` gives up the whole collection; see `TryCreate`.
    virtual Slot LoadItem(TBaseStream& stream)
    {
        if constexpr (std::is_same_v<T, std::string>)
            return stream.ReadString();
        else if constexpr (HoldsBaseObjects())
            return stream.GetObjectAs<T>();
        else
            RaiseAbstract("LoadItem");
    }

    virtual void StoreItem(TBaseStream& stream, ConstItem item) const
    {
        if constexpr (std::is_same_v<T, std::string>)
            stream.WriteString(item);
        else if constexpr (HoldsBaseObjects())
            stream.PutObject(item);
        else
            RaiseAbstract("StoreItem");
    }

    virtual Slot GetItemXML(TBaseStream& stream)
    {
        if constexpr (std::is_same_v<T, std::string>)
            return stream.XMLLoadVar("String");
        else
            RaiseAbstract("GetItemXML");
    }

    virtual void PutItemXML(TBaseStream& stream, ConstItem item) const
    {
        if constexpr (std::is_same_v<T, std::string>)
            stream.XMLStoreVar("String", item);
        else
            RaiseAbstract("PutItemXML");
    }

    /// Whether `AppendItemsOf` may append without looking at the items.
    virtual bool AcceptsItemsInOrder() const { return true; }

private:
    static constexpr bool HoldsBaseObjects()
    {
        if constexpr (Traits::Owned)
            return std::is_base_of_v<TBaseObject, T>;
        else
            return false;
    }

    const Slot& At(int index) const { return m_slots[static_cast<std::size_t>(index)]; }
    Slot& At(int index) { return m_slots[static_cast<std::size_t>(index)]; }

    Slot Take(int index)
    {
        if (!CheckIndex(index, Count()))
            return {};
        ItemChanged(TItemChange::Leaving, index);
        Slot item = std::move(At(index));
        m_slots.erase(m_slots.begin() + index);
        return item;
    }

    Slot TakeItem(ConstItem item)
    {
        const int index = IndexOfItem(item);
        return index >= 0 ? Take(index) : Slot{};
    }

    std::vector<Slot> TakeAll()
    {
        for (int index = 0; index < Count(); ++index)
            ItemChanged(TItemChange::Leaving, index);
        return std::exchange(m_slots, {});
    }

    Slot Exchange(int index, Slot item)
    {
        if (index < 0 || index >= Count()) {
            InsertAt(index, std::move(item));
            return {};
        }
        ItemChanged(TItemChange::Leaving, index);
        std::swap(At(index), item);
        ItemChanged(TItemChange::Stored, index);
        return item;
    }

    int SlotCount() const final { return Count(); }
    bool OwnsSlots() const final { return ShouldFreeItem; }
    void ClearSlots() final { FreeAllItems(); }
    void LoadSlot(TBaseStream& stream) final
    {
        Slot item = LoadItem(stream);
        if (stream.IsOk())
            PushLast(std::move(item));
        else
            DisposeItem(std::move(item));
    }
    void StoreSlot(TBaseStream& stream, int index) const final { StoreItem(stream, Traits::Get(At(index))); }
    void LoadSlotXML(TBaseStream& stream) final { Add(GetItemXML(stream)); }
    void StoreSlotXML(TBaseStream& stream, int index) const final { PutItemXML(stream, Traits::Get(At(index))); }

    std::vector<Slot> m_slots;
};

} // namespace qor::core
