#include "graphics/geometry/HitTests.h"

#include "graphics/geometry/Lines.h"
#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Vector.h"

namespace qor::graphics {
namespace {

/// 1 on the ellipse with these radii about the origin, less inside it and more outside.
double EllipseMeasure(TVector point, double radiusX, double radiusY)
{
    const TVector scaled{point.X / radiusX, point.Y / radiusY};
    return scaled.Dot(scaled);
}

} // namespace

bool PointInEllipse(TRect rect, TPoint point)
{
    NormalizeRect(rect);
    const TVector size = TVector::Between(rect.TopLeft(), rect.BottomRight());
    const TVector radius{size.X == 0 ? 1 : size.X / 2, size.Y == 0 ? 1 : size.Y / 2};
    const TVector fromCorner = TVector::Between(rect.TopLeft(), point);
    return EllipseMeasure({fromCorner.X - radius.X, fromCorner.Y - radius.Y}, radius.X, radius.Y) <= 1;
}

bool PointOnEllipseOutline(TRect rect, TPoint point, TPoint halfThickness)
{
    NormalizeRect(rect);
    const TVector size = TVector::Between(rect.TopLeft(), rect.BottomRight());
    const TVector radius{(size.X + 1) / 2, (size.Y + 1) / 2};
    const TVector fromCorner = TVector::Between(rect.TopLeft(), point);
    const TVector fromCentre{fromCorner.X - radius.X, fromCorner.Y - radius.Y};
    if (EllipseMeasure(fromCentre, radius.X + halfThickness.X, radius.Y + halfThickness.Y) > 1)
        return false;
    const TVector hole{radius.X - halfThickness.X, radius.Y - halfThickness.Y};
    return hole.X <= 0 || hole.Y <= 0 || EllipseMeasure(fromCentre, hole.X, hole.Y) >= 1;
}

bool PointNearSegment(TPoint a, TPoint b, TPoint point, int tolerance)
{
    const TVector way = TVector::Between(a, b);
    const TVector fromA = TVector::Between(a, point);
    const double length = way.Length();
    const double reach = 2.0 * tolerance;
    return reach * length > std::abs(way.Cross(fromA)) &&
           length + reach > fromA.Length() + TVector::Between(b, point).Length();
}

bool PointNearPolyline(TPoint point, std::span<const TPoint> polyline, int tolerance)
{
    for (std::size_t i = 1; i < polyline.size(); ++i)
        if (PointNearSegment(polyline[i - 1], polyline[i], point, tolerance))
            return true;
    return false;
}

bool PointInPolygon(TPoint point, std::span<const TPoint> polygon)
{
    bool inside = false;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        TPoint upper = polygon[i];
        TPoint lower = polygon[(i + 1) % polygon.size()];
        if (upper.Y > lower.Y)
            std::swap(upper, lower);
        // The cross product is exact, so an edge never counts a point that lies on it.
        if (IntBetweenHalfOpen(point.Y, upper.Y, lower.Y) &&
            TVector::Between(upper, lower).Cross(TVector::Between(upper, point)) > 0)
            inside = !inside;
    }
    return inside;
}

bool PointInRealPolygon(TRPoint point, std::span<const TRPoint> polygon)
{
    if (polygon.size() < 2)
        return false;
    int winding = 0;
    TRPoint previous = polygon.back();
    for (const TRPoint current : polygon) {
        if (RealMin(previous.Y, current.Y) < point.Y && point.Y <= RealMax(previous.Y, current.Y))
            winding += SideOfLine(point, current, previous);
        previous = current;
    }
    return winding != 0;
}

} // namespace qor::graphics
