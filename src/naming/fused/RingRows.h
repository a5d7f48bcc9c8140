#pragma once

#include "molecule/Molecule.h"
#include "naming/Types.h"

#include <vector>

// The straight rows of rings in a fused system. A ring is its index in the molecule's `Rings`.
namespace qor::naming {

/// An edge of a ring. Its direction gives a sense of walking around the ring.
struct TRib
{
    int First = 0;
    int Second = 0;

    TRib Reversed() const { return {Second, First}; }
    bool InRing(const molecule::TRing& ring) const { return ring.HasCycleBond(First, Second); }
    /// Exactly one ring has it.
    bool IsPeripheral(const molecule::TRings& rings) const;
    /// The edge that follows it around the ring.
    TRib Next(const molecule::TRing& ring) const;
    /// In an odd ring, `shift` takes the later of the two edges that face this one.
    TRib OppositeEdge(const molecule::TRing& ring, bool shift) const;
    /// All edges of the ring, beginning with this one.
    std::vector<TRib> RingEdges(const molecule::TRing& ring) const;

    friend bool operator==(const TRib&, const TRib&) = default;
};

using TRibs = std::vector<TRib>;

struct TRowRing
{
    int Ring = 0;
    TRib Entry;        ///< The edge shared with the ring before it.
    bool Bend = false; ///< An odd ring is left through the earlier of its two facing edges.
};

using TStraightChain = std::vector<TRowRing>;
using TStraightChains = std::vector<TStraightChain>;

int RingCountOfAtom(const TMolecule& molecule, int atom);
inline bool IsSingleRingAtom(const TMolecule& molecule, int atom)
{
    return RingCountOfAtom(molecule, atom) == 1;
}
bool HasSingleRingAtom(const TMolecule& molecule, const molecule::TRing& ring);

TRibs PeripheralEdges(const TMolecule& molecule);
/// The peripheral edges that go on from the end of `edge`: one, on a sound outline.
TRibs OnwardPeripheralEdges(const TMolecule& molecule, TRib edge);
/// The rows that begin at a peripheral edge; an odd ring can be left in two ways.
TStraightChains BuildStraightChains(const TMolecule& molecule, TRib start);
/// The rows with the most rings. Of rows with the same rings one is kept, unless they may be laid out differently.
TStraightChains LongestStraightChains(const TMolecule& molecule);

} // namespace qor::naming
