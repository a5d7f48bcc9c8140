#include "platform/system/GlobalMemory.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <mutex>
#include <new>
#include <unordered_map>
#include <vector>

namespace qor::system {
namespace {

/// Streams count the bytes of a block in 32 bits.
constexpr std::size_t LargestBlock = std::numeric_limits<std::int32_t>::max();

struct TBlock
{
    std::vector<char> Bytes;
    int Locks = 0;

    bool Resize(std::size_t size)
    {
        if (size > LargestBlock)
            return false;
        try {
            Bytes.reserve(1); // an empty block has an address too
            Bytes.resize(size);
            return true;
        } catch (const std::bad_alloc&) {
            return false;
        }
    }
};

std::mutex heapMutex;
std::unordered_map<HGLOBAL, TBlock> blocks;
/// Starts above the numbers that messages use for flags and ids.
std::uintptr_t lastHandle = 0x10000;

TBlock* Find(HGLOBAL handle)
{
    const auto found = blocks.find(handle);
    return found == blocks.end() ? nullptr : &found->second;
}

} // namespace

HGLOBAL GlobalAlloc(unsigned /*flags*/, std::size_t size)
{
    TBlock block;
    if (!block.Resize(size))
        return nullptr;
    const std::lock_guard lock(heapMutex);
    const auto handle = reinterpret_cast<HGLOBAL>(++lastHandle);
    blocks.emplace(handle, std::move(block));
    return handle;
}

HGLOBAL GlobalReAlloc(HGLOBAL block, std::size_t size, unsigned /*flags*/)
{
    const std::lock_guard lock(heapMutex);
    TBlock* found = Find(block);
    return found && found->Resize(size) ? block : nullptr;
}

void* GlobalLock(HGLOBAL block)
{
    const std::lock_guard lock(heapMutex);
    TBlock* found = Find(block);
    if (!found)
        return nullptr;
    ++found->Locks;
    return found->Bytes.data();
}

bool GlobalUnlock(HGLOBAL block)
{
    const std::lock_guard lock(heapMutex);
    TBlock* found = Find(block);
    return found && found->Locks > 0 && --found->Locks > 0;
}

std::size_t GlobalSize(HGLOBAL block)
{
    const std::lock_guard lock(heapMutex);
    const TBlock* found = Find(block);
    return found ? found->Bytes.size() : 0;
}

HGLOBAL GlobalFree(HGLOBAL block)
{
    const std::lock_guard lock(heapMutex);
    return blocks.erase(block) ? nullptr : block;
}

HGLOBAL GlobalHandle(const void* address)
{
    const std::lock_guard lock(heapMutex);
    for (const auto& [handle, block] : blocks)
        if (block.Bytes.data() == address)
            return handle;
    return nullptr;
}

HGLOBAL GlobalFromBytes(std::string_view bytes)
{
    const HGLOBAL block = GlobalAlloc(GHND, bytes.size());
    if (const TGlobalLock lock(block); lock)
        std::copy(bytes.begin(), bytes.end(), lock.Data());
    return block;
}

} // namespace qor::system
