#pragma once

#include <cmath>

namespace qor::spectra {

/// Rounds the fractional part alone, ties to even: 2.5 and 3.5 both lose their half.
inline double RoundFraction(int decimals, double x)
{
    const double whole = std::trunc(x), factor = std::pow(10.0, decimals);
    return whole + std::nearbyint((x - whole) * factor) / factor;
}

} // namespace qor::spectra
