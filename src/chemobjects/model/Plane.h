#pragma once

#include "graphics/geometry/Rects.h"

#include <cmath>
#include <vector>

// Short forms of the geometry that atoms and bonds are full of.
namespace qor::chemobjects {

constexpr float Dot(TRPoint a, TRPoint b)
{
    return a.X * b.X + a.Y * b.Y;
}

/// Positive when b points to the right of a, as seen on the screen.
constexpr float Cross(TRPoint a, TRPoint b)
{
    return a.X * b.Y - a.Y * b.X;
}

inline TRPoint DirectionAt(double radians)
{
    return {std::cos(radians), std::sin(radians)};
}

inline double AngleOf(TRPoint direction)
{
    return std::atan2(direction.Y, direction.X);
}

constexpr TRRect Moved(const TRRect& rect, TRPoint by)
{
    return {rect.TopLeft() + by, rect.BottomRight() + by};
}

constexpr TRRect Inflated(const TRRect& rect, float by)
{
    return {rect.Left - by, rect.Top - by, rect.Right + by, rect.Bottom + by};
}

/// Rounded, and kept so far from the limits of a coordinate that margins can be added.
TPoint Rounded(TRPoint point);
TRect Rounded(const TRRect& rect);

/// Does nothing without `changed`, or for an empty area.
inline void Widen(TRect* changed, const TRect& area)
{
    if (changed && !area.IsEmpty())
        graphics::UnionBounds(*changed, area);
}

struct TAngularGap
{
    double Start = 0;
    double Width = 0;
};

/// The widest gap between the angles, going towards greater ones; a full turn from the left when there are none.
TAngularGap WidestGap(std::vector<double> angles);

} // namespace qor::chemobjects
