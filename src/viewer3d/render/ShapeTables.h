#pragma once

// The roots, sines and shades of the round shapes, worked out once so that drawing needs whole numbers only.

#include <array>
#include <cstdint>
#include <vector>

namespace qor::viewer3d {

/// Depth is finer than the other two axes.
inline constexpr int DepthUnitsPerPixel = 32;
inline constexpr int MaxBallRadius = 300, MaxStickRadius = 24;

class TCircle
{
public:
    static const TCircle& Tables();

    /// In depth units: that of a sphere at `offset` pixels from its centre.
    int Height(int radius, int offset) const { return m_heights[radius][offset]; }
    /// In pixels: that of a disc at the row `offset`.
    int HalfWidth(int radius, int offset) const
    {
        return (Height(radius, offset) + DepthUnitsPerPixel / 2) / DepthUnitsPerPixel;
    }
    /// 0 to 27, for a `light` as ForEachSpherePoint gives it.
    int Shade(int radius, int light) const { return light < 0 ? 0 : m_shades[radius][light]; }

    /// Calls `visit(dx, dy, height, light)` for the rows of a sphere up to `lastRow` from its centre. The light comes
    /// from the upper left and the front, and reaches about 2.5 times the radius.
    template <typename Visitor>
    void ForEachSpherePoint(int radius, int lastRow, Visitor visit) const
    {
        for (int i = lastRow; i >= 0; --i) {
            const int halfWidth = HalfWidth(radius, i);
            const int roundedUp = Height(radius, i) / DepthUnitsPerPixel < halfWidth;
            for (int j = 0; j <= halfWidth && j <= i; ++j) {
                const int height = Height(halfWidth, j);
                const int front = halfWidth == 0 ? 0 : 2 * height / DepthUnitsPerPixel - roundedUp;
                ForEachOctant(j, i, [&](int dx, int dy) { visit(dx, dy, height, front - dx + dy); });
            }
        }
    }

    template <typename Visitor>
    static void ForEachOctant(int a, int b, Visitor visit)
    {
        visit(-a, b);
        visit(a, b);
        visit(-a, -b);
        visit(a, -b);
        visit(-b, a);
        visit(b, a);
        visit(-b, -a);
        visit(b, -a);
    }

private:
    static constexpr int MaxLight = MaxBallRadius * 5 / 2;

    TCircle();

    std::array<std::array<std::int16_t, MaxBallRadius + 1>, MaxBallRadius + 1> m_heights{};
    std::array<std::array<std::uint8_t, MaxLight + 1>, MaxBallRadius + 1> m_shades{};
};

/// The small sphere that is swept along a bond.
class TStick
{
public:
    struct TCell
    {
        int Dx, Dy, Height;
        int Shade; ///< from 1

        auto operator<=>(const TCell&) const = default;
    };

    explicit TStick(int radius = 0);

    int Radius() const { return m_radius; }
    const std::vector<TCell>& Cells() const { return m_cells; }

private:
    int m_radius = 0;
    std::vector<TCell> m_cells;
};

/// The rings of dots on a sphere, which is tilted towards the viewer so that they do not show as straight lines.
class TDots
{
public:
    struct TTilted
    {
        int Cos = 0;
        int Sin = 0;
    };

    static const TDots& Tables();

    /// How far each ring of one hemisphere lies from the equator, in pixels.
    const std::vector<int>& RingLevels(int radius) const { return m_ringLevels[radius]; }
    /// The x of each dot on a quarter of a ring.
    const std::vector<int>& RingPoints(int ringRadius) const { return m_ringPoints[ringRadius]; }
    /// For a length in depth units.
    TTilted Tilt(int length) const { return m_tilt[length]; }

private:
    TDots();

    std::array<std::vector<int>, MaxBallRadius + 1> m_ringLevels;
    std::array<std::vector<int>, MaxBallRadius + 1> m_ringPoints;
    std::array<TTilted, MaxBallRadius * DepthUnitsPerPixel + 1> m_tilt{};
};

} // namespace qor::viewer3d
