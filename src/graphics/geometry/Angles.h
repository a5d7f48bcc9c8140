#pragma once

#include "lib/core/RealPoint.h"

#include <numbers>

// Angles are in radians unless degrees are named.
namespace qor::graphics {

inline constexpr double Pi = std::numbers::pi;
inline constexpr double RadiansPerDegree = Pi / 180;

/// The angle of a vector from the x axis towards the y axis, in [-pi/2, 3pi/2).
float VectorAngle(float x, float y);

/// An argument that rounding has pushed beyond 1 or -1 counts as that limit.
float ArcSinReal(float x);
float ArcCosReal(float x);

// An angle that is not finite is normalised to 0.

/// Into [0, 2pi).
void NormalizeAngle2Pi(float& angle);

/// Into (-pi, pi].
void NormalizeAnglePi(float& angle);

/// Takes whole turns off until the magnitude is at most 359.9.
void NormalizeDegrees(float& degrees);

/// In (-180, 180].
float AngleToDegrees(float radians);
float DegreesToAngle(float degrees);

// The following count counter-clockwise as seen on the screen, whose y axis points down.

/// The turn from the ray vertex->p1 to the ray vertex->p2, in [0, 2pi); 0 when a ray has no length.
float AngleAtVertex(TRPoint p1, TRPoint vertex, TRPoint p2);

/// The turn from one unit vector to another, in degrees from -180 to 180.
float AngleBetweenVectors(TRPoint u, TRPoint v);

/// The turn from the direction a1->a2 to the direction b1->b2, in degrees.
float AngleBetweenDirections(TRPoint a1, TRPoint a2, TRPoint b1, TRPoint b2);
float AngleBetweenLines(float x1, float y1, float x2, float y2, float x3, float y3, float x4, float y4);

} // namespace qor::graphics
