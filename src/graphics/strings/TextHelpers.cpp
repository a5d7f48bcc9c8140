#include "graphics/strings/TextHelpers.h"

#include "lib/core/StringColl.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::graphics {

using namespace core;

namespace {

std::size_t CountWithin(std::string_view text, std::int64_t count)
{
    return static_cast<std::size_t>(std::clamp<std::int64_t>(count, 0, std::ssize(text)));
}

} // namespace

bool IsBlankStr(std::string_view text)
{
    return TrimView(text).empty();
}

bool IsBlankText(const char* text)
{
    return !text || IsBlankStr(text);
}

std::string LeftText(std::string_view text, int count)
{
    return std::string(text.substr(0, CountWithin(text, count)));
}

std::string RightText(std::string_view text, int count)
{
    return std::string(text.substr(text.size() - CountWithin(text, count)));
}

std::string InsertTextAt(std::string_view text, std::string_view insertion, int position)
{
    return std::string(text).insert(CountWithin(text, std::int64_t{position} - 1), insertion);
}

void DeleteTextAt(std::string& text, int position, int count)
{
    if (position > 0)
        text.erase(CountWithin(text, position - 1), CountWithin(text, count));
}

void RemoveFirstNoCase(std::string& text, std::string_view part)
{
    DeleteTextAt(text, PosNoCase(part, text), static_cast<int>(part.size()));
}

void RemoveLastNoCase(std::string& text, std::string_view part)
{
    if (const std::size_t at = UpperCaseStr(text).rfind(UpperCaseStr(part)); at != std::string::npos)
        text.erase(at, part.size());
}

void KeepSignsAndDigits(std::string& text)
{
    std::erase_if(text, [](char c) { return c != '+' && c != '-' && !IsDigitChar(c); });
}

void AppendChar(std::string& text, char c)
{
    text += c;
}

std::string TrimCopy(std::string_view text)
{
    const std::size_t first = text.find_first_not_of(' ');
    if (first == std::string_view::npos)
        return {};
    return std::string(text.substr(first, text.find_last_not_of(' ') + 1 - first));
}

std::string CopyPadded(std::string_view text, int length)
{
    return PadRightBlanks(LeftText(text, length), length);
}

void CopyToPCharColl(const TPCharColl* source, std::unique_ptr<TPCharColl>& target)
{
    if (source == target.get())
        return;
    if (target)
        target->FreeAllItems();
    if (!source)
        return;
    if (!target)
        target = std::make_unique<TPCharColl>(source->Count(), source->Delta);
    for (const std::string& text : *source)
        target->PushLast(text);
}

} // namespace qor::graphics
