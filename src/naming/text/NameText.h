#pragma once

#include <string>
#include <string_view>
#include <utility>

// Names are byte strings with inline markup: %{italic}, ^{superscript}, _{subscript}, ${l} for a Greek letter.
// A ">" ends a leading part that lookups pass over. Bytes compare as unsigned numbers.
namespace qor::naming {

/// a, e, i, o, u and y.
bool IsVowel(char letter);
bool StartsWithVowel(std::string_view text);
/// Looks past one closing ")" or "]".
bool EndsWithVowel(std::string_view text);
/// Drops the last character, or the one before a closing ")" or "]".
std::string ElideFinalLetter(std::string_view name);
/// "acetic" gives "acet".
std::string DropIc(std::string_view text);

/// A digit, "$", "%", "(", "D", "L" or "_".
bool StartsWithLocantOrMark(std::string_view text);
/// Primes that follow a "}".
bool EndsWithMarkupPrime(std::string_view text);
bool NeedsHyphenBefore(std::string_view next, std::string_view previous);
/// Has "-", "%" or "[" after its leading part.
bool IsComplexName(std::string_view name);
/// As many "(" as ")".
bool ParenthesesBalanced(std::string_view text);

/// Also replaces the occurrences that a shortening replacement brings about.
std::string ReplaceAll(std::string_view text, std::string_view old, std::string_view replacement);
/// The characters at even places, counted from 0, and those at odd places.
std::pair<std::string, std::string> SplitAlternate(std::string_view text);
std::string SortChars(std::string_view text);

/// Where the suffix starts, counted from 1, when the text ends with it; else 0.
int SuffixPosition(std::string_view suffix, std::string_view text);
/// False for an empty text.
bool StartsWithText(std::string_view prefix, std::string_view text);
/// Counted from 0; -1 when absent.
int FirstIndexOfChar(std::string_view text, char c);
int LastIndexOfCharUpTo(std::string_view text, char c, int last);

enum class TTextSide
{
    Before = 1,
    After = 2
};

/// The text on one side of the first c; empty when there is none.
std::string TextBesideChar(TTextSide side, std::string_view text, char c);

/// "1,3-oxazole" gives "[1,3]oxazole".
std::string BracketLocants(std::string_view text);
/// The reverse; fusion and von Baeyer brackets stay.
std::string UnbracketLocants(std::string_view text);
/// Cuts a leading "perhydro", or all up to the first "%{H}-", or up to the first "hydro", off the name and answers it.
std::string SplitHydroPrefix(std::string& name);

/// The key of alphanumerical order: the name's letters, then its locants and marks.
std::string NameSortKey(std::string_view name);
/// -1, 0 or 1 in byte order, except that "," and "-" come before a prime.
int CompareLocantTexts(std::string_view a, std::string_view b);

/// Turns nested parentheses into {[( )]}, in CAS mode into [[( )]]. Unpaired parentheses leave the text as it is.
void NestEnclosingMarks(std::string& text);

/// The trimmed text as a number. On failure `value` is the place, from 1, of the first character that does not fit.
bool TextToSingle(std::string_view text, float& value);

} // namespace qor::naming
