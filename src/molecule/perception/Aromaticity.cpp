#include "molecule/Elements.h"
#include "molecule/Molecule.h"

#include <algorithm>
#include <numeric>

namespace qor::molecule {
namespace {

constexpr int NotAromatic = -1;

bool IsOneOf(TElementCode element, std::initializer_list<TElementCode> elements)
{
    return std::ranges::find(elements, element) != elements.end();
}

int PiContribution(const TMolecule& molecule, const TRing& ring, const TAtom& atom)
{
    int singles = 0;
    int doubles = 0;
    for (const TNeighbourEntry& bond : atom.Bonds()) {
        singles += BondKind(bond.Bond) == RingSingle;
        doubles +=
            BondKind(bond.Bond) == RingDouble && (ring.Contains(bond.Atom) || molecule.AtomHasAromaticBond(bond.Atom));
    }
    if (singles >= 1 && doubles == 1 && ElementNumberOfSymbol(atom.Element) > 0)
        return 1;

    const int valence = AtomValence(atom);
    if (singles == 2 && valence == 2 && IsOneOf(atom.Element, {"O", "S", "Se", "Te"}))
        return 2;
    if (singles == 3 && valence == 3 && atom.Element == "N" && RecordHasAromaticBond(atom))
        return 1;
    if (singles >= 2 && valence == 3 && IsOneOf(atom.Element, {"N", "P", "As"}))
        return 2;
    if (singles >= 2 && valence == 4 && RecordIsCarbon(atom) && atom.Charge == -1)
        return 2;
    if (singles >= 2 && valence == 2 && RecordIsCarbon(atom) && atom.Charge == 1)
        return 0;
    return NotAromatic;
}

} // namespace

std::vector<int> TMolecule::PiContributions(const TRing& ring) const
{
    std::vector<int> contributions;
    contributions.reserve(ring.Atoms.size());
    for (const int atom : ring.Atoms)
        contributions.push_back(PiContribution(*this, ring, GetAtom(atom)));
    return contributions;
}

bool TMolecule::HueckelTest(const TRing& ring) const
{
    const std::vector<int> contributions = PiContributions(ring);
    const int electrons = std::reduce(contributions.begin(), contributions.end());
    return std::ranges::count(contributions, NotAromatic) == 0 && electrons > 2 && electrons % 4 == 2;
}

void TMolecule::PerceiveAromaticity()
{
    ClearAromaticity();
    // A ring can owe its aromaticity to a fused ring that was marked after it.
    for (bool marked = true; marked;) {
        marked = false;
        for (TRing* ring : Rings)
            if (!ring->IsAromatic && IsAromaticRing(*ring)) {
                MarkRingAromatic(*ring);
                marked = true;
            }
    }
    for (TRing* ring : Rings)
        if (!ring->IsAromatic && AllRingAtomsAromatic(*ring))
            MarkRingAromatic(*ring);
}

void TMolecule::ClearAromaticity()
{
    for (TAtom& atom : m_atoms)
        for (TNeighbourEntry& entry : atom.Neighbours)
            entry.Aromatic = false;
    for (TRing* ring : Rings)
        ring->IsAromatic = false;
}

void TMolecule::MarkRingAromatic(TRing& ring)
{
    for (const int atom : ring.Atoms)
        for (TNeighbourEntry& bond : Atom(atom).Bonds())
            if (ring.Contains(bond.Atom))
                bond.Aromatic = true;
    ring.IsAromatic = true;
}

bool TMolecule::AllRingAtomsAromatic(const TRing& ring) const
{
    return std::ranges::all_of(ring.Atoms, [this](int atom) { return AtomHasAromaticBond(atom); });
}

bool TMolecule::RingBondsAllAromatic(const TRing& ring) const
{
    return std::ranges::all_of(ring.Cycle, [&](int atom) { return IsAromaticBond(atom, ring.NextInCycle(atom)); });
}

} // namespace qor::molecule
