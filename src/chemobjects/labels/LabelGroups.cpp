#include "chemobjects/labels/LabelGroups.h"

#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::chemobjects {
namespace {

using TGroups = std::vector<TLabelGroup>;

constexpr std::string_view Openers = "([{";
constexpr std::string_view Closers = ")]}";
constexpr std::string_view BondSigns = "-=#";
constexpr std::size_t LongestSymbol = 4;
constexpr int MaxCount = 255;
/// Also bounds how deep brackets nest.
constexpr std::size_t LongestFormula = 255;

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

bool IsSign(char c)
{
    return c == '+' || c == '-';
}

class TLabelParser
{
public:
    explicit TLabelParser(std::string_view text) : m_rest(text) {}

    /// Up to and including `closer`, or to the end for 0. Empty after an error.
    TGroups ReadGroups(char closer)
    {
        TGroups groups;
        while (Next() != closer) {
            TLabelGroup& group = groups.emplace_back();
            if (!ReadSymbol(group) || !ReadSuffix(group))
                return {};
        }
        Take(1);
        return groups;
    }

private:
    char Next(std::size_t ahead = 0) const { return ahead < m_rest.size() ? m_rest[ahead] : '\0'; }

    std::string_view Take(std::size_t count)
    {
        const std::string_view taken = m_rest.substr(0, count);
        m_rest.remove_prefix(taken.size());
        return taken;
    }

    /// The length of a name such as TBS, THP or TIPS, which would otherwise be spelled out with tritium; else 0.
    std::size_t AcronymLength() const
    {
        constexpr std::size_t Shortest = 3;
        if (Next() != 'T' || Next(1) == 'C' || Next(1) == 'O')
            return 0;
        std::size_t length = 1;
        while (Next(length) >= 'A' && Next(length) <= 'Z')
            ++length;
        return length >= Shortest ? length : 0;
    }

    bool ReadSymbol(TLabelGroup& group)
    {
        if (const std::size_t bracket = Openers.find(Next()); bracket != Openers.npos) {
            group.Symbol = Take(1);
            group.Inner = ReadGroups(Closers[bracket]);
            return group.IsBracket();
        }
        if (const std::size_t sign = BondSigns.find(Next()); sign != BondSigns.npos) {
            group.BondOrder = static_cast<int>(sign) + 1;
            group.Symbol = Take(1);
            return true;
        }
        for (std::size_t length = std::min(LongestSymbol + 1, m_rest.size()); length > 0; --length) {
            const std::string_view symbol = m_rest.substr(0, length);
            const molecule::TElement* element = molecule::TElementCollection::FindBySymbol(symbol);
            const bool cutsNumber = IsDigit(symbol.back()) && IsDigit(Next(length));
            group.Abbreviation = cutsNumber ? nullptr : FindAbbreviation(symbol);
            group.Element = !group.Abbreviation && element && element->Symbol == symbol ? element : nullptr;
            if (group.Abbreviation || group.Element || symbol == "R" || symbol == "X") {
                const std::size_t acronym = group.Element ? AcronymLength() : 0;
                if (acronym > 0)
                    group.Element = nullptr;
                group.Symbol = Take(std::max(length, acronym));
                return true;
            }
        }
        return false;
    }

    bool ReadSuffix(TLabelGroup& group)
    {
        if (group.BondOrder > 0)
            return true;
        std::size_t length = 0;
        for (int count = 0; IsDigit(Next(length)) && count <= MaxCount; ++length)
            group.Count = count = count * 10 + (Next(length) - '0');
        // A hyphen that something follows is a bond.
        const bool endsHere = Next(length + 1) == '\0' || Closers.find(Next(length + 1)) != Closers.npos;
        if (Next(length) == '+' || (Next(length) == '-' && endsHere))
            group.Charge = Next(length++) == '+' ? 1 : -1;
        group.Suffix = Take(length);
        return group.Count >= 1 && group.Count <= MaxCount;
    }

    std::string_view m_rest;
};

std::string TextOf(const TLabelGroup& group, bool reverseInside);

std::string TextOf(std::span<const TLabelGroup> groups, bool reversed)
{
    std::string text;
    for (const TLabelGroup& group : groups)
        text.insert(reversed ? 0 : text.size(), TextOf(group, reversed));
    return text;
}

std::string TextOf(const TLabelGroup& group, bool reverseInside)
{
    std::string text(group.Symbol);
    if (group.IsBracket())
        text += TextOf(group.Inner, reverseInside) + Closers[Openers.find(group.Symbol)];
    return text.append(group.Suffix);
}

/// A charge at the outer end of a label stays at the outer end.
std::string ReverseWith(std::string_view text, std::string (*reverse)(const TGroups&))
{
    if (text.size() < 2 || IsQueryLabel(text))
        return std::string(text);
    const std::string_view leading = text.substr(0, IsSign(text.front()) ? 1 : 0);
    const std::string_view trailing = text.substr(text.size() - (IsSign(text.back()) ? 1 : 0));
    const TGroups groups =
        ParseLabelGroups(text.substr(leading.size(), text.size() - leading.size() - trailing.size()));
    return groups.empty() ? std::string(text) : std::string(trailing).append(reverse(groups)).append(leading);
}

void CollectAttachable(const TGroups& groups, std::vector<std::string_view>& symbols)
{
    for (const TLabelGroup& group : groups) {
        if (group.IsAttachable())
            symbols.push_back(group.Symbol);
        CollectAttachable(group.Inner, symbols);
    }
}

} // namespace

TGroups ParseLabelGroups(std::string_view text)
{
    return IsQueryLabel(text) || text.size() > LongestFormula ? TGroups() : TLabelParser(text).ReadGroups('\0');
}

std::vector<std::string_view> AttachableGroups(std::string_view text)
{
    std::vector<std::string_view> symbols;
    CollectAttachable(ParseLabelGroups(text.substr(text.starts_with('+') ? 1 : 0)), symbols);
    return symbols;
}

std::string ReverseLabel(std::string_view text)
{
    return ReverseWith(text, [](const TGroups& groups) { return TextOf(groups, true); });
}

std::string ReverseLabelUnits(std::string_view text)
{
    return ReverseWith(text, [](const TGroups& groups) {
        std::string reversed;
        std::size_t unitEnd = 0;
        for (const TLabelGroup& group : groups) {
            const std::string piece = TextOf(group, false);
            const bool continuesUnit = group.Is("H") || (group.Is("F") && unitEnd > 0);
            unitEnd = continuesUnit ? unitEnd : 0;
            reversed.insert(unitEnd, piece);
            unitEnd += piece.size();
        }
        return reversed;
    });
}

bool IsQueryLabel(std::string_view text)
{
    constexpr std::string_view Not = "not";
    if (text == "A" || text == "Q")
        return true;
    if (core::EqualNoCase(text.substr(0, Not.size()), Not))
        text = core::TrimView(text.substr(Not.size()));
    return text.starts_with('[') && text.find(']') == text.size() - 1;
}

bool IsRGroupLabel(std::string_view text)
{
    return text == "R" || (text.size() == 2 && text[0] == 'R' && IsDigit(text[1]));
}

std::string AtomListLabel(std::span<const std::string> symbols, bool excluded)
{
    std::string label = excluded ? "not[" : "[";
    for (const std::string& symbol : symbols)
        label.append(&symbol == symbols.data() ? "" : ",").append(symbol);
    return label + "]";
}

} // namespace qor::chemobjects
