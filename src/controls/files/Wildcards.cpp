#include "controls/files/Wildcards.h"

#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::controls {
namespace {

bool Fits(char character, char wanted)
{
    return wanted == '?' || wanted == character;
}

bool FitsSegment(std::string_view text, std::string_view segment)
{
    return std::ranges::equal(text, segment, Fits);
}

/// `pattern` is what follows a "*".
bool MatchesAfterStar(std::string_view name, std::string_view pattern)
{
    for (std::size_t star; (star = pattern.find('*')) != pattern.npos; pattern.remove_prefix(star + 1)) {
        if (star == 0)
            continue;
        const int position = FindWildcardSegment(pattern.substr(0, star), name);
        if (position == 0)
            return false;
        name.remove_prefix(position - 1 + star);
    }
    return pattern.size() <= name.size() && FitsSegment(name.substr(name.size() - pattern.size()), pattern);
}

} // namespace

bool HasWildcard(std::string_view text)
{
    return text.find_first_of("*?") != text.npos;
}

int FindWildcardSegment(std::string_view segment, std::string_view text)
{
    const auto found = std::ranges::search(text, segment, Fits);
    return found.empty() ? 0 : static_cast<int>(found.begin() - text.begin()) + 1;
}

bool WildcardMatch(std::string_view name, std::string_view pattern, bool ignoreCase)
{
    if (name == pattern || pattern == "*.*")
        return true;
    if (ignoreCase)
        return WildcardMatch(core::UpperCaseStr(name), core::UpperCaseStr(pattern), false);
    if (name.empty())
        return false;

    const std::size_t star = pattern.find('*');
    if (star == pattern.npos)
        return FitsSegment(name, pattern);
    return FitsSegment(name.substr(0, star), pattern.substr(0, star)) &&
           MatchesAfterStar(name.substr(star), pattern.substr(star + 1));
}

bool MatchesAnyPattern(std::string_view name, std::string_view patterns)
{
    int position = 1;
    for (std::string pattern; core::NextWord(patterns, position, ";", pattern);)
        if (WildcardMatch(name, core::TrimView(pattern), true))
            return true;
    return false;
}

} // namespace qor::controls
