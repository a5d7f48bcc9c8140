#include "platform/com/Guid.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdio>

namespace qor::com {
namespace {

constexpr std::string_view Pattern = "{xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx}";

bool FitsPattern(char character, char pattern)
{
    return pattern == 'x' ? std::isxdigit(static_cast<unsigned char>(character)) != 0 : character == pattern;
}

template <typename Number>
void TakeHex(std::string_view& text, Number& number)
{
    constexpr std::size_t Digits = 2 * sizeof(Number);
    text.remove_prefix(text.find_first_not_of("{-"));
    std::from_chars(text.data(), text.data() + Digits, number, 16);
    text.remove_prefix(Digits);
}

} // namespace

bool StringToGuid(std::string_view text, GUID& guid)
{
    if (!std::ranges::equal(text, Pattern, FitsPattern))
        return false;
    TakeHex(text, guid.Data1);
    TakeHex(text, guid.Data2);
    TakeHex(text, guid.Data3);
    for (std::uint8_t& byte : guid.Data4)
        TakeHex(text, byte);
    return true;
}

std::string GuidToString(const GUID& guid)
{
    const auto& tail = guid.Data4;
    char text[Pattern.size() + 1];
    std::snprintf(text, sizeof text, "{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}", guid.Data1, guid.Data2,
                  guid.Data3, tail[0], tail[1], tail[2], tail[3], tail[4], tail[5], tail[6], tail[7]);
    return text;
}

} // namespace qor::com
