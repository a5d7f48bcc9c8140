#include "services/properties/Formula.h"

#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"

#include <limits>

namespace qor::properties {
namespace {

bool IsUpper(char c)
{
    return c >= 'A' && c <= 'Z';
}

bool IsLetter(char c)
{
    return IsUpper(core::UpperCaseChar(c));
}

std::string_view Take(std::string_view& text, std::size_t length)
{
    const std::string_view head = text.substr(0, length);
    text.remove_prefix(head.size());
    return head;
}

std::string_view TakeDigits(std::string_view& text)
{
    return Take(text, text.find_first_not_of("0123456789"));
}

std::unique_ptr<TTranslateItem> TakeIsotope(std::string_view& text)
{
    const std::size_t close = text.find(')');
    if (close == std::string_view::npos)
        return nullptr;
    const std::string_view token = Take(text, close + 1);
    std::string_view inner = token.substr(1, close - 1);
    int massNumber = 0;
    if (!core::StrToIntChecked(TakeDigits(inner), massNumber) || inner.empty() || !std::ranges::all_of(inner, IsLetter))
        return nullptr;
    return std::make_unique<TUserDefTranslateItem>(token, massNumber, inner);
}

std::unique_ptr<TTranslateItem> TakeElement(std::string_view& text)
{
    if (!IsUpper(text.front()))
        return nullptr;
    const bool twoLetters = text.size() > 1 && IsLetter(text[1]) && !IsUpper(text[1]);
    return std::make_unique<TTranslateItem>(Take(text, twoLetters ? 2 : 1));
}

} // namespace

bool TTranslateItem::Resolve(const TIsotopeTable& table)
{
    Element = table.FindBySymbol(Text);
    return Element != nullptr;
}

TUserDefTranslateItem::TUserDefTranslateItem(std::string_view text, int massNumber, std::string_view symbol)
    : TTranslateItem(text), m_massNumber(massNumber), m_element{.Symbol = std::string(symbol)}
{}

bool TUserDefTranslateItem::Resolve(const TIsotopeTable& table)
{
    const TIsotopeElement* natural = table.FindBySymbol(m_element.Symbol);
    if (!natural)
        return false;
    const TIsotopeItem* known =
        natural->Isotopes.FindFirst([this](const TIsotopeItem* each) { return each->NominalMass() == m_massNumber; });
    m_element.AtomicNumber = natural->AtomicNumber;
    m_element.Isotopes.FreeAllItems();
    m_element.Isotopes.Emplace(TIsotopeItem{.Abundance = 100, .ExactMass = known ? known->ExactMass : m_massNumber});
    Element = &m_element;
    return true;
}

TFormulaTranslator::TFormulaTranslator(std::string_view formula)
{
    while (m_valid && !formula.empty())
        m_valid = ParseEntry(formula);
}

bool TFormulaTranslator::ParseEntry(std::string_view& rest)
{
    std::unique_ptr<TTranslateItem> item = rest.front() == '(' ? TakeIsotope(rest) : TakeElement(rest);
    const std::string_view digits = TakeDigits(rest);
    int count = 0;
    if (!item || (!digits.empty() && !core::StrToIntChecked(digits, count)))
        return false;
    count = std::max(count, 1);

    TTranslateItem* entry = Find(item->Text);
    if (!entry)
        entry = Add(std::move(item));
    if (count > std::numeric_limits<int>::max() - entry->Count)
        return false;
    entry->Count += count;
    return true;
}

int TFormulaTranslator::Compare(std::string_view a, std::string_view b) const
{
    const auto rank = [](std::string_view text) { return text == "C" ? 0 : text == "H" ? 1 : 2; };
    return rank(a) != rank(b) ? rank(a) - rank(b) : core::UpperCaseStr(a).compare(core::UpperCaseStr(b));
}

bool TFormulaTranslator::Resolve(const TIsotopeTable& table)
{
    return m_valid = std::ranges::all_of(*this, [&](TTranslateItem* item) { return item->Resolve(table); });
}

std::string NormalizeFormulaCase(std::string_view text)
{
    std::string result;
    for (const char c : text)
        result += !result.empty() && IsLetter(result.back()) ? core::LowerCaseChar(c) : core::UpperCaseChar(c);
    return result;
}

} // namespace qor::properties
