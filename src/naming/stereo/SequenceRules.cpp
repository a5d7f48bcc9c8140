#include "molecule/Elements.h"
#include "molecule/Molecule.h"
#include "naming/state/Progress.h"
#include "naming/stereo/LigandTree.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace qor::naming {

using namespace molecule;

namespace {

template <typename Key>
int HigherFirst(const Key& a, const Key& b)
{
    return b < a ? -1 : a < b ? 1 : 0;
}

double MassOf(TElementCode code, int isotope)
{
    // Keeps oxygen-16 and the like below the natural mixture.
    constexpr double MassDefect = 0.1;
    if (code == "D" || code == "T")
        isotope = code == "D" ? 2 : 3;
    if (isotope != 0)
        return isotope - MassDefect;
    const TElement* element = TElementCollection::FindByCode(code);
    return element ? element->Mass : 0;
}

int CompareMasses(const TCodeElement& a, const TCodeElement& b)
{
    const auto mass = [](const TCodeElement& node) {
        return MassOf(node.Element(), node.Molecule().GetAtom(node.Atom()).Isotope);
    };
    // A duplicate is no nuclide, and in a mancude ring not even an element.
    const bool duplicates = (!a.IsReal() || !b.IsReal()) && a.AtomicNumber() > 1;
    return duplicates ? 0 : HigherFirst(mass(a), mass(b));
}

int CompareAtomNumbers(const TCodeElement& a, const TCodeElement& b)
{
    const auto key = [](const TCodeElement& node) {
        return std::pair(node.Element() != "H" && node.Element() != "D", node.Atom());
    };
    return HigherFirst(key(a), key(b));
}

int CompareMarkedAtoms(const TCodeElement& a, const TCodeElement& b)
{
    const auto key = [](const TCodeElement& node) {
        const int smallness = -MarkThreeOf(node);
        return std::tuple(HasMarkThree(node), CompareMarkValues ? smallness : 0, node.AtomicNumber(), smallness);
    };
    return HigherFirst(key(a), key(b));
}

int CompareElements(const TCodeElement& a, const TCodeElement& b)
{
    if (IsotopeOrderMode)
        return CompareAtomNumbers(a, b);
    if (PreferMarkedAtoms || CompareMarkValues)
        return CompareMarkedAtoms(a, b);
    return HigherFirst(a.AtomicNumber(), b.AtomicNumber());
}

} // namespace

void TCodeElements::Insert(std::unique_ptr<TCodeElement> node, TSequenceRule lastRule)
{
    auto place = m_nodes.end();
    while (place != m_nodes.begin() && Compare(*node, **(place - 1), lastRule) < 0)
        --place;
    m_nodes.insert(place, std::move(node));
}

void TCodeElements::Sort(TSequenceRule lastRule)
{
    for (auto& node : std::exchange(m_nodes, {}))
        Insert(std::move(node), lastRule);
}

bool TCodeElements::AllDistinct(TSequenceRule lastRule) const
{
    for (int i = 0; i < Count(); ++i)
        for (int j = i + 1; j < Count(); ++j)
            if (Compare(*m_nodes[i], *m_nodes[j], lastRule) == 0)
                return false;
    return true;
}

int TCodeElements::Compare(TCodeElement& a, TCodeElement& b, TSequenceRule lastRule)
{
    using enum TSequenceRule;
    for (const TSequenceRule rule : {AtomicNumber, NearerDuplicate, Mass, DescriptorValue}) {
        if (rule > lastRule || !WithinTimeLimit())
            break;
        const std::optional<int> order = CompareBySpheres(a, b, rule);
        if (order != 0)
            return WithinTimeLimit() ? order.value_or(0) : 0;
    }
    return 0;
}

std::optional<int> TCodeElements::CompareBySpheres(TCodeElement& a, TCodeElement& b, TSequenceRule rule)
{
    if (const std::optional<int> order = CompareAtoms(a, b, rule); order != 0)
        return order;

    bool cutOff = false;
    std::vector<std::pair<TCodeElement*, TCodeElement*>> pairs{{&a, &b}};
    for (std::size_t next = 0; next < pairs.size(); ++next) {
        const auto [first, second] = pairs[next];
        for (TCodeElement* node : {first, second}) {
            node->Expand();
            if (rule == TSequenceRule::DescriptorValue)
                node->ResolveTies();
            cutOff = cutOff || node->IsCutOff();
        }
        const TCodeElements& these = first->Children();
        const TCodeElements& those = second->Children();
        if (const std::optional<int> order = CompareChildLists(these, those, rule); order != 0)
            return order;
        for (int i = 0; i < these.Count(); ++i)
            if (these[i].IsReal() || those[i].IsReal())
                pairs.emplace_back(&these[i], &those[i]);
    }
    return cutOff ? std::nullopt : std::optional(0);
}

std::optional<int> TCodeElements::CompareChildLists(const TCodeElements& a, const TCodeElements& b, TSequenceRule rule)
{
    for (int i = 0; i < std::min(a.Count(), b.Count()); ++i)
        if (const std::optional<int> order = CompareAtoms(a[i], b[i], rule); order != 0)
            return order;
    return HigherFirst(a.Count(), b.Count());
}

std::optional<int> TCodeElements::CompareAtoms(TCodeElement& a, TCodeElement& b, TSequenceRule rule)
{
    switch (rule) {
    case TSequenceRule::AtomicNumber:
        return CompareElements(a, b);
    case TSequenceRule::NearerDuplicate:
        return HigherFirst(-a.Sphere(), -b.Sphere());
    case TSequenceRule::Mass:
        return CompareMasses(a, b);
    case TSequenceRule::DescriptorValue:
        break;
    }
    return CompareDescriptorValues(a, b);
}

std::optional<int> TCodeElements::CompareDescriptorValues(TCodeElement& a, TCodeElement& b)
{
    const std::optional<int> first = a.DoubleBondValue();
    const std::optional<int> second = b.DoubleBondValue();
    if (!first || !second)
        return std::nullopt;
    return HigherFirst(*first, *second);
}

} // namespace qor::naming
