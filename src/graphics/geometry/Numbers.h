#pragma once

#include <cstdint>
#include <span>

namespace qor::graphics {

/// Lengths and differences below this count as zero.
inline constexpr double Epsilon = 1e-6;

/// The largest magnitude that a rounded coordinate can have.
inline constexpr int MaxCoordinate = 2147483647;

/// Reals beyond this magnitude are out of the integer range, or mark an absent value.
inline constexpr double CoordinateLimit = 2147483547.0;

/// Rounds half away from zero, and throws outside the 32-bit range.
int RoundReal(float x);

/// Rounds half away from zero and never throws: the result saturates at MaxCoordinate, and NaN gives 0.
constexpr int RealToIntClamped(float x)
{
    if (x >= 0)
        return x > CoordinateLimit ? MaxCoordinate : static_cast<int>(x + 0.5);
    if (x < 0)
        return x < -CoordinateLimit ? -MaxCoordinate : static_cast<int>(x - 0.5);
    return 0;
}

int RealToIntAtLeastOne(float x);
int TruncReal(float x);
float RoundHalfToZero(float x);
int RoundToMultiple(int step, float x);
float RoundRealToMultiple(float x, float step);

/// How many decimals, from 0 to 3, show the value to a thousandth.
int DecimalsNeeded(float x);

/// The truncated quotient, plus one whenever there is a remainder, also for a negative quotient.
constexpr int DivRoundUp(int a, int b)
{
    return a / b + (a % b != 0 ? 1 : 0);
}

constexpr float IntToReal(int value)
{
    return static_cast<float>(value);
}
constexpr int IntMax(int a, int b)
{
    return a < b ? b : a;
}
constexpr int IntMin(int a, int b)
{
    return b < a ? b : a;
}
constexpr std::uint16_t WordMin(std::uint16_t a, std::uint16_t b)
{
    return b < a ? b : a;
}
constexpr float RealMax(float a, float b)
{
    return a < b ? b : a;
}
constexpr float RealMin(float a, float b)
{
    return b < a ? b : a;
}
constexpr int IntSign(int value)
{
    return (value > 0) - (value < 0);
}

/// Zero counts as positive.
constexpr float RealSign(float x)
{
    return x >= 0 ? 1 : -1;
}

/// 0 within Epsilon of zero.
constexpr int RealSignOrZero(float x)
{
    return (x >= Epsilon) - (x <= -Epsilon);
}

/// False only when one is clearly positive and the other clearly negative.
constexpr bool SignsAgree(float a, float b)
{
    return RealSignOrZero(a) * RealSignOrZero(b) >= 0;
}

void SwapInts(int& a, int& b);
void SwapReals(float& a, float& b);
void OrderRealPair(float& low, float& high);

constexpr bool IntInRange(int value, int low, int high)
{
    return low <= value && value <= high;
}

/// The ends may come in either order.
constexpr bool IntBetween(int value, int a, int b)
{
    return IntInRange(value, IntMin(a, b), IntMax(a, b));
}

/// The ends may come in either order; the larger is left out.
constexpr bool IntBetweenHalfOpen(int value, int a, int b)
{
    return IntMin(a, b) <= value && value < IntMax(a, b);
}

/// The ends may come in either order.
constexpr bool RealBetween(float value, float a, float b)
{
    return RealMin(a, b) <= value && value <= RealMax(a, b);
}

/// Limits the magnitude and keeps the sign; zero becomes `smallest`.
void ClampMagnitude(float& x, float smallest, float largest);

/// A value within Epsilon of zero, on either side, becomes +Epsilon.
void AvoidZero(float& x);
float NonZeroReal(float x);

/// The position, counted from 1, of the first smallest value; 1 when there is none.
int MinIntIndex(std::span<const int> values);

/// The position, counted from 1, of the first largest value; 1 when there is none.
int MaxRealIndex(std::span<const float> values);

enum class TSortOrder : std::uint8_t
{
    Ascending = 1,
    Descending = 2
};

void SortReals(std::span<float> values, TSortOrder order);

/// 0 for a base within Epsilon of zero; any other base must be positive.
float RealPower(float base, float exponent);
float LogBase(float base, float x);

/// The function y = Slope * x + Intercept.
struct TLinearFunction
{
    float Slope = 1;
    float Intercept = 0;
};

/// The function that takes x1 to y1 and x2 to y2. Equal x values count as being 1 apart.
TLinearFunction LineThroughTwoValues(float x1, float x2, float y1, float y2);

} // namespace qor::graphics
