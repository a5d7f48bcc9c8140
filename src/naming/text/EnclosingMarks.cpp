#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"

#include <algorithm>
#include <vector>

namespace qor::naming {

namespace {

constexpr std::string_view OpeningMarks = "([{";
constexpr std::string_view ClosingMarks = ")]}";
constexpr int Round = 0;
constexpr int Square = 1;

struct TMarkPair
{
    std::size_t Open = 0;
    std::size_t Close = 0;
    int Level = Round;
};

/// In the order of their closing marks; empty when some parenthesis has no partner.
std::vector<TMarkPair> PairParentheses(std::string_view text)
{
    std::vector<TMarkPair> pairs;
    std::vector<std::size_t> opened;
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '(')
            opened.push_back(at);
        if (text[at] != ')')
            continue;
        if (opened.empty())
            return {};
        pairs.push_back({opened.back(), at});
        opened.pop_back();
    }
    return opened.empty() ? pairs : std::vector<TMarkPair>();
}

/// The level that follows from the pair which closed last before this one.
int LevelOf(const TMarkPair& pair, std::span<const TMarkPair> earlier, std::string_view text)
{
    if (earlier.empty() || earlier.back().Close < pair.Open)
        return Round;
    // The parentheses of added hydrogen, "2(1H)", are not counted.
    const auto countsAsRound = [&](const TMarkPair& inner) {
        return inner.Open > pair.Open && inner.Level == Round && !text.substr(0, inner.Close).ends_with("%{H}");
    };
    const int previous = earlier.back().Level;
    if (previous == Round && std::ranges::none_of(earlier, countsAsRound))
        return Round;
    return IsCASMode() ? Square : (previous + 1) % static_cast<int>(OpeningMarks.size());
}

} // namespace

void NestEnclosingMarks(std::string& text)
{
    std::vector<TMarkPair> pairs = PairParentheses(text);
    for (std::size_t i = 0; i < pairs.size(); ++i)
        pairs[i].Level = LevelOf(pairs[i], std::span(pairs).first(i), text);
    for (const TMarkPair& pair : pairs) {
        text[pair.Open] = OpeningMarks[pair.Level];
        text[pair.Close] = ClosingMarks[pair.Level];
    }
}

} // namespace qor::naming
