#include "naming/text/LocantLists.h"

#include "naming/assembly/LocantSet.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {

namespace {

constexpr char PairSeparator = '\xFF';

int CodeAt(std::string_view item, std::size_t index)
{
    return index < item.size() ? static_cast<unsigned char>(item[index]) : 0;
}

std::vector<std::string_view> SplitItems(std::string_view list, char separator)
{
    std::vector<std::string_view> items;
    for (std::size_t start = 0; start < list.size();) {
        const std::size_t end = std::min(list.find(separator, start + 1), list.size());
        items.push_back(list.substr(start, end - start));
        start = end + 1;
    }
    return items;
}

bool IsNameLetter(char c)
{
    return (c >= 'A' && c <= 'Z') || IsFusionLetter(c);
}

bool IsNoNameLetter(char c)
{
    return !IsNameLetter(c);
}

int Sign(int order)
{
    return (order > 0) - (order < 0);
}

int ComparePadded(std::string a, std::string b)
{
    const std::size_t length = std::max(a.size(), b.size());
    a.resize(length, ' ');
    b.resize(length, ' ');
    return Sign(a.compare(b));
}

} // namespace

bool IsFusionLetter(char code)
{
    const int value = static_cast<unsigned char>(code);
    return (code >= 'a' && code <= 'z') || (value >= FirstCodeBeyondZ && value < FirstCodeBeyondZ + AlphabetSize);
}

std::vector<std::string_view> CodedLocants(std::string_view list)
{
    return SplitItems(list, ',');
}

std::pair<std::string_view, std::string_view> SplitHydrogenLocants(std::string_view text)
{
    // The code of the locant 58 is ":", but it never stands where an item has just ended.
    for (std::size_t start = 0; start < text.size();) {
        const std::size_t end = text.find_first_of(",:", start + 1);
        if (end == std::string_view::npos)
            break;
        if (text[end] == ':')
            return {text.substr(0, end), text.substr(end + 1)};
        start = end + 1;
    }
    if (text.starts_with(':'))
        return {{}, text.substr(1)};
    return {text, {}};
}

std::string LocantListText(std::string_view list, bool withH, int placeholder)
{
    std::string text;
    for (const std::string_view item : CodedLocants(list)) {
        if (!text.empty())
            text += ',';
        text += std::to_string(CodeAt(item, 0));
        if (CodeAt(item, 1) != 0 && item[1] != NoLocantLetter)
            text += item[1];
        text.append(CodeAt(item, 2), '\'');
        if (placeholder >= 0)
            text += NumberPlaceholder(placeholder);
        if (withH)
            text += "%{H}";
    }
    return text;
}

std::string AddedHydrogenText(std::string_view addedLocants)
{
    return addedLocants.empty() ? std::string() : "(" + LocantListText(addedLocants, true) + ")";
}

std::string DoubleLocantListText(std::string_view list, bool single)
{
    TDoubleLocants locants;
    for (const std::string_view item : SplitItems(list, PairSeparator)) {
        TDoubleLocant locant;
        locant.First = TMarkedLocant{.Number = CodeAt(item, 0), .Primes = CodeAt(item, 2)};
        if (!single && CodeAt(item, 1) != 0)
            locant.Second = TMarkedLocant{.Number = CodeAt(item, 1), .Primes = CodeAt(item, 2)};
        locants.Add(locant);
    }
    return locants.BuildText();
}

int CountDoubleLocants(std::string_view list)
{
    const auto isPair = [](std::string_view item) { return CodeAt(item, 1) != 0; };
    return static_cast<int>(std::ranges::count_if(SplitItems(list, PairSeparator), isPair));
}

bool LocantListLower(std::string_view a, std::string_view b, bool byDoubles)
{
    const char separator = byDoubles ? PairSeparator : ',';
    const std::vector<std::string_view> itemsOfA = SplitItems(a, separator);
    const std::vector<std::string_view> itemsOfB = SplitItems(b, separator);
    if (itemsOfA.size() != itemsOfB.size())
        return false;
    if (byDoubles && CountDoubleLocants(a) != CountDoubleLocants(b))
        return CountDoubleLocants(a) < CountDoubleLocants(b);
    return itemsOfA < itemsOfB;
}

std::string FilterOutsidePlaceholders(std::string_view text, bool (*keep)(char))
{
    std::string result;
    bool inside = false;
    for (const char c : text) {
        if (c == '@')
            inside = !inside;
        else if (!inside && keep(c))
            result += c;
    }
    return result;
}

int CompareNameTexts(std::string_view a, std::string_view b, bool byLetters)
{
    if (!byLetters)
        return Sign(NameSortKey(a).compare(NameSortKey(b)));
    const auto compare = [&](bool (*keep)(char)) {
        return ComparePadded(FilterOutsidePlaceholders(a, keep), FilterOutsidePlaceholders(b, keep));
    };
    const int order = compare(IsNameLetter);
    return order != 0 ? order : compare(IsNoNameLetter);
}

} // namespace qor::naming
