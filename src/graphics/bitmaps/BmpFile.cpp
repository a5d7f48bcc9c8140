#include "graphics/bitmaps/Dib.h"
#include "lib/core/ErrorBox.h"
#include "lib/core/Stream.h"

#include <algorithm>

namespace qor::graphics {

using namespace qor::gui;
using core::TBaseStream;

namespace {

constexpr std::uint16_t BmpSignature = 0x4D42;
constexpr int FileHeaderSize = 14;
constexpr int InfoHeaderSize = sizeof(BITMAPINFOHEADER);
constexpr int TrueColorBits = 24;
constexpr int NotHandled = -1;

bool IsHandled(const BITMAPINFOHEADER& header)
{
    return TDib::ColorCountFor(header.BitCount) >= 0 && header.Planes == 1 && header.Compression == 0 &&
           header.Size >= InfoHeaderSize && header.Width > 0 && header.Height != 0;
}

void FlipRows(std::span<std::uint8_t> bits, std::size_t rowBytes)
{
    for (; bits.size() >= 2 * rowBytes; bits = bits.subspan(rowBytes, bits.size() - 2 * rowBytes))
        std::ranges::swap_ranges(bits.first(rowBytes), bits.last(rowBytes));
}

/// Moves to an offset that the file names, which may lie anywhere.
void SeekWithin(TBaseStream& stream, int start, std::int64_t offset)
{
    stream.SeekTo(start);
    if (stream.CanRead(offset))
        stream.SeekTo(start + static_cast<int>(offset));
}

void Write24BitRows(TBaseStream& stream, const TDib& dib)
{
    std::vector<std::uint8_t> row(DibRowBytes(dib.Width(), TrueColorBits));
    for (int y = dib.Height() - 1; y >= 0; --y) {
        auto out = row.begin();
        for (const std::uint8_t index : dib.Row(y)) {
            const RGBQUAD colour = dib.Colors()[index];
            out = std::ranges::copy(std::array{colour.Blue, colour.Green, colour.Red}, out).out;
        }
        stream.WriteData(row.data(), static_cast<int>(row.size()));
    }
}

} // namespace

int TDib::ReadBmp(TBaseStream& stream)
{
    constexpr int SizeAndReservedBytes = 8;
    Clear();
    const int start = stream.GetPosition();
    if (stream.ReadWord() != BmpSignature)
        return NotHandled;
    stream.ReadBytes(SizeAndReservedBytes);
    const std::uint32_t rowOffset = stream.ReadCardinal();
    const auto header = stream.ReadValue<BITMAPINFOHEADER>();
    if (!IsHandled(header))
        return stream.IsOk() ? NotHandled : stream.Status;

    // The rows' size follows from the dimensions; the field that states it is not to be trusted.
    const std::int64_t height = std::abs(std::int64_t{header.Height});
    if (!stream.CanRead(DibRowBytes(header.Width, header.BitCount)) ||
        !stream.CanRead(height, static_cast<int>(DibRowBytes(header.Width, header.BitCount))))
        return stream.Status;
    if (!Allocate(header.Width, static_cast<int>(height), ColorCountFor(header.BitCount)))
        return NotHandled;
    m_header.XPelsPerMeter = header.XPelsPerMeter;
    m_header.YPelsPerMeter = header.YPelsPerMeter;
    m_header.ClrImportant = header.ClrImportant;
    if (header.Size != InfoHeaderSize)
        core::ShowErrorText("Internal: SizeOf(TBitmapInfoHeader) <> Info^.bmiHeader.biSize");

    SeekWithin(stream, start, std::int64_t{FileHeaderSize} + header.Size);
    const std::size_t stored =
        header.ClrUsed == 0 ? m_colors.size() : std::min<std::size_t>(header.ClrUsed, m_colors.size());
    if (m_reducedFrom24)
        SetStandardPalette();
    else
        stream.ReadData(m_colors.data(), static_cast<int>(stored * sizeof(RGBQUAD)));

    if (rowOffset != 0)
        SeekWithin(stream, start, rowOffset);
    if (m_reducedFrom24)
        Read24BitRows(stream);
    else
        stream.ReadData(m_bits.data(), BitsSize());

    if (!stream.IsOk())
        Clear();
    else if (header.Height < 0)
        FlipRows(m_bits, m_bits.size() / Height());
    return stream.Status;
}

void TDib::Read24BitRows(TBaseStream& stream)
{
    std::vector<std::uint8_t> row(DibRowBytes(Width(), TrueColorBits));
    for (int y = 0; y < Height() && stream.IsOk(); ++y) {
        stream.ReadData(row.data(), static_cast<int>(row.size()));
        std::uint8_t* indexes = &m_bits[y * DibRowBytes(Width(), m_header.BitCount)];
        for (int x = 0; x < Width(); ++x)
            indexes[x] = NearestStandardIndex(row[3 * x + 2], row[3 * x + 1], row[3 * x]);
    }
}

int TDib::WriteBmp(TBaseStream& stream) const
{
    if (!IsValid())
        return 0;
    BITMAPINFOHEADER header = m_header;
    if (m_reducedFrom24) {
        header.BitCount = TrueColorBits;
        header.ClrUsed = 0;
        header.SizeImage = static_cast<std::uint32_t>(DibRowBytes(Width(), TrueColorBits) * Height());
    }
    const int tableSize = m_reducedFrom24 ? 0 : static_cast<int>(Colors().size_bytes());
    const int rowOffset = FileHeaderSize + InfoHeaderSize + tableSize;

    stream.WriteWord(BmpSignature);
    stream.WriteCardinal(rowOffset + header.SizeImage);
    stream.WriteCardinal(0);
    stream.WriteCardinal(rowOffset);
    stream.WriteValue(header);
    if (m_reducedFrom24) {
        Write24BitRows(stream, *this);
    } else {
        stream.WriteData(m_colors.data(), tableSize);
        stream.WriteData(m_bits.data(), BitsSize());
    }
    stream.TruncateHere();
    return stream.Status;
}

} // namespace qor::graphics
