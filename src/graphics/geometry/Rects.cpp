#include "graphics/geometry/Rects.h"

#include <cmath>
#include <utility>

namespace qor::graphics {
namespace {

void Cover(TRRect& bounds, const TRRect& other)
{
    bounds = {RealMin(bounds.Left, other.Left), RealMin(bounds.Top, other.Top), RealMax(bounds.Right, other.Right),
              RealMax(bounds.Bottom, other.Bottom)};
}

} // namespace

TRect RealRectToRect(const TRRect& rect)
{
    return {RealToIntClamped(rect.Left), RealToIntClamped(rect.Top), RealToIntClamped(rect.Right),
            RealToIntClamped(rect.Bottom)};
}

void NormalizeRect(TRect& rect)
{
    if (rect.Left > rect.Right)
        std::swap(rect.Left, rect.Right);
    if (rect.Top > rect.Bottom)
        std::swap(rect.Top, rect.Bottom);
}

std::array<TPoint, 5> RectToPolygon(const TRect& rect)
{
    return {rect.TopLeft(), {rect.Left, rect.Bottom}, rect.BottomRight(), {rect.Right, rect.Top}, rect.TopLeft()};
}

void NormalizeRealRect(TRRect& rect)
{
    OrderRealPair(rect.Left, rect.Right);
    OrderRealPair(rect.Top, rect.Bottom);
}

void OffsetRealRect(TRRect& rect, float dx, float dy)
{
    rect = {rect.Left + dx, rect.Top + dy, rect.Right + dx, rect.Bottom + dy};
}

void InflateRealRect(TRRect& rect, float dx, float dy)
{
    rect = {rect.Left - dx, rect.Top - dy, rect.Right + dx, rect.Bottom + dy};
}

bool PointInRealRect(const TRRect& rect, TRPoint point)
{
    return rect.Left <= point.X && point.X <= rect.Right && rect.Top <= point.Y && point.Y <= rect.Bottom;
}

bool SameRealRect(const TRRect& a, const TRRect& b)
{
    const auto same = [](float x, float y) { return std::abs(x - y) < Epsilon; };
    return same(a.Left, b.Left) && same(a.Top, b.Top) && same(a.Right, b.Right) && same(a.Bottom, b.Bottom);
}

TRRect UnionRealRect(const TRRect& a, const TRRect& b)
{
    if (RealRectIsEmpty(a))
        return RealRectIsEmpty(b) ? EmptyRealRect : b;
    TRRect both = a;
    if (!RealRectIsEmpty(b))
        Cover(both, b);
    return both;
}

void ExtendBounds(TRect& bounds, TPoint point)
{
    UnionBounds(bounds, {point.X, point.Y, point.X, point.Y});
}

void UnionBounds(TRect& bounds, const TRect& other)
{
    bounds = {IntMin(bounds.Left, other.Left), IntMin(bounds.Top, other.Top), IntMax(bounds.Right, other.Right),
              IntMax(bounds.Bottom, other.Bottom)};
}

TPoint BoundsCentre(const TRect& bounds)
{
    const auto middle = [](std::int64_t a, std::int64_t b) { return static_cast<int>((a + b) / 2); };
    if (!BoundsSet(bounds))
        return UndefinedPoint;
    return {middle(bounds.Left, bounds.Right), middle(bounds.Top, bounds.Bottom)};
}

void PointsBounds(std::span<const TPoint> points, TRect& bounds)
{
    if (points.empty())
        return;
    ResetBounds(bounds);
    for (const TPoint point : points)
        ExtendBounds(bounds, point);
}

void ExtendRealBounds(TRRect& bounds, TRPoint point)
{
    Cover(bounds, {point, point});
}

void ExtendRealBoundsByRect(TRRect& bounds, const TRect& rect)
{
    Cover(bounds, RectToRealRect(rect));
}

TRPoint RealBoundsCentre(const TRRect& bounds)
{
    return RealBoundsSet(bounds) ? bounds.Centre() : UndefinedRealPoint;
}

} // namespace qor::graphics
