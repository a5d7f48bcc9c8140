#include "viewer3d/render/Palette.h"

#include <algorithm>

namespace qor::viewer3d {

namespace {

struct TChannels
{
    bool Red, Green, Blue;
};

constexpr std::array<TChannels, ColourCount> RampChannels{
    {{1, 1, 1}, {0, 0, 1}, {1, 0, 0}, {1, 1, 1}, {0, 1, 0}, {1, 1, 0}, {0, 1, 1}, {1, 0, 1}}};

constexpr int DarkestGrey = 29, LargestGreyStep = 6, LargestStep = 7;

} // namespace

TPalitra::TPalitra(int step)
{
    constexpr int RampLength = BrightestShade + 1;
    step = std::clamp(step, 1, LargestStep);
    for (int index = 1; index < ColourCount * RampLength; ++index) {
        const int ramp = index / RampLength;
        const int shade = index % RampLength;
        const int level =
            ramp == 0 ? DarkestGrey + shade * std::min(step, LargestGreyStep) : 255 - (BrightestShade - shade) * step;
        const auto [red, green, blue] = RampChannels[ramp];
        m_entries[index] = gui::RGBQUAD::From(gui::RGB(red * level, green * level, blue * level));
    }
}

gui::TDibView TPalitra::Dib(TSize size, std::span<const std::uint8_t> pixels) const
{
    return {{.Width = size.Width,
             .Height = size.Height,
             .BitCount = 8,
             .SizeImage = static_cast<std::uint32_t>(pixels.size()),
             .ClrUsed = static_cast<std::uint32_t>(m_entries.size())},
            m_entries,
            pixels};
}

} // namespace qor::viewer3d
