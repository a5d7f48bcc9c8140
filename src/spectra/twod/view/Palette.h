#pragma once

#include "spectra/twod/model/Matrix.h"
#include "spectra/twod/model/Params.h"

#include <span>

namespace qor::spectra {

/// One matrix of a raster, which may lay several over each other.
struct TD2OneBmpView
{
    std::shared_ptr<const TD2ShortIntMatrix> Matrix;
    TD2ThresholdParams Threshold;
};

/// The intensity levels of each view and their colours.
class TD2BmpPalette
{
public:
    /// A palette has room for this many colours of each sign. Where there are more levels, neighbours share one.
    static constexpr int MostGrades = 127;

    struct TLevel
    {
        int Intensity = 0;
        std::uint8_t Index = 0;
    };

    /// There must be from one to `MostGrades` views.
    TD2BmpPalette(std::span<const TD2OneBmpView> views, const TD2EnvParams& preferences);

    std::span<const gui::COLORREF> Colors() const { return m_colors; }
    /// The index of the background colour.
    std::uint8_t ZeroIndex() const { return static_cast<std::uint8_t>(m_colors.size() / 2); }
    /// The negative and the positive levels, ascending. They are spaced logarithmically.
    std::span<const TLevel> Levels(int view) const { return m_levels[view]; }
    /// The colour index of each intensity from `-MaxIntensity` up: that of the nearest level towards zero.
    std::vector<std::uint8_t> Lookup(int view) const;

private:
    std::vector<gui::COLORREF> m_colors;
    std::vector<std::vector<TLevel>> m_levels;
};

} // namespace qor::spectra
