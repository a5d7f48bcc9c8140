// Positions the neighbours of one atom, in the circular order in which they were drawn.

#include "services/cleaning/OptimizeMolecule.h"

#include <algorithm>
#include <cmath>

namespace qor::cleaning {
namespace {

constexpr double ZigzagTurn = Pi / 3;
/// Substituents of a ring atom stand closer together than an even share of the circle.
constexpr double RingFanShare = 2.0 / 3;

/// Sorts by the direction of each item's point from the centre, counted on from the direction `zero`.
template <typename Item, typename PointOf>
void SortByAngle(std::vector<Item>& items, TPlanePoint centre, double zero, PointOf pointOf)
{
    std::ranges::stable_sort(items, {}, [&](const Item& item) {
        const double angle = DirectionAngle(centre, pointOf(item)) - zero;
        return angle < 0 ? angle + FullTurn : angle;
    });
}

} // namespace

/// `previous` is the atom from which the growth came, or 0. Answers the number of new neighbours.
int TOptimizeMolecule::PlaceNeighbours(int atom, int previous)
{
    const TNeighbours neighbours = SplitNeighbours(atom, previous);
    if (neighbours.New.empty())
        return 0;
    int reference = neighbours.Kept.empty() ? 0 : neighbours.Kept.back();
    if (previous != 0) {
        const auto bonds = BondsOf(previous);
        const auto placed = std::ranges::find_if(bonds, [&](const auto& bond) { return m_placed[bond.Atom]; });
        reference = placed != bonds.end() ? placed->Atom : previous;
    }

    const int zero = previous != 0 ? previous : reference;
    const TAtomPath order = OrderNeighboursByDrawing(atom, zero, neighbours.New);
    const TFan fan = ChooseFan(atom, previous, reference, neighbours);
    std::vector<TPlanePoint> positions = OrderPositionsByAngle(atom, zero, FanPositions(atom, fan, order.size()));
    for (TPlanePoint& position : positions)
        position = AvoidPlacedAtoms(At(atom), position);

    for (std::size_t i = 0; i < order.size(); ++i) {
        const int neighbour = order[i];
        if (m_placed[neighbour])
            continue;
        if (m_assemblies[neighbour] == 0) {
            MoveTo(neighbour, positions[i]);
            m_placed[neighbour] = NeighbourCount(neighbour) == 1;
        } else {
            m_placed[atom] = true;
            PlaceAssembly(m_assemblies[neighbour], atom, positions[i]);
        }
    }
    return static_cast<int>(order.size());
}

TOptimizeMolecule::TNeighbours TOptimizeMolecule::SplitNeighbours(int atom, int previous) const
{
    TNeighbours neighbours;
    for (const TNeighbourEntry& bond : BondsOf(atom)) {
        const bool sameAssembly = m_assemblies[atom] != 0 && m_assemblies[bond.Atom] == m_assemblies[atom];
        (bond.Atom == previous || sameAssembly ? neighbours.Kept : neighbours.New).push_back(bond.Atom);
    }
    return neighbours;
}

bool TOptimizeMolecule::IsLinear(int atom) const
{
    const auto bondsOfKind = [&](int kind) {
        return std::ranges::count_if(BondsOf(atom),
                                     [&](const auto& bond) { return molecule::BondKind(bond.Bond) == kind; });
    };
    return NeighbourCount(atom) == 2 &&
           (bondsOfKind(molecule::ChainTriple) > 0 || bondsOfKind(molecule::ChainDouble) > 1);
}

TOptimizeMolecule::TFan TOptimizeMolecule::ChooseFan(int atom, int previous, int reference,
                                                     const TNeighbours& neighbours) const
{
    const auto count = static_cast<double>(neighbours.New.size());
    const auto centredOn = [&](double direction, double step) {
        return TFan{direction - (count - 1) * step / 2, step};
    };
    if (previous != 0) {
        if (count == 1 && !IsLinear(atom))
            return {ZigzagDirection(atom, previous, reference, neighbours.New.front())};
        return centredOn(DirectionAngle(At(previous), At(atom)), FullTurn / (count + 1));
    }
    if (!neighbours.Kept.empty())
        return centredOn(ExoDirection(atom), FullTurn / NeighbourCount(atom) * RingFanShare);
    if (IsLinear(atom))
        return {SnapAngle(DirectionAngle(Drawn(atom), Drawn(neighbours.New.front())), Pi / 4), Pi};
    return {0, FullTurn / count};
}

/// A plain chain stretches out. Across a double bond or after a branch point, `next` stays on the same or the
/// opposite side as `reference`, as it was drawn.
double TOptimizeMolecule::ZigzagDirection(int atom, int previous, int reference, int next) const
{
    const double heading = DirectionAngle(At(previous), At(atom));
    const TPlanePoint left = PointTowards(At(atom), heading - ZigzagTurn, BondLength);
    const TPlanePoint right = PointTowards(At(atom), heading + ZigzagTurn, BondLength);

    if (molecule::BondKind(NeighbourBond(previous, atom)) == molecule::ChainDouble || NeighbourCount(previous) >= 3) {
        const auto drawnSide = [&](int other) { return SideOf(Drawn(previous), Drawn(atom), Drawn(other)); };
        const auto side = [&](TPlanePoint point) { return SideOf(At(previous), At(atom), point); };
        if (const int drawn = drawnSide(next) * drawnSide(reference); drawn != 0)
            return drawn == side(left) * side(At(reference)) ? heading - ZigzagTurn : heading + ZigzagTurn;
    }
    const TPlanePoint crowd = PlacedNeighbourCentre(previous).Point();
    return Distance(left, crowd) > Distance(right, crowd) ? heading - ZigzagTurn : heading + ZigzagTurn;
}

/// Away from the atom's rings; for an atom of a bridge or a dent, away from its neighbours in the assembly.
double TOptimizeMolecule::ExoDirection(int atom) const
{
    TMeanPoint inside = m_dented[atom] ? TMeanPoint() : RingsCentre(atom);
    if (inside.Count == 0)
        for (const int neighbour : SplitNeighbours(atom, 0).Kept)
            inside.Add(At(neighbour));
    return DirectionAngle(inside.Point(), At(atom));
}

std::vector<TPlanePoint> TOptimizeMolecule::FanPositions(int atom, TFan fan, std::size_t count) const
{
    std::vector<TPlanePoint> positions;
    for (std::size_t i = 0; i < count; ++i)
        positions.push_back(PointTowards(At(atom), fan.First + static_cast<double>(i) * fan.Step, BondLength));
    return positions;
}

/// Halves or doubles a bond that would end on another atom.
TPlanePoint TOptimizeMolecule::AvoidPlacedAtoms(TPlanePoint from, TPlanePoint candidate) const
{
    if (Clearance(candidate) >= BondLength / 100)
        return candidate;
    const TPlanePoint bond = candidate - from;
    return std::ranges::max({candidate, from + bond * 0.5, from + bond * 2}, {},
                            [this](TPlanePoint point) { return Clearance(point); });
}

float TOptimizeMolecule::Clearance(TPlanePoint point) const
{
    constexpr float Unbounded = 32767;
    float nearest = Unbounded;
    for (int atom = 1; atom <= Count(); ++atom)
        if (m_placed[atom])
            nearest = std::min(nearest, Distance(point, At(atom)));
    return nearest;
}

TMeanPoint TOptimizeMolecule::PlacedNeighbourCentre(int atom) const
{
    TMeanPoint mean;
    for (const TNeighbourEntry& bond : BondsOf(atom))
        if (m_placed[bond.Atom])
            mean.Add(At(bond.Atom));
    return mean;
}

TMeanPoint TOptimizeMolecule::RingsCentre(int atom) const
{
    TMeanPoint mean;
    for (const TRing& ring : m_rings)
        if (ring.Contains(atom))
            mean.Add(RingCentroid(ring));
    return mean;
}

TAtomPath TOptimizeMolecule::OrderNeighboursByDrawing(int atom, int reference, TAtomPath neighbours) const
{
    const double zero = reference != 0 ? DirectionAngle(Drawn(atom), Drawn(reference)) : 0;
    SortByAngle(neighbours, Drawn(atom), zero, [this](int neighbour) { return Drawn(neighbour); });
    return neighbours;
}

std::vector<TPlanePoint> TOptimizeMolecule::OrderPositionsByAngle(int atom, int reference,
                                                                  std::vector<TPlanePoint> points) const
{
    SortByAngle(points, At(atom), reference != 0 ? DirectionAngle(At(atom), At(reference)) : 0, std::identity());
    return points;
}

} // namespace qor::cleaning
