#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace qor::graphics {

/// How atoms and list items are numbered. Documents store these codes.
enum class TNumberStyle : std::uint8_t
{
    Decimal = 1,
    UpperRoman = 2,
    LowerRoman = 3,
    UpperLetters = 4,
    LowerLetters = 5
};

/// Empty for an unknown style, and in all styles but Decimal for a number below 1.
std::string FormatNumberText(int number, TNumberStyle style);

std::string RomanText(int number, bool upper);

/// A to Z, then AA, AB and so on.
std::string LetterText(int number, bool upper);

/// A valence: "0", "I" to "X" and "L"; empty for any other number.
std::string SmallRomanText(int number);

/// Reads digits, Roman numerals or letters, in either case, up to the first blank. The style decides only whether
/// letters such as C and X are numerals. An empty text is 0.
std::optional<int> ReadNumberText(std::string_view text, TNumberStyle style);

/// Null counts as the empty text.
bool PCharToIntChecked(const char* text, int& value);

} // namespace qor::graphics
