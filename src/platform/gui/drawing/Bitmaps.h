#pragma once

#include "platform/gui/drawing/DeviceContext.h"

#include <span>
#include <string_view>

// Bitmaps. Their sizes are in logical pixels; those made for the screen hold more on a high-resolution one.
namespace qor::gui {

/// As bitmap files store it.
struct BITMAPINFOHEADER
{
    std::uint32_t Size = 40;
    std::int32_t Width = 0;
    std::int32_t Height = 0; ///< Positive: the rows run bottom-up.
    std::uint16_t Planes = 1;
    std::uint16_t BitCount = 0;
    std::uint32_t Compression = 0;
    std::uint32_t SizeImage = 0;
    std::int32_t XPelsPerMeter = 0;
    std::int32_t YPelsPerMeter = 0;
    std::uint32_t ClrUsed = 0;
    std::uint32_t ClrImportant = 0;
};

struct RGBQUAD
{
    std::uint8_t Blue = 0;
    std::uint8_t Green = 0;
    std::uint8_t Red = 0;
    std::uint8_t Reserved = 0;

    static constexpr RGBQUAD From(COLORREF colour)
    {
        return {std::uint8_t(GetBValue(colour)), std::uint8_t(GetGValue(colour)), std::uint8_t(GetRValue(colour)), 0};
    }

    constexpr COLORREF Color() const { return RGB(Red, Green, Blue); }
};

/// Rows are padded to four bytes.
constexpr std::int64_t DibRowBytes(std::int64_t width, int bitCount)
{
    return (width * bitCount + 31) / 32 * 4;
}

/// Somebody's uncompressed pixels of 1, 4, 8, 24 or 32 bits. A view with too few bits draws nothing.
struct TDibView
{
    BITMAPINFOHEADER Header;
    std::span<const RGBQUAD> Colors;
    std::span<const std::uint8_t> Bits;
};

/// Black, and as fine as the context's device (a null one: the screen). Null when it is empty or too large.
HBITMAP CreateCompatibleBitmap(HDC dc, TSize size);
/// Black, with exactly so many pixels on any screen: for pictures that go into files.
HBITMAP CreateBitmap(TSize size);
HBITMAP CreateDIBitmap(const TDibView& dib);
/// Renders an SVG source for the screen, keeping its transparency. An empty size takes the source's own.
HBITMAP CreateSvgBitmap(std::string_view svg, TSize size = {});
/// Decodes an image file held in memory: SVG, BMP, PNG or GIF.
HBITMAP CreateImageBitmap(std::string_view file);
HBITMAP CopyBitmap(HBITMAP bitmap);

TSize GetBitmapSize(HBITMAP bitmap);

/// Converts the pixels to the header's depth, taking the nearest of `colors` up to 8 bits.
/// False when the header's size is not the bitmap's or `bits` is too short.
bool GetDIBits(HBITMAP bitmap, const BITMAPINFOHEADER& header, std::span<const RGBQUAD> colors,
               std::span<std::uint8_t> bits);

/// `from` counts from the top-left pixel; an empty one means the whole picture.
void StretchDIBits(HDC dc, const TRect& target, const TDibView& dib, const TRect& from = {});

enum class TBitmapLook
{
    Normal,
    Disabled
};

/// Draws the bitmap over what is there, with its transparency.
void DrawBitmap(HDC dc, TPoint at, HBITMAP bitmap, TBitmapLook look = TBitmapLook::Normal);
/// Stretches the part `from` (an empty one: all) into `target`.
void DrawBitmap(HDC dc, const TRect& target, HBITMAP bitmap, const TRect& from = {},
                TBitmapLook look = TBitmapLook::Normal);

} // namespace qor::gui
