#include "graphics/geometry/HitTests.h"
#include "graphics/geometry/Lines.h"
#include "graphics/geometry/Points.h"
#include "graphics/geometry/Polygons.h"

#include <algorithm>

namespace qor::graphics {
namespace {

using TPolygonView = std::span<const TRPoint>;

/// One crossing of the boundaries of the polygons A and B.
struct TInterPoint
{
    TRPoint Point;
    std::size_t EdgeA = 0;
    std::size_t EdgeB = 0;
};

using TInterCollection = std::vector<TInterPoint>;

TRRect EdgeOf(TPolygonView polygon, std::size_t edge)
{
    return {polygon[(edge + polygon.size() - 1) % polygon.size()], polygon[edge]};
}

bool IsVertexOf(TPolygonView polygon, TRPoint point)
{
    return std::ranges::any_of(polygon, [point](TRPoint vertex) { return PointBetween(vertex, point, vertex); });
}

TInterCollection FindCrossings(TPolygonView a, TPolygonView b)
{
    TInterCollection crossings;
    for (std::size_t edgeA = 0; edgeA < a.size(); ++edgeA) {
        for (std::size_t edgeB = 0; edgeB < b.size(); ++edgeB) {
            const auto point = SegmentIntersection(EdgeOf(b, edgeB), EdgeOf(a, edgeA), true);
            if (point && !IsVertexOf(a, *point) && !IsVertexOf(b, *point))
                crossings.push_back({*point, edgeA, edgeB});
        }
    }
    return crossings;
}

/// Follows one boundary and changes to the other at every crossing. It starts on A, at the first crossing.
class TBoundaryWalk
{
public:
    TBoundaryWalk(TPolygonView a, TPolygonView b, const TInterCollection& crossings, bool forward)
        : m_a(a), m_b(b), m_crossings(crossings), m_forward(forward), m_crossing(&crossings.front())
    {}

    bool AtVertex() const { return m_crossing == nullptr; }
    bool AtStart() const { return m_onA && m_crossing == &m_crossings.front(); }

    /// Goes on to the next vertex or crossing, and answers where that is.
    TRPoint Step()
    {
        const std::size_t edge = AtVertex() ? (m_forward ? After(m_vertex) : m_vertex) : OwnEdge(*m_crossing);
        const TRPoint behind = Polygon()[m_forward ? Before(edge) : edge];
        m_crossing = AtVertex() ? NearerCrossing(edge, behind) : FartherCrossing(*m_crossing, behind);
        if (m_crossing) {
            m_onA = !m_onA;
            return m_crossing->Point;
        }
        m_vertex = m_forward ? edge : Before(edge);
        return Polygon()[m_vertex];
    }

private:
    TPolygonView Polygon() const { return m_onA ? m_a : m_b; }
    std::size_t After(std::size_t index) const { return (index + 1) % Polygon().size(); }
    std::size_t Before(std::size_t index) const { return (index + Polygon().size() - 1) % Polygon().size(); }
    std::size_t OwnEdge(const TInterPoint& crossing) const { return m_onA ? crossing.EdgeA : crossing.EdgeB; }

    /// An edge crosses a convex boundary at most twice, so this is the first crossing or, given that, the second.
    const TInterPoint* CrossingOn(std::size_t edge, const TInterPoint* except = nullptr) const
    {
        for (const TInterPoint& crossing : m_crossings)
            if (OwnEdge(crossing) == edge && &crossing != except)
                return &crossing;
        return nullptr;
    }

    const TInterPoint* NearerCrossing(std::size_t edge, TRPoint vertex) const
    {
        const TInterPoint* first = CrossingOn(edge);
        const TInterPoint* second = CrossingOn(edge, first);
        return second && IsFarther(*first, *second, vertex) ? second : first;
    }

    const TInterPoint* FartherCrossing(const TInterPoint& current, TRPoint vertex) const
    {
        const TInterPoint* other = CrossingOn(OwnEdge(current), &current);
        return other && IsFarther(*other, current, vertex) ? other : nullptr;
    }

    static bool IsFarther(const TInterPoint& crossing, const TInterPoint& than, TRPoint from)
    {
        return RealPointDistance(from, crossing.Point) > RealPointDistance(from, than.Point);
    }

    TPolygonView m_a;
    TPolygonView m_b;
    const TInterCollection& m_crossings;
    bool m_forward = true;
    bool m_onA = true;
    const TInterPoint* m_crossing = nullptr; ///< Null while the walk stands at m_vertex.
    std::size_t m_vertex = 0;
};

bool ForwardLeadsInside(TPolygonView a, TPolygonView b, const TInterCollection& crossings)
{
    TBoundaryWalk trial(a, b, crossings, true);
    const TRPoint reached = trial.Step();
    return !trial.AtVertex() || PointInRealPolygon(reached, b);
}

} // namespace

std::vector<TRPoint> PolygonIntersection(std::span<const TRPoint> a, std::span<const TRPoint> b)
{
    if (a.size() < 3 || b.size() < 3)
        return {};
    const TInterCollection crossings = FindCrossings(a, b);
    if (crossings.empty()) {
        if (PointInRealPolygon(a.front(), b))
            return {a.begin(), a.end()};
        if (PointInRealPolygon(b.front(), a))
            return {b.begin(), b.end()};
        return {};
    }

    TBoundaryWalk walk(a, b, crossings, ForwardLeadsInside(a, b, crossings));
    const std::size_t maxSteps = 2 * (a.size() + b.size());
    std::vector<TRPoint> outline;
    while (outline.size() < maxSteps) {
        outline.push_back(walk.Step());
        if (walk.AtStart())
            return outline;
    }
    return {};
}

} // namespace qor::graphics
