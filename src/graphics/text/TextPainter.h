#pragma once

#include "lib/core/RealPoint.h"

#include <optional>

namespace qor::graphics {

class TFormatText;
class TGraphPort;

inline constexpr int TenthsPerDegree = 10;

/// The corner at which a text starts, and unit vectors along its lines and down its page.
struct TTextAxes
{
    TRPoint Origin;
    TRPoint X{1, 0};
    TRPoint Y{0, 1};

    TRPoint At(float x, float y) const { return Origin + X * x + Y * y; }
};

/// The angle of the lines in tenths of a degree, counter-clockwise.
int TextAngle(const TTextAxes& axes);

/// Draws the laid-out lines; `stretch` scales the letters along each axis.
void DrawFormatText(TGraphPort& port, const TFormatText& text, const TTextAxes& axes,
                    std::optional<TRPoint> stretch = {});

} // namespace qor::graphics
