#pragma once

#include "platform/gui/drawing/Bitmaps.h"

#include <span>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::graphics {

using gui::DibRowBytes;

/// The size of header, colour table and rows together.
std::int64_t DibImageSize(const gui::BITMAPINFOHEADER& header);

/// The 6 x 6 x 6 colour cube and 40 greys. The caller deletes it.
gui::HPALETTE MakeStandardPalette();

/// A picture of 2, 16 or 256 colours, with its rows bottom-up.
class TDib
{
public:
    /// The colour count of a picture that is kept in the standard palette and written with 24 bits.
    static constexpr int TrueColor = 0;

    TDib() = default;
    /// All pixels are index 0. `palette` overwrites the start of the standard table for the colour count.
    /// Throws `EFail` for an empty or excessive size or a count other than 2, 16, 256 and `TrueColor`.
    static TDib CreateSized(int width, int height, int colorCount, std::span<const gui::COLORREF> palette = {});

    void Clear();
    bool IsValid() const { return !m_bits.empty(); }

    int Width() const { return m_header.Width; }
    int Height() const { return m_header.Height; }
    int ColorCount() const { return static_cast<int>(m_colors.size()); }
    bool ReducedFrom24() const { return m_reducedFrom24; }
    const gui::BITMAPINFOHEADER& Header() const { return m_header; }
    std::span<const gui::RGBQUAD> Colors() const { return m_colors; }
    std::span<const std::uint8_t> Bits() const { return m_bits; }
    std::span<std::uint8_t> Bits() { return m_bits; }
    int BitsSize() const { return static_cast<int>(m_bits.size()); }
    gui::TDibView View() const { return {m_header, m_colors, m_bits}; }

    /// The packed pixels of a row, counted from the top, without its padding.
    std::span<const std::uint8_t> Row(int y) const;
    /// The colour index of each pixel of a row, counted from the top.
    std::vector<std::uint8_t> RowIndexes(int y) const;

    void SetStandardPalette();
    void SetStandard16Palette();
    void SetPaletteEntries(std::span<const gui::COLORREF> palette);
    /// The caller deletes it.
    gui::HPALETTE CreatePalette() const;

    /// CRC-32 of the colour table and the rows.
    std::uint32_t Checksum() const;

    /// Returns the stream's status, or -1 for a file that is no uncompressed BMP of 1, 4, 8 or 24 bits.
    /// A failure leaves the bitmap empty.
    int ReadBmp(core::TBaseStream& stream);

    // The writers cut the stream after what they wrote, and write nothing for an empty bitmap. A picture too large
    // for the format sets the stream's error status.
    int WriteBmp(core::TBaseStream& stream) const;
    void WritePcx(core::TBaseStream& stream) const;
    void WriteTiff(core::TBaseStream& stream) const;
    void WriteGif(core::TBaseStream& stream) const;

    static int PackedRowBytes(int width, int bitCount);
    int PaddedHeight() const;
    /// 0 for 24 bits and -1 for a depth that is not handled.
    static int ColorCountFor(int bitCount);
    static std::uint8_t NearestStandardIndex(int red, int green, int blue);

private:
    bool Allocate(int width, int height, int colorCount);
    void Read24BitRows(core::TBaseStream& stream);

    gui::BITMAPINFOHEADER m_header;
    std::vector<gui::RGBQUAD> m_colors;
    std::vector<std::uint8_t> m_bits;
    bool m_reducedFrom24 = false;
};

} // namespace qor::graphics
