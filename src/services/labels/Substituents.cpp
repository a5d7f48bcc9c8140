#include "services/labels/Substituents.h"

#include "molecule/EnvironmentCode.h"
#include "services/labels/LabelCodeMolecule.h"

#include <algorithm>

namespace qor::labels {

void TSubstCollection::Add(TSubstItem item)
{
    const auto place = std::ranges::find_if(m_items, [&](const TSubstItem& held) { return Compare(held, item) >= 0; });
    m_items.insert(place, std::move(item));
}

int TSubstCollection::Compare(const TSubstItem& x, const TSubstItem& y) const
{
    if (const int order = CompareCodeTexts(x.Text, y.Text, false))
        return order;
    if (x.HeavyDegree != y.HeavyDegree)
        return y.HeavyDegree - x.HeavyDegree;
    if (const std::optional<int> known = m_molecule->Cache().LookupOrder(x, y))
        return *known;

    const int order = m_molecule->RingPositionsSymmetric(x.Atom, y.Atom) ? -1 : CompareChildren(x, y);
    return m_molecule->Cache().StoreOrder(x, y, order != 0 ? order : CompareCodeTexts(x.Text, y.Text, true));
}

int TSubstCollection::CompareChildren(const TSubstItem& x, const TSubstItem& y) const
{
    const std::vector<TSubstItem> ofX = ChildrenOf(x).m_items;
    const std::vector<TSubstItem> ofY = ChildrenOf(y).m_items;
    const std::size_t pairs = std::min(ofX.size(), ofY.size());
    for (std::size_t i = 0; i < pairs; ++i)
        if (const int order = CompareCodeTexts(ofX[i].Text, ofY[i].Text, false))
            return order;
    for (std::size_t i = 0; i < pairs; ++i)
        if (const int order = Compare(ofX[i], ofY[i]))
            return order;
    return static_cast<int>(std::ssize(ofY) - std::ssize(ofX));
}

TSubstCollection TSubstCollection::ChildrenOf(const TSubstItem& item) const
{
    return item.Closure ? TSubstCollection(*m_molecule) : m_molecule->Substituents(item.Parent, item.Atom, item.Depth);
}

std::optional<TSubstCollection> TSubstCash::Lookup(int parent, int atom, int depth) const
{
    const auto found = m_lists.find({parent, atom, depth});
    return found != m_lists.end() ? std::optional(found->second) : std::nullopt;
}

void TSubstCash::Store(int parent, int atom, const TSubstCollection& list, int depth)
{
    m_lists.try_emplace({parent, atom, depth}, list);
}

std::optional<int> TSubstCash::LookupOrder(const TSubstItem& x, const TSubstItem& y) const
{
    const auto found = m_orders.find({x.Parent, x.Atom, y.Parent, y.Atom});
    return found != m_orders.end() ? std::optional(found->second) : std::nullopt;
}

int TSubstCash::StoreOrder(const TSubstItem& x, const TSubstItem& y, int order)
{
    return m_orders[{x.Parent, x.Atom, y.Parent, y.Atom}] = order;
}

int CompareCodeTexts(const std::string& a, const std::string& b, bool strict)
{
    const auto order = strict ? a <=> b : molecule::StripCaretCodes(a) <=> molecule::StripCaretCodes(b);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

} // namespace qor::labels
