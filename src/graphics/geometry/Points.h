#pragma once

#include "graphics/geometry/Numbers.h"
#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <span>

// Distances, directions and turns. The y axis points down; angles count counter-clockwise as seen on the screen.
namespace qor::graphics {

inline constexpr TPoint UndefinedPoint{-MaxCoordinate, -MaxCoordinate};
inline constexpr TRPoint UndefinedRealPoint{-MaxCoordinate, -MaxCoordinate};

constexpr void SetUndefinedPoint(TPoint& point)
{
    point = UndefinedPoint;
}
constexpr void SetUndefinedRealPoint(TRPoint& point)
{
    point = UndefinedRealPoint;
}
constexpr bool PointIsDefined(TPoint point)
{
    return point.X > -MaxCoordinate;
}
constexpr bool RealPointIsDefined(TRPoint point)
{
    return point.X > -CoordinateLimit;
}

constexpr TPoint RealPointToPoint(TRPoint point)
{
    return {RealToIntClamped(point.X), RealToIntClamped(point.Y)};
}
constexpr TRPoint PointToRealPoint(TPoint point)
{
    return {point.X, point.Y};
}

constexpr void SetRealPoint(TRPoint& point, float x, float y)
{
    point = {x, y};
}
constexpr void OffsetRealPoint(TRPoint& point, float dx, float dy)
{
    point += {dx, dy};
}
void ScaleOffsetRealPoint(TRPoint& point, float scale, float offset);
void OffsetPoints(std::span<TPoint> points, int dx, int dy);

constexpr TRPoint MidPoint(TRPoint a, TRPoint b)
{
    return (a + b) / 2;
}

float PointDistance(float x1, float y1, float x2, float y2);
float RealPointDistance(TRPoint a, TRPoint b);
float IntPointDistance(TPoint a, TPoint b);
int RoundedPointDistance(int x1, int y1, int x2, int y2);

/// The unit vector from one point to the other; (0, 0) when they coincide.
TRPoint UnitDirection(TRPoint from, TRPoint to);
TRPoint PointDirection(TPoint from, TPoint to);

/// A vector shorter than Epsilon becomes (0, 0).
void NormalizeVector(TRPoint& vector);

/// The vector after a clockwise quarter turn.
[[nodiscard]] constexpr TRPoint PerpendicularVector(TRPoint vector)
{
    return {-vector.Y, vector.X};
}

void RotateRealVector(TRPoint& vector, float degrees);
void RotatePointAbout(TRPoint& point, TRPoint centre, double cosine, double sine);
void RotatePointsAbout(std::span<TRPoint> points, TRPoint centre, double cosine, double sine);

enum class TTurn
{
    CounterClockwise = 0,
    Half = 1,
    Clockwise = 2
};

/// An exact quarter or half turn.
void TurnPointAbout(TTurn turn, TRPoint& point, TRPoint centre);

/// The point at `distance` from `from` in the direction of `to`; `to` itself when the two coincide.
TRPoint PointTowards(TRPoint to, TRPoint from, float distance);

/// PointTowards, turned about `from`.
TRPoint TurnedPointTowards(TTurn turn, TRPoint to, TRPoint from, float distance);
TRPoint RotatedPointTowards(TRPoint to, TRPoint from, float radians, float distance);

/// Whether `point` lies in the box that the ends span, give or take Epsilon.
bool PointBetween(TRPoint end1, TRPoint point, TRPoint end2);

/// The same, give or take one unit.
bool PointBetweenLoose(TRPoint end1, TRPoint point, TRPoint end2);

} // namespace qor::graphics
