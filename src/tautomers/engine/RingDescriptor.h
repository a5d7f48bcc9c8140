#pragma once

#include "molecule/Molecule.h"

#include <optional>
#include <span>

namespace qor::tautomers {

/// A ring of five or six atoms seen from one of them, in one direction. Places count from 1; 0 is no atom.
struct RingDescriptor
{
    static constexpr int MaxSize = 6;

    int Size = 0;
    std::array<int, MaxSize + 1> R{}; ///< The ring atoms.
    std::array<int, MaxSize + 1> X{}; ///< The first neighbour outside the ring of each.

    /// The ring atoms from place `first` to place `last`.
    std::span<const int> Atoms(int first, int last) const { return {&R[first], &R[last] + 1}; }
    std::span<const int> Atoms() const { return Atoms(1, Size); }
};

inline bool IsFiveOrSixRing(const molecule::TRing& ring)
{
    return ring.Size() == 5 || ring.Size() == 6;
}

/// From the ring's lowest-numbered atom.
RingDescriptor BuildRingDescriptor(const molecule::TMolecule& structure, const molecule::TRing& ring);
/// The last atom becomes the first.
void RotateDescriptor(RingDescriptor& view);
/// The first atom stays.
void ReverseDescriptor(RingDescriptor& view);

/// Every rotation, in one direction and then in the other.
std::vector<RingDescriptor> RingPositions(const molecule::TMolecule& structure, const molecule::TRing& ring);

/// Another six-ring on the bond between two atoms of `ring`, seen so that it runs from `first` round to `last`.
std::optional<RingDescriptor> SharesSixRingEdge(const molecule::TMolecule& structure, const molecule::TRing& ring,
                                                int first, int last);

} // namespace qor::tautomers
