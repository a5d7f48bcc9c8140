#include "platform/gui/drawing/PlaceableMetafile.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <numeric>

namespace qor::gui {
namespace {

constexpr std::uint32_t PlaceableKey = 0x9AC6CDD7;

struct [[gnu::packed]] TPlaceableHeader
{
    std::uint32_t Key = PlaceableKey;
    std::uint16_t Handle = 0;
    std::int16_t Left = 0;
    std::int16_t Top = 0;
    std::int16_t Right = 0;
    std::int16_t Bottom = 0;
    std::uint16_t UnitsPerInch = 0;
    std::uint32_t Reserved = 0;
    std::uint16_t Checksum = 0;
};

std::uint16_t ChecksumOf(const TPlaceableHeader& header)
{
    const auto words = std::bit_cast<std::array<std::uint16_t, sizeof header / 2>>(header);
    return std::accumulate(words.begin(), words.end() - 1, std::uint16_t{0}, std::bit_xor<std::uint16_t>());
}

std::int16_t ToSide(int length)
{
    return static_cast<std::int16_t>(std::clamp(length, 0, INT16_MAX));
}

} // namespace

std::string MakePlaceableMetafile(HMETAFILE metafile, TSize size, int unitsPerInch)
{
    TPlaceableHeader header{.Right = ToSide(size.Width),
                            .Bottom = ToSide(size.Height),
                            .UnitsPerInch = static_cast<std::uint16_t>(unitsPerInch)};
    header.Checksum = ChecksumOf(header);
    const std::vector<std::uint8_t> bits = GetMetaFileBits(metafile);
    return std::string(reinterpret_cast<const char*>(&header), sizeof header).append(bits.begin(), bits.end());
}

std::optional<TPlaceableMetafile> ReadPlaceableMetafile(std::string_view bytes)
{
    TPlaceableHeader header;
    if (bytes.size() < sizeof header)
        return std::nullopt;
    std::memcpy(&header, bytes.data(), sizeof header);
    if (header.Key != PlaceableKey || header.Checksum != ChecksumOf(header))
        return std::nullopt;
    TOwned metafile = ReadPlainMetafile(bytes.substr(sizeof header));
    if (!metafile)
        return std::nullopt;
    return TPlaceableMetafile{
        std::move(metafile), {header.Right - header.Left, header.Bottom - header.Top}, header.UnitsPerInch};
}

TOwned<HMETAFILE> ReadPlainMetafile(std::string_view bytes)
{
    return TOwned(SetMetaFileBits({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}));
}

} // namespace qor::gui
