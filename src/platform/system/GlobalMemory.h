#pragma once

#include <cstddef>
#include <string_view>

namespace qor::system {

/// A movable block that can be handed from one module of the process to another. A handle is a small number that is
/// never reused, so a stale or made-up one is refused rather than followed.
using HGLOBAL = struct TGlobalHandle*;

inline constexpr unsigned GMEM_MOVEABLE = 0x0002;
inline constexpr unsigned GMEM_ZEROINIT = 0x0040;
inline constexpr unsigned GMEM_DDESHARE = 0x2000;
inline constexpr unsigned GHND = GMEM_MOVEABLE | GMEM_ZEROINIT;

extern "C" {
/// Every block is movable and zero-filled, whatever the flags. Null when memory is short.
HGLOBAL GlobalAlloc(unsigned flags, std::size_t size);
/// Keeps the handle but may move the bytes; new ones are zero. Null, with the block intact, on failure.
HGLOBAL GlobalReAlloc(HGLOBAL block, std::size_t size, unsigned flags);
/// Null for a handle that names no block.
void* GlobalLock(HGLOBAL block);
/// True while other locks remain.
bool GlobalUnlock(HGLOBAL block);
std::size_t GlobalSize(HGLOBAL block);
/// Null on success, else the handle.
HGLOBAL GlobalFree(HGLOBAL block);
}

/// The block for which GlobalLock gave this address.
HGLOBAL GlobalHandle(const void* address);

/// A new block that holds a copy of the bytes.
HGLOBAL GlobalFromBytes(std::string_view bytes);

/// Keeps a block locked for a scope.
class TGlobalLock
{
public:
    explicit TGlobalLock(HGLOBAL block) : m_block(block), m_data(static_cast<char*>(GlobalLock(block))) {}
    ~TGlobalLock() { GlobalUnlock(m_block); }
    TGlobalLock(const TGlobalLock&) = delete;
    TGlobalLock& operator=(const TGlobalLock&) = delete;

    explicit operator bool() const { return m_data != nullptr; }
    char* Data() const { return m_data; }
    std::size_t Size() const { return GlobalSize(m_block); }
    std::string_view Bytes() const { return {m_data, Size()}; }

private:
    HGLOBAL m_block = nullptr;
    char* m_data = nullptr;
};

} // namespace qor::system
