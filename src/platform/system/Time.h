#pragma once

#include <cstdint>

namespace qor::system {

/// A local date and time.
struct TSystemTime
{
    int Year = 0;
    int Month = 0;
    int Day = 0;
    int DayOfWeek = 0; ///< 0 is Sunday
    int Hour = 0;
    int Minute = 0;
    int Second = 0;
    int Milliseconds = 0;
};

/// A time-out that never comes.
inline constexpr std::uint32_t INFINITE = 0xFFFFFFFF;

/// Milliseconds since the machine started; wraps after 49 days.
std::uint32_t GetTickCount();
void Sleep(std::uint32_t milliseconds);

TSystemTime GetLocalTime();
TSystemTime LocalTimeOf(std::int64_t secondsSinceEpoch);

/// The packed form of file dates: the date in the high word, the time to two seconds in the low word.
/// Years outside 1980 to 2107 are clamped.
std::int32_t PackDosTime(const TSystemTime& time);
TSystemTime UnpackDosTime(std::int32_t packed);

} // namespace qor::system
