#include "lib/core/CStrings.h"

#include "lib/core/Exceptions.h"
#include "lib/core/Strings.h"

#include <algorithm>
#include <cstring>

namespace qor::core {
namespace {

/// Reads no further than `maxLength`, so the text need not be terminated there.
std::string_view View(const char* text, int maxLength = -1)
{
    if (!text)
        return {};
    return {text, maxLength < 0 ? std::strlen(text) : strnlen(text, static_cast<std::size_t>(maxLength))};
}

/// Gives the place of the terminator.
char* CopyTerminated(char* destination, std::string_view text)
{
    char* end = std::copy(text.begin(), text.end(), destination);
    *end = '\0';
    return end;
}

/// The order of two texts of which at least one is null.
int CompareWithNull(const char* a, const char* b)
{
    return (a != nullptr) - (b != nullptr);
}

} // namespace

int StrLenSafe(const char* text)
{
    return static_cast<int>(View(text).size());
}

int WideStrLenSafe(const char16_t* text)
{
    return text ? static_cast<int>(std::u16string_view(text).size()) : 0;
}

std::string PCharToStr(const char* text, int maxLength)
{
    return std::string(View(text, maxLength));
}

int StrCompSafe(const char* a, const char* b)
{
    return a && b ? std::strcmp(a, b) : CompareWithNull(a, b);
}

int StrICompSafe(const char* a, const char* b)
{
    return a && b ? CompareNoCase(a, b) : CompareWithNull(a, b);
}

int StrLCompSafe(const char* a, const char* b, int maxLength)
{
    if (maxLength == 0)
        return 0;
    return a && b ? View(a, maxLength).compare(View(b, maxLength)) : CompareWithNull(a, b);
}

char* StrECopySafe(std::span<char> destination, const char* source)
{
    if (destination.empty())
        return nullptr;
    return CopyTerminated(destination.data(), View(source).substr(0, destination.size() - 1));
}

char* StrCopySafe(std::span<char> destination, const char* source)
{
    return StrECopySafe(destination, source) ? destination.data() : nullptr;
}

char* StrCatSafe(std::span<char> destination, const char* source)
{
    StrECopySafe({std::ranges::find(destination, '\0'), destination.end()}, source);
    return destination.data();
}

char* StrLCopySafe(char* destination, const char* source, int maxLength)
{
    if (destination && (source || maxLength != 0))
        CopyTerminated(destination, View(source, std::max(maxLength, 0)));
    return destination;
}

char* StrPCopyChecked(char* destination, std::string_view text, int size)
{
    if (destination && std::ssize(text) >= size)
        throw EPCharError("String is too long to fit to buffer in PCharPCopy");
    return StrPCopyTrunc(destination, text, size);
}

char* StrPCopyTrunc(char* destination, std::string_view text, int size)
{
    if (!destination || size < 1)
        return nullptr;
    CopyTerminated(destination, text.substr(0, static_cast<std::size_t>(size - 1)));
    return destination;
}

char* StrUpperSafe(char* text)
{
    std::transform(text, text + StrLenSafe(text), text, UpperCaseChar);
    return text;
}

const char* StrScanSafe(const char* text, char c)
{
    return text ? std::strchr(text, c) : nullptr;
}

const char* StrRScanSafe(const char* text, char c)
{
    return text ? std::strrchr(text, c) : nullptr;
}

const char* StrPosSafe(const char* text, const char* pattern)
{
    return text && pattern ? std::strstr(text, pattern) : nullptr;
}

const char* StrPosNoCase(const char* text, const char* pattern)
{
    const int position = PosNoCase(View(pattern), View(text));
    return position > 0 ? text + position - 1 : nullptr;
}

char* MakeStrBuffer(std::string& text)
{
    constexpr std::size_t BufferLength = 250;
    text.resize(BufferLength, '\0');
    return text.data();
}

} // namespace qor::core
