#pragma once

#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <cmath>

namespace qor::graphics {

/// The difference of two points in double precision, for intermediate results that must neither round nor overflow.
struct TVector
{
    double X = 0;
    double Y = 0;

    static constexpr TVector Between(TRPoint from, TRPoint to)
    {
        return {double{to.X} - from.X, double{to.Y} - from.Y};
    }
    static constexpr TVector Between(TPoint from, TPoint to)
    {
        return {static_cast<double>(to.X) - from.X, static_cast<double>(to.Y) - from.Y};
    }

    double Length() const { return std::sqrt(Dot(*this)); }
    constexpr double Dot(TVector other) const { return X * other.X + Y * other.Y; }

    /// Positive when the other vector points to the right of this one as seen on the screen.
    constexpr double Cross(TVector other) const { return X * other.Y - Y * other.X; }

    /// (0, 0) stays as it is.
    TVector Unit() const
    {
        const double length = Length();
        return length == 0 ? TVector{} : TVector{X / length, Y / length};
    }

    /// The point reached by going `factor` times this vector from a real or whole-number point.
    constexpr TRPoint From(auto origin, double factor = 1) const
    {
        return {origin.X + X * factor, origin.Y + Y * factor};
    }
};

} // namespace qor::graphics
