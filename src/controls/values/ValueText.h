#pragma once

#include "graphics/units/Units.h"

#include <optional>
#include <string>
#include <string_view>

namespace qor::controls {

struct TValueWithUnit
{
    float Value = 0;
    graphics::TUnit Unit = graphics::TUnit::None;

    /// As it stands when either unit is not one of length.
    float In(graphics::TUnit unit) const { return graphics::ConvertUnitValue(Unit, unit, Value); }
};

/// Signs, decimal marks and digits make the number, wherever they stand, and the other characters the unit.
std::optional<TValueWithUnit> ParseValueWithUnit(std::string_view text);
/// Reads the signs and digits of the text, and passes over the rest.
std::optional<int> ParseDigits(std::string_view text);

/// At most four decimals, and no zeros at the end.
std::string FormatDecimal(float value);
std::string FormatValueWithUnit(float value, graphics::TUnit unit);

/// Halves go towards zero. A step of 0 leaves the value as it is.
float NearestMultiple(float value, float step);

/// The limits of a real value, and the grid on which it steps.
struct TValueRange
{
    float Minimum = 0;
    float Maximum = 0;
    float Step = 0;

    float Limited(float value) const;
    /// One step up (1) or down (-1). It ends on a multiple of the step, or exactly on the limit that it would pass.
    float Stepped(float value, int direction) const;
};

} // namespace qor::controls
