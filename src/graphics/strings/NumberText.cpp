#include "graphics/strings/NumberText.h"

#include "graphics/strings/TextHelpers.h"
#include "lib/core/CStrings.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"

#include <algorithm>
#include <climits>

namespace qor::graphics {

using namespace core;

namespace {

constexpr int AlphabetSize = 26;

struct TNumeral
{
    std::string_view Text;
    int Value = 0;
};

constexpr TNumeral Numerals[] = {{"M", 1000}, {"CM", 900}, {"D", 500}, {"CD", 400}, {"C", 100}, {"XC", 90}, {"L", 50},
                                 {"XL", 40},  {"X", 10},   {"IX", 9},  {"V", 5},    {"IV", 4},  {"I", 1}};

/// 0 for a character that is no numeral.
int RomanValue(char c)
{
    const TNumeral* numeral = std::ranges::find(Numerals, std::string_view(&c, 1), &TNumeral::Text);
    return numeral == std::end(Numerals) ? 0 : numeral->Value;
}

// Each reader refuses to go on from a value that one more character could push out of the integer range.

std::optional<int> ReadDecimal(std::string_view word)
{
    constexpr int Limit = 100'000'000;
    int value = 0;
    for (const char c : word) {
        if (!IsDigitChar(c) || value >= Limit)
            return std::nullopt;
        value = value * 10 + (c - '0');
    }
    return value;
}

std::optional<int> ReadRoman(std::string_view word)
{
    constexpr int Limit = 1'000'000'000;
    constexpr int NothingToSubtract = INT_MAX;
    int value = 0;
    int previous = NothingToSubtract;
    for (const char c : word) {
        const int numeral = RomanValue(c);
        if (numeral == 0 || value >= Limit)
            return std::nullopt;
        const bool subtracts = numeral > previous;
        value += subtracts ? numeral - 2 * previous : numeral;
        previous = subtracts ? NothingToSubtract : numeral;
    }
    return value;
}

std::optional<int> ReadLetters(std::string_view word)
{
    constexpr int Limit = 50'000'000;
    int value = 0;
    for (const char c : word) {
        if (c < 'A' || c > 'Z' || value >= Limit)
            return std::nullopt;
        value = value * AlphabetSize + (c - 'A' + 1);
    }
    return value;
}

} // namespace

std::string FormatNumberText(int number, TNumberStyle style)
{
    switch (style) {
    case TNumberStyle::Decimal:
        return IntToString(number);
    case TNumberStyle::UpperRoman:
    case TNumberStyle::LowerRoman:
        return RomanText(number, style == TNumberStyle::UpperRoman);
    case TNumberStyle::UpperLetters:
    case TNumberStyle::LowerLetters:
        return LetterText(number, style == TNumberStyle::UpperLetters);
    }
    return {};
}

std::string RomanText(int number, bool upper)
{
    std::string text;
    for (const TNumeral& numeral : Numerals)
        for (; number >= numeral.Value; number -= numeral.Value)
            text += numeral.Text;
    return upper ? text : LowerCaseStr(text);
}

std::string LetterText(int number, bool upper)
{
    std::string text;
    for (; number > 0; number = (number - 1) / AlphabetSize)
        text.insert(text.begin(), static_cast<char>((upper ? 'A' : 'a') + (number - 1) % AlphabetSize));
    return text;
}

std::string SmallRomanText(int number)
{
    if (number == 0)
        return "0";
    return number <= RomanValue('X') || number == RomanValue('L') ? RomanText(number, true) : std::string();
}

std::optional<int> ReadNumberText(std::string_view text, TNumberStyle style)
{
    if (text.empty())
        return 0;
    const std::string word = UpperCaseStr(text.substr(0, text.find_first_of(" \t")));
    if (word.empty())
        return std::nullopt;
    if (IsDigitChar(word.front()))
        return ReadDecimal(word);
    const bool lettersOnly = style == TNumberStyle::UpperLetters || style == TNumberStyle::LowerLetters;
    return !lettersOnly && std::ranges::any_of(word, RomanValue) ? ReadRoman(word) : ReadLetters(word);
}

bool PCharToIntChecked(const char* text, int& value)
{
    return StrToIntChecked(PCharToStr(text), value);
}

} // namespace qor::graphics
