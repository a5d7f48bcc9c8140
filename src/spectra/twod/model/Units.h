#pragma once

#include <cstdint>
#include <string>

namespace qor::spectra {

/// `None` and `Mixed` occur only in collected settings.
enum class TSpectralUnit : std::uint8_t
{
    None,
    Ppm,
    Hertz,
    Points,
    Seconds,
    Mixed
};

/// Leaves the name as it is for a code that is no unit.
void SpectralUnitName(TSpectralUnit unit, std::string& name);

/// Fixed notation, halves rounded away from zero, without trailing zeros.
std::string FormatTrimmedReal(int decimals, double value);

} // namespace qor::spectra
