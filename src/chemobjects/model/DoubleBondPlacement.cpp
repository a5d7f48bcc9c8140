#include "chemobjects/model/DoubleBondPlacement.h"

#include "chemobjects/model/Plane.h"

#include <algorithm>

namespace qor::chemobjects {

using enum TDoubleBondPosition;

namespace {

/// The double bonds of larger rings are placed like those of chains.
constexpr int MaxRingSize = 18;

using TAtomRing = std::vector<TEdAtom*>;

/// Of two rings, the one in which more bonds alternate gets the line; then the one nearer to six atoms.
std::pair<int, int> ClaimOf(const TAtomRing& ring)
{
    constexpr int LargestUsual = 7;
    const int size = static_cast<int>(ring.size());
    int doubleBonds = 0;
    for (int i = 0; i < size; ++i)
        doubleBonds += FindEdBond(*ring[i], *ring[(i + 1) % size])->Kind == TBondKind::Double;
    return {size <= LargestUsual ? doubleBonds : 0, -std::abs(size - 6)};
}

TAtomRing BestRingOf(const TEdBond& bond)
{
    TAtomRing best;
    for (const TEdBond* other : bond.Atom1().Bonds()) {
        if (other == &bond)
            continue;
        TAtomRing ring = SmallestRingOf(bond, MaxRingSize, &other->OtherAtom(bond.Atom1()));
        if (!ring.empty() && (best.empty() || ClaimOf(ring) > ClaimOf(best)))
            best = std::move(ring);
    }
    return best;
}

/// The ring runs from the bond's first atom the long way round to its second.
TDoubleBondPosition InsideOf(const TAtomRing& ring)
{
    float area = 0;
    for (std::size_t i = 2; i < ring.size(); ++i)
        area += Cross(ring[i - 1]->Point() - ring[0]->Point(), ring[i]->Point() - ring[0]->Point());
    return area > 0 ? Left : Right;
}

/// How many more of the atom's other bonds lie to the right of the bond than to its left.
int RightExcess(const TEdBond& bond, const TEdAtom& atom)
{
    constexpr float InLine = 0.1F;
    const TRPoint axis = graphics::UnitDirection(bond.Atom1().Point(), bond.Atom2().Point());
    int excess = 0;
    for (const TEdBond* other : atom.Bonds()) {
        const float side = Cross(axis, graphics::UnitDirection(atom.Point(), other->OtherAtom(atom).Point()));
        excess += side > InLine ? 1 : side < -InLine ? -1 : 0;
    }
    return excess;
}

} // namespace

TDoubleBondPosition BestDoubleBondPosition(const TEdBond& bond)
{
    if (bond.Atom1().Bonds().size() < 2 || bond.Atom2().Bonds().size() < 2)
        return Centred;
    if (const TAtomRing ring = BestRingOf(bond); !ring.empty())
        return InsideOf(ring);

    const int first = RightExcess(bond, bond.Atom1());
    const int second = RightExcess(bond, bond.Atom2());
    const bool cumulated =
        (first == 0 && bond.Atom1().Bonds().size() == 2) || (second == 0 && bond.Atom2().Bonds().size() == 2);
    const int excess = first + second != 0 ? first + second : first;
    return cumulated || excess == 0 ? Centred : excess > 0 ? Right : Left;
}

bool TEdBond::PlaceSecondLine()
{
    const TDoubleBondPosition before = DrawnPosition();
    if (Kind == TBondKind::Double)
        m_placed = BestDoubleBondPosition(*this);
    return DrawnPosition() != before;
}

} // namespace qor::chemobjects
