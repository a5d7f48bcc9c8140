#pragma once

#include <array>
#include <numbers>
#include <optional>

// Plane geometry in single precision. Angles are in radians and grow from +x towards +y.
namespace qor::cleaning {

inline constexpr double Pi = std::numbers::pi;
inline constexpr double FullTurn = 2 * Pi;

struct TPlanePoint
{
    float X = 0;
    float Y = 0;

    friend constexpr bool operator==(TPlanePoint, TPlanePoint) = default;
    friend constexpr TPlanePoint operator+(TPlanePoint a, TPlanePoint b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr TPlanePoint operator-(TPlanePoint a, TPlanePoint b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr TPlanePoint operator*(TPlanePoint a, double factor)
    {
        return {static_cast<float>(a.X * factor), static_cast<float>(a.Y * factor)};
    }
};

/// Collects points and knows their mean.
struct TMeanPoint
{
    void Add(TPlanePoint point)
    {
        Sum = Sum + point;
        ++Count;
    }
    /// The origin while there are no points.
    TPlanePoint Point() const { return Count > 0 ? Sum * (1.0 / Count) : TPlanePoint{}; }

    TPlanePoint Sum;
    int Count = 0;
};

/// The straight line A x + B y + C = 0.
struct TLine
{
    /// Throws `EFail` when the points coincide.
    TLine(TPlanePoint first, TPlanePoint second);
    /// The perpendicular bisector of a segment; it has neither `Direction` nor `Length`.
    static TLine CreateBisector(TPlanePoint first, TPlanePoint second);

    TPlanePoint PointAt(double distance) const { return Start + Direction * distance; }
    /// Nothing for parallel lines.
    std::optional<TPlanePoint> Intersect(const TLine& other) const;
    float DistanceTo(TPlanePoint point) const;
    /// Never positive on the side of the origin.
    float SignedDistance(TPlanePoint point) const;
    TPlanePoint MirrorImage(TPlanePoint point) const;

    float A = 0;
    float B = 0;
    float C = 0;
    TPlanePoint Start;
    TPlanePoint Direction; ///< A unit vector.
    float Length = 0;
};

float Distance(TPlanePoint a, TPlanePoint b);
/// From 0 up to 2π; 3π/2 for equal points.
float DirectionAngle(TPlanePoint from, TPlanePoint to);
/// The angle between the rays to p and q, from 0 to π.
float VertexAngle(TPlanePoint vertex, TPlanePoint p, TPlanePoint q);
TPlanePoint PointTowards(TPlanePoint from, double angle, double distance);

/// The roots of q x² + l x + k, the larger first when q is positive.
std::optional<std::array<float, 2>> SolveQuadratic(double q, double l, double k);
/// The two points at a distance from the vertex whose rays make the angle with the ray to q.
std::optional<std::array<TPlanePoint, 2>> PointAtDistanceAndAngle(TPlanePoint vertex, TPlanePoint q, double distance,
                                                                  double angle);

/// The nearest multiple of the step that is below 2π.
float SnapAngle(double angle, double step);
/// 0 within 1e-6 of zero.
int SignOf(double x);
/// 1 when, seen from the centre, the second point follows the first by at most π; else -1.
int TurnDirection(TPlanePoint first, TPlanePoint second, TPlanePoint centre);
/// 1 or -1 for the two sides of the way from a to b, 0 on it. Exact for whole coordinates.
int SideOf(TPlanePoint a, TPlanePoint b, TPlanePoint point);

} // namespace qor::cleaning
