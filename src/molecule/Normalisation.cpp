#include "molecule/Molecule.h"

#include <algorithm>

namespace qor::molecule {
namespace {

/// Folds the atoms that the test picks into the `HCount` of their first neighbour.
template <typename Test>
void FoldHydrogens(TMolecule& molecule, Test picked)
{
    bool folded = false;
    for (TAtom& hydrogen : molecule.Atoms()) {
        // A hydrogen that is left with no bond, as in H2, holds the other one now and must stay.
        const TNeighbourEntry bond = hydrogen.Neighbours.front();
        if (!bond.IsOccupied() || !picked(hydrogen, bond))
            continue;
        ++molecule.Atom(bond.Atom).HCount;
        for (const TNeighbourEntry& each : hydrogen.Bonds())
            RemoveNeighbourEntry(molecule.Atom(each.Atom), hydrogen.Number);
        hydrogen.Number = 0;
        folded = true;
    }
    if (folded)
        molecule.PackAtoms();
}

/// Whether a bond to an atom other than `except` is wide at this atom and points the given way.
bool HasOtherWideEndMark(const TAtom& atom, int except, bool up)
{
    return std::ranges::any_of(atom.Bonds(), [=](const TNeighbourEntry& bond) {
        return bond.Atom != except && HasStereoMark(bond.Bond) && StereoMarkOf(bond.Bond) >= DownAtWideEnd &&
               IsUpStereoMark(bond.Bond) == up;
    });
}

} // namespace

void TMolecule::RemoveExplicitHydrogens()
{
    FoldHydrogens(*this, [](const TAtom& atom, const TNeighbourEntry& bond) {
        return atom.Element == "H" && StereoMarkOf(bond.Bond) == NoStereoMark;
    });
}

void TMolecule::RemoveExplicitHydrogenIsotopes()
{
    FoldHydrogens(*this, [](const TAtom& atom, const TNeighbourEntry& bond) {
        return (atom.Element == "H" || atom.Element == "D") && StereoMarkOf(bond.Bond) == NoStereoMark;
    });
}

void TMolecule::FoldAllExplicitHydrogens()
{
    FoldHydrogens(*this, [](const TAtom& atom, const TNeighbourEntry&) { return atom.Element.IsHydrogenIsotope(); });
}

void TMolecule::AddExplicitHydrogens()
{
    constexpr int Offset = 10;
    for (int number = 1, count = Count(); number <= count; ++number) {
        TAtom& atom = Atom(number);
        if (atom.Element == "H" || atom.HCount == 0 || FirstFreeNeighbourSlot(atom) == 0)
            continue;
        --atom.HCount;
        AddAtom({.X = atom.X + Offset, .Y = atom.Y + Offset, .Element = "H"});
        SetBond(number, Count(), RingSingle);
    }
}

bool TMolecule::NeutralizeChargedOxides()
{
    bool changed = false;
    for (TAtom& oxygen : m_atoms) {
        if (oxygen.Element != "O" || oxygen.Charge != -1)
            continue;
        for (const TNeighbourEntry& bond : oxygen.Bonds()) {
            TAtom& cation = Atom(bond.Atom);
            if (cation.FormalCharge() <= 0 || RecordIsCarbon(cation))
                continue;
            --cation.Charge;
            oxygen.Charge = 0;
            const int kind = BondKind(bond.Bond) == RingSingle ? RingDouble : ChainDouble;
            SetBond(oxygen.Number, bond.Atom, MakeBondCode(StereoMarkOf(bond.Bond), kind));
            changed = true;
            break;
        }
    }
    return changed;
}

bool TMolecule::ChargeSeparateNOxides()
{
    constexpr int ExpandedValence = 5;
    bool changed = false;
    for (TAtom& nitrogen : m_atoms) {
        if (nitrogen.Element != "N" || nitrogen.Charge != 0 || AtomValence(nitrogen) != ExpandedValence)
            continue;
        for (const TNeighbourEntry& bond : nitrogen.Bonds()) {
            TAtom& oxygen = Atom(bond.Atom);
            if (BondKind(bond.Bond) != ChainDouble || oxygen.Element != "O")
                continue;
            SetBond(nitrogen.Number, bond.Atom, MakeBondCode(StereoMarkOf(bond.Bond), ChainSingle));
            oxygen.HCount = 0;
            oxygen.Charge = -1;
            nitrogen.Charge = 1;
            changed = true;
            break;
        }
    }
    return changed;
}

void TMolecule::NormalizeStereoMarks()
{
    for (const TAtom& atom : m_atoms)
        for (const TNeighbourEntry& bond : atom.Bonds()) {
            if (bond.Atom < atom.Number || !HasStereoMark(bond.Bond) || StereoMarkOf(bond.Bond) >= UpAtBothEnds)
                continue;
            const bool up = IsUpStereoMark(bond.Bond);
            if (HasOtherWideEndMark(atom, bond.Atom, up) && HasOtherWideEndMark(Atom(bond.Atom), atom.Number, up))
                SetBond(atom.Number, bond.Atom, MakeBondCode(up ? UpAtBothEnds : DownAtBothEnds, ChainSingle));
        }
}

} // namespace qor::molecule
