#include "graphics/geometry/Polygons.h"

#include "graphics/geometry/Angles.h"
#include "graphics/geometry/HitTests.h"
#include "graphics/geometry/Lines.h"
#include "graphics/geometry/Points.h"

#include <algorithm>
#include <cmath>

namespace qor::graphics {
namespace {

constexpr std::size_t FewestVertices = 3;

/// Copies as many vertices as fit, marks the end of a buffer that is not full, and answers how many were copied.
int Fill(std::span<TRPoint> buffer, std::span<const TRPoint> vertices)
{
    const std::size_t count = std::min(vertices.size(), buffer.size());
    std::ranges::copy(vertices.first(count), buffer.begin());
    if (count < buffer.size())
        SetUndefinedRealPoint(buffer[count]);
    return static_cast<int>(count);
}

bool IsHullEdge(std::span<const TRPoint> polygon, std::size_t from, std::size_t to)
{
    return std::ranges::all_of(polygon,
                               [&](TRPoint vertex) { return SideOfLine(vertex, polygon[from], polygon[to]) > 0; });
}

std::optional<TRPoint> FirstCrossing(std::span<const TRRect> outline, const TRRect& segment)
{
    for (const TRRect& side : outline)
        if (const auto crossing = SegmentIntersection(side, segment, true))
            return crossing;
    return std::nullopt;
}

/// Whether a positive OffsetCorner leads into the polygon.
bool RunsCounterClockwise(std::span<const TRPoint> polygon)
{
    constexpr float ProbeDistance = 0.01F;
    const TRPoint probe = OffsetCorner(polygon[polygon.size() - 2], polygon.back(), polygon.front(), ProbeDistance);
    return PointInRealPolygon(probe, polygon);
}

void AppendGrownCorner(std::vector<TPoint>& outline, TRPoint before, TRPoint corner, TRPoint after, float distance)
{
    constexpr double SharpestMitre = Pi / 8;
    const auto append = [&](double direction, double slant) {
        const float reach = distance / NonZeroReal(static_cast<float>(std::cos(slant)));
        outline.push_back(RealPointToPoint(RotatedPointTowards(before, corner, static_cast<float>(direction), reach)));
    };
    const double angle = AngleAtVertex(before, corner, after);
    if (angle > SharpestMitre) {
        append(Pi + angle / 2, (Pi - angle) / 2);
    } else {
        append((5 * Pi + angle) / 4, (Pi - angle) / 4);
        append(3 * (Pi + angle) / 4, (Pi - angle) / 4);
    }
}

} // namespace

int CountDefinedPoints(std::span<const TRPoint> buffer)
{
    return static_cast<int>(std::ranges::find_if_not(buffer, RealPointIsDefined) - buffer.begin());
}

int ToRealPolygon(std::span<const TPoint> points, std::span<TRPoint> buffer, bool removeDuplicates, bool reverse)
{
    if (removeDuplicates && points.size() > 1 && points.back() == points.front())
        points = points.first(points.size() - 1);
    std::vector<TRPoint> vertices(points.size());
    std::ranges::transform(points, vertices.begin(), PointToRealPoint);
    if (removeDuplicates)
        vertices.erase(std::unique(vertices.begin(), vertices.end()), vertices.end());
    if (reverse)
        std::ranges::reverse(vertices);
    return Fill(buffer, vertices);
}

int KeepHullEdgeVertices(std::span<TRPoint> polygon)
{
    const std::size_t count = polygon.size();
    if (count < FewestVertices)
        return static_cast<int>(count);
    std::vector<bool> isKept(count);
    std::vector<TRPoint> kept;
    for (std::size_t from = 0; from < count; ++from) {
        const std::size_t to = (from + 1) % count;
        if (!IsHullEdge(polygon, from, to))
            continue;
        for (const std::size_t end : {from, to}) {
            if (!isKept[end])
                kept.push_back(polygon[end]);
            isKept[end] = true;
        }
    }
    return Fill(polygon, kept);
}

std::vector<TRRect> PolylineSegments(std::span<const TPoint> polyline)
{
    std::vector<TRRect> segments;
    for (std::size_t i = 1; i < polyline.size(); ++i)
        if (polyline[i - 1] != polyline[i])
            segments.emplace_back(PointToRealPoint(polyline[i - 1]), PointToRealPoint(polyline[i]));
    return segments;
}

void ClipSegmentBetweenOutlines(std::span<const TRRect> startOutline, std::span<const TRRect> endOutline,
                                TRRect& segment)
{
    segment = {FirstCrossing(startOutline, segment).value_or(segment.TopLeft()),
               FirstCrossing(endOutline, segment).value_or(segment.BottomRight())};
}

TRPoint OffsetCorner(TRPoint before, TRPoint corner, TRPoint after, float distance)
{
    auto incoming = LineThroughPoints(before, corner);
    auto outgoing = LineThroughPoints(corner, after);
    // An edge without length stands square to its neighbour, like the end of a thick line.
    if (!incoming && outgoing) {
        before = after;
        TurnPointAbout(TTurn::Clockwise, before, corner);
        incoming = LineThroughPoints(before, corner);
    } else if (incoming && !outgoing) {
        after = before;
        TurnPointAbout(TTurn::CounterClockwise, after, corner);
        outgoing = LineThroughPoints(corner, after);
    }
    if (!incoming || !outgoing)
        return corner;

    if (std::abs(incoming->A * outgoing->B - outgoing->A * incoming->B) < Epsilon)
        return TurnedPointTowards(TTurn::Clockwise, before, corner, distance);
    OffsetLine(*incoming, -distance);
    OffsetLine(*outgoing, -distance);
    return LineCrossing(*incoming, *outgoing).value_or(corner);
}

void OffsetPolygon(std::span<TRPoint> polygon, float distance)
{
    const std::size_t count = polygon.size();
    if (count < FewestVertices)
        return;
    if (RunsCounterClockwise(polygon))
        distance = -distance;
    const std::vector<TRPoint> old(polygon.begin(), polygon.end());
    for (std::size_t i = 0; i < count; ++i)
        polygon[i] = OffsetCorner(old[(i + count - 1) % count], old[i], old[(i + 1) % count], distance);
}

std::vector<TPoint> RoundedOffsetPolygon(std::span<TRPoint> polygon, float distance)
{
    const std::size_t count = polygon.size();
    if (count < FewestVertices)
        return {};
    if (RunsCounterClockwise(polygon))
        std::ranges::reverse(polygon);
    std::vector<TPoint> outline;
    for (std::size_t i = 0; i < count; ++i)
        AppendGrownCorner(outline, polygon[(i + count - 2) % count], polygon[(i + count - 1) % count], polygon[i],
                          distance);
    return outline;
}

} // namespace qor::graphics
