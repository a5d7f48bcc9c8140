#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace qor::com {

/// Laid out as files store it.
struct GUID
{
    std::uint32_t Data1 = 0;
    std::uint16_t Data2 = 0;
    std::uint16_t Data3 = 0;
    std::array<std::uint8_t, 8> Data4 = {};

    bool operator==(const GUID&) const = default;
};

/// Takes "{10C53F28-16DE-11D4-AB77-0060082DA609}" in either case, and leaves `guid` alone for any other form.
bool StringToGuid(std::string_view text, GUID& guid);
std::string GuidToString(const GUID& guid);

} // namespace qor::com
