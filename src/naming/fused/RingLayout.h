#pragma once

#include "naming/fused/RingRows.h"

// A fused system drawn on an ideal grid, where the centres of neighbouring rings are one unit apart.
namespace qor::naming {

/// Numbering runs clockwise from the upper right and the lower left, and the other way from their mirror images.
enum class TQuadrant
{
    UpperRight = 0,
    UpperLeft = 1,
    LowerLeft = 2,
    LowerRight = 3
};

constexpr bool IsClockwise(TQuadrant quadrant)
{
    return quadrant == TQuadrant::UpperRight || quadrant == TQuadrant::LowerLeft;
}

/// In radians: 0 leads to the left, a right angle upwards.
using TRibsAngles = std::vector<double>;

struct TRingInfo
{
    double H = 0;
    double V = 0; ///< Points up.
    TRibs Edges;  ///< Clockwise; empty until the ring is laid out.
    TRibsAngles Angles;
    int Level = 0; ///< The number of steps from the row.

    /// 2 inside the quadrant, 1 on one of its axes, 0 elsewhere and at the centre.
    int QuadrantWeight(TQuadrant quadrant) const;
};

/// One for each of the molecule's `Rings`.
struct TRingsInfo : std::vector<TRingInfo>
{
    int QuadrantCount(TQuadrant quadrant) const;
    /// Of the quadrant and its mirror image; -1 when they are empty.
    int MaxLevelInQuadrant(TQuadrant quadrant) const;
    /// The uppermost rings farthest to the right, when the quadrant is turned to the upper right.
    std::vector<int> FarthestRings(const TMolecule& molecule, TQuadrant quadrant) const;
    /// The rings in which numbering may begin.
    std::vector<int> StartRings(const TMolecule& molecule, TQuadrant quadrant) const;
};

/// `odd` bends an odd ring so that a row runs straight through it; `straight` draws five and seven as a hexagon.
TRibsAngles EdgeAngles(int size, bool shift, bool odd, bool straight, double start);
/// One drawing for each choice of shapes for the rings outside the row.
/// Empty when the row is a single ring or some ring cannot be reached from it.
std::vector<TRingsInfo> LayOutRings(const TMolecule& molecule, const TStraightChain& row);

/// A drawing, and the quadrant that is to be its upper right one.
struct TOrientation
{
    TRingsInfo Layout;
    TQuadrant Quadrant = TQuadrant::UpperRight;
};

/// The most rings in a row; then the most in the upper right, the fewest in the lower left, the most above the row.
std::vector<TOrientation> BestOrientations(const TMolecule& molecule);

/// The edge that leaves the first atom of the ring, in the direction of numbering, that is in no other ring.
TRib StartEdge(const TMolecule& molecule, int ring, const TRingInfo& info, bool clockwise);

} // namespace qor::naming
