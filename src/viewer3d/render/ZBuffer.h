#pragma once

#include "platform/system/Points.h"
#include "viewer3d/render/ShapeTables.h"

#include <span>

namespace qor::viewer3d {

/// An atom as the buffer sees it. Rows count from the bottom, and a smaller depth is nearer.
struct TSphere
{
    int X = 0;
    int Y = 0;
    int Depth = 0;
    int Radius = 0;
    /// The base of a ramp; for a sphere that is not `Normal`, the one palette index that it is drawn in.
    std::uint8_t Colour = 0;
    bool Normal = true;
};

/// A square picture of palette indexes, with a depth for each pixel.
class TZ_Buffer
{
public:
    static constexpr int MinSide = 40, MaxSide = 1000;
    static constexpr std::int16_t FarDepth = MaxSide * DepthUnitsPerPixel + 1;

    TZ_Buffer();

    /// Takes the largest side that fits and is a multiple of 4, within the limits, and answers it.
    int FitSize(TSize size);
    void Clear();
    void AssignColours(const TZ_Buffer& other);

    int Side() const { return m_side; }
    std::span<const std::uint8_t> Pixels() const { return m_pixels; }
    std::uint8_t PixelAt(int x, int y) const { return m_pixels[y * m_side + x]; }

    /// Of two pixels at one depth the first stays.
    void PutPixel(int x, int y, int colour, int depth);

    // Radii are held to what the tables cover.

    void DrawBall(const TSphere& ball);
    void DrawFlatBall(const TSphere& ball);
    /// Has a rim in the background colour, which sets it off from those behind.
    void DrawDisk(const TSphere& disk);
    /// Leaves out the dots that lie inside a neighbour.
    void DrawDotSurface(const TSphere& sphere, std::span<const TSphere> neighbours);
    /// Each half takes the colour of its end.
    void DrawLine(const TSphere& from, const TSphere& to);
    void DrawStick(const TSphere& from, const TSphere& to, int radius);

    std::uint8_t Background = 0;
    std::uint8_t PickColour = 0;   ///< of an atom that is offered for a measurement
    std::uint8_t PickedColour = 0; ///< the ramp of one that was taken
    bool DotsOn = false;

private:
    void PutDots(const TSphere& dot, std::span<const TSphere> neighbours);
    void StampBrush(const TSphere& at);

    const TCircle* m_circle = &TCircle::Tables();
    TStick m_stick;
    int m_side = 0;
    std::vector<std::uint8_t> m_pixels;
    std::vector<std::int16_t> m_depths;
};

} // namespace qor::viewer3d
