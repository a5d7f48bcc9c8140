#include "viewer3d/render/ShapeTables.h"

#include "viewer3d/render/Palette.h"

#include <algorithm>
#include <cmath>

namespace qor::viewer3d {

namespace {

constexpr int TopShade = BrightestShade - 1;
constexpr double LightPerRadius = 2.5;

constexpr int DotDensity = 60;
constexpr double RadiansPerDegree = 3.14 / 180;
constexpr double TiltAngle = 25 * RadiansPerDegree;

int Round(double value)
{
    return static_cast<int>(std::lround(value));
}

int ShadeOf(int radius, int light)
{
    return std::clamp(Round(light * TopShade / (LightPerRadius * radius)), 0, TopShade);
}

/// The radius times the sines of `count` angles, `step` degrees apart.
std::vector<int> Sines(int radius, int step, int count)
{
    std::vector<int> sines;
    for (int i = 0; i < count; ++i)
        sines.push_back(Round(radius * std::sin(i * step * RadiansPerDegree)));
    return sines;
}

} // namespace

const TCircle& TCircle::Tables()
{
    static const TCircle tables;
    return tables;
}

TCircle::TCircle()
{
    for (int radius = 1; radius <= MaxBallRadius; ++radius) {
        for (int offset = 0; offset <= radius; ++offset)
            m_heights[radius][offset] =
                static_cast<std::int16_t>(std::sqrt(radius * radius - offset * offset) * DepthUnitsPerPixel);
        for (int light = 0; light <= MaxLight; ++light)
            m_shades[radius][light] = static_cast<std::uint8_t>(ShadeOf(radius, light));
    }
}

TStick::TStick(int radius) : m_radius(radius)
{
    if (radius == 0)
        return;
    TCircle::Tables().ForEachSpherePoint(radius, radius, [&](int dx, int dy, int height, int light) {
        m_cells.push_back({dx, dy, height, 1 + ShadeOf(radius, light)});
    });
    std::ranges::sort(m_cells);
    m_cells.erase(std::unique(m_cells.begin(), m_cells.end()), m_cells.end());
}

const TDots& TDots::Tables()
{
    static const TDots tables;
    return tables;
}

TDots::TDots()
{
    constexpr int RightAngle = 90, WidestDotStep = 45, WidestRingStep = 20;

    m_ringPoints[0] = {0};
    for (int radius = 1; radius <= MaxBallRadius; ++radius) {
        const int dotStep = std::clamp(DotDensity * 5 / radius, 1, WidestDotStep);
        m_ringPoints[radius] = Sines(radius, dotStep, RightAngle / dotStep + 1);
        const int ringStep = std::min(DotDensity * 8 / radius, WidestRingStep);
        m_ringLevels[radius] = Sines(radius, ringStep, RightAngle / ringStep);
    }
    for (int length = 0; length < std::ssize(m_tilt); ++length)
        m_tilt[length] = {Round(length * std::cos(TiltAngle)), Round(length * std::sin(TiltAngle))};
}

} // namespace qor::viewer3d
