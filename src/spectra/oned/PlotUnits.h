#pragma once

#include "graphics/geometry/Numbers.h"
#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"
#include "spectra/Geometry.h"

namespace qor::spectra {

/// Positions inside a one-dimensional spectrum run from 0 to 100 across and down its plot.
inline constexpr float PlotUnits = 100;
/// What a part is framed by until its first layout.
inline constexpr TRRect InitialFrame{0, 0, 10, 10};
/// In the flags of labels and half-height marks: shown when any of these bits is set.
inline constexpr std::uint16_t ShownBits = 0x000F;

inline int PlotX(const TRRect& plot, double x)
{
    return RoundToUnits(plot.Left + x * plot.Width() / PlotUnits);
}

inline int PlotY(const TRRect& plot, double y)
{
    return RoundToUnits(plot.Top + y * plot.Height() / PlotUnits);
}

inline TPoint PlotPoint(const TRRect& plot, TRPoint point)
{
    return {PlotX(plot, point.X), PlotY(plot, point.Y)};
}

/// The right and bottom edges count as inside.
constexpr bool InPlot(const TRect& plot, TPoint point)
{
    return plot.Inflated(1, 1).Contains(point) && point.X >= plot.Left && point.Y >= plot.Top;
}

} // namespace qor::spectra
