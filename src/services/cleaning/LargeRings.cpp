// In a regular polygon every double bond is cis. Where one was drawn trans, one of its corners is folded inwards.

#include "services/cleaning/OptimizeMolecule.h"

#include <algorithm>
#include <tuple>

namespace qor::cleaning {
namespace {

constexpr int SmallestRingWithTransBond = 8;
/// A straighter corner shows no side.
constexpr double StraightestCorner = Pi * 176 / 180;

} // namespace

void TOptimizeMolecule::KeepRingDoubleBondIsomers()
{
    m_dented = NewAtomSet();
    for (const TRing& ring : m_rings)
        for (const int atom : ring.Cycle)
            if (RingIsomerChanged(ring, atom))
                DentRing(ring, atom);
}

/// Asks about the bond from `first` to the next atom of the cycle.
bool TOptimizeMolecule::RingIsomerChanged(const TRing& ring, int first) const
{
    const int second = ring.NextInCycle(first);
    const auto forcesCis = [&](const TRing* other) {
        return other->Size() < SmallestRingWithTransBond && other->Contains(first) && other->Contains(second);
    };
    if (BondOrder(first, second) != 2 || std::ranges::any_of(Rings, forcesCis))
        return false;

    const auto drawnSide = [&](int end, int neighbour) {
        const bool bent =
            VertexAngle(Drawn(end), Drawn(end == first ? second : first), Drawn(neighbour)) < StraightestCorner;
        return bent ? SideOf(Drawn(first), Drawn(second), Drawn(neighbour)) : 0;
    };
    // 1 when the end's ring neighbour is on the side where it was drawn, -1 on the other, 0 when it cannot be told.
    const auto agreement = [&](int end, int inRing) {
        const int side = drawnSide(end, inRing);
        for (const TNeighbourEntry& bond : BondsOf(end))
            if (bond.Atom != first && bond.Atom != second && bond.Atom != inRing && drawnSide(end, bond.Atom) != -side)
                return 0;
        return side * SideOf(At(first), At(second), At(inRing));
    };
    return agreement(first, ring.PreviousInCycle(first)) * agreement(second, ring.NextInCycle(second)) < 0;
}

/// Mirrors an end of the bond in the line through its neighbours, which keeps the lengths of its bonds.
void TOptimizeMolecule::DentRing(const TRing& ring, int first)
{
    const auto inAnotherRing = [&](int atom) { return SplitNeighbours(atom, 0).Kept.size() > 2; };
    // A dent beside another would flatten that one, and a substituent goes into the ring with its atom.
    const auto drawbacks = [&](int atom) {
        return std::tuple(inAnotherRing(atom), m_dented[ring.PreviousInCycle(atom)] || m_dented[ring.NextInCycle(atom)],
                          NeighbourCount(atom));
    };
    const int corner = std::ranges::min({first, ring.NextInCycle(first)}, {}, drawbacks);
    if (inAnotherRing(corner))
        return;
    MoveTo(corner, TLine(At(ring.PreviousInCycle(corner)), At(ring.NextInCycle(corner))).MirrorImage(At(corner)));
    m_dented[corner] = true;
}

} // namespace qor::cleaning
