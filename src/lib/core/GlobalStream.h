#pragma once

#include "lib/core/Stream.h"
#include "platform/system/GlobalMemory.h"

namespace qor::core {

/// A stream in a global-memory block: the form in which modules hand data to each other. Size and position live in
/// the block's header. The block outlives the stream; whoever holds the handle last frees it.
class TGMStream : public TBaseStream
{
public:
    static constexpr int HeaderSize = 22;

    /// A new block with room for `initialSize` bytes, growing by `delta`. Throws `EFail`.
    TGMStream(int initialSize, int delta);
    /// Attaches to a block at position 0. Throws `EFail` unless it has a header that fits it.
    explicit TGMStream(system::HGLOBAL handle);

    system::HGLOBAL Handle = nullptr;

    /// Frees the block; from then on the stream is empty and transfers do nothing.
    void FreeHandle();

    /// Reads even after an error; a short read leaves the buffer as it is.
    void ReadData(void* buffer, int count) override;
    void WriteData(const void* buffer, int count) override;
    void SeekTo(int position) override;
    void TruncateHere() override;
    int GetSize() override;
    int GetPosition() override;

private:
    bool MakeRoom(std::int64_t size);
};

/// Unlocks and frees the block whose locked address is given.
void GlobalFreeLocked(const void* address);

} // namespace qor::core
