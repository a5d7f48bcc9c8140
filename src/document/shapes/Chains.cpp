#include "document/shapes/Chains.h"

#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Points.h"

#include <cmath>

namespace qor::document {

using namespace graphics;

void AddCorner(TGeomShape& chain, TRPoint corner, TRPoint end)
{
    chain.AddCurvePoint(end, (corner - chain.Last()->Position) * CircleKappa, (end - corner) * CircleKappa);
}

TGeomShape RoundedBoxChain(TRPoint topLeft, TRPoint across, TRPoint down, float radius)
{
    const TRPoint x = UnitDirection({}, across) * radius;
    const TRPoint y = UnitDirection({}, down) * radius;
    const TRPoint topRight = topLeft + across;
    const TRPoint bottomRight = topRight + down;
    const TRPoint bottomLeft = topLeft + down;

    TGeomShape chain;
    chain.AddLinePoint(topLeft + x);
    chain.AddLinePoint(topRight - x);
    AddCorner(chain, topRight, topRight + y);
    chain.AddLinePoint(bottomRight - y);
    AddCorner(chain, bottomRight, bottomRight - x);
    chain.AddLinePoint(bottomLeft + x);
    AddCorner(chain, bottomLeft, bottomLeft - y);
    chain.AddLinePoint(topLeft + y);
    chain.CloseWithCurve(-y * CircleKappa, x * CircleKappa);
    return chain;
}

TGeomShape UnitArcChain(double start, double sweep)
{
    // Up to a quarter turn, a cubic curve is as good as the circle.
    constexpr double Slack = 1e-4;
    const int segments = std::max(1, static_cast<int>(std::ceil(sweep / (Pi / 2) - Slack)));
    const double step = sweep / segments;
    const double control = 4.0 / 3 * std::tan(step / 4);
    const auto pointAt = [&](int index) {
        return TRPoint(std::cos(start + index * step), std::sin(start + index * step));
    };

    TGeomShape chain;
    chain.AddLinePoint(pointAt(0));
    for (int index = 1; index <= segments; ++index)
        chain.AddCurvePoint(pointAt(index), PerpendicularVector(pointAt(index - 1)) * control,
                            PerpendicularVector(pointAt(index)) * control);
    return chain;
}

TRPoint UndoTransform(TRPoint point, const TRTransform& transform)
{
    const double determinant = double{transform.Sx} * transform.Sy - double{transform.Kx} * transform.Ky;
    if (std::abs(determinant) < Epsilon)
        return {};
    const double x = point.X - transform.Dx;
    const double y = point.Y - transform.Dy;
    return {(x * transform.Sy - y * transform.Kx) / determinant, (y * transform.Sx - x * transform.Ky) / determinant};
}

} // namespace qor::document
