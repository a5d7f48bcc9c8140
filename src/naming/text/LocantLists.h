#pragma once

#include "naming/atoms/HeterosInfo.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A coded locant is its number as one character, then perhaps a letter, then perhaps its count of primes as one
// character. The first character of an item is never a separator, so the locants 44, 45 and 58 are safe.
namespace qor::naming {

inline constexpr int AlphabetSize = 26;
/// The code of the fusion letter that follows "z".
inline constexpr int FirstCodeBeyondZ = 130;

/// "a" to "z" and the codes of the next 26 letters.
bool IsFusionLetter(char code);

/// The items of a comma-separated list.
std::vector<std::string_view> CodedLocants(std::string_view list);
/// The lists before and after the ":" of "indicated:added"; either may be empty.
std::pair<std::string_view, std::string_view> SplitHydrogenLocants(std::string_view text);

/// "1,4a'" or, `withH`, "1%{H},4a'%{H}".
std::string LocantListText(std::string_view list, bool withH = false, int placeholder = NoPlaceholder);
/// "(1%{H})" for a list of added hydrogen; empty for none.
std::string AddedHydrogenText(std::string_view addedLocants);

// The items of these lists are separated by the character 255: a locant, a second one or 0, and perhaps a count of
// primes.

/// "1(6),3"; with `single`, "1,3".
std::string DoubleLocantListText(std::string_view list, bool single);
int CountDoubleLocants(std::string_view list);

/// Lower at the first item that differs; false for lists of different lengths.
/// `byDoubles` is for lists of double locants, of which the one with fewer pairs is the lower.
bool LocantListLower(std::string_view a, std::string_view b, bool byDoubles = false);

/// The characters that pass the test, without the placeholders "@n@".
std::string FilterOutsidePlaceholders(std::string_view text, bool (*keep)(char));
/// -1, 0 or 1: by `NameSortKey`, or by the letters first and then by all other characters.
int CompareNameTexts(std::string_view a, std::string_view b, bool byLetters);

} // namespace qor::naming
