#include "molecule/Line.h"

#include "lib/core/Exceptions.h"

#include <cmath>

namespace qor::molecule {

TLine::TLine(double x1, double y1, double x2, double y2) : X1(x1), Y1(y1), Length(LineDistance(x1, y1, x2, y2))
{
    constexpr double Tolerance = 1e-6;
    if (Length == 0)
        throw core::EFail("A line needs two different points");
    DX = (x2 - x1) / Length;
    DY = (y2 - y1) / Length;
    if (std::abs(x1 - x2) < Tolerance) {
        A = 1;
    } else if (std::abs(y1 - y2) < Tolerance) {
        B = 1;
    } else {
        A = 1 / (x2 - x1);
        B = 1 / (y1 - y2);
    }
    C = -A * x1 - B * y1;
}

double TLine::SignedDistance(double x, double y) const
{
    constexpr double Degenerate = 1e-10;
    const double norm = std::hypot(A, B);
    return norm < Degenerate ? 0 : (A * x + B * y + C) / (C > 0 ? -norm : norm);
}

double LineDistance(double x1, double y1, double x2, double y2)
{
    return std::hypot(x2 - x1, y2 - y1);
}

} // namespace qor::molecule
