#include "chemobjects/model/Plane.h"

#include "graphics/geometry/Angles.h"

#include <algorithm>

namespace qor::chemobjects {

using graphics::Pi;

TPoint Rounded(TRPoint point)
{
    constexpr int Far = 100'000'000;
    const auto round = [](float x) { return x > -Far ? graphics::RealToIntClamped(std::min<float>(x, Far)) : -Far; };
    return {round(point.X), round(point.Y)};
}

TRect Rounded(const TRRect& rect)
{
    const TPoint from = Rounded(rect.TopLeft());
    const TPoint to = Rounded(rect.BottomRight());
    return {from.X, from.Y, to.X, to.Y};
}

TAngularGap WidestGap(std::vector<double> angles)
{
    // Gaps that differ only by rounding count as equal, so that a drawing does not flicker between them.
    constexpr double Tolerance = 0.02;
    if (angles.empty())
        return {-Pi, 2 * Pi};
    std::ranges::sort(angles);
    angles.push_back(angles.front() + 2 * Pi);
    TAngularGap widest;
    for (std::size_t i = 1; i < angles.size(); ++i)
        if (angles[i] - angles[i - 1] > widest.Width + Tolerance)
            widest = {angles[i - 1], angles[i] - angles[i - 1]};
    return widest;
}

} // namespace qor::chemobjects
