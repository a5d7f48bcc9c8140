#pragma once

#include "lib/core/CollBase.h"
#include "platform/system/Points.h"
#include "spectra/twod/model/Sections.h"

#include <algorithm>

namespace qor::spectra {

// How items are stored and ordered. A record does it itself, with `ReadFrom`, `WriteTo` and `Key`.

/// 16 bits.
void ReadItem(core::TBaseStream& stream, int& number);
void WriteItem(core::TBaseStream& stream, int number);
/// 16 bits for each coordinate.
void ReadItem(core::TBaseStream& stream, TPoint& point);
void WriteItem(core::TBaseStream& stream, TPoint point);
void ReadItem(core::TBaseStream& stream, TRPoint& point);
void WriteItem(core::TBaseStream& stream, TRPoint point);

void ReadItem(core::TBaseStream& stream, auto& record)
{
    record.ReadFrom(stream);
}
void WriteItem(core::TBaseStream& stream, const auto& record)
{
    record.WriteTo(stream);
}

inline int KeyOf(int number)
{
    return number;
}
inline std::pair<int, int> KeyOf(TPoint point)
{
    return {point.X, point.Y};
}
auto KeyOf(const auto& record)
{
    return record.Key();
}

/// A list of values with the stored form of a collection.
template <typename Item>
class TD2Collection : public core::TCollBase
{
public:
    TD2Collection() : TCollBase(Growth, Growth) {}

    int Count() const { return static_cast<int>(m_items.size()); }
    const Item& operator[](int index) const { return m_items[index]; }
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

protected:
    void InsertAt(int index, Item item)
    {
        if (MakeRoom(Count()))
            m_items.insert(m_items.begin() + index, std::move(item));
    }

private:
    static constexpr int Growth = 10;

    int SlotCount() const override { return Count(); }
    bool OwnsSlots() const override { return true; }
    void ClearSlots() override { m_items.clear(); }
    void LoadSlot(core::TBaseStream& stream) override { ReadItem(stream, m_items.emplace_back()); }
    void StoreSlot(core::TBaseStream& stream, int index) const override { WriteItem(stream, m_items[index]); }
    void LoadSlotXML(core::TBaseStream&) override { RaiseAbstract("LoadSlotXML"); }
    void StoreSlotXML(core::TBaseStream&, int) const override { RaiseAbstract("StoreSlotXML"); }

    std::vector<Item> m_items;
};

/// Kept in the order of the items' keys.
template <typename Item>
class TD2SortedCollection : public TD2Collection<Item>
{
public:
    using TKey = decltype(KeyOf(std::declval<const Item&>()));

    bool Duplicates = false;

    /// The first item with the key, or null.
    const Item* Find(const TKey& key) const
    {
        const auto place = PlaceOf(key);
        return place != this->end() && KeyOf(*place) == key ? &*place : nullptr;
    }

    /// Drops an item whose key is present, unless `Duplicates`.
    void Add(Item item)
    {
        const TKey key = KeyOf(item);
        if (Duplicates || !Find(key))
            this->InsertAt(static_cast<int>(PlaceOf(key) - this->begin()), std::move(item));
    }

    void ReadItems(core::TBaseStream& stream) override
    {
        TD2Collection<Item>::ReadItems(stream);
        Duplicates = stream.ReadBoolean();
    }

    void WriteTo(core::TBaseStream& stream) const override
    {
        TD2Collection<Item>::WriteTo(stream);
        stream.WriteBoolean(Duplicates);
    }

private:
    auto PlaceOf(const TKey& key) const
    {
        return std::partition_point(this->begin(), this->end(), [&](const Item& item) { return KeyOf(item) < key; });
    }
};

/// A sorted collection that is stored behind an empty section.
template <typename Item>
class TD2SortedTable : public TD2SortedCollection<Item>
{
public:
    void ReadItems(core::TBaseStream& stream) override
    {
        SkipSection(stream);
        TD2SortedCollection<Item>::ReadItems(stream);
    }

    void WriteTo(core::TBaseStream& stream) const override
    {
        WriteEmptySection(stream);
        TD2SortedCollection<Item>::WriteTo(stream);
    }
};

using TD2PointColl = TD2Collection<TPoint>;
using TD2SortedPointColl = TD2SortedCollection<TPoint>;
using TD2SortedIntegerColl = TD2SortedTable<int>;

} // namespace qor::spectra
