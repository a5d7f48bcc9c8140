#include "molecule/Molecule.h"

#include <algorithm>

namespace qor::molecule {
namespace {

/// The scratch mark in which `SameStructure` leaves each atom's partner.
constexpr int PartnerMark = 6;

/// A copy of the atom with only the neighbours that are 0 in the table, closed up.
template <typename Table>
TAtom WithFreeNeighbours(TAtom atom, const Table& taken)
{
    for (TNeighbourEntry& bond : atom.Bonds())
        if (taken.at(bond.Atom) != 0)
            bond = {};
    CompactNeighbours(atom);
    return atom;
}

template <typename Table>
bool AllTaken(const Table& taken, int atomCount)
{
    return std::all_of(taken.begin() + 1, taken.begin() + 1 + atomCount, [](auto entry) { return entry != 0; });
}

/// Gives each bond of one atom a different bond of another, by backtracking.
/// `tryPair` may change the two tables; they are put back when its choice is undone.
template <typename Table, typename Fits, typename TryPair, typename Finished>
struct TBondPairing
{
    const TAtom& From;
    const TAtom& To;
    Table& First;
    Table& Second;
    Fits BondsFit;
    TryPair PairAtoms;
    Finished IsFinished;

    bool Run(int level = 0, unsigned chosen = 0) const
    {
        if (level == MaxNeighbours || !From.Neighbours[level].IsOccupied())
            return true;
        const Table savedFirst = First;
        const Table savedSecond = Second;
        for (int choice = 0; choice < MaxNeighbours && To.Neighbours[choice].IsOccupied(); ++choice) {
            const unsigned bit = 1U << choice;
            if ((chosen & bit) || !BondsFit(From.Neighbours[level], To.Neighbours[choice]))
                continue;
            if (PairAtoms(From.Neighbours[level].Atom, To.Neighbours[choice].Atom) &&
                (IsFinished() || Run(level + 1, chosen | bit)))
                return true;
            First = savedFirst;
            Second = savedSecond;
        }
        return false;
    }
};

template <typename Table, typename Fits, typename TryPair, typename Finished>
bool PairBonds(const TAtom& from, const TAtom& to, Table& first, Table& second, Fits fits, TryPair tryPair,
               Finished finished)
{
    return TBondPairing<Table, Fits, TryPair, Finished>{from, to, first, second, fits, tryPair, finished}.Run();
}

bool MappedNeighboursConsistent(const TMolecule& molecule, const TAtom& atom, const TAtomSet& used,
                                const TAtom& otherAtom)
{
    return std::ranges::all_of(atom.Bonds(), [&](const TNeighbourEntry& bond) {
        return !used.at(bond.Atom) || RecordHasNeighbour(otherAtom, molecule.AtomMark(bond.Atom, PartnerMark));
    });
}

bool MappedNeighbourBondsMatch(const TMolecule& target, const TAtom& targetAtom, const TMolecule& pattern,
                               const TAtom& patternAtom, const TAtomMap& patternToTarget)
{
    return std::ranges::all_of(patternAtom.Bonds(), [&](const TNeighbourEntry& patternBond) {
        const int partner = patternToTarget.at(patternBond.Atom);
        const TNeighbourEntry* bond = targetAtom.FindBond(partner);
        return partner == 0 || (bond && target.BondsMatch(pattern, targetAtom, patternAtom, *bond, patternBond));
    });
}

bool FormulasAgree(TMolecule& a, TMolecule& b)
{
    for (TMolecule* molecule : {&a, &b})
        if (molecule->CodeText.empty())
            molecule->FormulaText(true);
    return !a.CodeText.empty() && a.CodeText == b.CodeText;
}

/// The unused atom of `other` from which its fragment matches the given one; 0 when there is none.
int FindPartnerAtom(TMolecule& molecule, int fragment, const TAtomSet& used, TMolecule& other,
                    const TAtomSet& otherUsed)
{
    const int start = molecule.FirstAtomOfFragment(fragment);
    if (start == 0)
        return 0;
    TAtomSet trial;
    TAtomSet otherTrial;
    for (int candidate = 1; candidate <= other.Count(); ++candidate) {
        if (otherUsed[candidate])
            continue;
        trial = used;
        otherTrial = otherUsed;
        trial[start] = otherTrial[candidate] = true;
        if (molecule.ExtendIsomorphism(other, trial, candidate, start, otherTrial))
            return candidate;
    }
    return 0;
}

void MarkFragmentUsed(const TMolecule& molecule, int fragment, TAtomSet& used)
{
    for (const TAtom& atom : molecule.Atoms())
        if (atom.Fragment == fragment)
            used[atom.Number] = true;
}

} // namespace

bool StereoMarksCompatible(int code, int otherCode)
{
    if (!StereoMatching || (!HasAnyStereoMark(code) && !HasAnyStereoMark(otherCode)))
        return true;
    return (IsUpStereoMark(code) && IsUpStereoMark(otherCode)) ||
           (IsDownStereoMark(code) && IsDownStereoMark(otherCode));
}

bool TMolecule::AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule&) const
{
    return atom.Element == otherAtom.Element && atom.Charge == otherAtom.Charge &&
           (atom.Charge != 0 || atom.HCount == otherAtom.HCount) &&
           AtomRecordDegree(atom) == AtomRecordDegree(otherAtom);
}

bool TMolecule::AtomsIdentical(const TAtom& atom, const TAtom& otherAtom) const
{
    const auto sameBond = [](const TNeighbourEntry& a, const TNeighbourEntry& b) {
        return a.Atom == b.Atom && a.Bond == b.Bond;
    };
    return atom.Element == otherAtom.Element && atom.Charge == otherAtom.Charge && atom.HCount == otherAtom.HCount &&
           atom.X == otherAtom.X && atom.Y == otherAtom.Y &&
           std::ranges::equal(atom.Neighbours, otherAtom.Neighbours, sameBond);
}

bool TMolecule::AtomsMatch(const TMolecule& pattern, const TAtom& targetAtom, const TAtom& patternAtom) const
{
    return pattern.IsWildcardAtom(patternAtom) ||
           (targetAtom.Element == patternAtom.Element && targetAtom.Charge == patternAtom.Charge &&
            targetAtom.HCount == patternAtom.HCount &&
            AtomRecordBondCount(targetAtom) == AtomRecordBondCount(patternAtom));
}

bool TMolecule::BondsMatch(const TMolecule&, const TAtom&, const TAtom&, const TNeighbourEntry& bond,
                           const TNeighbourEntry& otherBond) const
{
    if (otherBond.Aromatic)
        return bond.Aromatic;
    const int kind = BondKind(bond.Bond);
    const int wanted = BondKind(otherBond.Bond);
    return (IsRingBondKind(wanted) ? kind : ChainFormOfBondKind(kind)) == wanted &&
           StereoMarksCompatible(otherBond.Bond, bond.Bond);
}

bool TMolecule::SameStructure(TMolecule& other)
{
    if (Count() != other.Count())
        return false;
    if (Count() == 0)
        return true;
    if (FormulaPrecheck && !FormulasAgree(*this, other))
        return false;
    for (TMolecule* molecule : {this, &other})
        if (molecule->FragmentCount == 0)
            molecule->NumberFragments();
    if (FragmentCount != other.FragmentCount)
        return false;

    TAtomSet used(Count() + 1);
    TAtomSet otherUsed(Count() + 1);
    for (int fragment = 1; fragment <= FragmentCount; ++fragment) {
        const int partner = FindPartnerAtom(*this, fragment, used, other, otherUsed);
        if (partner == 0)
            return false;
        MarkFragmentUsed(*this, fragment, used);
        MarkFragmentUsed(other, other.AtomFragment(partner), otherUsed);
    }
    return true;
}

bool TMolecule::ExtendIsomorphism(TMolecule& other, TAtomSet& used, int otherAtom, int atom, TAtomSet& otherUsed)
{
    if (!AtomsEquivalent(Atom(atom), other.Atom(otherAtom), other) ||
        !MappedNeighboursConsistent(*this, Atom(atom), used, other.Atom(otherAtom)))
        return false;
    const TAtom mine = WithFreeNeighbours(Atom(atom), used);
    const TAtom theirs = WithFreeNeighbours(other.Atom(otherAtom), otherUsed);
    SetAtomMark(atom, PartnerMark, otherAtom);
    other.SetAtomMark(otherAtom, PartnerMark, atom);
    if (AtomRecordDegree(mine) != AtomRecordDegree(theirs))
        return false;

    const auto fits = [&](const TNeighbourEntry& bond, const TNeighbourEntry& otherBond) {
        return BondsMatch(other, mine, theirs, bond, otherBond);
    };
    const auto tryPair = [&](int neighbour, int otherNeighbour) {
        used[neighbour] = otherUsed[otherNeighbour] = true;
        return ExtendIsomorphism(other, used, otherNeighbour, neighbour, otherUsed);
    };
    if (PairBonds(mine, theirs, used, otherUsed, fits, tryPair, [&] { return AllTaken(used, Count()); }))
        return true;
    used.at(atom) = otherUsed.at(otherAtom) = false;
    return false;
}

bool TMolecule::MatchPattern(const TMolecule& pattern, TAtomMap& targetToPattern, int patternAtom, int targetAtom,
                             TAtomMap& patternToTarget) const
{
    if (patternAtom == 0)
        return true;
    if (MappedPairShortcut && (targetToPattern.at(targetAtom) != 0 || patternToTarget.at(patternAtom) != 0))
        return targetToPattern[targetAtom] == patternAtom && patternToTarget.at(patternAtom) == targetAtom;

    const TAtom& target = Atom(targetAtom);
    const TAtom& wanted = pattern.Atom(patternAtom);
    if (!AtomsMatch(pattern, target, wanted) ||
        !MappedNeighbourBondsMatch(*this, target, pattern, wanted, patternToTarget))
        return false;
    targetToPattern.at(targetAtom) = patternAtom;
    patternToTarget.at(patternAtom) = targetAtom;

    const TAtom freeTarget = WithFreeNeighbours(target, targetToPattern);
    const TAtom freeWanted = WithFreeNeighbours(wanted, patternToTarget);
    const int mappedInTarget = AtomRecordBondCount(target) - AtomRecordDegree(freeTarget);
    const int mappedInPattern = AtomRecordBondCount(wanted) - AtomRecordDegree(freeWanted);
    const bool missesRingClosure = mappedInPattern > 1 && mappedInTarget < mappedInPattern;

    const auto fits = [&](const TNeighbourEntry& patternBond, const TNeighbourEntry& bond) {
        return BondsMatch(pattern, freeTarget, freeWanted, bond, patternBond);
    };
    const auto tryPair = [&](int patternNeighbour, int neighbour) {
        return MatchPattern(pattern, targetToPattern, patternNeighbour, neighbour, patternToTarget);
    };
    const auto finished = [&] { return AllTaken(patternToTarget, pattern.Count()); };
    if (!missesRingClosure &&
        PairBonds(freeWanted, freeTarget, targetToPattern, patternToTarget, fits, tryPair, finished))
        return true;
    targetToPattern[targetAtom] = patternToTarget[patternAtom] = 0;
    return false;
}

bool TMolecule::MapPattern(const TMolecule& pattern, TAtomMap& map) const
{
    map = NewAtomMap();
    if (pattern.Count() > Count() || pattern.FragmentCount > 1)
        return false;
    TAtomMap targetToPattern(Count() + 1);
    TAtomMap patternToTarget(pattern.Count() + 1);
    for (int start = 1; start <= Count(); ++start) {
        if (!MatchPattern(pattern, targetToPattern, std::min(1, pattern.Count()), start, patternToTarget))
            continue;
        for (int atom = 1; atom <= Count(); ++atom)
            if (!pattern.IsWildcardAtomAt(targetToPattern[atom]))
                map[atom] = targetToPattern[atom];
        // Atoms left over belong to a second fragment of a pattern whose fragments were never numbered.
        return AllTaken(patternToTarget, pattern.Count());
    }
    return false;
}

bool TMolecule::MapAllFragments(const TMolecule& pattern, TAtomSet& matched) const
{
    matched = NewAtomSet();
    TAtomMap map;
    if (!MapPattern(pattern, map))
        return false;
    std::ranges::transform(map, matched.begin(), [](int patternAtom) { return patternAtom != 0; });
    return true;
}

} // namespace qor::molecule
