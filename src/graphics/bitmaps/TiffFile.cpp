#include "graphics/bitmaps/Dib.h"
#include "graphics/bitmaps/ImageWriting.h"
#include "lib/core/Stream.h"

namespace qor::graphics {

using namespace qor::gui;
using core::TBaseStream;

namespace {

constexpr int MaxSide = 65535;

enum TFieldType : std::uint16_t
{
    Short = 3,
    Long = 4,
    Rational = 5
};

enum TTag : std::uint16_t
{
    SubfileType = 254,
    ImageWidth = 256,
    ImageLength = 257,
    BitsPerSample = 258,
    Compression = 259,
    Photometric = 262,
    FillOrder = 266,
    StripOffsets = 273,
    Orientation = 274,
    SamplesPerPixel = 277,
    RowsPerStrip = 278,
    StripByteCounts = 279,
    XResolution = 282,
    YResolution = 283,
    PlanarConfiguration = 284,
    ResolutionUnit = 296,
    ColorMap = 320
};

struct TEntry
{
    TTag Tag;
    TFieldType Type;
    std::int32_t Count;
    std::int32_t Value; ///< Or where the values lie, when they do not fit here.
};

/// After the directory come the colour map, the two resolutions, three sample sizes and the strip.
std::vector<TEntry> Directory(const TDib& dib)
{
    constexpr int RgbModel = 2;
    constexpr int PaletteModel = 3;
    constexpr int Inch = 2;
    constexpr int RationalSize = 8;
    constexpr int BytesAroundEntries = 18;

    const bool rgb = dib.ReducedFrom24();
    const int samples = rgb ? 3 : 1;
    const int entryCount = rgb ? 16 : 17;
    const int mapValues = rgb ? 0 : 3 * dib.ColorCount();
    const int map = entryCount * static_cast<int>(sizeof(TEntry)) + BytesAroundEntries;
    const int resolutions = map + 2 * mapValues;
    const int sampleSizes = resolutions + 2 * RationalSize;
    const int strip = sampleSizes + 2 * 3;

    std::vector<TEntry> entries{
        {SubfileType, Long, 1, 0},
        {ImageWidth, Short, 1, dib.Width()},
        {ImageLength, Short, 1, dib.Height()},
        {BitsPerSample, Short, samples, rgb ? sampleSizes : dib.Header().BitCount},
        {Compression, Short, 1, 1},
        {Photometric, Short, 1, rgb ? RgbModel : PaletteModel},
        {FillOrder, Short, 1, 1},
        {StripOffsets, Long, 1, strip},
        {Orientation, Short, 1, 1},
        {SamplesPerPixel, Short, 1, samples},
        {RowsPerStrip, Short, 1, dib.Height()},
        {StripByteCounts, Long, 1, samples * TDib::PackedRowBytes(dib.Width(), dib.Header().BitCount) * dib.Height()},
        {XResolution, Rational, 1, resolutions},
        {YResolution, Rational, 1, resolutions + RationalSize},
        {PlanarConfiguration, Short, 1, 1},
        {ResolutionUnit, Short, 1, Inch},
        {ColorMap, Short, mapValues, map},
    };
    entries.resize(entryCount);
    return entries;
}

void WriteDirectory(TBaseStream& stream, const TDib& dib)
{
    constexpr int TiffMagic = 42;
    constexpr int FirstDirectory = 8;
    stream.WriteBytes("II");
    stream.WriteWord(TiffMagic);
    stream.WriteCardinal(FirstDirectory);
    const std::vector<TEntry> entries = Directory(dib);
    stream.WriteWord(entries.size());
    for (const TEntry& entry : entries)
        stream.WriteValue(entry);
    stream.WriteInt64(0); // No further directory, and padding.
}

void WriteLongValues(TBaseStream& stream, const TDib& dib)
{
    constexpr int ByteToWord = 257;
    constexpr int Denominator = 256;
    constexpr int DotsPerInch = 300;
    for (const auto channel : {&RGBQUAD::Red, &RGBQUAD::Green, &RGBQUAD::Blue}) {
        for (const RGBQUAD& colour : dib.Colors().first(dib.ReducedFrom24() ? 0 : dib.ColorCount()))
            stream.WriteWord(colour.*channel * ByteToWord);
    }
    for (const int value : {DotsPerInch * Denominator, Denominator, DotsPerInch * Denominator, Denominator})
        stream.WriteCardinal(value);
    for (int sample = 0; sample < 3; ++sample)
        stream.WriteWord(dib.ReducedFrom24() ? 8 : 0);
}

void WriteStrip(TBaseStream& stream, const TDib& dib)
{
    const std::string table = RgbTable(dib, dib.ColorCount());
    for (int y = 0; y < dib.Height(); ++y) {
        std::string row;
        for (const std::uint8_t byte : dib.Row(y)) {
            if (dib.ReducedFrom24())
                row.append(table, 3 * byte, 3);
            else
                row += static_cast<char>(byte);
        }
        stream.WriteBytes(row);
    }
}

} // namespace

void TDib::WriteTiff(TBaseStream& stream) const
{
    if (!CanWriteImage(stream, *this, MaxSide))
        return;
    WriteDirectory(stream, *this);
    WriteLongValues(stream, *this);
    WriteStrip(stream, *this);
    stream.TruncateHere();
}

} // namespace qor::graphics
