#pragma once

#include "platform/gui/drawing/Bitmaps.h"

#include <array>

namespace qor::viewer3d {

/// The ramps of the palette. Files hold these numbers.
enum class TColour : std::uint8_t
{
    Black = 1,
    Blue,
    Red,
    White,
    Green,
    Yellow,
    Cyan,
    Magenta
};

inline constexpr int ColourCount = 8;
inline constexpr int BrightestShade = 28;

/// The palette index of the colour's darkest shade.
constexpr std::uint8_t RampBase(TColour colour)
{
    return static_cast<std::uint8_t>((static_cast<int>(colour) - 1) * (BrightestShade + 1));
}

/// The index of the pure colour. The ramp of black is grey, so there it is the darkest.
constexpr std::uint8_t BrightIndex(TColour colour)
{
    return colour == TColour::Black ? 0 : RampBase(colour) + BrightestShade;
}

/// Eight ramps of 29 shades.
class TPalitra
{
public:
    /// `step` is the difference in intensity between two shades, from 1 to 7.
    explicit TPalitra(int step);

    gui::COLORREF Color(std::uint8_t index) const { return m_entries[index].Color(); }
    /// Rows run bottom-up, and the width is a multiple of 4.
    gui::TDibView Dib(TSize size, std::span<const std::uint8_t> pixels) const;

private:
    std::array<gui::RGBQUAD, 256> m_entries{};
};

} // namespace qor::viewer3d
