#pragma once

#include <cstdint>

namespace qor::graphics {

constexpr int BoolToInt(bool flag)
{
    return flag ? 1 : 0;
}
constexpr bool NormalizeBool(std::uint8_t stored)
{
    return stored != 0;
}

/// -1, 0 or 1.
constexpr int CompareByteValues(std::uint8_t a, std::uint8_t b)
{
    return (a > b) - (a < b);
}

constexpr void SetFlagBits(std::uint8_t& flags, std::uint8_t mask, bool on)
{
    flags = static_cast<std::uint8_t>(on ? flags | mask : flags & ~mask);
}

/// Whether any bit of the mask is set.
constexpr bool TestFlagBits(std::uint8_t flags, std::uint8_t mask)
{
    return (flags & mask) != 0;
}

} // namespace qor::graphics
