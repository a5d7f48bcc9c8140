#pragma once

#include <cstdint>
#include <string_view>

namespace qor::core {

/// One step of the CRC-32 of IEEE 802.3. The start value and any final inversion are the caller's.
std::uint32_t Crc32Update(std::uint8_t byte, std::uint32_t crc);
std::uint32_t Crc32Update(std::string_view bytes, std::uint32_t crc);

} // namespace qor::core
