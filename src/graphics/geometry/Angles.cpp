#include "graphics/geometry/Angles.h"

#include "graphics/geometry/Points.h"
#include "graphics/geometry/Vector.h"

#include <algorithm>

namespace qor::graphics {
namespace {

constexpr double FullTurn = 2 * Pi;
constexpr double HalfTurnDegrees = 180;
constexpr double FullTurnDegrees = 360;

/// The angle less its whole turns; it keeps its sign.
double WithinTurn(double angle, double turn)
{
    return std::isfinite(angle) ? std::fmod(angle, turn) : 0;
}

double ArcSine(double x)
{
    return std::asin(std::clamp(x, -1.0, 1.0));
}

/// From -180 to 180; straight left is +180.
double ScreenDegrees(TRPoint unit)
{
    const double degrees = ArcSine(-unit.Y) / RadiansPerDegree;
    if (unit.X >= 0)
        return degrees;
    return (degrees >= 0 ? HalfTurnDegrees : -HalfTurnDegrees) - degrees;
}

} // namespace

float VectorAngle(float x, float y)
{
    if (std::abs(x) < Epsilon)
        return static_cast<float>(y > 0 ? Pi / 2 : -Pi / 2);
    return static_cast<float>(std::atan(double{y} / x) + (x < 0 ? Pi : 0));
}

float ArcSinReal(float x)
{
    return static_cast<float>(ArcSine(x));
}

float ArcCosReal(float x)
{
    return static_cast<float>(Pi / 2 - ArcSine(x));
}

void NormalizeAngle2Pi(float& angle)
{
    // A tiny negative angle plus a turn rounds to a single just above 2pi.
    const double reduced = WithinTurn(angle, FullTurn);
    angle = static_cast<float>(reduced < 0 ? reduced + FullTurn : reduced);
    if (angle >= FullTurn)
        angle = 0;
}

void NormalizeAnglePi(float& angle)
{
    // The single nearest to pi lies just above it; it still means a half turn, not nearly one backwards.
    constexpr auto HalfTurn = static_cast<float>(Pi);
    const double reduced = WithinTurn(angle, FullTurn);
    if (std::abs(static_cast<float>(reduced)) == HalfTurn)
        angle = HalfTurn;
    else
        angle = static_cast<float>(std::remainder(reduced, FullTurn));
}

void NormalizeDegrees(float& degrees)
{
    constexpr float Largest = 359.9F;
    double reduced = WithinTurn(degrees, FullTurnDegrees);
    if (std::abs(reduced) > Largest)
        reduced -= std::copysign(FullTurnDegrees, reduced);
    degrees = static_cast<float>(reduced);
}

float AngleToDegrees(float radians)
{
    NormalizeAnglePi(radians);
    return static_cast<float>(radians / RadiansPerDegree);
}

float DegreesToAngle(float degrees)
{
    NormalizeDegrees(degrees);
    return static_cast<float>(degrees * RadiansPerDegree);
}

float AngleAtVertex(TRPoint p1, TRPoint vertex, TRPoint p2)
{
    const TVector u = TVector::Between(vertex, p1);
    const TVector v = TVector::Between(vertex, p2);
    if (u.Length() < Epsilon || v.Length() < Epsilon)
        return 0;
    auto angle = static_cast<float>(std::atan2(v.Cross(u), u.Dot(v)));
    NormalizeAngle2Pi(angle);
    return angle;
}

float AngleBetweenVectors(TRPoint u, TRPoint v)
{
    const double turn = ScreenDegrees(v) - ScreenDegrees(u);
    return static_cast<float>(std::abs(turn) > HalfTurnDegrees ? turn - std::copysign(FullTurnDegrees, turn) : turn);
}

float AngleBetweenDirections(TRPoint a1, TRPoint a2, TRPoint b1, TRPoint b2)
{
    return AngleBetweenVectors(UnitDirection(a1, a2), UnitDirection(b1, b2));
}

float AngleBetweenLines(float x1, float y1, float x2, float y2, float x3, float y3, float x4, float y4)
{
    return AngleBetweenDirections({x1, y1}, {x2, y2}, {x3, y3}, {x4, y4});
}

} // namespace qor::graphics
