#include "naming/sugars/SugarLinks.h"

#include "molecule/Molecule.h"

#include <set>

namespace qor::naming {

using enum TChainAtomKind;

namespace {

template <class Test>
int CountNeighbours(const TMolecule& structure, int atom, Test test)
{
    return static_cast<int>(std::ranges::count_if(structure.Atom(atom).Bonds(), test, &TNeighbourEntry::Atom));
}

bool IsAlkylOrAryl(const TMolecule& structure, int atom)
{
    const auto isAcylBond = [&](const TNeighbourEntry& bond) {
        return molecule::BondKind(bond.Bond) == molecule::ChainDouble && IsSugarHeteroAtom(structure, bond.Atom, true);
    };
    return structure.IsRingAtom(atom) ||
           (structure.AtomSymbol(atom) == "C" && std::ranges::none_of(structure.Atom(atom).Bonds(), isAcylBond));
}

/// The position of each substituent, and of each missing oxygen.
std::vector<int> SubstitutedPositions(const TMolecule& structure, const TSugarParentPresentation& unit)
{
    const auto isOutside = [&](int atom) { return !unit.Has(atom); };
    std::vector<int> positions;
    for (const TChainAtomPresentation& carbon : unit.ChainAtoms) {
        int count = CountNeighbours(structure, carbon.Atom, isOutside) + (carbon.Is(Anhydro) || carbon.Is(Deoxy));
        for (const TNeighbourEntry& bond : structure.Atom(carbon.Atom).Bonds())
            if (unit.Has(bond.Atom) && structure.AtomSymbol(bond.Atom) != "C")
                count += CountNeighbours(structure, bond.Atom, isOutside);
        positions.insert(positions.end(), count, carbon.Position);
    }
    return positions;
}

/// The lower, the more preferred.
auto ParentKey(const TMolecule& structure, const TSugarParentPresentation& unit)
{
    const std::vector<int> carbonyls = unit.CarbonylPositions();
    const std::vector<int> substituted = SubstitutedPositions(structure, unit);
    return std::tuple(!unit.IsPrimaryParentForm(), -unit.OxidationRank(), -unit.Chain.Count(), carbonyls.empty(),
                      carbonyls, unit.ConfigurationText.empty(), unit.ConfigurationText, -std::ssize(substituted),
                      substituted);
}

/// The atom of `a` at which it is joined to `b`: one that they share, or a carbon bonded to one of `b`; else 0.
int SugarLinkBond(const TMolecule& structure, const TSugarParentPresentation& a, const TSugarParentPresentation& b)
{
    if (a.SugarMask == b.SugarMask)
        return 0;
    const auto isCarbonOfB = [&](int atom) { return b.FindChainAtom(atom) != nullptr; };
    for (const int atom : a.Atoms())
        if (b.Has(atom) || (a.FindChainAtom(atom) && CountNeighbours(structure, atom, isCarbonOfB) > 0))
            return atom;
    return 0;
}

} // namespace

bool IsGlycosidicCarbon(const TMolecule& structure, int atom, const TSugarParentPresentation& unit)
{
    const auto isAglycone = [&](int other) {
        return !unit.Has(other) && structure.Atom(other).RingSystem != structure.Atom(atom).RingSystem &&
               IsAlkylOrAryl(structure, other);
    };
    const TChainAtomPresentation* carbon = unit.FindChainAtom(atom);
    return carbon && carbon->Is(Anomeric) && CountNeighbours(structure, atom, [&](int oxygen) {
                                                 return IsSugarHeteroAtom(structure, oxygen) &&
                                                        CountNeighbours(structure, oxygen, isAglycone) > 0;
                                             }) > 0;
}

bool IsGlycosidicOxygen(const TMolecule& structure, int atom, const TSugarParentPresentation& unit)
{
    return unit.Has(atom) && IsSugarHeteroAtom(structure, atom) &&
           CountNeighbours(structure, atom, [&](int carbon) { return IsGlycosidicCarbon(structure, carbon, unit); }) >
               0;
}

bool HasTwoGlycosidicCarbons(const TMolecule& structure, const TSugarParentPresentation& unit)
{
    return std::ranges::count_if(unit.ChainAtoms, [&](const TChainAtomPresentation& carbon) {
               return IsGlycosidicCarbon(structure, carbon.Atom, unit);
           }) > 1;
}

bool IsEsterOxygen(const TMolecule& structure, int atom, const TSugarParentPresentation& unit)
{
    const auto isCarboxyl = [&](int other) {
        const TChainAtomPresentation* carbon = unit.FindChainAtom(other);
        return carbon && carbon->Is(Carboxyl) && !structure.IsRingAtom(other);
    };
    return IsSugarHeteroAtom(structure, atom) && structure.NeighbourCount(atom) > 1 &&
           CountNeighbours(structure, atom, isCarboxyl) > 0;
}

bool IsEsterifiedCarboxyl(const TMolecule& structure, int atom, const TSugarParentPresentation& unit)
{
    return CountNeighbours(structure, atom, [&](int oxygen) { return IsEsterOxygen(structure, oxygen, unit); }) > 0;
}

std::vector<int> RingCarbonsOutsideChain(const TMolecule& structure, const TSugarParentPresentation& unit)
{
    std::set<int> systems;
    for (const TChainAtomPresentation& carbon : unit.ChainAtoms)
        systems.insert(structure.Atom(carbon.Atom).RingSystem);
    std::vector<int> carbons;
    for (const TAtom& atom : structure.Atoms())
        if (atom.Element == "C" && atom.RingSystem != 0 && systems.contains(atom.RingSystem) && !unit.Has(atom.Number))
            carbons.push_back(atom.Number);
    return carbons;
}

void UncountChalcogenLink(const TMolecule& structure, int atom, TSugarParentPresentation& unit)
{
    for (TChainAtomPresentation& carbon : unit.ChainAtoms)
        if (structure.IsBonded(atom, carbon.Atom) && IsGlycosidicCarbon(structure, carbon.Atom, unit))
            carbon.CountAnalogue(structure.AtomSymbol(atom), -1);
}

bool SugarPrecedes(const TMolecule& structure, const TSugarParentPresentation& a, const TSugarParentPresentation& b)
{
    return ParentKey(structure, a) < ParentKey(structure, b);
}

TSortedSugarCollection BuildSortedSugars(const TMolecule& structure, TSugarUnits units)
{
    const bool hasPrimary = std::ranges::any_of(units, &TSugarParentPresentation::IsPrimaryParentForm);
    TSortedSugarCollection sorted;
    for (const TSugarParentPresentation& unit : units) {
        const auto carriesUnit = [&](const TSugarParentPresentation& other) {
            const int link = SugarLinkBond(structure, other, unit);
            return link != 0 && !IsGlycosidicOxygen(structure, link, other);
        };
        if (hasPrimary ? unit.IsPrimaryParentForm() : std::ranges::none_of(units, carriesUnit))
            sorted.push_back(&unit);
    }
    std::ranges::stable_sort(sorted, [&](const auto* a, const auto* b) { return SugarPrecedes(structure, *a, *b); });
    return sorted;
}

const TSugarParentPresentation* LinkedSugarAt(const TMolecule& structure, TSugarUnits units, int from, int atom,
                                              bool throughCarbon)
{
    const TSugarParentPresentation* best = nullptr;
    for (const TSugarParentPresentation& unit : units) {
        const bool linked = throughCarbon
                                ? IsGlycosidicOxygen(structure, from, unit) && IsGlycosidicCarbon(structure, atom, unit)
                                : IsGlycosidicOxygen(structure, atom, unit);
        if (linked && !unit.IsPrimaryParentForm() && (!best || SugarPrecedes(structure, unit, *best)))
            best = &unit;
    }
    return best;
}

bool IsBranchedSugarLink(const TMolecule& structure, TSugarUnits units, const TSugarParentPresentation& unit)
{
    std::set<TAtomSet> linked;
    for (const TSugarParentPresentation& other : units)
        if (SugarLinkBond(structure, unit, other) != 0)
            linked.insert(other.SugarMask);
    return linked.size() > 1;
}

} // namespace qor::naming
