#include "lib/core/CollBase.h"

#include "lib/core/Numbers.h"

#include <algorithm>

namespace qor::core {
namespace {

/// The growth step of a collection that has none of its own.
constexpr int DefaultDelta = 64;
/// After this many steps a collection grows by a quarter at least.
constexpr int FixedGrowthSteps = 5;
constexpr int DeltaAfterBadHeader = 10;

constexpr std::uint8_t FlagRaiseOnError = 1;
constexpr std::uint8_t FlagShouldFreeItem = 2;
constexpr std::uint8_t FlagItemChunks = 4;

/// Count, limit and delta in the old format; all zero marks the new one.
using TOldHeader = std::array<std::int16_t, 3>;

std::int16_t OldFormatValue(int value)
{
    return static_cast<std::int16_t>(std::clamp(value, 0, MaxOldFormatCount));
}

} // namespace

TCollBase::TCollBase(int limit, int delta) : Delta(delta), m_limit(std::clamp(limit, 0, MaxCollCount)) {}

void TCollBase::SetCapacity(int limit)
{
    m_limit = std::clamp(limit, SlotCount(), MaxCollCount);
}

void TCollBase::ReportError(int code, int data) const
{
    if (RaiseOnError || (CollHardErrorsRaise && code < CollError::Load))
        throw EColl(this, data, code);
}

bool TCollBase::Grow(int count)
{
    int step = Delta > 0 ? Delta : DefaultDelta;
    if (++m_growCount > FixedGrowthSteps)
        step = std::max({Delta, count / 4, 1});
    SetCapacity(count + std::min(step, MaxCollCount));
    if (count < m_limit)
        return true;
    ReportError(CollError::Overflow, m_limit);
    return false;
}

void TCollBase::ReadItems(TBaseStream& stream)
{
    ClearSlots();
    m_growCount = 0;
    const auto header = stream.ReadValue<TOldHeader>();
    if (!stream.IsOk())
        return;

    OldFormat = header != TOldHeader{};
    if (OldFormat) {
        RaiseOnError = true;
        ItemChunks = false;
        ReadBody(stream, header[0], header[1], header[2]);
        return;
    }
    const std::uint8_t flags = stream.BeginLoad();
    const auto [count, limit, delta] = stream.ReadValue<std::array<std::int32_t, 3>>();
    if (stream.IsOk()) {
        RaiseOnError = (flags & FlagRaiseOnError) != 0;
        ItemChunks = (flags & FlagItemChunks) != 0;
        ReadBody(stream, count, limit, delta);
    }
    stream.EndLoad();
}

void TCollBase::ReadBody(TBaseStream& stream, int count, int limit, int delta)
{
    if (count < 0 || limit < count || delta < 0 || count > MaxCollCount) {
        m_limit = 0;
        Delta = DeltaAfterBadHeader;
        // The stream must show the failure also when the collection's own report throws.
        stream.SetErrorCode(StreamError::BadCollection);
        ReportError(CollError::Load, -1);
        stream.ReportError(StreamError::BadCollection, -1);
        return;
    }
    Delta = delta;
    SetCapacity(limit);
    if (!stream.CanRead(count))
        return;
    for (int index = 0; index < count && stream.IsOk(); ++index) {
        if (ItemChunks)
            stream.BeginLoadAnyVersion();
        LoadSlot(stream);
        if (ItemChunks)
            stream.EndLoad();
    }
}

void TCollBase::WriteTo(TBaseStream& stream) const
{
    const bool tooBig = SlotCount() > MaxOldFormatCount;
    if (!OldFormat || (tooBig && CollNewFormatWhenTooBig)) {
        WriteNewFormat(stream);
    } else if (tooBig && CollFailWhenTooBig) {
        ReportError(CollError::TooBigForOldFormat, SlotCount());
        stream.ReportError(StreamError::CollectionTooBig, SlotCount());
    } else {
        WriteOldFormat(stream);
    }
}

void TCollBase::WriteOldFormat(TBaseStream& stream) const
{
    TOldHeader header{OldFormatValue(SlotCount()), OldFormatValue(m_limit), OldFormatValue(Delta)};
    // Three zeros would be taken for the new format; the step that a delta of 0 stands for avoids them.
    if (header == TOldHeader{})
        header[2] = DefaultDelta;
    stream.WriteValue(header);
    for (int index = 0; index < header[0]; ++index)
        StoreSlot(stream, index);
}

void TCollBase::WriteNewFormat(TBaseStream& stream) const
{
    stream.WriteValue(TOldHeader{});
    stream.BeginStore((RaiseOnError ? FlagRaiseOnError : 0) | (OwnsSlots() ? FlagShouldFreeItem : 0) |
                      (ItemChunks ? FlagItemChunks : 0));
    stream.WriteLongInt(SlotCount());
    stream.WriteLongInt(m_limit);
    stream.WriteLongInt(std::max(Delta, 0));
    for (int index = 0; index < SlotCount(); ++index) {
        if (ItemChunks)
            stream.BeginStore(0);
        StoreSlot(stream, index);
        if (ItemChunks)
            stream.EndStore();
    }
    stream.EndStore();
}

void TCollBase::LoadXML(TBaseStream& stream)
{
    ClearSlots();
    RaiseOnError = false;
    ItemChunks = false;
    OldFormat = false;

    stream.XMLBeginLoadClass(*this, "TColl");
    const int count = StrToInt(stream.XMLLoadVar("Count"));
    SetCapacity(StrToInt(stream.XMLLoadVar("Limit")));
    Delta = StrToInt(stream.XMLLoadVar("Delta"));
    stream.XMLLoadVar("ShouldFreeItem"); // The type of the collection decides who owns the items.
    stream.XMLBeginLoadRecord("Items");
    for (int index = 0; index < count && stream.IsOk(); ++index)
        LoadSlotXML(stream);
    stream.XMLEndLoad();
    stream.XMLEndLoad();
}

void TCollBase::StoreXML(TBaseStream& stream) const
{
    stream.XMLBeginStoreClass(*this, "TColl");
    stream.XMLStoreVar("Count", IntToString(SlotCount()));
    stream.XMLStoreVar("Limit", IntToString(m_limit));
    stream.XMLStoreVar("Delta", IntToString(Delta));
    stream.XMLStoreVar("ShouldFreeItem", BoolToXMLText(OwnsSlots()));
    stream.XMLBeginStoreRecord("Items");
    for (int index = 0; index < SlotCount(); ++index)
        StoreSlotXML(stream, index);
    stream.XMLEndStore();
    stream.XMLEndStore();
}

} // namespace qor::core
