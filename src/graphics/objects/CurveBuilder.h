#pragma once

#include "graphics/objects/GeomShape.h"

namespace qor::graphics {

/// The control offset at `current`: parallel to the line from `previous` to `next`, and 1/k of the way to `next` long.
TRPoint CurveTangent(TRPoint previous, TRPoint current, TRPoint next, float k);

/// A chain through the points; the larger `k`, the tighter a smooth one bends. Two points give an open straight line.
TGeomShape CurveThroughPoints(std::span<const TPoint> points, bool smooth, bool closed, float k);

} // namespace qor::graphics
