#include "exchange/skc/SkcRecords.h"

#include "exchange/builders/ImportedObjects.h"
#include "graphics/units/Units.h"

#include <algorithm>
#include <cmath>

namespace qor::exchange {

using namespace graphics;
using core::TMemStream;

namespace {

constexpr int SkcResolution = 720;
constexpr int LengthFieldSize = 2;
constexpr int PointSize = 4;
constexpr std::uint16_t LabelStyles = FontBold | FontItalic;

void AppendPoint(TMemStream& payload, TPoint point)
{
    payload.WriteInt16(ToSkcLength(point.X));
    payload.WriteInt16(ToSkcLength(point.Y));
}

} // namespace

int FromSkcLength(int length)
{
    return length * LogicalResolution / SkcResolution + 1;
}

int ToSkcLength(int length)
{
    return static_cast<int>(
        std::clamp<std::int64_t>(std::int64_t{length} * SkcResolution / LogicalResolution, INT16_MIN, INT16_MAX));
}

int FromSkcWidth(int width)
{
    return std::min(FromSkcLength(width), UINT8_MAX);
}

std::uint16_t FontStyleFromSkc(unsigned bits)
{
    std::uint16_t style = 0;
    for (const auto& [fileBit, styleBit] : Skc::StyleBits)
        style |= bits & fileBit ? styleBit : 0;
    return style & FontSuperscript ? style & ~FontSubscript : style;
}

std::uint8_t FontStyleToSkc(std::uint16_t style)
{
    std::uint8_t bits = 0;
    for (const auto& [fileBit, styleBit] : Skc::StyleBits)
        bits |= style & styleBit ? fileBit : 0;
    return bits;
}

// Reading

TSkcRecord::TSkcRecord(core::TBaseStream& file) : Tag(file.ReadValue<TSkcTag>())
{
    const int length = file.ReadWord();
    RequireOfFile(length >= LengthFieldSize);
    WriteBytes(file.ReadBytes(length - LengthFieldSize));
    RequireOfFile(file.IsOk());
    TMemStream::SeekTo(0);
}

TPoint TSkcRecord::ReadPoint()
{
    return {FromSkcLength(ReadInt16()), FromSkcLength(ReadInt16())};
}

TRect TSkcRecord::ReadRect()
{
    const std::array corners{ReadPoint(), ReadPoint()};
    return {corners[0].X, corners[0].Y, corners[1].X, corners[1].Y};
}

float TSkcRecord::ReadCoordinate()
{
    const double value = ReadSingle();
    RequireOfFile(std::isfinite(value));
    return static_cast<float>(
        std::clamp<double>(value * LogicalResolution / SkcResolution, -LogicalSpaceSize, LogicalSpaceSize));
}

COLORREF TSkcRecord::ReadColor()
{
    const auto [red, green, blue] = ReadValue<std::array<std::uint8_t, 3>>();
    return gui::RGB(red, green, blue);
}

std::vector<TPoint> TSkcRecord::ReadPoints()
{
    ReadWord(); // The size once more.
    const int count = ReadWord();
    RequireOfFile(CanRead(count, PointSize));
    std::vector<TPoint> points(count);
    std::ranges::generate(points, [this] { return ReadPoint(); });
    return points;
}

void TSkcRecord::ReadFont(TGrFontInfo& font)
{
    if (std::string face = ReadShortPChar(); !face.empty())
        font.Face = std::move(face);
    font.Size = LimitFontSize(FromSkcLength(ReadInt16()) / 2);
    font.Style = FontStyleFromSkc(ReadByte()) & LabelStyles;
}

TSkcTag TSkcInput::NextTag() const
{
    RequireOfFile(!AtEnd());
    const auto tag = m_file.ReadValue<TSkcTag>();
    m_file.SkipBytes(-1);
    return tag;
}

bool TSkcInput::HasProperty() const
{
    const TSkcTag tag = NextTag();
    return tag != TSkcTag::Object && tag != TSkcTag::BeginLevel && tag != TSkcTag::EndLevel;
}

// Writing

void TSkcOutput::Write(TSkcTag tag, std::string_view payload)
{
    const std::size_t length = payload.size() + LengthFieldSize;
    if (length > UINT16_MAX)
        m_file.SetErrorCode(core::StreamError::Write);
    m_file.WriteValue(tag);
    m_file.WriteWord(static_cast<std::uint16_t>(length));
    m_file.WriteBytes(payload);
}

void TSkcOutput::BeginObject(TSkcKind kind)
{
    ++ObjectCount;
    WriteByte(TSkcTag::Object, static_cast<int>(kind));
}

void TSkcOutput::WriteByte(TSkcTag tag, int value)
{
    Write(tag, std::string(1, static_cast<char>(std::clamp(value, 0, UINT8_MAX))));
}

void TSkcOutput::WriteWords(TSkcTag tag, std::initializer_list<int> values)
{
    TMemStream payload;
    for (const int value : values)
        payload.WriteInt16(std::clamp(value, 0, UINT16_MAX));
    Write(tag, payload.Bytes());
}

void TSkcOutput::WriteCoordinates(TSkcTag tag, std::initializer_list<float> values)
{
    TMemStream payload;
    for (const float value : values)
        payload.WriteSingle(value * SkcResolution / LogicalResolution);
    Write(tag, payload.Bytes());
}

void TSkcOutput::WriteText(TSkcTag tag, std::string_view text)
{
    TMemStream payload;
    payload.WriteShortString(text);
    Write(tag, payload.Bytes());
}

void TSkcOutput::WriteColor(TSkcTag tag, COLORREF color)
{
    Write(tag, std::string{static_cast<char>(color), static_cast<char>(color >> 8), static_cast<char>(color >> 16)});
}

void TSkcOutput::WritePoints(TSkcTag tag, std::initializer_list<TPoint> points)
{
    TMemStream payload;
    for (const TPoint point : points)
        AppendPoint(payload, point);
    Write(tag, payload.Bytes());
}

void TSkcOutput::WriteVertices(std::span<const TPoint> points)
{
    const int count = static_cast<int>(points.size());
    TMemStream payload;
    payload.WriteInt16(count * PointSize + LengthFieldSize);
    payload.WriteInt16(count);
    for (const TPoint point : points)
        AppendPoint(payload, point);
    Write(TSkcTag::Vertices, payload.Bytes());
}

void TSkcOutput::WriteFont(const TGrFontInfo& font)
{
    TMemStream payload;
    payload.WriteShortString(font.Face);
    payload.WriteInt16(ToSkcLength(2 * font.Size));
    payload.WriteByte(FontStyleToSkc(font.Style & LabelStyles));
    Write(TSkcTag::Font, payload.Bytes());
}

} // namespace qor::exchange
