#include "naming/fused/RingLayout.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <tuple>

namespace qor::naming {

using molecule::TRings;
using std::numbers::pi;

namespace {

/// Coordinates that differ by no more count as equal.
constexpr double Tolerance = 0.19;
constexpr int Hexagon = 6;
constexpr int QuadrantTotal = 4;

TQuadrant Opposite(TQuadrant quadrant)
{
    return static_cast<TQuadrant>((static_cast<int>(quadrant) + 2) % QuadrantTotal);
}

TQuadrant Mirror(TQuadrant quadrant)
{
    return static_cast<TQuadrant>(static_cast<int>(quadrant) ^ 1);
}

/// The coordinates of a ring after the quadrant has been turned to the upper right.
double Rightward(const TRingInfo& ring, TQuadrant quadrant)
{
    return quadrant == TQuadrant::UpperRight || quadrant == TQuadrant::LowerRight ? ring.H : -ring.H;
}

double Upward(const TRingInfo& ring, TQuadrant quadrant)
{
    return quadrant == TQuadrant::UpperRight || quadrant == TQuadrant::UpperLeft ? ring.V : -ring.V;
}

bool IsInUpperHalf(const TRingInfo& ring, TQuadrant quadrant)
{
    return ring.QuadrantWeight(quadrant) > 0 || ring.QuadrantWeight(Mirror(quadrant)) > 0;
}

template <class Coordinate>
void KeepFarthest(std::vector<int>& rings, Coordinate coordinate)
{
    if (rings.empty())
        return;
    const double farthest = coordinate(std::ranges::max(rings, {}, coordinate));
    std::erase_if(rings, [&](int ring) { return coordinate(ring) < farthest - Tolerance; });
}

double EdgeAngleStep(int size, bool shift, bool odd)
{
    return 2 * pi / (odd && size % 2 != 0 ? size + (shift ? -1 : 1) : size);
}

void LayOutRow(const TRings& rings, const TStraightChain& row, TRingsInfo& layout)
{
    const int count = static_cast<int>(row.size());
    const double rowStart = -(count - 1) / 2.0;
    for (int place = 0; place < count; ++place) {
        const molecule::TRing& ring = rings[row[place].Ring];
        const bool first = place == 0;
        const bool end = first || place == count - 1;
        TRingInfo& info = layout[row[place].Ring];
        info.H = rowStart + place;
        info.Edges = (first ? row[1].Entry.Reversed() : row[place].Entry).RingEdges(ring);
        info.Angles = EdgeAngles(ring.Size(), !end && row[place].Bend, !end, end, first ? pi : 0);
    }
}

/// Appends the rings that it lays out to `reached`.
void ExpandLayout(const TRings& rings, std::vector<int>& reached, bool fromHexagonsOnly, TRingsInfo& layout)
{
    for (std::size_t next = 0; next < reached.size(); ++next) {
        const TRingInfo& from = layout[reached[next]];
        if (fromHexagonsOnly && from.Edges.size() != Hexagon)
            continue;
        for (std::size_t side = 0; side < from.Edges.size(); ++side)
            for (int ring = 0; ring < rings.Count(); ++ring) {
                if (!layout[ring].Edges.empty() || !from.Edges[side].InRing(rings[ring]))
                    continue;
                const double angle = from.Angles[side];
                layout[ring] = {.H = from.H - std::cos(angle),
                                .V = from.V + std::sin(angle),
                                .Edges = from.Edges[side].Reversed().RingEdges(rings[ring]),
                                .Angles = EdgeAngles(rings[ring].Size(), false, false, false, angle + pi),
                                .Level = from.Level + 1};
                reached.push_back(ring);
                break;
            }
    }
}

} // namespace

int TRingInfo::QuadrantWeight(TQuadrant quadrant) const
{
    if (std::abs(H) <= Tolerance && std::abs(V) <= Tolerance)
        return 0;
    const double nearest = std::min(Rightward(*this, quadrant), Upward(*this, quadrant));
    return nearest > Tolerance ? 2 : nearest >= -Tolerance ? 1 : 0;
}

int TRingsInfo::QuadrantCount(TQuadrant quadrant) const
{
    int count = 0;
    for (const TRingInfo& ring : *this)
        count += ring.QuadrantWeight(quadrant);
    return count;
}

int TRingsInfo::MaxLevelInQuadrant(TQuadrant quadrant) const
{
    int level = -1;
    for (const TRingInfo& ring : *this)
        if (IsInUpperHalf(ring, quadrant))
            level = std::max(level, ring.Level);
    return level;
}

std::vector<int> TRingsInfo::FarthestRings(const TMolecule& molecule, TQuadrant quadrant) const
{
    std::vector<int> rings;
    for (int ring = 0; ring < std::ssize(*this); ++ring)
        if (IsInUpperHalf(at(ring), quadrant) && HasSingleRingAtom(molecule, molecule.Rings[ring]))
            rings.push_back(ring);
    KeepFarthest(rings, [&](int ring) { return Upward(at(ring), quadrant); });
    KeepFarthest(rings, [&](int ring) { return Rightward(at(ring), quadrant); });
    return rings;
}

std::vector<int> TRingsInfo::StartRings(const TMolecule& molecule, TQuadrant quadrant) const
{
    std::vector<int> rings;
    if (MaxLevelInQuadrant(quadrant) == 1)
        for (int ring = 0; ring < std::ssize(*this); ++ring)
            if (at(ring).Level == 1 && at(ring).QuadrantWeight(quadrant) > 0 &&
                HasSingleRingAtom(molecule, molecule.Rings[ring]))
                rings.push_back(ring);
    KeepFarthest(rings, [&](int ring) { return Rightward(at(ring), quadrant); });
    return rings.empty() ? FarthestRings(molecule, quadrant) : rings;
}

TRibsAngles EdgeAngles(int size, bool shift, bool odd, bool straight, double start)
{
    TRibsAngles angles;
    if (straight && std::abs(size - Hexagon) == 1) {
        // A pentagon has no edge opposite its first one and a heptagon has two.
        for (int side = 0; side < Hexagon; ++side)
            angles.insert(angles.end(), side == Hexagon / 2 ? 1 + size - Hexagon : 1, start + side * pi / 3);
        return angles;
    }
    const int exit = size / 2 + (shift ? 0 : 1);
    for (double angle = start; std::ssize(angles) < size;) {
        angles.push_back(angle);
        angle += EdgeAngleStep(size, std::ssize(angles) <= exit ? shift : !shift, odd);
    }
    return angles;
}

TRingsInfo LayOutRings(const TMolecule& molecule, const TStraightChain& row)
{
    if (row.size() < 2)
        return {};
    TRingsInfo layout;
    layout.resize(molecule.Rings.Count());
    LayOutRow(molecule.Rings, row, layout);
    std::vector<int> reached;
    for (const TRowRing& member : row)
        reached.push_back(member.Ring);
    ExpandLayout(molecule.Rings, reached, true, layout);
    if (reached.size() < layout.size())
        ExpandLayout(molecule.Rings, reached, false, layout);
    return reached.size() == layout.size() ? layout : TRingsInfo();
}

std::vector<TOrientation> BestOrientations(const TMolecule& molecule)
{
    std::vector<TOrientation> orientations;
    std::tuple<int, int, int> bestMerit;
    for (const TStraightChain& row : LongestStraightChains(molecule)) {
        const TRingsInfo layout = LayOutRings(molecule, row);
        for (int index = 0; index < QuadrantTotal && !layout.empty(); ++index) {
            const auto quadrant = static_cast<TQuadrant>(index);
            const std::tuple merit(layout.QuadrantCount(quadrant), -layout.QuadrantCount(Opposite(quadrant)),
                                   layout.QuadrantCount(Mirror(quadrant)));
            if (orientations.empty() || merit > bestMerit) {
                orientations.clear();
                bestMerit = merit;
            }
            if (merit == bestMerit)
                orientations.push_back({layout, quadrant});
        }
    }
    return orientations;
}

TRib StartEdge(const TMolecule& molecule, int ring, const TRingInfo& info, bool clockwise)
{
    // The first edge of a ring that is laid out is always a fused one.
    TRib edge = clockwise ? info.Edges.front() : info.Edges.front().Reversed();
    while (!IsSingleRingAtom(molecule, edge.First))
        edge = edge.Next(molecule.Rings[ring]);
    return edge;
}

} // namespace qor::naming
