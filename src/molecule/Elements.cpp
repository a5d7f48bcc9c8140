#include "molecule/Elements.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>

namespace qor::molecule {
namespace {

constexpr TElement Table[] = {
#include "ElementTable.inc"
};
static_assert(std::size(Table) == TElementCollection::Count);

constexpr int Letters = 26;

/// A dense key for the codes that could be a symbol; 0 for all others.
constexpr int KeyOf(TElementCode code)
{
    const auto isLetter = [](char c) { return c >= 'A' && c <= 'Z'; };
    if (!isLetter(code.First()) || !(isLetter(code.Second()) || code.Second() == ' '))
        return 0;
    return 1 + (code.First() - 'A') * (Letters + 1) + (code.Second() == ' ' ? Letters : code.Second() - 'A');
}

constexpr auto IndexByKey = [] {
    std::array<std::int8_t, 1 + Letters*(Letters + 1)> indexes{};
    indexes.fill(-1);
    for (int i = 0; i < TElementCollection::Count; ++i)
        indexes[KeyOf(Table[i].Code())] = static_cast<std::int8_t>(i);
    return indexes;
}();

std::vector<int> NumbersOf(std::string_view list)
{
    std::vector<int> numbers;
    const char* const end = list.data() + list.size();
    for (const char* next = list.data(); next < end;) {
        int number = 0;
        const auto [stop, error] = std::from_chars(next, end, number);
        if (error == std::errc{})
            numbers.push_back(number);
        next = error == std::errc{} ? stop : next + 1;
    }
    return numbers;
}

} // namespace

std::vector<int> TElement::ValenceList() const
{
    return NumbersOf(Valences);
}

std::vector<int> TElement::OxidationStateList() const
{
    return NumbersOf(OxidationStates);
}

std::span<const TElement> TElementCollection::All()
{
    return Table;
}

const TElement* TElementCollection::At(int index)
{
    return index >= 0 && index < Count ? &Table[index] : nullptr;
}

const TElement* TElementCollection::ByNumber(int number)
{
    return number >= 1 && number <= HighestNumber ? &Table[number - 1] : nullptr;
}

const TElement* TElementCollection::FindBySymbol(std::string_view symbol)
{
    return symbol.size() <= 2 ? FindByCode(symbol) : nullptr;
}

const TElement* TElementCollection::FindByCode(TElementCode code)
{
    return At(ElementIndexOfSymbol(code));
}

int TElementCollection::IndexOf(const TElement* element)
{
    return element ? ElementIndexOfSymbol(element->Code()) : -1;
}

int ElementNumberOfSymbol(TElementCode symbol)
{
    const TElement* element = TElementCollection::FindByCode(symbol);
    return element ? element->Number : 0;
}

int ElementIndexOfSymbol(TElementCode symbol)
{
    return IndexByKey[KeyOf(symbol)];
}

bool ElementSymbolStartsWith(char letter)
{
    const char first = TElementCode(std::string_view(&letter, 1)).First();
    return std::ranges::any_of(Table, [first](const TElement& element) { return element.Symbol[0] == first; });
}

} // namespace qor::molecule
