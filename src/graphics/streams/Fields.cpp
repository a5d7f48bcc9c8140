#include "graphics/streams/Fields.h"

#include "lib/core/Stream.h"

namespace qor::graphics {

using core::TBaseStream;

int ReadInt24(TBaseStream& stream)
{
    const auto bytes = stream.ReadValue<std::array<std::uint8_t, 3>>();
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16;
}

void WriteInt24(TBaseStream& stream, int value)
{
    stream.WriteInt16(value);
    stream.WriteByte(static_cast<std::uint8_t>(value >> 16));
}

int ReadPayloadLength(TBaseStream& stream)
{
    const int shortLength = stream.ReadByte();
    return shortLength != 0 ? shortLength : stream.ReadLongInt();
}

void WritePayloadLength(TBaseStream& stream, int length)
{
    const bool isShort = length >= 1 && length <= UINT8_MAX;
    stream.WriteByte(isShort ? static_cast<std::uint8_t>(length) : 0);
    if (!isShort)
        stream.WriteLongInt(length);
}

std::string NewPCharBuffer(int length)
{
    return length < 1 ? std::string() : std::string(length, '\0');
}

std::uint16_t ReadWordBE(TBaseStream& stream)
{
    const auto bytes = stream.ReadValue<std::array<std::uint8_t, 2>>();
    return static_cast<std::uint16_t>(bytes[0] << 8 | bytes[1]);
}

TPoint ReadPointBE(TBaseStream& stream)
{
    const auto y = static_cast<std::int16_t>(ReadWordBE(stream));
    const auto x = static_cast<std::int16_t>(ReadWordBE(stream));
    return {x, y};
}

TRect ReadRectBE(TBaseStream& stream)
{
    const TPoint topLeft = ReadPointBE(stream);
    const TPoint bottomRight = ReadPointBE(stream);
    return {topLeft.X, topLeft.Y, bottomRight.X, bottomRight.Y};
}

void WriteWordBE(TBaseStream& stream, int value)
{
    stream.WriteByte(static_cast<std::uint8_t>(value >> 8));
    stream.WriteByte(static_cast<std::uint8_t>(value));
}

void WritePointBE(TBaseStream& stream, TPoint point)
{
    WriteWordBE(stream, point.Y);
    WriteWordBE(stream, point.X);
}

void WriteRectBE(TBaseStream& stream, const TRect& rect)
{
    WritePointBE(stream, rect.TopLeft());
    WritePointBE(stream, rect.BottomRight());
}

} // namespace qor::graphics
