#pragma once

#include "graphics/objects/GeomShape.h"

// The chains of which shapes and frames are made.
namespace qor::document {

/// The length of the controls of a quarter circle of radius 1.
inline constexpr float CircleKappa = 0.552285F;

/// Appends a quarter of an ellipse that heads for `corner` and turns off to `end`.
void AddCorner(graphics::TGeomShape& chain, TRPoint corner, TRPoint end);

/// Closed and clockwise, from the left end of the top edge. The sides are vectors, so the box may be turned.
graphics::TGeomShape RoundedBoxChain(TRPoint topLeft, TRPoint across, TRPoint down, float radius);

/// A part of the unit circle, clockwise on the screen. The angles are radians.
graphics::TGeomShape UnitArcChain(double start, double sweep);

/// The point that the transform takes to the given one; the origin when the transform flattens the plane.
TRPoint UndoTransform(TRPoint point, const graphics::TRTransform& transform);

} // namespace qor::document
