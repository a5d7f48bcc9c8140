#include "spectra/twod/model/Units.h"

#include "lib/core/Numbers.h"

#include <array>
#include <cmath>

namespace qor::spectra {

void SpectralUnitName(TSpectralUnit unit, std::string& name)
{
    static constexpr std::array Names{"ppm", "Hz", "pts", "sec"};
    if (unit >= TSpectralUnit::Ppm && unit <= TSpectralUnit::Seconds)
        name = Names[static_cast<int>(unit) - 1];
}

std::string FormatTrimmedReal(int decimals, double value)
{
    const double factor = std::pow(10.0, decimals), scaled = std::round(value * factor);
    if (scaled == 0)
        return "0";
    std::string text = core::RealToStrFmt(-1, decimals, scaled / factor);
    if (text.find('.') != std::string::npos)
        text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.'))
        text.pop_back();
    return text;
}

} // namespace qor::spectra
