#include "exchange/cdx/CDXTree.h"

#include "exchange/builders/ImportedObjects.h"
#include "graphics/geometry/Angles.h"
#include "graphics/units/Units.h"

#include <algorithm>

namespace qor::exchange {

using namespace graphics;
using core::TBaseStream;

namespace {

constexpr std::string_view Signature = "VjCD0100";
constexpr int HeaderRest = 20;
constexpr int MaxDepth = 2 * MaxGroupDepth;
constexpr double FixedOne = 65536;

float FromFixedPoints(std::int32_t value)
{
    constexpr double PointsPerInch = 72;
    return static_cast<float>(
        std::clamp<double>(value / FixedOne * LogicalResolution / PointsPerInch, -LogicalSpaceSize, LogicalSpaceSize));
}

TRPoint ReadPoint(TBaseStream& stream)
{
    const float y = FromFixedPoints(stream.ReadLongInt());
    return {FromFixedPoints(stream.ReadLongInt()), y};
}

std::string ReadPropertyData(TBaseStream& stream)
{
    constexpr int LongLength = 0xFFFF;
    const int length = stream.ReadWord();
    return stream.ReadBytes(length == LongLength ? stream.ReadLongInt() : length);
}

/// The header of most files already opens the document, so at depth 0 the end tag may be missing.
void ReadContents(TBaseStream& stream, TCDXObj& object, int depth)
{
    RequireOfFile(depth <= MaxDepth);
    while (depth > 0 || stream.BytesLeft() > 0) {
        const auto tag = stream.ReadValue<TCDXTag>();
        if (tag == TCDXTag::End)
            return;
        if (tag < TCDXTag::Document)
            object.Properties[tag] = ReadPropertyData(stream);
        else
            ReadContents(stream, object.Children.emplace_back(TCDXObj{tag, stream.ReadCardinal(), {}, {}}), depth + 1);
    }
}

} // namespace

const std::string* TCDXObj::Data(TCDXTag property) const
{
    const auto found = Properties.find(property);
    return found == Properties.end() ? nullptr : &found->second;
}

int TCDXObj::Number(TCDXTag property, int fallback) const
{
    const std::string* data = Data(property);
    if (!data || data->empty())
        return fallback;
    TStrictStream stream(*data);
    return data->size() >= sizeof(std::int32_t)   ? stream.ReadLongInt()
           : data->size() >= sizeof(std::int16_t) ? stream.ReadSmallInt()
                                                  : stream.ReadShortInt();
}

float TCDXObj::Length(TCDXTag property, float fallback) const
{
    return Data(property) ? std::max(FromFixedPoints(Number(property)), 0.0F) : fallback;
}

TRPoint TCDXObj::Position() const
{
    const std::string* data = Data(TCDXTag::Position);
    if (!data)
        return {};
    TStrictStream stream(*data);
    return ReadPoint(stream);
}

TRRect TCDXObj::Rect(TCDXTag property) const
{
    const std::string* data = Data(property);
    if (!data)
        return {};
    TStrictStream stream(*data);
    return {ReadPoint(stream), ReadPoint(stream)};
}

std::vector<TRPoint> TCDXObj::CurvePoints() const
{
    std::vector<TRPoint> points;
    if (const std::string* data = Data(TCDXTag::CurvePoints)) {
        TStrictStream stream(*data);
        for (int count = stream.ReadInt16(); count > 0; --count)
            points.push_back(ReadPoint(stream));
    }
    return points;
}

double TCDXObj::Rotation() const
{
    return Number(TCDXTag::Rotation) / FixedOne * RadiansPerDegree;
}

TCDXObj ReadCDXTree(TBaseStream& stream)
{
    const std::string bytes = stream.ReadBytes(stream.BytesLeft());
    TStrictStream file(bytes);
    RequireOfFile(file.ReadBytes(Signature.size()) == Signature);
    file.Skip(HeaderRest);
    TCDXObj document;
    ReadContents(file, document, 0);
    RequireOfFile(!document.Children.empty());
    return document;
}

TCDXColorTable::TCDXColorTable(std::string_view data)
{
    TStrictStream stream(data);
    const auto component = [&] { return static_cast<std::uint8_t>(stream.ReadWord() >> 8); };
    for (int count = stream.ReadWord(); count > 0; --count) {
        const std::array rgb{component(), component(), component()};
        m_colors.push_back(gui::RGB(rgb[0], rgb[1], rgb[2]));
    }
}

COLORREF TCDXColorTable::At(int index) const
{
    constexpr int Background = 2;
    if (index >= 0 && index < std::ssize(m_colors))
        return m_colors[index];
    return index == Background ? WhiteColor : BlackColor;
}

TCDXFontTable::TCDXFontTable(std::string_view data)
{
    constexpr std::size_t MaxFaceLength = 31;
    TStrictStream stream(data);
    stream.ReadWord(); // The platform.
    for (int count = stream.ReadWord(); count > 0; --count) {
        const int id = stream.ReadWord();
        stream.ReadWord(); // The character set.
        if (const std::string face = stream.ReadString(); !face.empty())
            m_faces.emplace(id, face.substr(0, MaxFaceLength));
    }
}

std::string TCDXFontTable::FaceOf(int id) const
{
    const auto found = m_faces.find(id);
    return found == m_faces.end() ? "Arial" : found->second;
}

} // namespace qor::exchange
