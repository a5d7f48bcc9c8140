#include "molecule/Kekule.h"

#include "molecule/Elements.h"
#include "molecule/Hydrogens.h"
#include "molecule/Molecule.h"

#include <algorithm>
#include <numeric>

namespace qor::molecule {
namespace {

constexpr int Nobody = -1;

/// Pairs the atoms along bonds with Edmonds' blossom algorithm; odd rings defeat simpler searches.
class TMatching
{
public:
    TMatching(std::span<const TDoubleBondNeed> needs, std::span<const std::pair<int, int>> bonds)
        : m_needs(needs), m_neighbours(needs.size()), m_partners(needs.size(), Nobody)
    {
        for (const auto& [a, b] : bonds)
            if (MayTakeDoubleBond(needs[a]) && MayTakeDoubleBond(needs[b])) {
                m_neighbours[a].push_back(b);
                m_neighbours[b].push_back(a);
            }
    }

    int PartnerOf(int atom) const { return m_partners[atom]; }

    bool PairRequiredAtoms()
    {
        for (int atom = 0; atom < std::ssize(m_needs); ++atom)
            if (m_needs[atom] == TDoubleBondNeed::Required && !Pair(atom, true))
                return false;
        return true;
    }

    void PairOptionalAtoms()
    {
        for (int atom = 0; atom < std::ssize(m_needs); ++atom)
            if (m_needs[atom] == TDoubleBondNeed::Optional)
                Pair(atom, false);
    }

private:
    /// Finds the atom a partner without leaving another atom single, except an optional one if `mayDisplace`.
    bool Pair(int root, bool mayDisplace)
    {
        if (m_partners[root] != Nobody)
            return true;
        StartTree(root);
        for (std::size_t i = 0; i < m_outer.size(); ++i)
            for (const int next : m_neighbours[m_outer[i]])
                if (Grow(m_outer[i], next))
                    return true;

        const auto optional = std::ranges::find(m_outer, TDoubleBondNeed::Optional, [&](int a) { return m_needs[a]; });
        if (!mayDisplace || optional == m_outer.end())
            return false;
        Flip(std::exchange(m_partners[*optional], Nobody));
        return true;
    }

    void StartTree(int root)
    {
        m_parents.assign(m_needs.size(), Nobody);
        m_isOuter.assign(m_needs.size(), false);
        m_bases.resize(m_needs.size());
        std::iota(m_bases.begin(), m_bases.end(), 0);
        m_outer.clear();
        AddOuter(root);
    }

    void AddOuter(int atom)
    {
        if (!m_isOuter[atom])
            m_outer.push_back(atom);
        m_isOuter[atom] = true;
    }

    /// Follows one bond from an outer atom; true when that paired the root.
    bool Grow(int atom, int next)
    {
        if (m_bases[atom] == m_bases[next] || m_partners[atom] == next)
            return false;
        if (m_isOuter[next]) {
            ShrinkBlossom(atom, next);
        } else if (m_parents[next] == Nobody) {
            m_parents[next] = atom;
            if (m_partners[next] == Nobody) {
                Flip(next);
                return true;
            }
            AddOuter(m_partners[next]);
        }
        return false;
    }

    /// Exchanges paired and unpaired bonds on the way from a single atom to the root.
    void Flip(int atom)
    {
        while (atom != Nobody) {
            const int parent = m_parents[atom];
            m_partners[atom] = parent;
            atom = std::exchange(m_partners[parent], atom);
        }
    }

    int CommonBase(int a, int b) const
    {
        const auto up = [this](int base) { return m_bases[m_parents[m_partners[base]]]; };
        std::vector<bool> onPath(m_needs.size());
        for (a = m_bases[a]; m_partners[a] != Nobody; a = up(a))
            onPath[a] = true;
        for (b = m_bases[b]; b != a && !onPath[b];)
            b = up(b);
        return b;
    }

    void ShrinkBlossom(int a, int b)
    {
        const int base = CommonBase(a, b);
        std::vector<bool> inBlossom(m_needs.size());
        for (auto [atom, child] : {std::pair{a, b}, std::pair{b, a}})
            for (; m_bases[atom] != base; atom = m_parents[child]) {
                inBlossom[m_bases[atom]] = inBlossom[m_bases[m_partners[atom]]] = true;
                m_parents[atom] = std::exchange(child, m_partners[atom]);
            }
        for (int atom = 0; atom < std::ssize(m_needs); ++atom)
            if (inBlossom[m_bases[atom]]) {
                m_bases[atom] = base;
                AddOuter(atom);
            }
    }

    std::span<const TDoubleBondNeed> m_needs;
    std::vector<std::vector<int>> m_neighbours;
    std::vector<int> m_partners;

    // The tree of alternating paths from the atom that is being paired.
    std::vector<int> m_parents;
    std::vector<int> m_bases;
    std::vector<int> m_outer;
    std::vector<bool> m_isOuter;
};

/// Without this guanine would lose two hydrogens for the sake of one more double bond.
std::vector<TDoubleBondNeed> WithAmideNitrogens(std::vector<TDoubleBondNeed> needs,
                                                std::span<const std::pair<int, int>> bonds)
{
    for (const auto& [a, b] : bonds)
        for (const auto& [carbon, nitrogen] : {std::pair{a, b}, std::pair{b, a}}) {
            if (needs[carbon] != TDoubleBondNeed::Carbonyl || needs[nitrogen] != TDoubleBondNeed::Optional)
                continue;
            needs[nitrogen] = TDoubleBondNeed::None;
            if (!TMatching(needs, bonds).PairRequiredAtoms())
                needs[nitrogen] = TDoubleBondNeed::Optional;
        }
    return needs;
}

bool IsAromatic(const TNeighbourEntry& bond)
{
    return bond.Aromatic || BondKind(bond.Bond) == AromaticBond;
}

/// Perception flags bonds that alternate already.
bool IsAlternating(const TAtom& atom)
{
    return std::ranges::any_of(atom.Bonds(), [](auto& bond) { return bond.Aromatic && IsDoubleBondKind(bond.Bond); });
}

} // namespace

TDoubleBondNeed DoubleBondNeed(TElementCode code, int charge, int usedValence)
{
    const TElement* element = TElementCollection::FindByCode(code);
    if (!element || IsMetalElement(*element))
        return TDoubleBondNeed::Optional;

    constexpr int CarbonGroup = 14;
    const int standard = element->ValenceList().front();
    const bool donor = element->Group > CarbonGroup;
    const int valence = standard + (donor ? charge : element->Group == CarbonGroup ? -std::abs(charge) : -charge);
    // As in pyridine N-oxide drawn with a five-valent nitrogen.
    const bool expanded = donor && charge == 0 && usedValence == standard + 1;
    if (expanded)
        return TDoubleBondNeed::Required;
    if (usedValence >= valence)
        return code == "C" && charge == 0 ? TDoubleBondNeed::Carbonyl : TDoubleBondNeed::None;
    const bool likeCarbon = donor ? charge > 0 : element->Group == CarbonGroup ? charge == 0 : charge < 0;
    return likeCarbon ? TDoubleBondNeed::Required : TDoubleBondNeed::Optional;
}

std::optional<std::vector<bool>> ChooseDoubleBonds(std::span<const TDoubleBondNeed> needs,
                                                   std::span<const std::pair<int, int>> bonds)
{
    const std::vector<TDoubleBondNeed> settled = WithAmideNitrogens({needs.begin(), needs.end()}, bonds);
    TMatching matching(settled, bonds);
    if (!matching.PairRequiredAtoms())
        return std::nullopt;
    matching.PairOptionalAtoms();

    std::vector<bool> isDouble;
    for (const auto& [a, b] : bonds)
        isDouble.push_back(matching.PartnerOf(a) == b);
    return isDouble;
}

bool ResolveAromaticBonds(TMolecule& molecule)
{
    if (molecule.Count() > MaxAtoms)
        return false;
    if (std::ranges::any_of(molecule.Atoms(), IsAlternating))
        return true;

    std::vector<TDoubleBondNeed> needs(molecule.Count() + 1);
    std::vector<std::pair<int, int>> bonds;
    for (const TAtom& atom : molecule.Atoms()) {
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (IsAromatic(bond) && bond.Atom > atom.Number)
                bonds.emplace_back(atom.Number, bond.Atom);
        if (std::ranges::any_of(atom.Bonds(), IsAromatic))
            needs[atom.Number] =
                DoubleBondNeed(atom.Element, atom.FormalCharge(), BondOrderSum(atom) + (atom.IsRadical() ? 1 : 0));
    }
    const auto isDouble = ChooseDoubleBonds(needs, bonds);
    if (!isDouble)
        return false;

    for (std::size_t i = 0; i < bonds.size(); ++i) {
        const auto [a, b] = bonds[i];
        const int code = molecule.BondCode(a, b);
        const int kind = (*isDouble)[i] ? RingDouble : RingSingle;
        molecule.SetBond(a, b,
                         MakeBondCode(StereoMarkOf(code), IsRingBondKind(code) ? kind : ChainFormOfBondKind(kind)));
        molecule.SetAromaticFlag(a, b, false);
    }
    for (const auto& [a, b] : bonds)
        for (const int atom : {a, b})
            ComputeImplicitHydrogens(molecule.Atom(atom));
    return true;
}

} // namespace qor::molecule
