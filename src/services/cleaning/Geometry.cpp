#include "services/cleaning/Geometry.h"

#include "lib/core/Exceptions.h"

#include <cmath>

namespace qor::cleaning {
namespace {

constexpr double Negligible = 1e-6;
constexpr double Degenerate = 1e-10;

constexpr double Square(double x)
{
    return x * x;
}

constexpr float Single(double x)
{
    return static_cast<float>(x);
}

} // namespace

TLine::TLine(TPlanePoint first, TPlanePoint second) : Start(first), Length(Distance(first, second))
{
    if (first == second)
        throw core::EFail("A line needs two different points");
    const TPlanePoint span = second - first;
    Direction = span * (1.0 / Length);
    if (std::abs(span.X) < Negligible) {
        A = 1;
    } else if (std::abs(span.Y) < Negligible) {
        B = 1;
    } else {
        A = 1 / span.X;
        B = -1 / span.Y;
    }
    C = Single(-double{A} * first.X - double{B} * first.Y);
}

TLine TLine::CreateBisector(TPlanePoint first, TPlanePoint second)
{
    const TLine segment(first, second);
    TLine line = segment;
    line.A = -segment.B;
    line.B = segment.A;
    line.Start = (first + second) * 0.5;
    line.C = Single(-double{line.A} * line.Start.X - double{line.B} * line.Start.Y);
    line.Direction = {};
    line.Length = 0;
    return line;
}

std::optional<TPlanePoint> TLine::Intersect(const TLine& other) const
{
    const double determinant = double{A} * other.B - double{B} * other.A;
    if (std::abs(determinant) < Degenerate)
        return std::nullopt;
    return TPlanePoint{Single((double{B} * other.C - double{C} * other.B) / determinant),
                       Single((double{C} * other.A - double{A} * other.C) / determinant)};
}

float TLine::DistanceTo(TPlanePoint point) const
{
    return std::abs(SignedDistance(point));
}

float TLine::SignedDistance(TPlanePoint point) const
{
    const double norm = std::sqrt(Square(A) + Square(B));
    return norm < Degenerate ? 0 : Single((double{A} * point.X + double{B} * point.Y + C) / (C > 0 ? -norm : norm));
}

TPlanePoint TLine::MirrorImage(TPlanePoint point) const
{
    const TPlanePoint offset = point - Start;
    return PointAt(offset.X * Direction.X + offset.Y * Direction.Y) * 2 - point;
}

float Distance(TPlanePoint a, TPlanePoint b)
{
    return Single(std::sqrt(Square(b.X - a.X) + Square(b.Y - a.Y)));
}

float DirectionAngle(TPlanePoint from, TPlanePoint to)
{
    const double angle = from == to ? -Pi / 2 : std::atan2(double{to.Y - from.Y}, double{to.X - from.X});
    const float result = Single(angle < 0 ? angle + FullTurn : angle);
    return result < FullTurn ? result : 0;
}

float VertexAngle(TPlanePoint vertex, TPlanePoint p, TPlanePoint q)
{
    constexpr double NoProjection = 1e-5;
    const double toP = Distance(vertex, p);
    const double toQ = Distance(vertex, q);
    const double projection = toQ > 0 ? (Square(toP) - Square(Distance(p, q)) + Square(toQ)) / (2 * toQ) : 0;
    if (std::abs(projection) < NoProjection)
        return Single(Pi / 2);
    return Single(std::atan2(std::sqrt(std::abs(Square(toP) - Square(projection))), projection));
}

TPlanePoint PointTowards(TPlanePoint from, double angle, double distance)
{
    return {Single(from.X + distance * std::cos(angle)), Single(from.Y + distance * std::sin(angle))};
}

std::optional<std::array<float, 2>> SolveQuadratic(double q, double l, double k)
{
    if (std::abs(q) <= Negligible) {
        if (std::abs(l) <= Negligible)
            return std::nullopt;
        return std::array{Single(-k / l), Single(-k / l)};
    }
    const double discriminant = l * l - 4 * q * k;
    if (discriminant < 0)
        return std::nullopt;
    const double root = std::sqrt(discriminant);
    return std::array{Single((root - l) / (2 * q)), Single((-l - root) / (2 * q))};
}

std::optional<std::array<TPlanePoint, 2>> PointAtDistanceAndAngle(TPlanePoint vertex, TPlanePoint q, double distance,
                                                                  double angle)
{
    if (vertex == q)
        return std::nullopt;
    // The points lie on the circle about the vertex and on the chord across it at the ray's foot point.
    const TLine ray(vertex, q);
    const double foot = distance * std::cos(angle);
    const auto offsets = SolveQuadratic(1, 0, Square(foot) - Square(distance));
    if (!offsets)
        return std::nullopt;

    // The point with the larger y comes first or, on a level chord, the one with the larger x.
    TPlanePoint across{-ray.Direction.Y, ray.Direction.X};
    const bool level = Square(2 * (vertex.X - q.X)) <= Negligible;
    if ((level ? across.X : across.Y) < 0)
        across = across * -1;
    return std::array{ray.PointAt(foot) + across * (*offsets)[0], ray.PointAt(foot) + across * (*offsets)[1]};
}

float SnapAngle(double angle, double step)
{
    while (angle > FullTurn)
        angle -= FullTurn;
    double nearest = 0;
    for (int i = 1; i * step < FullTurn - Negligible; ++i)
        if (std::abs(angle - i * step) < std::abs(angle - nearest))
            nearest = i * step;
    return Single(nearest);
}

int SignOf(double x)
{
    return std::abs(x) <= Negligible ? 0 : x > 0 ? 1 : -1;
}

int TurnDirection(TPlanePoint first, TPlanePoint second, TPlanePoint centre)
{
    const double turn = DirectionAngle(centre, second) - DirectionAngle(centre, first);
    return (std::abs(turn) <= Pi ? turn >= 0 : turn <= 0) ? 1 : -1;
}

int SideOf(TPlanePoint a, TPlanePoint b, TPlanePoint point)
{
    return SignOf(double{b.X - a.X} * (point.Y - a.Y) - double{b.Y - a.Y} * (point.X - a.X));
}

} // namespace qor::cleaning
