#include "viewer3d/render/ZBuffer.h"

#include "viewer3d/render/Palette.h"

#include <algorithm>
#include <cstdlib>

namespace qor::viewer3d {

namespace {

constexpr int InitialSide = 100;
constexpr int MiddleShade = BrightestShade / 2;

int RadiusOf(const TSphere& sphere)
{
    return std::clamp(sphere.Radius, 1, MaxBallRadius);
}

std::uint8_t Shaded(const TSphere& sphere, int shade)
{
    return static_cast<std::uint8_t>(sphere.Normal ? sphere.Colour + shade : sphere.Colour);
}

/// Spreads a distance evenly over a number of steps, as Bresenham does.
class TStepper
{
public:
    TStepper(int distance, int steps)
        : m_whole(distance / steps), m_sign(distance < 0 ? -1 : 1), m_remainder(std::abs(distance % steps)),
          m_steps(steps), m_error(-steps)
    {}

    int Whole() const { return m_whole; }

    /// What the remainder adds at this step.
    int Carry()
    {
        m_error += 2 * m_remainder;
        if (m_error <= 0)
            return 0;
        m_error -= 2 * m_steps;
        return m_sign;
    }

private:
    int m_whole, m_sign, m_remainder, m_steps, m_error;
};

/// Visits the pixels behind `from` up to `to`, each with the colour of the nearer end.
template <typename Visitor>
void Walk(const TSphere& from, const TSphere& to, Visitor visit)
{
    const int steps = std::max(std::abs(to.X - from.X), std::abs(to.Y - from.Y));
    if (steps == 0)
        return;
    TStepper x(to.X - from.X, steps), y(to.Y - from.Y, steps), depth(to.Depth - from.Depth, steps);
    TSphere at = from;
    for (int step = 1; step <= steps; ++step) {
        if (step > steps / 2) {
            at.Colour = to.Colour;
            at.Normal = to.Normal;
        }
        at.X += x.Whole() + x.Carry();
        at.Y += y.Whole() + y.Carry();
        at.Depth += depth.Whole();
        visit(at);
        at.Depth += depth.Carry();
    }
}

} // namespace

TZ_Buffer::TZ_Buffer()
{
    FitSize({InitialSide, InitialSide});
}

int TZ_Buffer::FitSize(TSize size)
{
    m_side = std::clamp(std::min(size.Width, size.Height) / 4 * 4, MinSide, MaxSide);
    m_pixels.resize(m_side * m_side);
    m_depths.resize(m_side * m_side);
    Clear();
    return m_side;
}

void TZ_Buffer::Clear()
{
    std::fill(m_pixels.begin(), m_pixels.end(), Background);
    std::fill(m_depths.begin(), m_depths.end(), FarDepth);
}

void TZ_Buffer::AssignColours(const TZ_Buffer& other)
{
    Background = other.Background;
    PickColour = other.PickColour;
    PickedColour = other.PickedColour;
    DotsOn = other.DotsOn;
}

void TZ_Buffer::PutPixel(int x, int y, int colour, int depth)
{
    if (x < 0 || y < 0 || x >= m_side || y >= m_side)
        return;
    if (const int index = y * m_side + x; depth < m_depths[index]) {
        m_depths[index] = static_cast<std::int16_t>(depth);
        m_pixels[index] = static_cast<std::uint8_t>(colour);
    }
}

void TZ_Buffer::DrawBall(const TSphere& ball)
{
    constexpr int LitRimShade = 11;
    const int x = ball.X, y = ball.Y, depth = ball.Depth, radius = RadiusOf(ball);
    const int darkest = ball.Colour + 1;

    PutPixel(x, y + radius, darkest + LitRimShade, depth);
    PutPixel(x - radius, y, darkest + LitRimShade, depth);
    PutPixel(x, y - radius, darkest, depth);
    PutPixel(x + radius, y, darkest, depth);
    m_circle->ForEachSpherePoint(radius, radius - 1, [=, this](int dx, int dy, int height, int light) {
        PutPixel(x + dx, y + dy, darkest + m_circle->Shade(radius, light), depth - std::min(height, depth));
    });
}

void TZ_Buffer::DrawFlatBall(const TSphere& ball)
{
    const int radius = RadiusOf(ball);
    for (int dy = -radius; dy <= radius; ++dy) {
        const int halfWidth = m_circle->HalfWidth(radius, std::abs(dy));
        for (int dx = -halfWidth; dx <= halfWidth; ++dx)
            PutPixel(ball.X + dx, ball.Y + dy, ball.Colour, ball.Depth - m_circle->Height(halfWidth, std::abs(dx)));
    }
}

void TZ_Buffer::DrawDisk(const TSphere& disk)
{
    const int radius = RadiusOf(disk);
    const int face = Shaded(disk, DotsOn ? MiddleShade : BrightestShade);
    int filled = 0;
    for (int row = radius; row >= 0; --row) {
        const int halfWidth = m_circle->HalfWidth(radius, row);
        const int limit = std::min(halfWidth, row);
        if (halfWidth > row && filled > 0)
            --filled;
        for (int offset = 0; offset <= std::max(filled, limit); ++offset) {
            const int colour = offset <= filled ? face : Background;
            TCircle::ForEachOctant(offset, row,
                                   [&](int dx, int dy) { PutPixel(disk.X + dx, disk.Y + dy, colour, disk.Depth); });
        }
        filled = limit;
    }
}

void TZ_Buffer::DrawDotSurface(const TSphere& sphere, std::span<const TSphere> neighbours)
{
    const TDots& dots = TDots::Tables();
    const int radius = RadiusOf(sphere);
    const std::uint8_t front = Shaded(sphere, BrightestShade), back = Shaded(sphere, MiddleShade);

    // A dot and the one opposite to it, each with its mirror image.
    const auto putFour = [&](int dx, int rise, int nearness) {
        const int dy = rise / DepthUnitsPerPixel;
        for (const int x : {sphere.X - dx, sphere.X + dx}) {
            PutDots({x, sphere.Y + dy, sphere.Depth - nearness, 0, nearness < 0 ? back : front}, neighbours);
            PutDots({x, sphere.Y - dy, sphere.Depth + nearness, 0, nearness < 0 ? front : back}, neighbours);
        }
    };
    for (const int level : dots.RingLevels(radius)) {
        const int ringRadius = m_circle->HalfWidth(radius, level);
        const TDots::TTilted up = dots.Tilt(level * DepthUnitsPerPixel);
        for (const int dx : dots.RingPoints(ringRadius)) {
            const TDots::TTilted out = dots.Tilt(m_circle->Height(ringRadius, dx));
            putFour(dx, up.Cos - out.Sin, up.Sin + out.Cos);
            putFour(dx, up.Cos + out.Sin, up.Sin - out.Cos);
        }
    }
}

void TZ_Buffer::PutDots(const TSphere& dot, std::span<const TSphere> neighbours)
{
    const auto encloses = [&](const TSphere& other) {
        const int dx = other.X - dot.X, dy = other.Y - dot.Y, dz = (other.Depth - dot.Depth) / DepthUnitsPerPixel;
        return dx * dx + dy * dy + dz * dz < other.Radius * other.Radius;
    };
    if (std::ranges::none_of(neighbours, encloses))
        PutPixel(dot.X, dot.Y, dot.Colour, dot.Depth);
}

void TZ_Buffer::DrawLine(const TSphere& from, const TSphere& to)
{
    const auto put = [this](const TSphere& at) { PutPixel(at.X, at.Y, Shaded(at, BrightestShade), at.Depth); };
    put(from);
    Walk(from, to, put);
}

void TZ_Buffer::DrawStick(const TSphere& from, const TSphere& to, int radius)
{
    radius = std::clamp(radius, 1, MaxStickRadius);
    if (m_stick.Radius() != radius)
        m_stick = TStick(radius);

    const bool reversed = to.Depth < from.Depth;
    const TSphere& nearEnd = reversed ? to : from;
    const TSphere& farEnd = reversed ? from : to;
    StampBrush(farEnd);
    StampBrush(nearEnd);
    Walk(nearEnd, farEnd, [this](const TSphere& at) { StampBrush(at); });
}

void TZ_Buffer::StampBrush(const TSphere& at)
{
    for (const TStick::TCell& cell : m_stick.Cells())
        PutPixel(at.X + cell.Dx, at.Y + cell.Dy, Shaded(at, cell.Shade), at.Depth - cell.Height);
}

} // namespace qor::viewer3d
