#include "naming/text/VonBaeyerDescriptors.h"

#include "lib/core/Strings.h"

#include <charconv>

namespace qor::naming {

namespace {

constexpr std::string_view SuperscriptStart = "^{";
constexpr int MainBridgeCount = 3;

std::optional<int> WholeNumber(std::string_view text)
{
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

/// What stands between the first `open` and the next `close`; empty without them.
std::string_view Enclosed(std::string_view text, char open, char close)
{
    const std::size_t start = text.find(open);
    const std::size_t end = text.find(close, start);
    return end == std::string_view::npos ? std::string_view() : text.substr(start + 1, end - start - 1);
}

/// A series that ends is lower than one that goes on.
template <class Nth>
bool SeriesLower(std::string_view a, std::string_view b, Nth nth)
{
    for (int n = 1;; ++n) {
        const auto ofA = nth(a, n);
        const auto ofB = nth(b, n);
        if (!ofA || ofA != ofB)
            return ofA < ofB;
    }
}

} // namespace

std::optional<std::pair<int, int>> NthSuperscriptPair(std::string_view name, int n)
{
    std::size_t place = name.find(SuperscriptStart);
    for (; n > 1 && place != std::string_view::npos; --n)
        place = name.find(SuperscriptStart, place + 1);
    if (place == std::string_view::npos)
        return std::nullopt;
    const std::string_view pair = Enclosed(name.substr(place), '{', '}');
    const std::optional<int> first = WholeNumber(core::ExtractWordN(1, pair, ","));
    const std::optional<int> second = WholeNumber(core::ExtractWordN(2, pair, ","));
    return first && second ? std::optional(std::pair(*first, *second)) : std::nullopt;
}

std::string SecondaryBridgeSizes(std::string_view name)
{
    std::string sizes;
    if (name.find(SuperscriptStart) != std::string_view::npos)
        for (int n = MainBridgeCount + 1; const std::optional<int> size = NthBracketNumber(name, n, true); ++n)
            sizes += static_cast<char>(*size);
    return sizes;
}

TMarkedLocants SuperscriptLocants(std::string_view name)
{
    TMarkedLocants locants;
    for (int n = 1; const auto pair = NthSuperscriptPair(name, n); ++n) {
        locants.Add({pair->first});
        locants.Add({pair->second});
    }
    return locants;
}

bool SuperscriptPairsLower(std::string_view a, std::string_view b)
{
    return SeriesLower(a, b, NthSuperscriptPair);
}

bool SuperscriptLocantsLower(std::string_view a, std::string_view b)
{
    return SuperscriptLocants(a).IsLowerSet(SuperscriptLocants(b));
}

bool SecondaryBridgesLarger(std::string_view a, std::string_view b)
{
    return SecondaryBridgeSizes(a) > SecondaryBridgeSizes(b);
}

bool VonBaeyerPreferred(std::string_view a, std::string_view b)
{
    if (a.find(SuperscriptStart) == std::string_view::npos || b.find(SuperscriptStart) == std::string_view::npos)
        return false;
    for (const auto rule : {SecondaryBridgesLarger, SuperscriptLocantsLower}) {
        if (rule(a, b))
            return true;
        if (rule(b, a))
            return false;
    }
    return SuperscriptPairsLower(a, b);
}

std::optional<int> NthBracketNumber(std::string_view text, int n, bool useSizes)
{
    const std::string item = core::ExtractWordN(n, Enclosed(text, '[', ']'), ".");
    return WholeNumber(useSizes ? std::string_view(item).substr(0, item.find('^')) : Enclosed(item, '{', '}'));
}

bool BracketNumbersLower(std::string_view a, std::string_view b, bool useSizes)
{
    return SeriesLower(a, b, [&](std::string_view text, int n) { return NthBracketNumber(text, n, useSizes); });
}

} // namespace qor::naming
