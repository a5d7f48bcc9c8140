#include "drawmode/modes/ResizeFrame.h"

#include "graphics/geometry/Points.h"
#include "platform/gui/Messages.h"

#include <array>
#include <cmath>

namespace qor::drawmode {

using namespace document;
using namespace graphics;

namespace {

TRPoint PointOfFrame(const TRRect& frame, TPoint direction)
{
    const auto pick = [](int side, float low, float high) {
        return side < 0 ? low : side > 0 ? high : (low + high) / 2;
    };
    return {pick(direction.X, frame.Left, frame.Right), pick(direction.Y, frame.Top, frame.Bottom)};
}

float InStepsOfFivePercent(float factor)
{
    constexpr float Percent = 100;
    constexpr float Step = 5;
    return std::round(std::round(factor * Percent) / Step) * Step / Percent;
}

/// Scales one axis of a frame. A span that had a length keeps one unit of it, at the cost of its moving side.
void ScaleSpan(float& low, float& high, float anchor, float factor, int movingSide)
{
    const bool hadLength = low != high;
    low = anchor + (low - anchor) * factor;
    high = anchor + (high - anchor) * factor;
    if (!hadLength || std::abs(high - low) >= 1)
        return;
    if (movingSide < 0)
        low = high - 1;
    else
        high = low + 1;
}

} // namespace

TPoint HandleDirection(TObjectHandle handle)
{
    static constexpr std::array<TPoint, 10> Directions{
        {{0, 0}, {0, 0}, {-1, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}}};
    return Directions[static_cast<std::size_t>(handle)];
}

bool IsCornerHandle(TObjectHandle handle)
{
    const TPoint direction = HandleDirection(handle);
    return direction.X != 0 && direction.Y != 0;
}

TRPoint HandlePoint(const TRRect& frame, TObjectHandle handle)
{
    return PointOfFrame(frame, HandleDirection(handle));
}

TRRect ComputeResizeFrame(const TRRect& start, TObjectHandle handle, TRPoint point, int keys)
{
    const TPoint direction = HandleDirection(handle);
    const bool shift = keys & gui::MK_SHIFT;
    const TRPoint anchor = PointOfFrame(start, keys & gui::MK_CONTROL ? TPoint{} : -direction);
    const TRPoint before = HandlePoint(start, handle) - anchor;
    TRPoint after = point - anchor;
    if (IsCornerHandle(handle) && !shift) {
        const TRPoint along = UnitDirection({}, before) * RealPointDistance(anchor, point);
        after = {std::copysign(along.X, after.X), std::copysign(along.Y, after.Y)};
    }

    const auto factor = [&](int side, float from, float to) {
        if (side == 0 || from == 0)
            return 1.0F;
        return shift && !IsCornerHandle(handle) ? InStepsOfFivePercent(to / from) : to / from;
    };
    TRRect frame = start;
    ScaleSpan(frame.Left, frame.Right, anchor.X, factor(direction.X, before.X, after.X), direction.X);
    ScaleSpan(frame.Top, frame.Bottom, anchor.Y, factor(direction.Y, before.Y, after.Y), direction.Y);
    return frame;
}

} // namespace qor::drawmode
