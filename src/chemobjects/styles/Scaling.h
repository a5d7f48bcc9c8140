#pragma once

#include "graphics/geometry/Numbers.h"
#include "graphics/ports/StyleRecords.h"

#include <algorithm>

namespace qor::chemobjects {

/// Rounded; the mixed marker stays.
constexpr int ScaledValue(int value, double factor)
{
    return value == graphics::MixedMarker ? value : graphics::RealToIntClamped(static_cast<float>(value * factor));
}

/// The same for a font size or a pen width, which does not shrink to nothing.
constexpr int ScaledSize(int size, double factor)
{
    return size > 0 ? std::max(1, ScaledValue(size, factor)) : size;
}

/// Keeps the scale of an atom or bond to what can be drawn.
constexpr float LimitedScale(double scale)
{
    constexpr double Limit = 500;
    return static_cast<float>(std::clamp(scale, 1 / Limit, Limit));
}

/// -1, 0 or 1.
template <typename Value>
constexpr int CompareValues(const Value& a, const Value& b)
{
    return a < b ? -1 : b < a ? 1 : 0;
}

} // namespace qor::chemobjects
