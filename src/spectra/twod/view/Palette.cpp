#include "spectra/twod/view/Palette.h"

#include "graphics/geometry/Numbers.h"
#include "spectra/Geometry.h"

#include <cmath>

namespace qor::spectra {

using namespace gui;

namespace {

/// The positive levels, strictly ascending.
std::vector<int> LevelIntensities(const TD2OneBmpView& view, int count)
{
    constexpr double AlmostZero = 1e-20;
    const double bottom = std::max(double{view.Threshold.LowFraction()} * MaxIntensity, AlmostZero);
    double top = view.Matrix->MaxValue * double{view.Threshold.HighFraction()};
    if (top < bottom)
        top = view.Matrix->MaxValue;
    const double ratio = top >= bottom && count > 1 ? std::pow(top / bottom, 1.0 / (count - 1)) : 1;

    std::vector<int> intensities;
    for (int level = 0, previous = 0; level < count; ++level) {
        previous = std::max(RoundToUnits(bottom * std::pow(ratio, level)), previous + 1);
        intensities.push_back(previous);
    }
    return intensities;
}

COLORREF Blend(COLORREF from, COLORREF to, double share)
{
    const auto mix = [share](int a, int b) { return RoundToUnits(a - (a - b) * share); };
    return RGB(mix(GetRValue(from), GetRValue(to)), mix(GetGValue(from), GetGValue(to)),
               mix(GetBValue(from), GetBValue(to)));
}

} // namespace

TD2BmpPalette::TD2BmpPalette(std::span<const TD2OneBmpView> views, const TD2EnvParams& preferences)
{
    const int viewCount = static_cast<int>(views.size()), levelCount = preferences.LevelCount();
    const int grades = std::min(levelCount, MostGrades / viewCount), zero = grades * viewCount;
    m_colors.assign(2 * zero + 1, preferences.BackgroundColor);

    for (int view = 0; view < viewCount; ++view) {
        const TD2EnvParams::TViewColors& ends = preferences.ColorsOfView(view);
        std::vector<TLevel>& levels = m_levels.emplace_back();
        for (int level = 0; const int intensity : LevelIntensities(views[view], levelCount)) {
            const int grade = graphics::DivRoundUp(++level * grades, levelCount), offset = view * grades + grade;
            const double share = preferences.PlotStyle == TPlotStyle::Contours ? 1 : 1.0 * grade / grades;
            m_colors[zero + offset] = Blend(preferences.BackgroundColor, ends.Positive, share);
            m_colors[zero - offset] = Blend(preferences.BackgroundColor, ends.Negative, share);
            levels.push_back({intensity, static_cast<std::uint8_t>(zero + offset)});
            levels.push_back({-intensity, static_cast<std::uint8_t>(zero - offset)});
        }
        std::ranges::sort(levels, {}, &TLevel::Intensity);
    }
}

std::vector<std::uint8_t> TD2BmpPalette::Lookup(int view) const
{
    std::vector<std::uint8_t> lookup(2 * MaxIntensity + 1, ZeroIndex());
    const auto zero = lookup.begin() + MaxIntensity;
    const std::span<const TLevel> levels = Levels(view);
    for (std::size_t level = levels.size() / 2; level < levels.size(); ++level) {
        const int from = levels[level].Intensity;
        if (from > MaxIntensity)
            break;
        std::fill(zero + from, lookup.end(), levels[level].Index);
        std::fill(lookup.begin(), zero - from + 1, levels[levels.size() - 1 - level].Index);
    }
    return lookup;
}

} // namespace qor::spectra
