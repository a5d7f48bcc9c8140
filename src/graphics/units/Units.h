#pragma once

#include "platform/system/Points.h"

#include <cstdint>
#include <string_view>

namespace qor::graphics {

/// Logical units per inch: the resolution of every drawing.
inline constexpr int LogicalResolution = 300;

/// Drawings lie between 0 and this on both axes (47 inches).
inline constexpr int LogicalSpaceSize = 14100;

/// Settings and documents store these codes. Degree and Percent are only shown, never converted.
enum class TUnit : std::uint8_t
{
    None = 0,
    Inch = 1,
    Millimetre = 2,
    Centimetre = 3,
    Point = 4,
    Degree = 5,
    Percent = 6
};

/// What is shown behind a number, in Windows-1252.
std::string_view UnitName(TUnit unit);

/// Knows the units of length, in either case; None for any other text.
TUnit ParseUnitName(std::string_view text);

/// The increment of an edit box that shows a page size in this unit.
float UnitEditStep(TUnit unit);

/// The value stays as it is unless both are units of length.
float ConvertUnitValue(TUnit from, TUnit to, float value);

// A resolution is in device units per inch and must be positive.

/// 0 unless the unit is one of length.
float DeviceToUnits(TUnit unit, int length, int resolution);

/// 0 unless the unit is one of length. Saturates instead of throwing.
int UnitsToDevice(TUnit unit, int resolution, float length);

float DeviceToInches(int resolution, float length);
float DeviceToMillimetres(int resolution, float length);
float MillimetresToInches(float length);
int MillimetresToDevice(int resolution, float millimetres);
int InchesToDevice(int resolution, float inches);

/// Cuts the rectangle to the size of the logical space and moves it inside. True when nothing had to change.
bool ClampToLogicalSpace(TRect& rect);

} // namespace qor::graphics
