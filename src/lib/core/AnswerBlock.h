#pragma once

#include "lib/core/GlobalStream.h"

namespace qor::core {

/// A new stream block with what `write` puts into it, for a library to hand to its caller.
/// Throws, leaving no block behind, when it cannot be written.
template <typename Writer>
system::HGLOBAL WriteToNewBlock(Writer write)
{
    constexpr int Growth = 4096;
    TGMStream stream(Growth, Growth);
    stream.RaiseOnError = true;
    try {
        write(stream);
    } catch (...) {
        stream.FreeHandle();
        throw;
    }
    return stream.Handle;
}

} // namespace qor::core
