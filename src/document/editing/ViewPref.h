#pragma once

#include "graphics/units/Units.h"
#include "lib/core/RealPoint.h"
#include "platform/gui/Types.h"

#include <string>

namespace qor::document {

enum class TGridMode : std::uint8_t
{
    TriangularColumns = 1,
    TriangularRows = 2,
    Rectangular = 3
};

/// How the user wants pages shown.
struct TViewPref
{
    // Bits of `BorderFlags`.
    static constexpr std::uint8_t ShowSheets = 0x01;
    static constexpr std::uint8_t ShowMargins = 0x02;

    std::uint8_t BorderFlags = ShowSheets | ShowMargins;
    bool RulerShown = true;
    bool PaletteShown = true;
    graphics::TUnit Units = graphics::TUnit::Millimetre;
    bool GridShown = false;
    bool SnapToGrid = false;
    TGridMode GridMode = TGridMode::Rectangular;
    /// In `Units`.
    TRPoint GridStep{2, 2};
    bool KeepToolActive = true;
    /// Hints are shown beside the mouse.
    bool InfoCursor = true;
    gui::COLORREF HighlightColor = gui::RGB(127, 127, 127);
    std::string PrivateDir;
    std::string DefaultDir;

    /// The distances between the grid's columns and between its rows, in `Units`; zero for an unknown mode.
    TRPoint GridSpacing() const;
};

/// The preferences of the process.
TViewPref& ViewPref();

} // namespace qor::document
