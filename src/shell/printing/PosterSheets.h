#pragma once

#include "graphics/page/PageStruct.h"
#include "graphics/units/Units.h"

#include <cmath>

// How a page is spread over sheets of paper.
namespace qor::shell {

/// Across or down.
inline constexpr float MostSheets = 30;

/// For a poster factor. One from a damaged file counts as the nearest that a layout can have.
inline int SheetCount(float factor)
{
    return factor > 1 ? static_cast<int>(std::ceil(std::fmin(factor, MostSheets))) : 1;
}

/// The printer's margins on a sheet of that orientation, in dots.
inline TRect UnprintableMargins(const graphics::TPrinterSheet& printer, int orientation, int resolution)
{
    const auto dots = [&](int tenths) {
        return graphics::MillimetresToDevice(resolution, static_cast<float>(tenths) / 10);
    };
    const auto [left, top, right, bottom] = printer.Margins;
    return orientation == printer.Orientation ? TRect{dots(left), dots(top), dots(right), dots(bottom)}
                                              : TRect{dots(top), dots(left), dots(bottom), dots(right)};
}

} // namespace qor::shell
