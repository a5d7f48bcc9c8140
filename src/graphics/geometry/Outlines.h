#pragma once

#include "platform/system/Points.h"

#include <array>
#include <vector>

// Closed outlines: they run clockwise on the screen, and their last point repeats the first.
namespace qor::graphics {

/// At most 136 points, from the top.
std::vector<TPoint> EllipseToPolygon(const TRect& rect);
std::vector<TPoint> RoundRectToPolygon(const TRect& rect, int radiusX, int radiusY);

using TRectOutline = std::array<TPoint, 5>;

/// From the top left corner.
TRectOutline RectOutline(int left, int top, int right, int bottom);

/// For an outline that has not been tilted.
void InflateRectOutline(TRectOutline& outline, int dx, int dy);

/// Turns the outline about its centre, counter-clockwise as seen on the screen.
void TiltRectOutline(TRectOutline& outline, int tenthsOfDegree);

} // namespace qor::graphics
