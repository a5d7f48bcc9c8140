#pragma once

#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <optional>

// Lines and segments. A rectangle read as a segment runs from (Left, Top) to (Right, Bottom).
namespace qor::graphics {

/// The points with A * x + B * y + C = 0, where (A, B) has length 1.
struct TLineEquation
{
    double A = 0;
    double B = 0;
    double C = 0;

    /// The signed distance of a point from the line.
    constexpr double At(double x, double y) const { return A * x + B * y + C; }
};

/// Positive to the left of p1->p2 as seen on the screen; all zero when the points coincide.
TLineEquation LineCoefficients(TPoint p1, TPoint p2);

/// The signs of A and B tell OffsetLine the direction p1->p2. Nothing when the points coincide.
std::optional<TLineEquation> LineThroughPoints(TRPoint p1, TRPoint p2);

/// Moves a line made by LineThroughPoints to the right of its direction as seen on the screen.
void OffsetLine(TLineEquation& line, float distance);

/// Nothing for parallel lines.
std::optional<TRPoint> LineCrossing(const TLineEquation& a, const TLineEquation& b);

/// The point stays when p1 and p2 coincide.
void ProjectPointToLine(TRPoint& point, TRPoint p1, TRPoint p2);
void ReflectPointInLine(TRPoint& point, TRPoint p1, TRPoint p2);

/// 1 on the line p1->p2 or to its right as seen on the screen, -1 to its left.
int SideOfLine(TRPoint point, TRPoint p1, TRPoint p2);
bool OppositeSides(TRPoint a, TRPoint b, TRPoint p1, TRPoint p2);

/// Has the sign of SideOfLine; 0 when p1 and p2 coincide.
float SignedLineDistance(TRPoint point, TRPoint p1, TRPoint p2);

/// Where the lines of two segments cross; with `within`, only when that is on both segments.
std::optional<TRPoint> SegmentIntersection(const TRRect& segment1, const TRRect& segment2, bool within);

/// The rounded crossing of two segments, their ends included. Parallel segments never cross.
std::optional<TPoint> IntersectSegments(const TRect& segment1, const TRect& segment2);

/// Where a ray meets a segment. The direction may have any length.
std::optional<TRPoint> IntersectRaySegment(const TRRect& segment, TRPoint origin, TRPoint direction);

/// Shortens the segment from `start` to `end` so that it stops where it first meets the rectangle's border.
void NearestRectCrossing(const TRect& rect, TPoint start, TPoint& end);

} // namespace qor::graphics
