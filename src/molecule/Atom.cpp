#include "molecule/Atom.h"

#include "molecule/Options.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace qor::molecule {
namespace {

bool IsClassifiedRingBond(const TNeighbourEntry& bond)
{
    return IsRingBondKind(bond.Bond) && BondKind(bond.Bond) != AromaticBond;
}

int RingBondCount(const TAtom& atom)
{
    return static_cast<int>(std::ranges::count_if(atom.Bonds(), IsClassifiedRingBond));
}

template <typename Test>
int KeepEntries(TAtom& atom, Test keep)
{
    int kept = 0;
    for (const TNeighbourEntry& entry : atom.Neighbours)
        if (keep(entry))
            atom.Neighbours[kept++] = entry;
    std::fill(atom.Neighbours.begin() + kept, atom.Neighbours.end(), TNeighbourEntry{});
    return kept;
}

} // namespace

const TNeighbourEntry* TAtom::FindBond(int neighbour) const
{
    for (const TNeighbourEntry& entry : Neighbours)
        if (entry.Atom == neighbour)
            return entry.IsOccupied() ? &entry : nullptr;
    return nullptr;
}

TNeighbourEntry* TAtom::FindBond(int neighbour)
{
    return const_cast<TNeighbourEntry*>(std::as_const(*this).FindBond(neighbour));
}

int BondOrderSum(const TAtom& atom)
{
    int sum = 0;
    for (const TNeighbourEntry& bond : atom.Bonds())
        sum += BondValence(bond.Bond);
    return sum;
}

int AtomValence(const TAtom& atom)
{
    const int bonds = BondOrderSum(atom);
    if (atom.Element == "H" && atom.Charge == 1 && bonds == 0)
        return 1;
    if (atom.IsRadical() || (RecordIsCarbon(atom) && std::abs(atom.Charge) == 1))
        return bonds + atom.HCount + 1;
    return bonds + atom.HCount - atom.Charge;
}

int AtomRecordDegree(const TAtom& atom)
{
    return static_cast<int>(std::ranges::count_if(atom.Neighbours, &TNeighbourEntry::IsOccupied));
}

int AtomRecordBondCount(const TAtom& atom)
{
    return MaxNeighbours - static_cast<int>(std::ranges::count(atom.Neighbours, NoBond, &TNeighbourEntry::Bond));
}

int CompactNeighbours(TAtom& atom)
{
    return KeepEntries(atom, [](const TNeighbourEntry& entry) { return entry.IsOccupied(); });
}

void RemoveNeighbourEntry(TAtom& atom, int neighbour)
{
    KeepEntries(atom, [=](const TNeighbourEntry& entry) { return entry.Atom != neighbour && entry.Bond != NoBond; });
}

void MapRecordIntoFragment(TAtom& atom, const TAtomMap& newNumbers)
{
    for (TNeighbourEntry& bond : atom.Bonds()) {
        bond.Atom = newNumbers.at(bond.Atom);
        if (bond.IsOccupied())
            continue;
        if (!BrokenBondsToHydrogens)
            atom.Charge = RadicalCharge;
        else if (BondKind(bond.Bond) != AromaticBond)
            atom.HCount += BondValence(bond.Bond);
        bond = {};
    }
}

bool RecordHasNeighbour(const TAtom& atom, int neighbour)
{
    return atom.FindBond(neighbour) != nullptr;
}

int RecordBondCodeTo(const TAtom& atom, const TAtom& other)
{
    const TNeighbourEntry* bond = atom.FindBond(other.Number);
    return bond ? bond->Bond : NoBond;
}

bool RecordAromaticFlagTo(const TAtom& atom, const TAtom& other)
{
    const TNeighbourEntry* bond = atom.FindBond(other.Number);
    return bond && bond->Aromatic;
}

int NeighbourSlot(const TAtom& atom, int neighbour)
{
    const TNeighbourEntry* bond = atom.FindBond(neighbour);
    return bond ? static_cast<int>(bond - atom.Neighbours.data()) + 1 : 0;
}

int FirstFreeNeighbourSlot(const TAtom& atom)
{
    for (int slot = 1; slot <= MaxNeighbours; ++slot)
        if (!atom.Neighbours[slot - 1].IsOccupied())
            return slot;
    return 0;
}

bool RecordHasAromaticBond(const TAtom& atom)
{
    return std::ranges::any_of(atom.Bonds(), &TNeighbourEntry::Aromatic);
}

bool RecordHasRingBond(const TAtom& atom)
{
    return std::ranges::any_of(atom.Bonds(), IsClassifiedRingBond);
}

bool RecordAllBondsCyclic(const TAtom& atom)
{
    return AtomRecordDegree(atom) > 0 && std::ranges::all_of(atom.Bonds(), [](const TNeighbourEntry& bond) {
               return bond.Aromatic || IsClassifiedRingBond(bond);
           });
}

bool RecordIsAcyclic(const TAtom& atom)
{
    return std::ranges::all_of(atom.Bonds(), [](const TNeighbourEntry& bond) {
        return !bond.Aromatic && BondKind(bond.Bond) >= ChainSingle && BondKind(bond.Bond) <= ChainTriple;
    });
}

bool RecordIsRingBranch(const TAtom& atom)
{
    return RingBondCount(atom) > 2;
}

bool RecordIsAromaticBranch(const TAtom& atom)
{
    return RecordIsRingBranch(atom) && RecordAllBondsAromatic(atom);
}

bool RecordAllBondsAromatic(const TAtom& atom)
{
    return std::ranges::all_of(atom.Bonds(), &TNeighbourEntry::Aromatic);
}

bool RecordIsSaturatedCarbon(const TAtom& atom)
{
    return RecordIsCarbon(atom) && std::ranges::all_of(atom.Bonds(), [](const TNeighbourEntry& bond) {
               return !bond.Aromatic && (IsSingleBondKind(bond.Bond) || IsCoordinatingBondKind(bond.Bond));
           });
}

bool RecordIsSubstitutedRingAtom(const TAtom& atom)
{
    return RingBondCount(atom) >= 2 && std::ranges::any_of(atom.Bonds(), [](const TNeighbourEntry& bond) {
               return BondKind(bond.Bond) == ChainSingle || BondKind(bond.Bond) == ChainDouble;
           });
}

bool RecordIsCarbon(const TAtom& atom)
{
    return atom.Element == "C";
}

} // namespace qor::molecule
