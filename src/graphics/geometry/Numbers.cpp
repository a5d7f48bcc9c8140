#include "graphics/geometry/Numbers.h"

#include "lib/core/Numbers.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace qor::graphics {

int RoundReal(float x)
{
    return core::TrueRound(x);
}

int RealToIntAtLeastOne(float x)
{
    return IntMax(RealToIntClamped(x), 1);
}

int TruncReal(float x)
{
    return RealToIntClamped(std::trunc(x));
}

float RoundHalfToZero(float x)
{
    const float whole = std::trunc(x);
    return std::abs(x - whole) > 0.5F ? whole + RealSign(x) : whole;
}

int RoundToMultiple(int step, float x)
{
    return RoundReal(x / IntToReal(step)) * step;
}

float RoundRealToMultiple(float x, float step)
{
    return step * IntToReal(RoundReal(x / step));
}

int DecimalsNeeded(float x)
{
    constexpr double Precision = 0.001;
    int decimals = 0;
    for (const float step : {1.0F, 0.1F, 0.01F}) {
        if (std::abs(x - RoundRealToMultiple(x, step)) < Precision)
            break;
        ++decimals;
    }
    return decimals;
}

void SwapInts(int& a, int& b)
{
    std::swap(a, b);
}

void SwapReals(float& a, float& b)
{
    std::swap(a, b);
}

void OrderRealPair(float& low, float& high)
{
    if (low > high)
        std::swap(low, high);
}

void ClampMagnitude(float& x, float smallest, float largest)
{
    x = RealSign(x) * RealMax(RealMin(std::abs(x), largest), smallest);
}

void AvoidZero(float& x)
{
    x = NonZeroReal(x);
}

float NonZeroReal(float x)
{
    return std::abs(x) < Epsilon ? static_cast<float>(Epsilon) : x;
}

int MinIntIndex(std::span<const int> values)
{
    return static_cast<int>(std::ranges::min_element(values) - values.begin()) + 1;
}

int MaxRealIndex(std::span<const float> values)
{
    return static_cast<int>(std::ranges::max_element(values) - values.begin()) + 1;
}

void SortReals(std::span<float> values, TSortOrder order)
{
    if (order == TSortOrder::Ascending)
        std::ranges::stable_sort(values);
    else if (order == TSortOrder::Descending)
        std::ranges::stable_sort(values, std::greater{});
}

float RealPower(float base, float exponent)
{
    return std::abs(base) < Epsilon ? 0 : std::pow(base, exponent);
}

float LogBase(float base, float x)
{
    return static_cast<float>(std::log(double{x}) / std::log(double{base}));
}

TLinearFunction LineThroughTwoValues(float x1, float x2, float y1, float y2)
{
    const double run = x1 == x2 ? 1 : double{x2} - x1;
    const auto slope = static_cast<float>((double{y2} - y1) / run);
    return {slope, static_cast<float>(y1 - double{x1} * slope)};
}

} // namespace qor::graphics
