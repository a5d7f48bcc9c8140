#include "graphics/geometry/Points.h"

#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Vector.h"

namespace qor::graphics {
namespace {

bool InBox(TRPoint end1, TRPoint point, TRPoint end2, double slack)
{
    const auto between = [slack](float a, float value, float b) {
        return RealMin(a, b) <= value + slack && value - slack <= RealMax(a, b);
    };
    return between(end1.X, point.X, end2.X) && between(end1.Y, point.Y, end2.Y);
}

} // namespace

void ScaleOffsetRealPoint(TRPoint& point, float scale, float offset)
{
    point = {double{point.X} * scale + offset, double{point.Y} * scale + offset};
}

void OffsetPoints(std::span<TPoint> points, int dx, int dy)
{
    for (TPoint& point : points)
        point += {dx, dy};
}

float PointDistance(float x1, float y1, float x2, float y2)
{
    return RealPointDistance({x1, y1}, {x2, y2});
}

float RealPointDistance(TRPoint a, TRPoint b)
{
    return static_cast<float>(TVector::Between(a, b).Length());
}

float IntPointDistance(TPoint a, TPoint b)
{
    return static_cast<float>(TVector::Between(a, b).Length());
}

int RoundedPointDistance(int x1, int y1, int x2, int y2)
{
    return RoundReal(IntPointDistance({x1, y1}, {x2, y2}));
}

TRPoint UnitDirection(TRPoint from, TRPoint to)
{
    const TVector unit = TVector::Between(from, to).Unit();
    return {unit.X, unit.Y};
}

TRPoint PointDirection(TPoint from, TPoint to)
{
    const TVector unit = TVector::Between(from, to).Unit();
    return {unit.X, unit.Y};
}

void NormalizeVector(TRPoint& vector)
{
    const double length = TVector{vector.X, vector.Y}.Length();
    vector = length < Epsilon ? TRPoint{} : vector / length;
}

void RotateRealVector(TRPoint& vector, float degrees)
{
    const double radians = degrees * RadiansPerDegree;
    RotatePointAbout(vector, {}, std::cos(radians), std::sin(radians));
}

void RotatePointAbout(TRPoint& point, TRPoint centre, double cosine, double sine)
{
    const TVector arm = TVector::Between(centre, point);
    point = TVector{arm.X * cosine + arm.Y * sine, arm.Y * cosine - arm.X * sine}.From(centre);
}

void RotatePointsAbout(std::span<TRPoint> points, TRPoint centre, double cosine, double sine)
{
    for (TRPoint& point : points)
        RotatePointAbout(point, centre, cosine, sine);
}

void TurnPointAbout(TTurn turn, TRPoint& point, TRPoint centre)
{
    if (turn == TTurn::Half)
        RotatePointAbout(point, centre, -1, 0);
    else
        RotatePointAbout(point, centre, 0, turn == TTurn::CounterClockwise ? 1 : -1);
}

TRPoint PointTowards(TRPoint to, TRPoint from, float distance)
{
    const TVector way = TVector::Between(from, to);
    const double length = way.Length();
    return length < Epsilon ? to : way.From(from, distance / length);
}

TRPoint TurnedPointTowards(TTurn turn, TRPoint to, TRPoint from, float distance)
{
    TRPoint point = PointTowards(to, from, distance);
    TurnPointAbout(turn, point, from);
    return point;
}

TRPoint RotatedPointTowards(TRPoint to, TRPoint from, float radians, float distance)
{
    TRPoint point = PointTowards(to, from, distance);
    RotatePointAbout(point, from, std::cos(double{radians}), std::sin(double{radians}));
    return point;
}

bool PointBetween(TRPoint end1, TRPoint point, TRPoint end2)
{
    return InBox(end1, point, end2, Epsilon);
}

bool PointBetweenLoose(TRPoint end1, TRPoint point, TRPoint end2)
{
    return InBox(end1, point, end2, 1);
}

} // namespace qor::graphics
