#include "tautomers/engine/RingDescriptor.h"

#include <algorithm>

namespace qor::tautomers {

using namespace molecule;

RingDescriptor BuildRingDescriptor(const TMolecule& structure, const TRing& ring)
{
    RingDescriptor view{.Size = ring.Size()};
    for (int place = 1; place <= view.Size; ++place) {
        view.R.at(place) = ring.Cycle[place - 1];
        for (const TNeighbourEntry& bond : structure.GetAtom(view.R[place]).Bonds())
            if (view.X[place] == 0 && !ring.Contains(bond.Atom))
                view.X[place] = bond.Atom;
    }
    return view;
}

void RotateDescriptor(RingDescriptor& view)
{
    for (int* places : {view.R.data(), view.X.data()})
        std::rotate(places + 1, places + view.Size, places + view.Size + 1);
}

void ReverseDescriptor(RingDescriptor& view)
{
    for (int* places : {view.R.data(), view.X.data()})
        std::reverse(places + 2, places + view.Size + 1);
}

std::vector<RingDescriptor> RingPositions(const TMolecule& structure, const TRing& ring)
{
    RingDescriptor view = BuildRingDescriptor(structure, ring);
    std::vector<RingDescriptor> positions;
    positions.reserve(2 * view.Size);
    for (int direction = 0; direction < 2; ++direction) {
        for (int rotation = 0; rotation < view.Size; ++rotation) {
            positions.push_back(view);
            RotateDescriptor(view);
        }
        ReverseDescriptor(view);
    }
    return positions;
}

std::optional<RingDescriptor> SharesSixRingEdge(const TMolecule& structure, const TRing& ring, int first, int last)
{
    for (const TRing* other : structure.Rings) {
        if (other == &ring || other->Size() != 6 || !other->Contains(first) || !other->Contains(last))
            continue;
        for (const RingDescriptor& view : RingPositions(structure, *other))
            if (view.R[1] == first && view.R[6] == last)
                return view;
    }
    return {};
}

} // namespace qor::tautomers
