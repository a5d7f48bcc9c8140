#pragma once

#include "platform/system/Points.h"

#include <cstdint>
#include <string>

namespace qor::core {
class TBaseStream;
}

// Field encodings of documents and of other programs' files. Errors stay in the stream's status.
namespace qor::graphics {

/// Unsigned, least significant byte first.
int ReadInt24(core::TBaseStream& stream);
void WriteInt24(core::TBaseStream& stream, int value);

/// One byte for 1 to 255; otherwise a zero byte and 32 bits.
int ReadPayloadLength(core::TBaseStream& stream);
void WritePayloadLength(core::TBaseStream& stream, int length);

/// Room for a text that the caller fills in; empty for a length below 1.
std::string NewPCharBuffer(int length);

// Big-endian 16-bit values. A point is y, x; a rectangle is top, left, bottom, right.

std::uint16_t ReadWordBE(core::TBaseStream& stream);
TPoint ReadPointBE(core::TBaseStream& stream);
TRect ReadRectBE(core::TBaseStream& stream);
void WriteWordBE(core::TBaseStream& stream, int value);
void WritePointBE(core::TBaseStream& stream, TPoint point);
void WriteRectBE(core::TBaseStream& stream, const TRect& rect);

} // namespace qor::graphics
