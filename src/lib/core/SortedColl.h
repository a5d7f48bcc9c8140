#pragma once

#include "lib/core/Coll.h"

#include <functional>

namespace qor::core {

/// A collection kept in the order of `Compare` over the keys that `KeyOfItem` gives.
///
/// The key is the item itself unless `K` names another type; then override `KeyOfItem`. Texts and
/// numbers have their natural order, so records sorted by a name need no `Compare`:
///
///     class TSymbolTable : public TSortedColl<TSymbol, std::string_view> {
///         std::string_view KeyOfItem(const TSymbol* symbol) const override { return symbol->Name; }
///     };
template <class T = TBaseObject, class K = typename detail::TItemTraits<T>::ConstItem>
class TSortedColl : public TColl<T>
{
public:
    using Key = K;
    using typename TColl<T>::Slot;
    using typename TColl<T>::Item;
    using typename TColl<T>::ConstItem;
    using typename TColl<T>::AddResult;
    using TColl<T>::TColl;

    /// Equal keys may be stored; a new item goes in front of its equals.
    bool Duplicates = false;

    /// Below, at or above 0.
    virtual int Compare([[maybe_unused]] Key a, [[maybe_unused]] Key b) const
    {
        if constexpr (std::is_same_v<Key, std::string_view> || std::is_same_v<Key, std::string>)
            return a.compare(b);
        else if constexpr (std::is_arithmetic_v<Key>)
            return (a > b) - (a < b);
        else
            this->RaiseAbstract("Compare");
    }

    virtual Key KeyOfItem([[maybe_unused]] ConstItem item) const
    {
        if constexpr (std::is_same_v<Key, ConstItem>)
            return item;
        else
            this->RaiseAbstract("KeyOfItem");
    }

    /// `index` becomes that of the match (the first one with `Duplicates`) or the place to insert.
    virtual bool FindKey(Key key, int& index) const { return FindKeyInRange(0, this->Count() - 1, key, index); }

    bool FindKeyInRange(int low, int high, const Key& key, int& index) const
    {
        bool found = false;
        while (low <= high) {
            const int middle = (low + high) / 2;
            const int order = CompareAt(middle, key);
            if (order < 0) {
                low = middle + 1;
                continue;
            }
            high = middle - 1;
            found = found || order == 0;
            if (order == 0 && !Duplicates)
                low = middle;
        }
        index = low;
        return found;
    }

    bool FindFirstOfKey(const Key& key, int& index) const
    {
        if (!FindKey(key, index))
            return false;
        while (index > 0 && CompareAt(index - 1, key) == 0)
            --index;
        return true;
    }

    /// The item with that key, or null.
    Item Find(const Key& key) const requires std::is_pointer_v<Item>
    {
        int index = 0;
        return FindKey(key, index) ? this->ItemAt(index) : nullptr;
    }

    /// The first item with that key that passes `test`, or null.
    template <class Test>
    requires std::is_pointer_v<Item> Item FindFirstMatching(const Key& key, Test test)
    const
    {
        const int index = IndexAmongEqual(key, test);
        return index >= 0 ? this->ItemAt(index) : nullptr;
    }

    /// Refuses an item whose key is present, unless `Duplicates`. An owned item is then freed, so
    /// a caller that wants to keep it asks `FindKey` first.
    AddResult Add(Slot item) override
    {
        int index = 0;
        if (FindKey(KeyOfItem(detail::TItemTraits<T>::Get(item)), index) && !Duplicates)
            return {};
        return this->InsertAt(index, std::move(item));
    }

    int IndexOfItem(ConstItem item) const override
    {
        return IndexAmongEqual(KeyOfItem(item), [&](ConstItem other) { return other == item; });
    }

    void ReadItems(TBaseStream& stream) override
    {
        TColl<T>::ReadItems(stream);
        Duplicates = stream.ReadBoolean();
    }

    void WriteTo(TBaseStream& stream) const override
    {
        TColl<T>::WriteTo(stream);
        stream.WriteBoolean(Duplicates);
    }

    void LoadXML(TBaseStream& stream) override
    {
        stream.XMLBeginLoadClass(*this, "TSortedColl");
        // The flag follows the items; equal ones that were stored must not be lost before it is known.
        Duplicates = true;
        TColl<T>::LoadXML(stream);
        Duplicates = XMLTextToBool(stream.XMLLoadVar("Duplicates"));
        stream.XMLEndLoad();
    }

    void StoreXML(TBaseStream& stream) const override
    {
        stream.XMLBeginStoreClass(*this, "TSortedColl");
        TColl<T>::StoreXML(stream);
        stream.XMLStoreVar("Duplicates", BoolToXMLText(Duplicates));
        stream.XMLEndStore();
    }

protected:
    bool AcceptsItemsInOrder() const override { return this->IsEmpty(); }

private:
    int CompareAt(int index, const Key& key) const { return Compare(KeyOfItem(this->ItemAt(index)), key); }

    template <class Test>
    int IndexAmongEqual(const Key& key, Test test) const
    {
        int index = 0;
        if (!FindFirstOfKey(key, index))
            return -1;
        do {
            if (test(this->ItemAt(index)))
                return index;
        } while (++index < this->Count() && CompareAt(index, key) == 0);
        return -1;
    }
};

/// Borrowed pointers in the order of their addresses.
template <class T>
class TSortPtrCollection : public TSortedColl<T*>
{
public:
    using TSortedColl<T*>::TSortedColl;

    int Compare(const T* a, const T* b) const override { return std::less<>()(b, a) - std::less<>()(a, b); }
};

/// An unsorted collection without equal items, searched from the start.
template <class T = TBaseObject>
class TSearchCollection : public TColl<T>
{
public:
    using typename TColl<T>::Slot;
    using typename TColl<T>::ConstItem;
    using typename TColl<T>::AddResult;
    using TColl<T>::TColl;

    /// 0 when the two are equal.
    virtual int Compare(ConstItem /*key*/, ConstItem /*item*/) const { TBaseObject::RaiseAbstractUnknown(); }

    /// `index` becomes that of the first equal item, or `Count()`.
    bool FindKey(ConstItem key, int& index) const
    {
        for (index = 0; index < this->Count(); ++index)
            if (Compare(key, this->ItemAt(index)) == 0)
                return true;
        return false;
    }

    AddResult Add(Slot item) override
    {
        int index = 0;
        if (FindKey(detail::TItemTraits<T>::Get(item), index))
            return {};
        return this->PushLast(std::move(item));
    }
};

} // namespace qor::core
