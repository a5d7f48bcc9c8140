#include "naming/text/NameText.h"

#include "lib/core/Strings.h"

#include <algorithm>
#include <charconv>

namespace qor::naming {

namespace {

constexpr std::size_t Absent = std::string_view::npos;

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

bool IsLowerCase(char c)
{
    return c >= 'a' && c <= 'z';
}

bool StartsWithAny(std::string_view text, std::string_view characters)
{
    return !text.empty() && characters.find(text.front()) != Absent;
}

/// A number or an italic letter.
bool StartsWithLocant(std::string_view text)
{
    return StartsWithAny(text, "%0123456789");
}

/// The place of the last letter of a text that is not empty.
std::size_t FinalLetter(std::string_view text)
{
    const bool closed = text.size() > 1 && (text.back() == ']' || text.back() == ')');
    return text.size() - (closed ? 2 : 1);
}

int AsIndex(std::size_t position)
{
    return position == Absent ? -1 : static_cast<int>(position);
}

} // namespace

bool IsVowel(char letter)
{
    return std::string_view("aeiouy").find(letter) != Absent;
}

bool StartsWithVowel(std::string_view text)
{
    return !text.empty() && IsVowel(text.front());
}

bool EndsWithVowel(std::string_view text)
{
    return !text.empty() && IsVowel(text[FinalLetter(text)]);
}

std::string ElideFinalLetter(std::string_view name)
{
    return name.empty() ? std::string() : std::string(name).erase(FinalLetter(name), 1);
}

std::string DropIc(std::string_view text)
{
    if (text.size() > 2 && text.ends_with("ic"))
        text.remove_suffix(2);
    return std::string(text);
}

bool StartsWithLocantOrMark(std::string_view text)
{
    return StartsWithLocant(text) || StartsWithAny(text, "$(DL_");
}

bool EndsWithMarkupPrime(std::string_view text)
{
    const std::size_t last = text.find_last_not_of('\'');
    return text.ends_with('\'') && last != Absent && text[last] == '}';
}

bool NeedsHyphenBefore(std::string_view next, std::string_view previous)
{
    if (previous.empty())
        return StartsWithLocantOrMark(next);
    const bool afterMarkup = previous.ends_with('}') || EndsWithMarkupPrime(previous);
    return StartsWithAny(next, afterMarkup ? "%(" : "(0123456789");
}

bool IsComplexName(std::string_view name)
{
    const std::size_t leadEnd = name.find('>');
    return name.find_first_of("-%[", leadEnd == Absent ? 0 : leadEnd) != Absent;
}

bool ParenthesesBalanced(std::string_view text)
{
    return std::ranges::count(text, '(') == std::ranges::count(text, ')');
}

std::string ReplaceAll(std::string_view text, std::string_view old, std::string_view replacement)
{
    std::string result(text);
    if (old.empty())
        return result;
    // Starting over is sure to end only while the text gets shorter.
    const bool startOver = replacement.size() < old.size();
    for (std::size_t at = result.find(old); at != Absent;
         at = result.find(old, startOver ? 0 : at + replacement.size()))
        result.replace(at, old.size(), replacement);
    return result;
}

std::pair<std::string, std::string> SplitAlternate(std::string_view text)
{
    std::pair<std::string, std::string> parts;
    for (std::size_t i = 0; i < text.size(); ++i)
        (i % 2 == 0 ? parts.first : parts.second) += text[i];
    return parts;
}

std::string SortChars(std::string_view text)
{
    std::string sorted(text);
    std::ranges::sort(sorted, std::char_traits<char>::lt);
    return sorted;
}

int SuffixPosition(std::string_view suffix, std::string_view text)
{
    return !suffix.empty() && text.ends_with(suffix) ? static_cast<int>(text.size() - suffix.size()) + 1 : 0;
}

bool StartsWithText(std::string_view prefix, std::string_view text)
{
    return !text.empty() && text.starts_with(prefix);
}

int FirstIndexOfChar(std::string_view text, char c)
{
    return AsIndex(text.find(c));
}

int LastIndexOfCharUpTo(std::string_view text, char c, int last)
{
    return last < 0 ? -1 : AsIndex(text.rfind(c, last));
}

std::string TextBesideChar(TTextSide side, std::string_view text, char c)
{
    const std::size_t at = text.find(c);
    if (at == Absent)
        return {};
    return std::string(side == TTextSide::Before ? text.substr(0, at) : text.substr(at + 1));
}

std::string BracketLocants(std::string_view text)
{
    bool insideGiven = false;
    bool opened = StartsWithLocant(text);
    std::string result = opened ? "[" : "";
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '[' || text[i] == ']')
            insideGiven = text[i] == '[';
        if (text[i] != '-' || insideGiven || (opened && StartsWithLocant(text.substr(i + 1)))) {
            result += text[i];
            continue;
        }
        result += opened ? ']' : '[';
        opened = !opened;
    }
    return result;
}

std::string UnbracketLocants(std::string_view text)
{
    const std::size_t close = text.find(']');
    const std::string first = core::ExtractWordN(1, text, "[]");
    const auto bothLetters = [](char a, char b) { return IsLowerCase(a) && IsLowerCase(b); };
    if (text.find('[') == Absent || close == Absent || std::ranges::adjacent_find(first, bothLetters) != first.end())
        return std::string(text);

    const std::string rest(text.substr(close + 1));
    if (text.starts_with('['))
        return first + "-" + rest;
    const std::string second = core::ExtractWordN(2, text, "[]");
    return second.find_first_of(":-") != Absent ? std::string(text) : first + "-" + second + rest;
}

std::string SplitHydroPrefix(std::string& name)
{
    for (const std::string_view marker : {"perhydro", "%{H}-", "hydro"}) {
        const std::size_t at = name.find(marker);
        if (at == Absent || (marker == "perhydro" && at != 0))
            continue;
        std::string prefix = name.substr(0, at + marker.size());
        name.erase(0, prefix.size());
        return prefix;
    }
    return {};
}

std::string NameSortKey(std::string_view name)
{
    std::string letters;
    std::string rest;
    bool inMarkup = false;
    char previous = 0;
    for (const char c : name) {
        inMarkup = c == '$' || c == '%' || (inMarkup && c != '}');
        (IsLowerCase(c) && !inMarkup && !IsDigit(previous) ? letters : rest) += c;
        previous = c;
    }
    return letters + rest;
}

int CompareLocantTexts(std::string_view a, std::string_view b)
{
    const auto [inA, inB] = std::ranges::mismatch(a, b);
    if (inA == a.end() || inB == b.end())
        return (inA != a.end()) - (inB != b.end());
    const auto separatorAgainstPrime = [](char x, char y) { return (x == ',' || x == '-') && y == '\''; };
    if (separatorAgainstPrime(*inA, *inB))
        return -1;
    if (separatorAgainstPrime(*inB, *inA))
        return 1;
    return std::char_traits<char>::lt(*inA, *inB) ? -1 : 1;
}

bool TextToSingle(std::string_view text, float& value)
{
    text = core::TrimView(text);
    const char* const end = text.data() + text.size();
    const char* const start = text.data() + (text.starts_with('+') ? 1 : 0);
    const auto [stop, error] = std::from_chars(start, end, value);
    if (error == std::errc() && stop == end)
        return true;
    value = static_cast<float>(stop - text.data() + 1);
    return false;
}

} // namespace qor::naming
