#pragma once

#include <cstdint>

// Whole-number points and rectangles. Streams, windows and drawings all speak in them, so they live in `qor` itself.
namespace qor {

struct TPoint
{
    std::int32_t X = 0;
    std::int32_t Y = 0;

    friend constexpr bool operator==(TPoint, TPoint) = default;
    friend constexpr TPoint operator+(TPoint a, TPoint b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr TPoint operator-(TPoint a, TPoint b) { return {a.X - b.X, a.Y - b.Y}; }
    constexpr TPoint operator-() const { return {-X, -Y}; }
    constexpr TPoint& operator+=(TPoint offset) { return *this = *this + offset; }
    constexpr TPoint& operator-=(TPoint offset) { return *this = *this - offset; }
};

struct TSize
{
    std::int32_t Width = 0;
    std::int32_t Height = 0;

    friend constexpr bool operator==(TSize, TSize) = default;
};

/// The right and bottom edges lie outside the rectangle.
struct TRect
{
    std::int32_t Left = 0;
    std::int32_t Top = 0;
    std::int32_t Right = 0;
    std::int32_t Bottom = 0;

    static constexpr TRect At(TPoint origin, TSize size)
    {
        return {origin.X, origin.Y, origin.X + size.Width, origin.Y + size.Height};
    }

    friend constexpr bool operator==(const TRect&, const TRect&) = default;

    constexpr std::int32_t Width() const { return Right - Left; }
    constexpr std::int32_t Height() const { return Bottom - Top; }
    constexpr TSize Size() const { return {Width(), Height()}; }
    constexpr TPoint TopLeft() const { return {Left, Top}; }
    constexpr TPoint BottomRight() const { return {Right, Bottom}; }
    constexpr TPoint Centre() const { return {(Left + Right) / 2, (Top + Bottom) / 2}; }

    constexpr bool IsEmpty() const { return Right <= Left || Bottom <= Top; }
    constexpr bool Contains(TPoint p) const { return p.X >= Left && p.X < Right && p.Y >= Top && p.Y < Bottom; }
    constexpr bool Intersects(const TRect& other) const { return !Intersected(other).IsEmpty(); }

    [[nodiscard]] constexpr TRect Moved(TPoint by) const
    {
        return {Left + by.X, Top + by.Y, Right + by.X, Bottom + by.Y};
    }

    [[nodiscard]] constexpr TRect Inflated(std::int32_t dx, std::int32_t dy) const
    {
        return {Left - dx, Top - dy, Right + dx, Bottom + dy};
    }

    /// All zero when the two do not overlap.
    [[nodiscard]] constexpr TRect Intersected(const TRect& other) const
    {
        const TRect common{Max(Left, other.Left), Max(Top, other.Top), Min(Right, other.Right),
                           Min(Bottom, other.Bottom)};
        return common.IsEmpty() ? TRect{} : common;
    }

    /// An empty rectangle adds nothing, wherever it lies.
    [[nodiscard]] constexpr TRect United(const TRect& other) const
    {
        if (IsEmpty())
            return other.IsEmpty() ? TRect{} : other;
        if (other.IsEmpty())
            return *this;
        return {Min(Left, other.Left), Min(Top, other.Top), Max(Right, other.Right), Max(Bottom, other.Bottom)};
    }

private:
    static constexpr std::int32_t Min(std::int32_t a, std::int32_t b) { return a < b ? a : b; }
    static constexpr std::int32_t Max(std::int32_t a, std::int32_t b) { return a < b ? b : a; }
};

} // namespace qor
