#pragma once

#include <string>

namespace qor::core {
class TBaseStream;
}

// What the PCX, TIFF and GIF writers share.
namespace qor::graphics {

class TDib;

/// False for an empty bitmap, and with an error on the stream for one with a side longer than `maxSide`.
bool CanWriteImage(core::TBaseStream& stream, const TDib& dib, int maxSide);

/// Red, green and blue of the first `count` colours, black beyond the bitmap's table.
std::string RgbTable(const TDib& dib, int count);

} // namespace qor::graphics
