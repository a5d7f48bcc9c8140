#include "graphics/geometry/Transform.h"

#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Vector.h"

#include <algorithm>

namespace qor::graphics {
namespace {

TRPoint Mapped(double x, double y, const TRMapping& mapping)
{
    return {x * mapping.Scale.X + mapping.Offset.X, y * mapping.Scale.Y + mapping.Offset.Y};
}

/// The mapping with the given scale that puts `reference` on `target`.
TRMapping Anchored(TRPoint scale, TRPoint reference, TRPoint target)
{
    return {scale, {target.X - double{reference.X} * scale.X, target.Y - double{reference.Y} * scale.Y}};
}

/// The scale on each axis that gives the source the size of the target.
TRPoint SizeRatio(const TRRect& source, const TRRect& target)
{
    const TVector from = TVector::Between(source.TopLeft(), source.BottomRight());
    const TVector to = TVector::Between(target.TopLeft(), target.BottomRight());
    return {to.X / (from.X == 0 ? 1 : from.X), to.Y / (from.Y == 0 ? 1 : from.Y)};
}

std::array<float, 4> DistancesToSides(const TRRect& rect, TRPoint point)
{
    return {std::abs(point.X - rect.Left), std::abs(point.Y - rect.Top), std::abs(rect.Right - point.X),
            std::abs(rect.Bottom - point.Y)};
}

} // namespace

void ApplyTransform(TRPoint& point, const TRTransform& transform)
{
    const double x = point.X;
    const double y = point.Y;
    point = {transform.Sx * x + transform.Kx * y + transform.Dx, transform.Ky * x + transform.Sy * y + transform.Dy};
}

TRTransform ComposeTransform(const TRTransform& first, const TRTransform& then)
{
    const auto x = [&](double a, double b, double shift = 0) {
        return static_cast<float>(then.Sx * a + then.Kx * b + shift);
    };
    const auto y = [&](double a, double b, double shift = 0) {
        return static_cast<float>(then.Ky * a + then.Sy * b + shift);
    };
    return {.Sx = x(first.Sx, first.Ky),
            .Sy = y(first.Kx, first.Sy),
            .Kx = x(first.Kx, first.Sy),
            .Ky = y(first.Sx, first.Ky),
            .Dx = x(first.Dx, first.Dy, then.Dx),
            .Dy = y(first.Dx, first.Dy, then.Dy)};
}

void MapRealPoint(TRPoint& point, const TRMapping& mapping)
{
    point = Mapped(point.X, point.Y, mapping);
}

void TransformRealRect(TRRect& rect, const TRMapping& mapping)
{
    rect = {Mapped(rect.Left, rect.Top, mapping), Mapped(rect.Right, rect.Bottom, mapping)};
}

void TransformPoints(std::span<TPoint> points, const TRMapping& mapping)
{
    for (TPoint& point : points)
        point = RealPointToPoint(Mapped(point.X, point.Y, mapping));
}

void TransformRectPoints(TRect& rect, const TRMapping& mapping)
{
    rect = RealRectToRect({Mapped(rect.Left, rect.Top, mapping), Mapped(rect.Right, rect.Bottom, mapping)});
}

TRMapping RealRectMapping(const TRRect& source, const TRRect& target)
{
    return Anchored(SizeRatio(source, target), source.TopLeft(), target.TopLeft());
}

TRMapping RectMapping(const TRect& source, const TRect& target)
{
    return RealRectMapping(RectToRealRect(source), RectToRealRect(target));
}

TRMapping FitRealRect(const TRRect& source, const TRRect& target)
{
    const bool hasWidth = std::abs(source.Width()) >= Epsilon;
    const bool hasHeight = std::abs(source.Height()) >= Epsilon;
    const TRPoint ratio = SizeRatio(source, target);
    TRPoint scale{hasWidth ? std::abs(ratio.X) : 0, hasHeight ? std::abs(ratio.Y) : 0};
    if (hasWidth && hasHeight)
        scale.X = scale.Y = RealMin(scale.X, scale.Y);
    return Anchored(scale, source.Centre(), target.Centre());
}

TRMapping FitRealRectInto(const TRRect& source, const TRRect& target, bool allowGrowing)
{
    const TRPoint ratio = SizeRatio(source, target);
    const float scale = RealMin(ratio.X, ratio.Y);
    return ScaleAboutPoints(source.TopLeft(), target.TopLeft(), allowGrowing ? scale : RealMin(scale, 1));
}

TRMapping FitAboutPivot(const TRRect& source, const TRRect& target, TRPoint pivot, TRPoint pivotTarget)
{
    const std::array needed = DistancesToSides(source, pivot);
    if (std::ranges::min(needed) < Epsilon)
        return {};
    std::array ratios = DistancesToSides(target, pivotTarget);
    for (std::size_t side = 0; side < ratios.size(); ++side)
        ratios[side] /= needed[side];
    return ScaleAboutPoints(pivot, pivotTarget, std::ranges::min(ratios));
}

TRMapping ScaleAboutPoints(TRPoint reference, TRPoint target, float scale)
{
    return Anchored({scale, scale}, reference, target);
}

} // namespace qor::graphics
