#pragma once

// Small routines for packed values, dates and the command line.

#include "platform/system/Points.h"
#include "platform/system/Time.h"

#include <string>

namespace qor::core {

/// X in the low 16 bits, Y in the high ones.
constexpr std::uint32_t PackPoint(TPoint point)
{
    return (static_cast<std::uint32_t>(point.X) & 0xFFFF) | static_cast<std::uint32_t>(point.Y) << 16;
}

/// Takes the low 32 bits of a message parameter; both coordinates are signed.
constexpr TPoint UnpackPoint(std::int64_t value)
{
    return {static_cast<std::int16_t>(value), static_cast<std::int16_t>(value >> 16)};
}

/// The low 16 bits; shows a warning when the high ones are not 0.
std::uint16_t CheckedLoWord(std::uint32_t value);

/// The colour value that names an entry of the logical palette.
constexpr std::uint32_t PaletteIndexColor(std::uint16_t index)
{
    return 0x01000000U + index;
}

struct TDateParts
{
    int Year = 0;
    int Month = 0;
    int Day = 0;
    int Weekday = 0; ///< 0 is Sunday
};

struct TTimeParts
{
    int Hour = 0;
    int Minute = 0;
    int Second = 0;
    int Milliseconds = 0;
};

TDateParts GetDateParts();
TTimeParts GetTimeParts();

/// True when the last `GetFileDate` could not open its file.
extern bool WinDosError;

/// The last-write time in the packed DOS form, or -1.
std::int32_t GetFileDate(const std::string& fileName);
system::TSystemTime UnpackFileDate(std::int32_t date);

/// Copies a command-line argument, cut to `length` characters, and a terminator; empty when there is none.
char* ParamStrToBuf(char* buffer, int index, int length);

} // namespace qor::core
