#include "graphics/geometry/Outlines.h"

#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Vector.h"

#include <algorithm>

namespace qor::graphics {
namespace {

/// A quarter of an ellipse as offsets from its centre, from (0, radiusY) to one step short of (radiusX, 0).
/// Each half steps along the axis on which the curve is flatter, which keeps the points evenly spread.
std::vector<TVector> QuarterOutline(double radiusX, double radiusY)
{
    constexpr double Diagonal = 0.7071;
    constexpr double MaxInnerSteps = 15;
    const double largest = Diagonal * std::max(std::abs(radiusX), std::abs(radiusY));
    const int steps = static_cast<int>(std::min(largest, MaxInnerSteps)) + 2;
    const auto across = [](double along) { return std::sqrt(1 - along * along); };

    std::vector<TVector> quarter;
    quarter.reserve(2 * steps);
    for (int i = 0; i <= steps; ++i) {
        const double along = Diagonal * i / steps;
        quarter.push_back({radiusX * along, radiusY * (radiusX == 0 ? 1 : across(along))});
    }
    for (int i = steps - 1; i > 0; --i) {
        const double along = Diagonal * i / steps;
        quarter.push_back({radiusX * (radiusY == 0 ? 1 : across(along)), radiusY * along});
    }
    return quarter;
}

/// Four quarters of an ellipse, each pushed into its corner of the rectangle.
std::vector<TPoint> RoundedOutline(const TRect& rect, double radiusX, double radiusY)
{
    const double left = rect.Left + radiusX;
    const double top = rect.Top + radiusY;
    const double right = rect.Right - radiusX;
    const double bottom = rect.Bottom - radiusY;
    const auto rounded = [](TRPoint point) { return TPoint{RoundReal(point.X), RoundReal(point.Y)}; };

    const std::vector<TVector> quarter = QuarterOutline(radiusX, radiusY);
    const std::size_t n = quarter.size();
    std::vector<TPoint> outline(4 * n);
    for (std::size_t i = 0; i < n; ++i) {
        const auto [x, y] = quarter[i];
        outline[i] = rounded({right + x, top - y});
        outline[2 * n - 1 - i] = rounded({right + x, bottom + y});
        outline[2 * n + i] = rounded({left - x, bottom + y});
        outline[4 * n - 1 - i] = rounded({left - x, top - y});
    }
    outline.back() = outline.front();
    return outline;
}

} // namespace

std::vector<TPoint> EllipseToPolygon(const TRect& rect)
{
    const TVector size = TVector::Between(rect.TopLeft(), rect.BottomRight());
    return RoundedOutline(rect, size.X / 2, size.Y / 2);
}

std::vector<TPoint> RoundRectToPolygon(const TRect& rect, int radiusX, int radiusY)
{
    return RoundedOutline(rect, radiusX, radiusY);
}

TRectOutline RectOutline(int left, int top, int right, int bottom)
{
    return {{{left, top}, {right, top}, {right, bottom}, {left, bottom}, {left, top}}};
}

void InflateRectOutline(TRectOutline& outline, int dx, int dy)
{
    outline = RectOutline(outline[0].X - dx, outline[0].Y - dy, outline[2].X + dx, outline[2].Y + dy);
}

void TiltRectOutline(TRectOutline& outline, int tenthsOfDegree)
{
    const double angle = DegreesToAngle(IntToReal(tenthsOfDegree) / 10);
    const TRPoint centre = MidPoint(PointToRealPoint(outline[0]), PointToRealPoint(outline[2]));
    for (TPoint& corner : outline) {
        TRPoint turned = PointToRealPoint(corner);
        RotatePointAbout(turned, centre, std::cos(angle), std::sin(angle));
        corner = RealPointToPoint(turned);
    }
    outline.back() = outline.front();
}

} // namespace qor::graphics
