#pragma once

#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <span>

namespace qor::graphics {

bool PointInEllipse(TRect rect, TPoint point);

/// `halfThickness` is how far the outline reaches inward and outward on each axis.
bool PointOnEllipseOutline(TRect rect, TPoint point, TPoint halfThickness);

/// Reaches `tolerance` beyond the ends and twice as far to the sides. A segment without length is never near.
bool PointNearSegment(TPoint a, TPoint b, TPoint point, int tolerance);
bool PointNearPolyline(TPoint point, std::span<const TPoint> polyline, int tolerance);

/// By the even-odd rule.
bool PointInPolygon(TPoint point, std::span<const TPoint> polygon);

/// By the winding rule.
bool PointInRealPolygon(TRPoint point, std::span<const TRPoint> polygon);

} // namespace qor::graphics
