#pragma once

#include "lib/core/RealPoint.h"

#include <gmock/gmock.h>

#include <cmath>
#include <vector>

namespace qor {

inline void PrintTo(const TRPoint& point, std::ostream* out)
{
    *out << '(' << point.X << ", " << point.Y << ')';
}

MATCHER(NearPoint, "")
{
    const auto& [a, b] = arg;
    return std::hypot(a.X - b.X, a.Y - b.Y) < 2e-3;
}

MATCHER_P2(IsAt, x, y, "")
{
    return std::hypot(arg.X - x, arg.Y - y) < 2e-3;
}

inline auto AreAt(const std::vector<TRPoint>& points)
{
    return testing::Pointwise(NearPoint(), points);
}

} // namespace qor
