#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::core {
namespace {

bool IsBlankOrControl(char c)
{
    return static_cast<unsigned char>(c) <= ' ';
}

std::string_view WithoutTrailing(std::string_view text)
{
    while (!text.empty() && IsBlankOrControl(text.back()))
        text.remove_suffix(1);
    return text;
}

int Length(std::string_view text)
{
    return static_cast<int>(text.size());
}

int ToOrder(int comparison)
{
    if (comparison == 0)
        return OrderEqual;
    return comparison < 0 ? OrderLess : OrderGreater;
}

/// Moves to the next character that is a delimiter, or that is none; behind the text when it has no such one.
bool SkipTo(bool delimiter, std::string_view text, int& position, std::string_view delimiters)
{
    if (position < 1 || position > Length(text))
        return false;
    const auto from = static_cast<std::size_t>(position - 1);
    const std::size_t found =
        delimiter ? text.find_first_of(delimiters, from) : text.find_first_not_of(delimiters, from);
    position = static_cast<int>(std::min(found, text.size())) + 1;
    return found != std::string_view::npos;
}

std::string_view TakeWord(std::string_view text, int& position, std::string_view delimiters)
{
    if (!SkipDelimiters(text, position, delimiters))
        return {};
    const int start = position;
    SkipToDelimiter(text, position, delimiters);
    return text.substr(static_cast<std::size_t>(start - 1), static_cast<std::size_t>(position - start));
}

} // namespace

std::string UpperCaseStr(std::string_view text)
{
    std::string result(text);
    std::ranges::transform(result, result.begin(), UpperCaseChar);
    return result;
}

std::string LowerCaseStr(std::string_view text)
{
    std::string result(text);
    std::ranges::transform(result, result.begin(), LowerCaseChar);
    return result;
}

std::string RepeatChar(char c, int count)
{
    return std::string(static_cast<std::size_t>(std::max(count, 0)), c);
}

std::string PadRightChar(std::string_view text, char fill, int width)
{
    return std::string(text) + RepeatChar(fill, width - Length(text));
}

std::string PadLeftChar(std::string_view text, char fill, int width)
{
    return RepeatChar(fill, width - Length(text)).append(text);
}

std::string PadRightBlanks(std::string_view text, int width)
{
    return PadRightChar(text, ' ', width);
}

std::string PadLeftBlanks(std::string_view text, int width)
{
    return PadLeftChar(text, ' ', width);
}

std::string TrimTrailing(std::string_view text)
{
    return std::string(WithoutTrailing(text));
}

std::string_view TrimView(std::string_view text)
{
    while (!text.empty() && IsBlankOrControl(text.front()))
        text.remove_prefix(1);
    return WithoutTrailing(text);
}

std::string TrimStr(std::string_view text)
{
    return std::string(TrimView(text));
}

int PosNoCase(std::string_view pattern, std::string_view text)
{
    const auto found = std::ranges::search(text, pattern, {}, UpperCaseChar, UpperCaseChar);
    return found.empty() ? 0 : static_cast<int>(found.begin() - text.begin()) + 1;
}

bool EqualNoCase(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, {}, UpperCaseChar, UpperCaseChar);
}

int CompareNoCase(std::string_view a, std::string_view b)
{
    const auto [inA, inB] = std::ranges::mismatch(a, b, {}, UpperCaseChar, UpperCaseChar);
    if (inA == a.end() || inB == b.end())
        return Length(a) - Length(b);
    return static_cast<unsigned char>(UpperCaseChar(*inA)) - static_cast<unsigned char>(UpperCaseChar(*inB));
}

int CompareStrOrder(std::string_view a, std::string_view b)
{
    return ToOrder(a.compare(b));
}

int CompareTextOrder(std::string_view a, std::string_view b)
{
    return ToOrder(CompareNoCase(a, b));
}

bool SkipDelimiters(std::string_view text, int& position, std::string_view delimiters)
{
    return SkipTo(false, text, position, delimiters);
}

bool SkipToDelimiter(std::string_view text, int& position, std::string_view delimiters)
{
    return SkipTo(true, text, position, delimiters);
}

int WordCount(std::string_view text, std::string_view delimiters)
{
    int count = 0;
    int position = 1;
    while (!TakeWord(text, position, delimiters).empty())
        ++count;
    return count;
}

std::string ExtractWordN(int n, std::string_view text, std::string_view delimiters)
{
    int position = 1;
    return n < 1 ? std::string() : ExtractWordAt(text, position, delimiters, n - 1);
}

std::string ExtractWordAt(std::string_view text, int& position, std::string_view delimiters, int skip)
{
    std::string_view word = TakeWord(text, position, delimiters);
    for (; skip > 0 && !word.empty(); --skip)
        word = TakeWord(text, position, delimiters);
    return std::string(word);
}

bool NextWordSkip(std::string_view text, int& position, std::string_view delimiters, std::string& word, int skip)
{
    word = ExtractWordAt(text, position, delimiters, skip);
    return !word.empty();
}

bool NextWord(std::string_view text, int& position, std::string_view delimiters, std::string& word)
{
    return NextWordSkip(text, position, delimiters, word, 0);
}

bool NextBlankWord(std::string_view text, int& position, std::string& word)
{
    return NextWord(text, position, BlankDelimiters, word);
}

} // namespace qor::core
