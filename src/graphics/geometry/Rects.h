#pragma once

#include "graphics/geometry/Points.h"

#include <array>
#include <span>

// Rectangles, and bounds: rectangles that start inside out and grow to cover what they are shown.
namespace qor::graphics {

inline constexpr TRRect EmptyRealRect{0, 0, -1, -1};
inline constexpr TRect EmptyBounds{MaxCoordinate, MaxCoordinate, -MaxCoordinate, -MaxCoordinate};
inline constexpr TRRect EmptyRealBounds{MaxCoordinate, MaxCoordinate, -MaxCoordinate, -MaxCoordinate};

constexpr TRRect RectToRealRect(const TRect& rect)
{
    return {rect.Left, rect.Top, rect.Right, rect.Bottom};
}
TRect RealRectToRect(const TRRect& rect);

void NormalizeRect(TRect& rect);
constexpr bool RectHasNoWidth(const TRect& rect)
{
    return rect.Left == rect.Right;
}

/// The closed outline from the top left corner, going down first.
std::array<TPoint, 5> RectToPolygon(const TRect& rect);

constexpr void SetRealRect(TRRect& rect, float left, float top, float right, float bottom)
{
    rect = {left, top, right, bottom};
}
constexpr bool RealRectIsEmpty(const TRRect& rect)
{
    return rect.Left > rect.Right || rect.Top > rect.Bottom;
}
void NormalizeRealRect(TRRect& rect);
void OffsetRealRect(TRRect& rect, float dx, float dy);
void InflateRealRect(TRRect& rect, float dx, float dy);

/// The border counts as inside.
bool PointInRealRect(const TRRect& rect, TRPoint point);

/// Every side agrees within Epsilon.
bool SameRealRect(const TRRect& a, const TRRect& b);

/// An empty rectangle adds nothing; two give EmptyRealRect.
[[nodiscard]] TRRect UnionRealRect(const TRRect& a, const TRRect& b);

constexpr void ResetBounds(TRect& bounds)
{
    bounds = EmptyBounds;
}
constexpr bool BoundsSet(const TRect& bounds)
{
    return bounds.Right > -MaxCoordinate;
}
void ExtendBounds(TRect& bounds, TPoint point);
void UnionBounds(TRect& bounds, const TRect& other);

/// UndefinedPoint while the bounds are not set.
TPoint BoundsCentre(const TRect& bounds);

/// Sets `bounds` to cover exactly the points; without points it stays as it is.
void PointsBounds(std::span<const TPoint> points, TRect& bounds);

constexpr void ResetRealBounds(TRRect& bounds)
{
    bounds = EmptyRealBounds;
}
constexpr bool RealBoundsSet(const TRRect& bounds)
{
    return bounds.Right > -CoordinateLimit;
}
void ExtendRealBounds(TRRect& bounds, TRPoint point);
void ExtendRealBoundsByRect(TRRect& bounds, const TRect& rect);

/// UndefinedRealPoint while the bounds are not set.
TRPoint RealBoundsCentre(const TRRect& bounds);

} // namespace qor::graphics
