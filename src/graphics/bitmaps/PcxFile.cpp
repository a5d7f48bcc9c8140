#include "graphics/bitmaps/Dib.h"
#include "graphics/bitmaps/ImageWriting.h"
#include "lib/core/Stream.h"

#include <algorithm>

namespace qor::graphics {

using namespace qor::gui;
using core::TBaseStream;

namespace {

constexpr int MaxSide = 32766;
constexpr int RunMarker = 192;
constexpr int LongestRun = 63;
constexpr int PaletteMarker = 12;
constexpr int HeaderColors = 16;
constexpr int TrailerColors = 256;

/// What the header holds when the picture's own colours follow its rows.
constexpr COLORREF DisplayColors[HeaderColors] = {
    RGB(0, 0, 0),     RGB(128, 0, 0),     RGB(0, 128, 0),     RGB(128, 128, 0),   RGB(0, 0, 128), RGB(128, 0, 128),
    RGB(0, 128, 128), RGB(128, 128, 128), RGB(192, 192, 192), RGB(255, 0, 0),     RGB(0, 255, 0), RGB(255, 255, 0),
    RGB(0, 0, 255),   RGB(255, 0, 255),   RGB(0, 255, 255),   RGB(255, 255, 255),
};

/// Other pictures take a byte for each pixel: readers ignore the palette of a 1-bit file.
bool HasNibbles(const TDib& dib)
{
    return dib.ColorCount() == HeaderColors;
}

int BytesPerLine(const TDib& dib)
{
    const int pairs = (dib.Width() + 1) / 2;
    return HasNibbles(dib) ? pairs : 2 * pairs;
}

void WriteHeader(TBaseStream& stream, const TDib& dib)
{
    constexpr int Manufacturer = 10;
    constexpr int Version = 5;
    constexpr int RunLengthCoded = 1;
    constexpr int InColour = 1;
    constexpr int FillerBytes = 58;
    for (const int value : {Manufacturer, Version, RunLengthCoded, HasNibbles(dib) ? 4 : 8})
        stream.WriteByte(value);
    for (const int value : {0, 0, dib.Width() - 1, dib.Height() - 1, dib.Width(), dib.Height()})
        stream.WriteInt16(value);
    stream.WriteBytes(
        RgbTable(HasNibbles(dib) ? dib : TDib::CreateSized(1, 1, HeaderColors, DisplayColors), HeaderColors));
    stream.WriteByte(0);
    stream.WriteByte(dib.ReducedFrom24() ? 3 : 1);
    stream.WriteInt16(BytesPerLine(dib));
    stream.WriteInt16(InColour);
    stream.WriteBytes(std::string(FillerBytes, '\0'));
}

void WriteLine(TBaseStream& stream, std::vector<std::uint8_t> line, int length)
{
    line.resize(length);
    std::string coded;
    for (int start = 0, run = 0; start < length; start += run) {
        run = 1;
        while (run < LongestRun && start + run < length && line[start + run] == line[start])
            ++run;
        if (run > 1 || line[start] >= RunMarker)
            coded += static_cast<char>(RunMarker + run);
        coded += static_cast<char>(line[start]);
    }
    stream.WriteBytes(coded);
}

void WriteRow(TBaseStream& stream, const TDib& dib, int y)
{
    const auto packed = dib.Row(y);
    if (HasNibbles(dib))
        return WriteLine(stream, {packed.begin(), packed.end()}, BytesPerLine(dib));
    if (!dib.ReducedFrom24())
        return WriteLine(stream, dib.RowIndexes(y), BytesPerLine(dib));
    for (const auto channel : {&RGBQUAD::Red, &RGBQUAD::Green, &RGBQUAD::Blue}) {
        std::vector<std::uint8_t> plane(packed.size());
        std::ranges::transform(packed, plane.begin(), [&](std::uint8_t index) { return dib.Colors()[index].*channel; });
        WriteLine(stream, std::move(plane), BytesPerLine(dib));
    }
}

} // namespace

void TDib::WritePcx(TBaseStream& stream) const
{
    if (!CanWriteImage(stream, *this, MaxSide))
        return;
    WriteHeader(stream, *this);
    for (int y = 0; y < Height(); ++y)
        WriteRow(stream, *this, y);
    stream.WriteByte(PaletteMarker);
    if (!HasNibbles(*this))
        stream.WriteBytes(RgbTable(*this, TrailerColors));
    stream.TruncateHere();
}

} // namespace qor::graphics
