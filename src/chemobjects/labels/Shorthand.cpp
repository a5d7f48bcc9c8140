#include "chemobjects/labels/Shorthand.h"

#include "chemobjects/labels/LabelGroups.h"
#include "molecule/Atom.h"

#include <algorithm>
#include <numeric>
#include <utility>

// A label is spelled out into single items, and a search then finds the bonds that fill every item's valence.
namespace qor::chemobjects {
namespace {

constexpr int MaxBondOrder = 3;
constexpr std::size_t MaxItems = 4 * molecule::MaxAtoms;
constexpr int MaxSearchSteps = 50'000;

/// One atom or abbreviation.
struct TItem
{
    const TLabelGroup* Group = nullptr;
    int Charge = 0;
    int WrittenOrder = 0;      ///< Of the bond sign before it.
    bool AfterBracket = false; ///< So it need not hang on the item before.
    std::vector<int> Valences;

    // The state of the search.
    int Parent = -1;
    int Order = 0;
    int Used = 0;

    bool IsFull() const { return std::ranges::count(Valences, Used) > 0; }
    bool HasRoom(int order) const { return !Valences.empty() && Used + order <= Valences.back(); }
};

bool IsHalogen(const TLabelGroup& group)
{
    constexpr int Halogens = 17;
    return group.Element && group.Element->Group == Halogens;
}

/// It ends a chain, so that a charge written behind it belongs further in.
bool IsTerminal(const TLabelGroup& group)
{
    return group.Is("H") || IsHalogen(group) || group.Abbreviation || group.IsBracket();
}

std::vector<int> ValencesOf(const TItem& item, bool beforeOxygen)
{
    constexpr int Pnictogens = 15;
    const TLabelGroup& group = *item.Group;
    if (group.Abbreviation)
        return {group.Abbreviation->Tail > 0 ? 2 : 1};
    if (!group.Element)
        return {};
    std::vector<int> valences = group.Is("C") ? std::vector{4} : group.Element->ValenceList();
    if ((IsHalogen(group) && !beforeOxygen) || (group.Is("N") && item.Charge != 0))
        valences.resize(1);
    for (int& valence : valences)
        valence += group.Element->Group >= Pnictogens ? item.Charge
                   : group.Is("C")                    ? -std::abs(item.Charge)
                                                      : -item.Charge;
    std::ranges::sort(valences);
    return valences;
}

class TSpeller
{
public:
    /// Nothing when the label is too long.
    std::vector<TItem> Spell(std::span<const TLabelGroup> groups)
    {
        AddAll(groups);
        if (m_items.size() > MaxItems)
            return {};
        for (std::size_t i = 0; i < m_items.size(); ++i)
            m_items[i].Valences = ValencesOf(m_items[i], i + 1 < m_items.size() && m_items[i + 1].Group->Is("O"));
        return std::move(m_items);
    }

private:
    void AddAll(std::span<const TLabelGroup> groups)
    {
        std::optional<std::size_t> centre;
        for (std::size_t i = 0; i < groups.size(); ++i) {
            const TLabelGroup& group = groups[i];
            const bool paired = i + 1 < groups.size() && AddPair(group, groups[i + 1]);
            if (!paired)
                Add(group, group.Count);
            if (m_items.empty())
                continue;
            if (!paired && group.Element && !IsTerminal(group))
                centre = m_items.size() - 1;
            i += paired ? 1 : 0;
            m_items[centre.value_or(m_items.size() - 1)].Charge += groups[i].Charge;
        }
    }

    /// C3H7 is CH2CH2CH3, and the O3H2 of PO3H2 is O(OH)(OH).
    bool AddPair(const TLabelGroup& group, const TLabelGroup& next)
    {
        const int surplus = next.Count - 2 * group.Count;
        if (group.Is("C") && group.Count > 1 && (next.Is("H") || IsHalogen(next)) && surplus >= 0) {
            for (int i = 0; i < group.Count; ++i) {
                Add(group, 1);
                Add(next, 2);
            }
            Add(next, surplus);
            return true;
        }
        if (!group.Is("O") || next.Count < 2 || next.Count > group.Count || IsHalogen(next) || !IsTerminal(next))
            return false;
        Add(group, group.Count - next.Count);
        for (int i = 0; i < next.Count; ++i) {
            Add(group, 1);
            Add(next, 1);
        }
        return true;
    }

    void Add(const TLabelGroup& group, int count)
    {
        for (; count > 0 && m_items.size() <= MaxItems && m_steps++ < MaxSearchSteps; --count) {
            if (group.BondOrder > 0) {
                m_order = group.BondOrder;
            } else if (group.IsBracket()) {
                AddAll(group.Inner);
                m_afterBracket = true;
            } else {
                m_items.push_back({.Group = &group,
                                   .WrittenOrder = std::exchange(m_order, 0),
                                   .AfterBracket = std::exchange(m_afterBracket, false)});
            }
        }
    }

    std::vector<TItem> m_items;
    int m_order = 0;
    bool m_afterBracket = false;
    int m_steps = 0;
};

/// Hangs each item on the one before it or, when that is full, on the nearest one further in.
class TBondSearch
{
public:
    /// `tailOrder` is that of a bond from outside which is to end at the last item with room.
    TBondSearch(std::vector<TItem> items, int head, int headOrder, int tailOrder)
        : m_items(std::move(items)), m_head(head), m_tailOrder(tailOrder)
    {
        m_items[head].Used = headOrder;
    }

    std::optional<TShorthandFragment> Run() { return Place(1) ? std::move(m_result) : std::nullopt; }

private:
    bool Place(int index)
    {
        if (++m_steps > MaxSearchSteps)
            return false;
        if (index == std::ssize(m_items))
            return Finish();
        // A saturating bond is tried first, so that CO2H is an acid and not a peroxide.
        return TryParents(index, true) || TryParents(index, false);
    }

    bool TryParents(int index, bool saturating)
    {
        const TItem& item = m_items[index];
        for (int parent = index - 1; parent >= 0; parent = m_items[parent].Parent) {
            for (int order = 1; order <= MaxBondOrder; ++order) {
                const bool saturates = !item.Valences.empty() && item.Used + order == item.Valences.front();
                if ((saturates && !JoinsLikeChalcogens(index, parent)) == saturating && TryBond(index, parent, order))
                    return true;
            }
            if (!m_items[parent].IsFull() || (item.Group->Is("H") && !item.AfterBracket && OwnsHydrogens(parent)))
                break;
        }
        return false;
    }

    /// SSMe is a disulfide, although the first sulfur could take a double bond.
    bool JoinsLikeChalcogens(int index, int parent) const
    {
        constexpr int Chalcogens = 16;
        const molecule::TElement* element = m_items[index].Group->Element;
        return element && element->Group == Chalcogens && element == m_items[parent].Group->Element;
    }

    /// Hydrogens written behind the item can be nobody else's. The aldehyde written COH is the exception.
    bool OwnsHydrogens(int index) const
    {
        const TItem& item = m_items[index];
        const bool carbonyl = item.Group->Is("O") && item.Parent >= 0 && m_items[item.Parent].Group->Is("C");
        return !IsTerminal(*item.Group) && !carbonyl;
    }

    bool TryBond(int index, int parent, int order)
    {
        TItem& item = m_items[index];
        if (!item.HasRoom(order) || !m_items[parent].HasRoom(order) ||
            (item.WrittenOrder && item.WrittenOrder != order))
            return false;
        if (order > 1 && (item.Group->Abbreviation || m_items[parent].Group->Abbreviation))
            return false;
        item.Parent = parent;
        item.Order = order;
        item.Used += order;
        m_items[parent].Used += order;
        if (Place(index + 1))
            return true;
        item.Used -= order;
        m_items[parent].Used -= order;
        return false;
    }

    bool Finish()
    {
        int tail = static_cast<int>(m_items.size()) - 1;
        while (tail > 0 && m_items[tail].IsFull())
            tail = m_items[tail].Parent;
        m_items[tail].Used += m_tailOrder;
        if (std::ranges::all_of(m_items, &TItem::IsFull))
            m_result = Assemble(m_tailOrder > 0 ? tail : -1);
        m_items[tail].Used -= m_tailOrder;
        return m_result.has_value();
    }

    std::optional<TShorthandFragment> Assemble(int tail) const
    {
        TShorthandFragment fragment;
        std::vector<int> firstAtoms(m_items.size());
        firstAtoms[m_head] = AddAtoms(fragment, m_items[m_head]);
        for (int i = 0; i < std::ssize(m_items); ++i)
            if (i != m_head && (i == 0 || !m_items[i].Group->Is("H")))
                firstAtoms[i] = AddAtoms(fragment, m_items[i]);

        const auto lastAtom = [&](int i) {
            return firstAtoms[i] + (m_items[i].Group->Abbreviation ? m_items[i].Group->Abbreviation->Tail : 0);
        };
        for (int i = 1; i < std::ssize(m_items); ++i) {
            if (m_items[i].Group->Is("H"))
                ++fragment.Atoms[lastAtom(m_items[i].Parent)].HCount;
            else
                fragment.Bonds.push_back({lastAtom(m_items[i].Parent), firstAtoms[i], m_items[i].Order});
        }
        fragment.Tail = tail >= 0 ? lastAtom(tail) : 0;

        constexpr int Pentavalent = 5;
        for (int i = 0; i < std::ssize(m_items); ++i)
            if (m_items[i].Group->Is("N") && m_items[i].Used == Pentavalent &&
                !SeparateCharges(fragment, firstAtoms[i]))
                return std::nullopt;
        return fragment;
    }

    static int AddAtoms(TShorthandFragment& fragment, const TItem& item)
    {
        const int first = static_cast<int>(fragment.Atoms.size());
        const TShorthandFragment* group = item.Group->Abbreviation;
        if (!group) {
            fragment.Atoms.push_back({item.Group->Element, item.Charge});
            return first;
        }
        fragment.Atoms.insert(fragment.Atoms.end(), group->Atoms.begin(), group->Atoms.end());
        for (const auto& bond : group->Bonds)
            fragment.Bonds.push_back({first + bond.First, first + bond.Second, bond.Order});
        return first;
    }

    /// Nitro and azido groups, found with a five-valent nitrogen, get their usual form.
    static bool SeparateCharges(TShorthandFragment& fragment, int nitrogen)
    {
        for (auto bond = fragment.Bonds.rbegin(); bond != fragment.Bonds.rend(); ++bond) {
            TShorthandFragment::TAtom& end = fragment.Atoms[bond->Second];
            if (bond->First == nitrogen && bond->Order > 1 &&
                (end.Element->Symbol == "O" || end.Element->Symbol == "N")) {
                --bond->Order;
                --end.Charge;
                ++fragment.Atoms[nitrogen].Charge;
                return true;
            }
        }
        return false;
    }

    std::vector<TItem> m_items;
    int m_head;
    int m_tailOrder;
    int m_steps = 0;
    std::optional<TShorthandFragment> m_result;
};

/// The first item of the attachable group with that number; the very first item for 0, and -1 when there is none.
int HeadOf(const std::vector<TItem>& items, int attachGroup)
{
    std::vector<const TLabelGroup*> seen;
    for (int i = 0; i < std::ssize(items); ++i) {
        if (items[i].Group->IsAttachable() && std::ranges::count(seen, items[i].Group) == 0)
            seen.push_back(items[i].Group);
        if (attachGroup == 0 || std::ssize(seen) > attachGroup)
            return i;
    }
    return -1;
}

std::optional<TShorthandFragment> BuildAsWritten(std::string text, std::span<const int> bondOrders, int attachGroup)
{
    const std::vector<TLabelGroup> groups = ParseLabelGroups(text);
    const std::vector<TItem> items = TSpeller().Spell(groups);
    const int head = HeadOf(items, attachGroup);
    if (head < 0)
        return std::nullopt;
    const int total = std::reduce(bondOrders.begin(), bondOrders.end());
    const bool bridging = items[head].Group->Abbreviation && items[head].Group->Abbreviation->Tail > 0;
    auto fragment = bridging && bondOrders.size() > 1 ? std::nullopt : TBondSearch(items, head, total, 0).Run();
    if (!fragment && bondOrders.size() > 1)
        fragment = TBondSearch(items, head, total - bondOrders.back(), bondOrders.back()).Run();
    if (fragment)
        fragment->Text = std::move(text);
    return fragment;
}

} // namespace

std::optional<TShorthandFragment> BuildShorthand(std::string_view text, std::span<const int> bondOrders,
                                                 int attachGroup)
{
    auto fragment = BuildAsWritten(std::string(text), bondOrders, attachGroup);
    for (const auto reverse : {ReverseLabel, ReverseLabelUnits})
        if (!fragment && attachGroup == 0)
            fragment = BuildAsWritten(reverse(text), bondOrders, 0);
    return fragment;
}

} // namespace qor::chemobjects
