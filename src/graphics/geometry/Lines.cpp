#include "graphics/geometry/Lines.h"

#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Vector.h"

namespace qor::graphics {
namespace {

/// Lines whose angle has a sine this small are parallel.
constexpr double ParallelSine = 1e-7;

TLineEquation WithNormal(TVector normal, double x, double y)
{
    return {normal.X, normal.Y, -normal.X * x - normal.Y * y};
}

bool InSpan(const TRect& segment, TPoint point)
{
    return IntBetween(point.X, segment.Left, segment.Right) && IntBetween(point.Y, segment.Top, segment.Bottom);
}

bool InSpan(const TRRect& segment, TRPoint point)
{
    return PointBetween(segment.TopLeft(), point, segment.BottomRight());
}

} // namespace

TLineEquation LineCoefficients(TPoint p1, TPoint p2)
{
    const TVector unit = TVector::Between(p1, p2).Unit();
    return WithNormal({unit.Y, -unit.X}, p1.X, p1.Y);
}

std::optional<TLineEquation> LineThroughPoints(TRPoint p1, TRPoint p2)
{
    const auto reciprocal = [](double extent) { return std::abs(extent) < Epsilon ? 0 : 1 / extent; };
    const TVector way = TVector::Between(p1, p2);
    TVector normal{reciprocal(way.X), reciprocal(-way.Y)};
    if (normal.X == 0 && normal.Y == 0)
        return std::nullopt;
    // The two-point form has no room for a line along an axis.
    if (normal.X == 0)
        normal = {normal.Y, 0};
    else if (normal.Y == 0)
        normal = {0, -normal.X};
    return WithNormal(normal.Unit(), p1.X, p1.Y);
}

void OffsetLine(TLineEquation& line, float distance)
{
    const double shift = TVector{line.A, line.B}.Length() * distance;
    line.C += line.B == 0 || line.A * line.B > 0 ? -shift : shift;
}

std::optional<TRPoint> LineCrossing(const TLineEquation& a, const TLineEquation& b)
{
    const double sine = a.A * b.B - b.A * a.B;
    if (std::abs(sine) <= ParallelSine)
        return std::nullopt;
    return TRPoint{(a.B * b.C - b.B * a.C) / sine, (a.C * b.A - b.C * a.A) / sine};
}

void ProjectPointToLine(TRPoint& point, TRPoint p1, TRPoint p2)
{
    if (const auto line = LineThroughPoints(p1, p2))
        point = TVector{line->A, line->B}.From(point, -line->At(point.X, point.Y));
}

void ReflectPointInLine(TRPoint& point, TRPoint p1, TRPoint p2)
{
    TRPoint foot = point;
    ProjectPointToLine(foot, p1, p2);
    TurnPointAbout(TTurn::Half, point, foot);
}

int SideOfLine(TRPoint point, TRPoint p1, TRPoint p2)
{
    return TVector::Between(p1, p2).Cross(TVector::Between(p1, point)) >= 0 ? 1 : -1;
}

bool OppositeSides(TRPoint a, TRPoint b, TRPoint p1, TRPoint p2)
{
    return SideOfLine(a, p1, p2) != SideOfLine(b, p1, p2);
}

float SignedLineDistance(TRPoint point, TRPoint p1, TRPoint p2)
{
    const auto line = LineThroughPoints(p1, p2);
    return line ? static_cast<float>(std::abs(line->At(point.X, point.Y)) * SideOfLine(point, p1, p2)) : 0;
}

std::optional<TRPoint> SegmentIntersection(const TRRect& segment1, const TRRect& segment2, bool within)
{
    const auto line1 = LineThroughPoints(segment1.TopLeft(), segment1.BottomRight());
    const auto line2 = LineThroughPoints(segment2.TopLeft(), segment2.BottomRight());
    if (!line1 || !line2)
        return std::nullopt;
    const auto crossing = LineCrossing(*line1, *line2);
    if (crossing && within && !(InSpan(segment1, *crossing) && InSpan(segment2, *crossing)))
        return std::nullopt;
    return crossing;
}

std::optional<TPoint> IntersectSegments(const TRect& segment1, const TRect& segment2)
{
    const TVector way1 = TVector::Between(segment1.TopLeft(), segment1.BottomRight());
    const TVector way2 = TVector::Between(segment2.TopLeft(), segment2.BottomRight());
    const double cross = way2.Cross(way1);
    if (cross == 0)
        return std::nullopt;
    const double along2 = way1.Cross(TVector::Between(segment1.TopLeft(), segment2.TopLeft())) / cross;
    const TPoint crossing = RealPointToPoint(way2.From(segment2.TopLeft(), along2));
    if (!InSpan(segment1, crossing) || !InSpan(segment2, crossing))
        return std::nullopt;
    return crossing;
}

std::optional<TRPoint> IntersectRaySegment(const TRRect& segment, TRPoint origin, TRPoint direction)
{
    const TVector ray{direction.X, direction.Y};
    const TVector way = TVector::Between(segment.TopLeft(), segment.BottomRight());
    const double cross = way.Cross(ray);
    if (cross == 0)
        return std::nullopt;
    const TRPoint hit = way.From(segment.TopLeft(), ray.Cross(TVector::Between(origin, segment.TopLeft())) / cross);
    const bool onSegment =
        RealBetween(hit.X, segment.Left, segment.Right) && RealBetween(hit.Y, segment.Top, segment.Bottom);
    if (!onSegment || TVector::Between(origin, hit).Dot(ray) < 0)
        return std::nullopt;
    return hit;
}

void NearestRectCrossing(const TRect& rect, TPoint start, TPoint& end)
{
    TRect box = rect;
    NormalizeRect(box);
    const auto [left, top, right, bottom] = box;
    const TRect sides[] = {
        {left, top, right, top}, {left, bottom, right, bottom}, {left, top, left, bottom}, {right, top, right, bottom}};
    const TRect segment{start.X, start.Y, end.X, end.Y};
    for (const TRect& side : sides) {
        const auto crossing = IntersectSegments(side, segment);
        if (crossing && IntPointDistance(start, *crossing) < IntPointDistance(start, end))
            end = *crossing;
    }
}

} // namespace qor::graphics
