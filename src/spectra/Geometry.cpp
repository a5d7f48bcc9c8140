#include "spectra/Geometry.h"

#include "graphics/geometry/Lines.h"
#include "graphics/geometry/Points.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace qor::spectra {

using namespace graphics;

namespace {

constexpr double FarthestUnit = 1e8;

/// Left, bottom, right, top.
std::array<TRect, 4> Edges(const TRect& r)
{
    return {{{r.Left, r.Top, r.Left, r.Bottom},
             {r.Left, r.Bottom, r.Right, r.Bottom},
             {r.Right, r.Top, r.Right, r.Bottom},
             {r.Left, r.Top, r.Right, r.Top}}};
}

void PullToBorder(const TRect& rect, TPoint inside, TPoint& outside)
{
    const TRect segment{inside.X, inside.Y, outside.X, outside.Y};
    for (const TRect& edge : Edges(rect))
        if (const auto crossing = IntersectSegments(segment, edge);
            crossing && IntPointDistance(inside, *crossing) < IntPointDistance(inside, outside))
            outside = *crossing;
}

bool ClipPassingSegment(const TRect& rect, TPoint& p, TPoint& q)
{
    std::optional<TPoint> first, second;
    for (const TRect& edge : Edges(rect)) {
        const auto crossing = IntersectSegments({p.X, p.Y, q.X, q.Y}, edge);
        // A segment that enters at a corner crosses two edges there and leaves through a third.
        if (crossing && (!second || second == first))
            (first ? second : first) = crossing;
    }
    if (!second)
        return false;
    p = *first;
    q = *second;
    return true;
}

} // namespace

int RoundToUnits(double x)
{
    return std::isnan(x) ? 0 : static_cast<int>(std::lround(std::clamp(x, -FarthestUnit, FarthestUnit)));
}

TPoint RoundRealPoint(TRPoint point)
{
    return {RoundToUnits(point.X), RoundToUnits(point.Y)};
}

TRect RoundRealRect(const TRRect& rect)
{
    return {RoundToUnits(rect.Left), RoundToUnits(rect.Top), RoundToUnits(rect.Right), RoundToUnits(rect.Bottom)};
}

TRect SpannedRect(TPoint a, TPoint b)
{
    return {std::min(a.X, b.X), std::min(a.Y, b.Y), std::max(a.X, b.X), std::max(a.Y, b.Y)};
}

bool ClipSegmentToRect(const TRect& rect, TPoint& p, TPoint& q)
{
    const TRect box = SpannedRect(rect.TopLeft(), rect.BottomRight());
    const bool pInside = box.Contains(p), qInside = box.Contains(q);
    if (!pInside && !qInside)
        return ClipPassingSegment(box, p, q);
    if (!qInside)
        PullToBorder(box, p, q);
    else if (!pInside)
        PullToBorder(box, q, p);
    return true;
}

bool SegmentTouchesRect(TPoint p, TPoint q, const TRect& rect)
{
    return rect.Contains(p) || rect.Contains(q) || SpannedRect(p, q).Intersects(rect);
}

} // namespace qor::spectra
