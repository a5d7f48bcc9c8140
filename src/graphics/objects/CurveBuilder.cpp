#include "graphics/objects/CurveBuilder.h"

#include "graphics/geometry/Points.h"

namespace qor::graphics {

TRPoint CurveTangent(TRPoint previous, TRPoint current, TRPoint next, float k)
{
    return UnitDirection(previous, next) * (RealPointDistance(current, next) / k);
}

TGeomShape CurveThroughPoints(std::span<const TPoint> points, bool smooth, bool closed, float k)
{
    if (points.size() <= 2)
        return {points, false};

    TGeomShape chain(points, closed);
    if (!smooth)
        return chain;

    const auto tangentAt = [k](const TVertex& vertex) {
        if (!vertex.Prev() || !vertex.Next())
            return TRPoint{};
        return CurveTangent(vertex.Prev()->Position, vertex.Position, vertex.Next()->Position, k);
    };
    for (const auto& vertex : chain) {
        if (vertex->Next())
            vertex->MakeCurve(tangentAt(*vertex), tangentAt(*vertex->Next()));
    }
    return chain;
}

} // namespace qor::graphics
