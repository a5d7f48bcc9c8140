#include "naming/fused/RingLayout.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>
#include <tuple>

namespace qor::naming {

using molecule::TRings;
using std::numbers::pi;

namespace {

/// Coordinates that differ by no more count as equal.
constexpr double Tolerance = 0.19;
constexpr int Hexagon = 6;
constexpr int QuadrantTotal = 4;
constexpr double Degree = pi / 180;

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

bool IsSameDirection(double a, double b, double within = Degree)
{
    return std::abs(std::remainder(a - b, 2 * pi)) < within;
}

/// The slanting edges of heptagons and octagons lead where those of a hexagon do.
double OnGrid(double angle)
{
    const double nearest = std::round(angle / (pi / 3)) * (pi / 3);
    return IsSameDirection(angle, nearest, 16 * Degree) ? nearest : angle;
}

/// The upright shapes of the IUPAC rules that have an edge in the direction `start`, each beginning with that edge.
/// A ring that has none is drawn as a regular polygon.
std::vector<TRibsAngles> RingShapes(int size, double start)
{
    static const std::vector<std::vector<int>> upright{
        {0, 120, 240},
        {60, 180, 300},
        {0, 60, 120, 180, 270},
        {0, 90, 180, 240, 300},
        {0, 60, 90, 120, 180, 240, 300},
        {0, 60, 120, 180, 240, 270, 300},
        {0, 60, 90, 120, 180, 240, 270, 300},
    };
    std::vector<TRibsAngles> shapes;
    for (const std::vector<int>& degrees : upright)
        for (int first = 0; first < size && std::ssize(degrees) == size; ++first)
            if (IsSameDirection(degrees[first] * Degree, start)) {
                TRibsAngles& angles = shapes.emplace_back();
                for (int side = 0; side < size; ++side)
                    angles.push_back(degrees[(first + side) % size] * Degree);
            }
    if (shapes.empty())
        shapes.push_back(EdgeAngles(size, false, false, false, start));
    return shapes;
}

/// A ring that is still to be laid out, on a side of one that is.
struct TAttachment
{
    int From = 0;
    int Side = 0;
    int Ring = 0;
};

std::optional<TAttachment> NextAttachment(const TRings& rings, const TRingsInfo& layout,
                                          const std::vector<int>& reached, bool fromHexagonsOnly)
{
    for (const int from : reached) {
        const TRibs& edges = layout[from].Edges;
        if (fromHexagonsOnly && edges.size() != Hexagon)
            continue;
        for (int side = 0; side < std::ssize(edges); ++side)
            for (int ring = 0; ring < rings.Count(); ++ring)
                if (layout[ring].Edges.empty() && edges[side].InRing(rings[ring]))
                    return TAttachment{from, side, ring};
    }
    return std::nullopt;
}

/// A ring in the corner between two others forms a triangle with them, whatever their shapes.
double DirectionOf(const TRings& rings, const TRingsInfo& layout, const TAttachment& attachment)
{
    const TRingInfo& from = layout[attachment.From];
    const int size = static_cast<int>(from.Edges.size());
    std::vector<double> corners;
    for (const int step : {-1, 1}) {
        const int side = (attachment.Side + size + step) % size;
        for (int other = 0; other < rings.Count(); ++other) {
            const auto touches = [&](TRib edge) { return edge.InRing(rings[attachment.Ring]); };
            if (other != attachment.From && from.Edges[side].InRing(rings[other]) &&
                std::ranges::any_of(layout[other].Edges, touches))
                corners.push_back(OnGrid(from.Angles[side]) - step * pi / 3);
        }
    }
    return corners.size() == 1 ? corners.front() : OnGrid(from.Angles[attachment.Side]);
}

/// Adds every way to finish the layout. What can be reached through hexagons is placed first.
void ExpandLayout(const TRings& rings, TRingsInfo layout, std::vector<int> reached, bool fromHexagonsOnly,
                  std::vector<TRingsInfo>& layouts)
{
    while (reached.size() < layout.size()) {
        const std::optional<TAttachment> next = NextAttachment(rings, layout, reached, fromHexagonsOnly);
        if (!next && !std::exchange(fromHexagonsOnly, false))
            return;
        if (!next)
            continue;
        const TRingInfo& from = layout[next->From];
        const double angle = DirectionOf(rings, layout, *next);
        const std::vector<TRibsAngles> shapes = RingShapes(rings[next->Ring].Size(), angle + pi);
        layout[next->Ring] = {.H = from.H - std::cos(angle),
                              .V = from.V + std::sin(angle),
                              .Edges = from.Edges[next->Side].Reversed().RingEdges(rings[next->Ring]),
                              .Angles = shapes.front(),
                              .Level = from.Level + 1};
        reached.push_back(next->Ring);
        // The shape of a ring matters only to the rings beyond it.
        if (!NextAttachment(rings, layout, {next->Ring}, false))
            continue;
        for (const TRibsAngles& shape : std::span(shapes).subspan(1)) {
            ExpandLayout(rings, layout, reached, fromHexagonsOnly, layouts);
            layout[next->Ring].Angles = shape;
        }
    }
    layouts.push_back(std::move(layout));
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

std::vector<TRingsInfo> LayOutRings(const TMolecule& molecule, const TStraightChain& row)
{
    if (row.size() < 2)
        return {};
    TRingsInfo layout;
    layout.resize(molecule.Rings.Count());
    LayOutRow(molecule.Rings, row, layout);
    std::vector<int> reached;
    for (const TRowRing& member : row)
        reached.push_back(member.Ring);
    std::vector<TRingsInfo> layouts;
    ExpandLayout(molecule.Rings, std::move(layout), std::move(reached), true, layouts);
    return layouts;
}

std::vector<TOrientation> BestOrientations(const TMolecule& molecule)
{
    std::vector<TOrientation> orientations;
    std::tuple<int, int, int> bestMerit;
    const auto offer = [&](const TRingsInfo& layout, TQuadrant quadrant) {
        const std::tuple merit(layout.QuadrantCount(quadrant), -layout.QuadrantCount(Opposite(quadrant)),
                               layout.QuadrantCount(Mirror(quadrant)));
        if (orientations.empty() || merit > bestMerit) {
            orientations.clear();
            bestMerit = merit;
        }
        if (merit == bestMerit)
            orientations.push_back({layout, quadrant});
    };
    for (const TStraightChain& row : LongestStraightChains(molecule))
        for (const TRingsInfo& layout : LayOutRings(molecule, row))
            for (int quadrant = 0; quadrant < QuadrantTotal; ++quadrant)
                offer(layout, static_cast<TQuadrant>(quadrant));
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
