#include "lib/core/GlobalStream.h"

#include <algorithm>
#include <limits>

namespace qor::core {
namespace {

using namespace qor::system;

constexpr std::uint16_t BlockSignature = 0xF102;
constexpr std::int64_t LargestCapacity = std::numeric_limits<std::int32_t>::max() - TGMStream::HeaderSize;

#pragma pack(push, 1)
struct TBlockHeader
{
    std::uint16_t Signature = BlockSignature;
    std::int32_t InitialSize = 0;
    std::int32_t Delta = 0;
    std::int32_t Size = 0;
    std::int32_t Position = 0;
    std::int32_t Capacity = 0;
};
#pragma pack(pop)
static_assert(sizeof(TBlockHeader) == TGMStream::HeaderSize);

/// The block of a stream, locked for one operation.
class TLockedBlock : public TGlobalLock
{
public:
    using TGlobalLock::TGlobalLock;

    TBlockHeader* operator->() const { return reinterpret_cast<TBlockHeader*>(Data()); }
    char* Current() const { return Data() + sizeof(TBlockHeader) + (*this)->Position; }
};

bool IsSound(const TLockedBlock& block)
{
    return block.Size() >= sizeof(TBlockHeader) && block->Signature == BlockSignature && block->InitialSize >= 0 &&
           block->Size >= 0 && block->Size <= block->Capacity &&
           static_cast<std::size_t>(block->Capacity) <= block.Size() - sizeof(TBlockHeader);
}

} // namespace

TGMStream::TGMStream(int initialSize, int delta)
{
    if (initialSize >= 0)
        Handle = GlobalAlloc(GHND | GMEM_DDESHARE, sizeof(TBlockHeader) + static_cast<std::size_t>(initialSize));
    if (!Handle)
        Fail();
    const TGlobalLock block(Handle);
    std::construct_at(reinterpret_cast<TBlockHeader*>(block.Data()),
                      TBlockHeader{.InitialSize = initialSize, .Delta = delta, .Capacity = initialSize});
}

TGMStream::TGMStream(HGLOBAL handle) : Handle(handle)
{
    const TLockedBlock block(Handle);
    if (!IsSound(block))
        Fail();
    block->Position = 0;
}

void TGMStream::FreeHandle()
{
    GlobalFree(std::exchange(Handle, nullptr));
}

void TGMStream::ReadData(void* buffer, int count)
{
    const TLockedBlock block(Handle);
    if (!block)
        return;
    if (count < 0 || count > block->Size - block->Position)
        return ReportError(StreamError::Read, 0);
    std::copy_n(block.Current(), count, static_cast<char*>(buffer));
    block->Position += count;
}

void TGMStream::WriteData(const void* buffer, int count)
{
    if (count < 0)
        return ReportError(StreamError::Write, 0);
    if (!MakeRoom(std::int64_t{GetPosition()} + count) || !IsOk())
        return;
    const TLockedBlock block(Handle);
    std::copy_n(static_cast<const char*>(buffer), count, block.Current());
    block->Position += count;
    if (block->Size < block->Position)
        block->Size = block->Position;
}

void TGMStream::SeekTo(int position)
{
    const TLockedBlock block(Handle);
    if (!block)
        return;
    if (position < 0)
        return ReportError(StreamError::Access, position);
    block->Position = position;
}

void TGMStream::TruncateHere()
{
    if (!MakeRoom(GetPosition()))
        return;
    const TLockedBlock block(Handle);
    block->Size = block->Position;
}

int TGMStream::GetSize()
{
    const TLockedBlock block(Handle);
    return block ? block->Size : 0;
}

int TGMStream::GetPosition()
{
    const TLockedBlock block(Handle);
    return block ? block->Position : 0;
}

bool TGMStream::MakeRoom(std::int64_t size)
{
    std::int64_t capacity = 0;
    {
        const TLockedBlock block(Handle);
        if (!block)
            return false;
        if (block->Capacity >= size)
            return true;
        if (block->Delta > 0)
            capacity = block->InitialSize + ((size - block->InitialSize) / block->Delta + 1) * block->Delta;
    }
    if (capacity < size || capacity > LargestCapacity ||
        !GlobalReAlloc(Handle, sizeof(TBlockHeader) + static_cast<std::size_t>(capacity), GHND)) {
        ReportError(StreamError::Write, 0);
        return false;
    }
    const TLockedBlock grown(Handle);
    grown->Capacity = static_cast<std::int32_t>(capacity);
    return true;
}

void GlobalFreeLocked(const void* address)
{
    GlobalFree(GlobalHandle(address));
}

} // namespace qor::core
