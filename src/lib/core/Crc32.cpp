#include "lib/core/Crc32.h"

#include <array>

namespace qor::core {
namespace {

constexpr std::uint32_t ReflectedPolynomial = 0xEDB88320;

constexpr auto CrcTable = [] {
    std::array<std::uint32_t, 256> table{};
    for (std::uint32_t byte = 0; byte < table.size(); ++byte) {
        std::uint32_t remainder = byte;
        for (int bit = 0; bit < 8; ++bit)
            remainder = remainder >> 1 ^ (remainder & 1 ? ReflectedPolynomial : 0);
        table[byte] = remainder;
    }
    return table;
}();

} // namespace

std::uint32_t Crc32Update(std::uint8_t byte, std::uint32_t crc)
{
    return CrcTable[(crc ^ byte) & 0xFF] ^ crc >> 8;
}

std::uint32_t Crc32Update(std::string_view bytes, std::uint32_t crc)
{
    for (const char byte : bytes)
        crc = Crc32Update(static_cast<std::uint8_t>(byte), crc);
    return crc;
}

} // namespace qor::core
