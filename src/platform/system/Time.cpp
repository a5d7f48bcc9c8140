#include "platform/system/Time.h"

#include <chrono>
#include <ctime>
#include <thread>

namespace qor::system {
namespace {

using std::chrono::duration_cast;
using std::chrono::milliseconds;

constexpr int FirstDosYear = 1980;
constexpr int LastDosYear = 2107;

} // namespace

std::uint32_t GetTickCount()
{
    const auto sinceStart = std::chrono::steady_clock::now().time_since_epoch();
    return static_cast<std::uint32_t>(duration_cast<milliseconds>(sinceStart).count());
}

void Sleep(std::uint32_t milliseconds)
{
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

TSystemTime GetLocalTime()
{
    const auto now = duration_cast<milliseconds>(std::chrono::system_clock::now().time_since_epoch()).count();
    TSystemTime time = LocalTimeOf(now / 1000);
    time.Milliseconds = static_cast<int>(now % 1000);
    return time;
}

TSystemTime LocalTimeOf(std::int64_t secondsSinceEpoch)
{
    const std::time_t seconds = secondsSinceEpoch;
    std::tm local{};
    localtime_r(&seconds, &local);
    return {.Year = local.tm_year + 1900,
            .Month = local.tm_mon + 1,
            .Day = local.tm_mday,
            .DayOfWeek = local.tm_wday,
            .Hour = local.tm_hour,
            .Minute = local.tm_min,
            .Second = local.tm_sec};
}

std::int32_t PackDosTime(const TSystemTime& time)
{
    if (time.Year < FirstDosYear)
        return PackDosTime({.Year = FirstDosYear, .Month = 1, .Day = 1});
    if (time.Year > LastDosYear)
        return PackDosTime({.Year = LastDosYear, .Month = 12, .Day = 31});
    const auto date = static_cast<std::uint32_t>((time.Year - FirstDosYear) << 9 | time.Month << 5 | time.Day);
    const auto clock = static_cast<std::uint32_t>(time.Hour << 11 | time.Minute << 5 | time.Second / 2);
    return static_cast<std::int32_t>(date << 16 | clock);
}

TSystemTime UnpackDosTime(std::int32_t packed)
{
    const auto bits = [packed](int first, int count) { return packed >> first & ((1 << count) - 1); };
    TSystemTime time{.Year = FirstDosYear + bits(25, 7),
                     .Month = bits(21, 4),
                     .Day = bits(16, 5),
                     .Hour = bits(11, 5),
                     .Minute = bits(5, 6),
                     .Second = bits(0, 5) * 2};
    const auto date = std::chrono::year(time.Year) / time.Month / time.Day;
    if (date.ok())
        time.DayOfWeek = static_cast<int>(std::chrono::weekday(date).c_encoding());
    return time;
}

} // namespace qor::system
