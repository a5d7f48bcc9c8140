#pragma once

#include "lib/core/Stream.h"

namespace qor::core {

/// Codes of `TCollBase::ReportError`. Those below `Load` always throw.
namespace CollError {
inline constexpr int Index = -1;
inline constexpr int Overflow = -2;
inline constexpr int Load = -3;
inline constexpr int TooBigForOldFormat = -4;
inline constexpr int Empty = -7;
} // namespace CollError

namespace CollTypeId {
inline constexpr std::uint16_t Coll = 50;
inline constexpr std::uint16_t StringColl = 51;
inline constexpr std::uint16_t StrColl = 52;
inline constexpr std::uint16_t SortedStrColl = 53;
inline constexpr std::uint16_t PCharColl = 69;
} // namespace CollTypeId

inline constexpr bool CollUseOldFormat = true;
inline constexpr bool CollNewFormatWhenTooBig = false;
inline constexpr bool CollFailWhenTooBig = true;
inline constexpr bool CollHardErrorsRaise = true;
inline constexpr int MaxCollCount = 268435456;
inline constexpr int MaxOldFormatCount = 16380;

enum class TItemChange
{
    Stored = 1,
    Leaving = 2
};

/// What all collections share, whatever their items: growth, errors and the frame of the stored forms.
class TCollBase : public TBaseObject
{
public:
    /// Soft errors throw `EColl` too. Without it a bad index gives null or does nothing.
    bool RaiseOnError = true;
    /// In the new format each item is written in a chunk of its own.
    bool ItemChunks = true;
    /// Written with 16-bit counts.
    bool OldFormat = CollUseOldFormat;
    /// The growth step of `Limit`.
    int Delta = 0;

    /// The nominal capacity. It is part of the stored forms and allocates nothing.
    int Limit() const { return m_limit; }
    /// Sets `Limit`, never below the count.
    virtual void SetCapacity(int limit);
    virtual void ReportError(int code, int data) const;

    /// Replaces the content by a stored collection. Items keep their stored order; reading stops at
    /// the stream's first error.
    virtual void ReadItems(TBaseStream& stream);
    virtual void WriteTo(TBaseStream& stream) const;

    void LoadXML(TBaseStream& stream) override;
    void StoreXML(TBaseStream& stream) const override;
    std::uint16_t GetStreamTypeId() const override { return CollTypeId::Coll; }

protected:
    TCollBase(int limit, int delta);

    virtual void ItemChanged(TItemChange /*kind*/, int /*index*/) {}

    /// Raises `Limit` for one more item when needed; false when the collection is full.
    bool MakeRoom(int count) { return count < m_limit || Grow(count); }
    /// Reports a bad index unless it lies below `end`.
    bool CheckIndex(int index, int end) const
    {
        if (index >= 0 && index < end)
            return true;
        ReportError(CollError::Index, index);
        return false;
    }

private:
    virtual int SlotCount() const = 0;
    virtual bool OwnsSlots() const = 0;
    virtual void ClearSlots() = 0;
    virtual void LoadSlot(TBaseStream& stream) = 0;
    virtual void StoreSlot(TBaseStream& stream, int index) const = 0;
    virtual void LoadSlotXML(TBaseStream& stream) = 0;
    virtual void StoreSlotXML(TBaseStream& stream, int index) const = 0;

    bool Grow(int count);
    void ReadBody(TBaseStream& stream, int count, int limit, int delta);
    void WriteOldFormat(TBaseStream& stream) const;
    void WriteNewFormat(TBaseStream& stream) const;

    int m_limit = 0;
    int m_growCount = 0;
};

/// Reads a collection whose items only the subclass knows how to load; `args` go to its constructor.
template <class Coll, class... Args>
requires std::is_base_of_v<TCollBase, Coll> std::unique_ptr<Coll> LoadCollection(TBaseStream& stream, Args&&... args)
{
    auto collection = std::make_unique<Coll>(std::forward<Args>(args)...);
    collection->ReadItems(stream);
    return collection;
}

} // namespace qor::core
