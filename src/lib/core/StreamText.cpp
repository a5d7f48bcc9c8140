#include "lib/core/Stream.h"

#include <algorithm>
#include <limits>

// The texts and lines of TBaseStream.
namespace qor::core {
namespace {

constexpr char FixedStringPadding = '0';

bool IsLineEnd(char c)
{
    return c == '\r' || c == '\n';
}

std::string_view UpToTerminator(std::string_view text)
{
    return text.substr(0, text.find('\0'));
}

/// Writes the length as a `Length` and as much of the text as that can count; false when it was cut.
template <class Length>
bool WriteWithLength(TBaseStream& stream, std::string_view text)
{
    const std::string_view kept = text.substr(0, std::numeric_limits<Length>::max());
    stream.WriteValue(static_cast<Length>(kept.size()));
    stream.WriteBytes(kept);
    return kept.size() == text.size();
}

/// Having read `first`, a CR or LF, takes the other of the two when it follows.
void FinishLineEnd(TBaseStream& stream, char first)
{
    if (stream.BytesLeft() == 0)
        return;
    if (const char second = stream.ReadChar(); !IsLineEnd(second) || second == first)
        stream.SkipBytes(-1);
}

} // namespace

std::string TBaseStream::ReadLongString()
{
    return ReadBytes(std::max(ReadLongInt(), 0));
}

std::string TBaseStream::ReadPChar()
{
    return std::string(UpToTerminator(ReadString()));
}

std::string TBaseStream::ReadShortPChar()
{
    return std::string(UpToTerminator(ReadShortString()));
}

std::string TBaseStream::ReadFixedString(int width)
{
    const int length = ReadByte();
    if (length > width) {
        ReportError(StreamError::StringTooLong, length);
        return {};
    }
    return ReadBytes(width).substr(0, static_cast<std::size_t>(length));
}

bool TBaseStream::WriteString(std::string_view text)
{
    return WriteWithLength<std::uint16_t>(*this, text);
}

bool TBaseStream::WriteShortString(std::string_view text)
{
    return WriteWithLength<std::uint8_t>(*this, text);
}

bool TBaseStream::WriteLongString(std::string_view text)
{
    return WriteWithLength<std::int32_t>(*this, text);
}

bool TBaseStream::WritePChar(std::string_view text)
{
    return WriteString(UpToTerminator(text));
}

bool TBaseStream::WriteShortPChar(std::string_view text)
{
    return WriteShortString(UpToTerminator(text));
}

bool TBaseStream::WriteLongPChar(std::string_view text)
{
    return WriteLongString(UpToTerminator(text));
}

void TBaseStream::WriteFixedString(std::string_view text, int width)
{
    const auto fieldSize = static_cast<std::size_t>(std::clamp(width, 0, UINT8_MAX));
    text = text.substr(0, fieldSize);
    WriteShortString(text);
    WriteBytes(std::string(fieldSize - text.size(), FixedStringPadding));
}

std::string TBaseStream::ReadLine()
{
    std::string line;
    for (int left = BytesLeft(); left > 0 && IsOk(); --left) {
        const char c = ReadChar();
        if (IsLineEnd(c)) {
            FinishLineEnd(*this, c);
            break;
        }
        line += c;
    }
    if (!IsOk())
        line.clear();
    return line;
}

bool TBaseStream::AtLineEnd()
{
    if (BytesLeft() == 0)
        return IsOk();
    const char c = ReadChar();
    SkipBytes(-1);
    return IsOk() && IsLineEnd(c);
}

void TBaseStream::SkipLineEnd()
{
    ReadLine();
}

void TBaseStream::WriteLine(std::string_view text)
{
    WriteBytes(text);
    WriteLineEnd();
}

void TBaseStream::WriteLineEnd()
{
    WriteBytes("\r\n");
}

} // namespace qor::core
