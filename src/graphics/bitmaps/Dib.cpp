#include "graphics/bitmaps/Dib.h"

#include "lib/core/Crc32.h"
#include "lib/core/Exceptions.h"
#include "lib/core/Numbers.h"

#include <algorithm>
#include <array>

namespace qor::graphics {

using namespace qor::gui;
using core::TrueRound;

namespace {

constexpr int FullColorCount = 256;
constexpr int CubeSide = 6;
constexpr int CubeColors = CubeSide * CubeSide * CubeSide;
constexpr int CubeStep = 51;
constexpr double GreyStep = 6.375;
/// Tripled for a 24-bit file, this still fits a stream.
constexpr std::int64_t MaxBitsSize = 512 << 20;

constexpr COLORREF Standard16Colors[] = {
    RGB(0, 0, 0),     RGB(0, 0, 128),     RGB(0, 128, 0),     RGB(0, 128, 128),   RGB(128, 0, 0), RGB(128, 0, 128),
    RGB(128, 128, 0), RGB(128, 128, 128), RGB(192, 192, 192), RGB(0, 0, 255),     RGB(0, 255, 0), RGB(0, 255, 255),
    RGB(255, 0, 0),   RGB(255, 0, 255),   RGB(255, 255, 0),   RGB(255, 255, 255),
};

std::array<COLORREF, FullColorCount> StandardColors()
{
    std::array<COLORREF, FullColorCount> colors{};
    for (int i = 0; i < CubeColors; ++i)
        colors[i] =
            RGB(i % CubeSide * CubeStep, i / CubeSide % CubeSide * CubeStep, i / CubeSide / CubeSide * CubeStep);
    for (int i = CubeColors; i < FullColorCount; ++i) {
        const int grey = TrueRound((i - CubeColors + 1) * GreyStep);
        colors[i] = RGB(grey, grey, grey);
    }
    return colors;
}

int BitCountFor(int colorCount)
{
    for (const int bitCount : {1, 4, 8}) {
        if (colorCount == 1 << bitCount)
            return bitCount;
    }
    return colorCount == TDib::TrueColor ? 8 : 0;
}

template <typename T>
std::string_view BytesOf(const std::vector<T>& values)
{
    return {reinterpret_cast<const char*>(values.data()), values.size() * sizeof(T)};
}

} // namespace

std::int64_t DibImageSize(const BITMAPINFOHEADER& header)
{
    return std::int64_t(sizeof header + header.ClrUsed * sizeof(RGBQUAD)) +
           DibRowBytes(header.Width, header.BitCount) * header.Height;
}

HPALETTE MakeStandardPalette()
{
    return CreatePalette(StandardColors());
}

TDib TDib::CreateSized(int width, int height, int colorCount, std::span<const COLORREF> palette)
{
    TDib dib;
    if (!dib.Allocate(width, height, colorCount))
        throw core::EFail("A bitmap of this size and colour count cannot be made");
    if (dib.ColorCount() == FullColorCount)
        dib.SetStandardPalette();
    else if (dib.ColorCount() == std::ssize(Standard16Colors))
        dib.SetStandard16Palette();
    else
        dib.m_colors.back() = {255, 255, 255, 255};
    dib.SetPaletteEntries(palette);
    return dib;
}

bool TDib::Allocate(int width, int height, int colorCount)
{
    const int bitCount = BitCountFor(colorCount);
    const std::int64_t size = DibRowBytes(width, bitCount) * height;
    if (width <= 0 || height <= 0 || bitCount == 0 || size > MaxBitsSize)
        return false;
    m_colors.assign(1 << bitCount, {});
    m_bits.assign(size, 0);
    m_reducedFrom24 = colorCount == TrueColor;
    m_header = {.Width = width,
                .Height = height,
                .BitCount = static_cast<std::uint16_t>(bitCount),
                .SizeImage = static_cast<std::uint32_t>(size),
                .ClrUsed = static_cast<std::uint32_t>(m_colors.size())};
    return true;
}

void TDib::Clear()
{
    *this = {};
}

std::span<const std::uint8_t> TDib::Row(int y) const
{
    const std::int64_t start = (Height() - 1 - y) * DibRowBytes(Width(), m_header.BitCount);
    return Bits().subspan(start, PackedRowBytes(Width(), m_header.BitCount));
}

std::vector<std::uint8_t> TDib::RowIndexes(int y) const
{
    const auto row = Row(y);
    const std::size_t bitCount = m_header.BitCount;
    std::vector<std::uint8_t> indexes(Width());
    for (std::size_t x = 0; x < indexes.size(); ++x)
        indexes[x] = row[x * bitCount / 8] >> (8 - bitCount - x * bitCount % 8) & (ColorCount() - 1);
    return indexes;
}

void TDib::SetStandardPalette()
{
    SetPaletteEntries(StandardColors());
}

void TDib::SetStandard16Palette()
{
    SetPaletteEntries(Standard16Colors);
}

void TDib::SetPaletteEntries(std::span<const COLORREF> palette)
{
    for (std::size_t i = 0; i < std::min(palette.size(), m_colors.size()); ++i) {
        const RGBQUAD entry = RGBQUAD::From(palette[i]);
        m_colors[i] = {entry.Blue, entry.Green, entry.Red, m_colors[i].Reserved};
    }
}

HPALETTE TDib::CreatePalette() const
{
    std::vector<COLORREF> entries;
    std::ranges::transform(m_colors, std::back_inserter(entries), &RGBQUAD::Color);
    return entries.empty() ? HPALETTE{} : gui::CreatePalette(entries);
}

std::uint32_t TDib::Checksum() const
{
    return core::Crc32Update(BytesOf(m_bits), core::Crc32Update(BytesOf(m_colors), 0));
}

int TDib::PackedRowBytes(int width, int bitCount)
{
    return static_cast<int>((std::int64_t{width} * bitCount + 7) / 8);
}

int TDib::PaddedHeight() const
{
    return (Height() + 7) / 8 * 8;
}

int TDib::ColorCountFor(int bitCount)
{
    if (bitCount == 1 || bitCount == 4 || bitCount == 8)
        return 1 << bitCount;
    return bitCount == 24 ? TrueColor : -1;
}

std::uint8_t TDib::NearestStandardIndex(int red, int green, int blue)
{
    const auto level = [](int channel) { return (channel + CubeStep / 2) / CubeStep; };
    if (level(red) != level(green) || level(red) != level(blue))
        return static_cast<std::uint8_t>((level(blue) * CubeSide + level(green)) * CubeSide + level(red));
    const int grey = TrueRound(red / GreyStep);
    return static_cast<std::uint8_t>(grey == 0 ? 0 : CubeColors - 1 + grey);
}

} // namespace qor::graphics
