#pragma once

#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <span>

namespace qor::graphics {

/// x' = Sx * x + Kx * y + Dx, y' = Ky * x + Sy * y + Dy. Starts as the identity.
struct TRTransform
{
    float Sx = 1;
    float Sy = 1;
    float Kx = 0;
    float Ky = 0;
    float Dx = 0;
    float Dy = 0;

    friend constexpr bool operator==(const TRTransform&, const TRTransform&) = default;
};

constexpr void ResetTransform(TRTransform& transform)
{
    transform = {};
}
void ApplyTransform(TRPoint& point, const TRTransform& transform);
[[nodiscard]] TRTransform ComposeTransform(const TRTransform& first, const TRTransform& then);

/// Scales and then moves each axis on its own. Starts as the identity.
struct TRMapping
{
    TRPoint Scale{1, 1};
    TRPoint Offset;

    friend constexpr bool operator==(const TRMapping&, const TRMapping&) = default;
};

void MapRealPoint(TRPoint& point, const TRMapping& mapping);
void TransformRealRect(TRRect& rect, const TRMapping& mapping);
void TransformPoints(std::span<TPoint> points, const TRMapping& mapping);
void TransformRectPoints(TRect& rect, const TRMapping& mapping);

/// Stretches the source onto the target. A source without width or height counts as having 1.
TRMapping RealRectMapping(const TRRect& source, const TRRect& target);
TRMapping RectMapping(const TRect& source, const TRect& target);

/// The largest uniform fit, centred in the target. An axis on which the source has no extent gets the scale 0.
TRMapping FitRealRect(const TRRect& source, const TRRect& target);

/// The largest uniform fit that puts the top left corners together.
TRMapping FitRealRectInto(const TRRect& source, const TRRect& target, bool allowGrowing);

/// The largest uniform fit that puts `pivot` on `pivotTarget`; the identity when the pivot is level with a side.
TRMapping FitAboutPivot(const TRRect& source, const TRRect& target, TRPoint pivot, TRPoint pivotTarget);

/// Scales uniformly and puts `reference` on `target`.
TRMapping ScaleAboutPoints(TRPoint reference, TRPoint target, float scale);

} // namespace qor::graphics
