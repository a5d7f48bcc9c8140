#pragma once

#include <type_traits>

namespace qor {

/// Any built-in number. Geometry is computed in doubles and stored in singles, and the constructors do the narrowing.
template <typename T>
concept Coordinate = std::is_arithmetic_v<T>;

/// A real point; also a vector, or a scale or an offset for each axis.
struct TRPoint
{
    float X = 0;
    float Y = 0;

    constexpr TRPoint() = default;
    constexpr TRPoint(Coordinate auto x, Coordinate auto y) : X(static_cast<float>(x)), Y(static_cast<float>(y)) {}

    friend constexpr bool operator==(TRPoint, TRPoint) = default;
    friend constexpr TRPoint operator+(TRPoint a, TRPoint b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr TRPoint operator-(TRPoint a, TRPoint b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr TRPoint operator*(TRPoint a, double factor) { return {a.X * factor, a.Y * factor}; }
    friend constexpr TRPoint operator/(TRPoint a, double divisor) { return {a.X / divisor, a.Y / divisor}; }
    constexpr TRPoint operator-() const { return {-X, -Y}; }
    constexpr TRPoint& operator+=(TRPoint offset) { return *this = *this + offset; }
    constexpr TRPoint& operator-=(TRPoint offset) { return *this = *this - offset; }
};

/// A real rectangle. Its border belongs to it, so it is empty only when Left > Right or Top > Bottom.
struct TRRect
{
    float Left = 0;
    float Top = 0;
    float Right = 0;
    float Bottom = 0;

    constexpr TRRect() = default;
    constexpr TRRect(Coordinate auto left, Coordinate auto top, Coordinate auto right, Coordinate auto bottom)
        : Left(static_cast<float>(left)), Top(static_cast<float>(top)), Right(static_cast<float>(right)),
          Bottom(static_cast<float>(bottom))
    {}
    constexpr TRRect(TRPoint topLeft, TRPoint bottomRight) : TRRect(topLeft.X, topLeft.Y, bottomRight.X, bottomRight.Y)
    {}

    friend constexpr bool operator==(const TRRect&, const TRRect&) = default;

    constexpr float Width() const { return Right - Left; }
    constexpr float Height() const { return Bottom - Top; }
    constexpr TRPoint TopLeft() const { return {Left, Top}; }
    constexpr TRPoint BottomRight() const { return {Right, Bottom}; }
    constexpr TRPoint Centre() const { return {(Left + Right) / 2, (Top + Bottom) / 2}; }
};

} // namespace qor
