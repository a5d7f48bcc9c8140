// Draws the bridges as zigzags across their main ring.

#include "services/cleaning/OptimizeMolecule.h"

#include <algorithm>
#include <cmath>

namespace qor::cleaning {
namespace {

/// Between a zigzag's bonds and its axis.
constexpr double Slant = Pi / 6;
/// From one bond of a zigzag to the next.
constexpr double Bend = 2 * Slant;

/// The bond length with which a zigzag along the path covers the axis.
double StepLength(const TLine& axis, const TAtomPath& path)
{
    return axis.Length / static_cast<double>(path.size() - 1) / std::cos(Slant);
}

/// The end of a step that turns off the heading to whichever side stays nearer the axis.
TPlanePoint StepAlong(const TLine& axis, TPlanePoint from, double heading, double turn, double length)
{
    const TPlanePoint left = PointTowards(from, heading - turn, length);
    const TPlanePoint right = PointTowards(from, heading + turn, length);
    return axis.DistanceTo(right) < axis.DistanceTo(left) ? right : left;
}

} // namespace

void TOptimizeMolecule::PlaceBridges()
{
    for (const TBridge& bridge : m_bridges)
        PlaceBridge(bridge);
}

void TOptimizeMolecule::PlaceBridge(const TBridge& bridge)
{
    TAtomPath bridgeheads;
    TMeanPoint middle;
    int assembly = 0;
    for (const int atom : bridge.Atoms) {
        if (bridge.MainRing.Contains(atom)) {
            bridgeheads.push_back(atom);
            middle.Add(At(atom));
        }
        if (m_assemblies[atom] != 0)
            assembly = m_assemblies[atom];
    }
    for (const int atom : bridge.Atoms)
        m_assemblies[atom] = assembly;
    if (bridgeheads.size() < 2)
        return;

    const auto bondsInside = [&](int atom) {
        return std::ranges::count_if(BondsOf(atom), [&](const auto& bond) { return bridge.Contains(bond.Atom); });
    };
    const int hub = std::ranges::max(bridge.Atoms, {}, bondsInside);
    if (bondsInside(hub) == 2 && bridgeheads.size() == 2)
        PlaceSimpleBridge(BridgePath(bridge, bridgeheads[0], bridgeheads[1]));

    std::erase(bridgeheads, hub);
    for (const int head : bridgeheads) {
        const TAtomPath arm =
            head == bridgeheads.front() ? BridgePath(bridge, head, hub) : BridgePath(bridge, hub, head);
        PlaceBridgeArm(bridge, arm, head, middle.Point());
    }
}

void TOptimizeMolecule::PlaceSimpleBridge(const TAtomPath& path)
{
    if (path.size() < 3 || At(path.front()) == At(path.back()))
        return;
    const TLine axis(At(path.front()), At(path.back()));
    const double length = StepLength(axis, path);
    Place(path[1], PointTowards(axis.Start, DirectionAngle(axis.Start, At(path.back())) + Slant, length));
    for (std::size_t i = 2; i + 1 < path.size(); ++i) {
        const TPlanePoint from = At(path[i - 1]);
        Place(path[i], StepAlong(axis, from, DirectionAngle(At(path[i - 2]), from), Bend, length));
    }
}

/// The first arm of a bridge runs from its bridgehead to the hub, the later ones from the hub to theirs.
void TOptimizeMolecule::PlaceBridgeArm(const TBridge& bridge, const TAtomPath& path, int bridgehead, TPlanePoint middle)
{
    if (path.size() < 2 || At(bridgehead) == middle)
        return;
    const TLine axis(At(bridgehead), middle);
    const double length = StepLength(axis, path);
    const TPlanePoint start = At(path.front());
    if (path.front() == bridgehead) {
        Place(path[1], StepAlong(axis, start, DirectionAngle(start, middle), Slant, length));
    } else {
        const double heading = DirectionAngle(start, At(path.back()));
        const TPlanePoint left = PointTowards(start, heading - Slant, length);
        const TPlanePoint right = PointTowards(start, heading + Slant, length);
        Place(path[1], BridgeSpread(bridge, path[0], right) > BridgeSpread(bridge, path[0], left) ? left : right);
    }
    for (std::size_t i = 2; i < path.size(); ++i) {
        const TPlanePoint from = At(path[i - 1]);
        Place(path[i], StepAlong(axis, from, DirectionAngle(At(path[i - 2]), from), Bend, length));
    }
}

/// The shortest way through the bridge's atoms; empty when there is none.
TAtomPath TOptimizeMolecule::BridgePath(const TBridge& bridge, int from, int to) const
{
    TAtomSet excluded(NewAtomSet().size(), true);
    for (const int atom : bridge.Atoms)
        excluded[atom] = false;
    return RingPathText(from, to, 1, &excluded);
}

/// Small when the candidate is equally far from the atom's placed neighbours in the bridge.
double TOptimizeMolecule::BridgeSpread(const TBridge& bridge, int atom, TPlanePoint candidate) const
{
    double spread = 0;
    for (const TNeighbourEntry& bond : BondsOf(atom))
        if (m_placed[bond.Atom] && bridge.Contains(bond.Atom))
            spread = std::abs(spread - Distance(candidate, At(bond.Atom)));
    return spread;
}

} // namespace qor::cleaning
