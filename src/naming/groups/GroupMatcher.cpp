#include "naming/groups/GroupMatcher.h"

#include "naming/atoms/Valence.h"
#include "naming/groups/Pseudohalogens.h"
#include "naming/state/Preferences.h"

#include <algorithm>

namespace qor::naming {

using namespace molecule;

namespace {

struct TPatternBond
{
    int Mapped = 0;
    int Unmapped = 0;
};

/// The bond over which the match grows next. Generic atoms come last, since they fit almost anything.
TPatternBond NextPatternBond(const TTableGroup& group, const TGroupAtomMap& map)
{
    TPatternBond toGeneric;
    for (int atom = 1; atom <= group.Count(); ++atom) {
        if (map[atom] == 0)
            continue;
        for (const TNeighbourEntry& bond : group.Atom(atom).Bonds()) {
            if (map[bond.Atom] != 0)
                continue;
            if (!group.IsGenericAtom(bond.Atom))
                return {atom, bond.Atom};
            if (toGeneric.Unmapped == 0)
                toGeneric = {atom, bond.Atom};
        }
    }
    return toGeneric;
}

} // namespace

bool IsMapped(const TGroupAtomMap& map, int target)
{
    return std::ranges::find(map, target) != map.end();
}

int SameElementChainNeighbours(const TMolecule& molecule, int atom)
{
    const TAtom& record = molecule.Atom(atom);
    return static_cast<int>(std::ranges::count_if(record.Bonds(), [&](const TNeighbourEntry& bond) {
        return molecule.AtomSymbol(bond.Atom) == record.Element && !molecule.IsRingAtom(bond.Atom);
    }));
}

bool IsLoneChainHeteroAtom(const TMolecule& molecule, int atom)
{
    return IsChalcogenAtom(molecule.AtomSymbol(atom), true) && molecule.AtomCharge(atom) == 0 &&
           !molecule.IsRingAtom(atom) && SameElementChainNeighbours(molecule, atom) == 0;
}

bool IsNitrosoLikeNitrogen(const TMolecule& molecule, int atom)
{
    if (molecule.AtomSymbol(atom) != "N")
        return false;
    bool hasOxo = false;
    for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds()) {
        const TElementCode element = molecule.AtomSymbol(bond.Atom);
        const bool oxo = element == "O" && BondKind(bond.Bond) == ChainDouble;
        if (molecule.IsRingAtom(bond.Atom) || (element != "N" && !oxo))
            return false;
        hasOxo = hasOxo || oxo;
    }
    return hasOxo;
}

bool HasNitrosoLikeNeighbour(const TMolecule& molecule, int atom)
{
    return molecule.AtomSymbol(atom) == "N" &&
           std::ranges::any_of(molecule.Atom(atom).Bonds(), [&](const TNeighbourEntry& bond) {
               return !molecule.IsRingAtom(bond.Atom) && IsNitrosoLikeNitrogen(molecule, bond.Atom);
           });
}

bool TGroupMatcher::GenericAtomMatches(int target, int patternAtom) const
{
    const TAtom& atom = m_structure.Atom(target);
    if (atom.Element == "C" || RecordHasRingBond(atom))
        return true;
    if (atom.Element == "N" && m_group.Code >= GroupCode::FirstPrincipal && m_group.IsEsterAttachment(patternAtom))
        return false;
    if (m_group.IsRAtom(patternAtom) && m_group.Words.Modifier == "hydrazide" && IsChalcogenAtom(atom.Element, true))
        return false;
    if (m_mode == TMatchMode::Strict && IsLoneChainHeteroAtom(m_structure, target))
        return false;
    if (atom.Element != m_group.AttachmentElement(patternAtom))
        return true;

    // Two like atoms form a chain such as hydrazine, which a group must not cut, unless they are plainly unlike.
    if (IsChalcogenAtom(atom.Element) && ChargeCorrectedValence(atom) != m_group.AttachmentValence(patternAtom))
        return true;
    if ((m_group.IsXAtom(patternAtom) || !m_group.HasXAtom()) && IsNitrosoLikeNitrogen(m_structure, target))
        return true;
    return m_group.Words.Prefix == "nitro" || m_group.Words.Prefix == "nitroso";
}

bool TGroupMatcher::MarkedCentreMatches(int target, int patternAtom) const
{
    return TotalBondOrderSum(m_structure.Atom(target)) == TotalBondOrderSum(m_group.Atom(patternAtom)) &&
           (SameElementChainNeighbours(m_structure, target) == SameElementChainNeighbours(m_group, patternAtom) ||
            HasNitrosoLikeNeighbour(m_structure, target));
}

bool TGroupMatcher::AtomMatches(int target, int patternAtom, const TGroupAtomMap& map) const
{
    const TAtom& atom = m_structure.Atom(target);
    const TAtom& wanted = m_group.Atom(patternAtom);
    if (TTableGroup::IsGenericRecord(wanted))
        return GenericAtomMatches(target, patternAtom);

    const bool anyChalcogen = TTableGroup::IsChalcogenPlaceholderRecord(wanted);
    const bool anyHalogen = TTableGroup::IsLRRecord(wanted);
    if (!anyChalcogen && !anyHalogen && atom.Element != wanted.Element)
        return false;
    if (RecordHasRingBond(atom) &&
        !(IsCASMode() && m_group.IsAmideGroup() && m_group.NitrogenClass(patternAtom) == TNitrogenClass::Amide))
        return false;
    if (anyHalogen)
        return FindHalide(m_structure, target, map).has_value();
    if (atom.Charge != wanted.Charge)
        return false;
    if (TTableGroup::IsMarkedCentreRecord(wanted))
        return MarkedCentreMatches(target, patternAtom);
    if (AtomRecordDegree(atom) != AtomRecordDegree(wanted))
        return false;
    if (anyChalcogen)
        return IsChalcogenAtom(atom.Element) && ChargeCorrectedValence(atom) == 2;
    return atom.Charge != 0 || atom.HCount == wanted.HCount;
}

bool TGroupMatcher::ExtendMatch(const TAtomSet& free, TGroupAtomMap& map, int patternAtom, int target) const
{
    if (!AtomMatches(target, patternAtom, map))
        return false;
    map[patternAtom] = target;
    if (MatchRemainingAtoms(free, map))
        return true;
    map[patternAtom] = 0;
    return false;
}

bool TGroupMatcher::MatchRemainingAtoms(const TAtomSet& free, TGroupAtomMap& map) const
{
    const TPatternBond next = NextPatternBond(m_group, map);
    if (next.Unmapped == 0)
        return true;
    const int order = m_group.BondOrder(next.Mapped, next.Unmapped);
    std::vector<TNeighbourEntry> bonds;
    std::ranges::copy(m_structure.Atom(map[next.Mapped]).Bonds(), std::back_inserter(bonds));
    std::ranges::stable_sort(bonds, {},
                             [this](const TNeighbourEntry& bond) { return std::ranges::find(m_atomOrder, bond.Atom); });
    return std::ranges::any_of(bonds, [&](const TNeighbourEntry& bond) {
        return (free[bond.Atom] || m_group.IsGenericAtom(next.Unmapped)) && BondOrderOfCode(bond.Bond) == order &&
               !IsMapped(map, bond.Atom) && ExtendMatch(free, map, next.Unmapped, bond.Atom);
    });
}

} // namespace qor::naming
