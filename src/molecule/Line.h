#pragma once

namespace qor::molecule {

/// The straight line A x + B y + C = 0 through two points.
struct TLine
{
    /// Throws `EFail` when the points coincide.
    TLine(double x1, double y1, double x2, double y2);

    /// Negative on the side of the origin.
    double SignedDistance(double x, double y) const;
    /// For lines that are not vertical.
    float YAt(double x) const { return static_cast<float>(-(A * x + C) / B); }

    double A = 0;
    double B = 0;
    double C = 0;
    double X1 = 0;
    double Y1 = 0;
    double DX = 0; ///< With `DY` the unit vector from the first point to the second.
    double DY = 0;
    double Length = 0;
};

double LineDistance(double x1, double y1, double x2, double y2);

} // namespace qor::molecule
