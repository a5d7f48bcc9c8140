#pragma once

#include <string>
#include <string_view>

namespace qor::core {

// Case means ASCII case throughout.

constexpr char UpperCaseChar(char c)
{
    return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
}

constexpr char LowerCaseChar(char c)
{
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}

std::string UpperCaseStr(std::string_view text);
std::string LowerCaseStr(std::string_view text);

/// A text longer than `width` stays as it is.
std::string PadRightChar(std::string_view text, char fill, int width);
std::string PadLeftChar(std::string_view text, char fill, int width);
std::string PadRightBlanks(std::string_view text, int width);
std::string PadLeftBlanks(std::string_view text, int width);
/// Empty for a count below 1.
std::string RepeatChar(char c, int count);

/// Without trailing blanks and control characters.
std::string TrimTrailing(std::string_view text);
/// Without leading and trailing blanks and control characters.
std::string TrimStr(std::string_view text);
/// `TrimStr` as a view of `text`.
std::string_view TrimView(std::string_view text);

/// The position of `pattern`, counted from 1; 0 when it is absent or empty.
int PosNoCase(std::string_view pattern, std::string_view text);
bool EqualNoCase(std::string_view a, std::string_view b);
/// Below, at or above 0.
int CompareNoCase(std::string_view a, std::string_view b);

inline constexpr int OrderLess = 0;
inline constexpr int OrderEqual = 1;
inline constexpr int OrderGreater = 2;

/// `OrderLess`, `OrderEqual` or `OrderGreater`, by character codes.
int CompareStrOrder(std::string_view a, std::string_view b);
/// The same, ignoring case.
int CompareTextOrder(std::string_view a, std::string_view b);

// Words: runs of characters that are not among `delimiters`. Positions and word numbers count from 1.

inline constexpr std::string_view BlankDelimiters = "\t\n\r ";

int WordCount(std::string_view text, std::string_view delimiters);
/// Empty when there is no such word.
std::string ExtractWordN(int n, std::string_view text, std::string_view delimiters);
/// The next word from `position` after `skip` others; `position` moves behind it.
std::string ExtractWordAt(std::string_view text, int& position, std::string_view delimiters, int skip = 0);
/// `ExtractWordAt`; true when there was a word.
bool NextWordSkip(std::string_view text, int& position, std::string_view delimiters, std::string& word, int skip);
bool NextWord(std::string_view text, int& position, std::string_view delimiters, std::string& word);
bool NextBlankWord(std::string_view text, int& position, std::string& word);
/// Moves to the next character that is no delimiter; false when there is none.
bool SkipDelimiters(std::string_view text, int& position, std::string_view delimiters);
/// Moves to the next delimiter; false when there is none.
bool SkipToDelimiter(std::string_view text, int& position, std::string_view delimiters);

} // namespace qor::core
