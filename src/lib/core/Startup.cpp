#include "lib/core/Startup.h"

#include "lib/core/ErrorBox.h"
#include "lib/core/MemoryEstimate.h"
#include "lib/core/Settings.h"
#include "platform/system/ExceptionDisplay.h"

#include <algorithm>
#include <limits>
#include <mutex>

namespace qor::core {
namespace {

constexpr int DefaultSilenceSeconds = 30;
constexpr int MillisecondsPerSecond = 1000;

std::uint32_t SilenceInterval()
{
    constexpr int MostSeconds = std::numeric_limits<std::uint32_t>::max() / MillisecondsPerSecond;
    const int seconds = RegReadIntDef("Common Settings", "ExceptionSilenceInterval", DefaultSilenceSeconds);
    return static_cast<std::uint32_t>(std::clamp(seconds, 0, MostSeconds)) * MillisecondsPerSecond;
}

} // namespace

void QorSysStartup()
{
    static std::once_flag started;
    std::call_once(started, [] {
        RecordMemoryBaseline();
        // The process has one application object: a library leaves the program's throttle in place.
        if (!system::ExceptionDisplayHooks.Allowed)
            system::ExceptionDisplayHooks = {ExceptionDisplayAllowed, ExceptionDisplayed};
        ErrorBoxThrottle.Interval = SilenceInterval();
    });
}

} // namespace qor::core
