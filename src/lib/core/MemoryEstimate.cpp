#include "lib/core/MemoryEstimate.h"

#include "platform/system/Machine.h"

namespace qor::core {
namespace {

constexpr std::uint64_t LastReserve = 102400;

system::TMemoryStatus& Baseline()
{
    static system::TMemoryStatus baseline = system::GlobalMemoryStatus();
    return baseline;
}

} // namespace

void RecordMemoryBaseline()
{
    Baseline() = system::GlobalMemoryStatus();
}

std::uint64_t EstimateFreeMemory(std::uint64_t physical, std::uint64_t availableAtBaseline, std::uint64_t availableNow)
{
    const std::uint64_t used = availableAtBaseline > availableNow ? availableAtBaseline - availableNow : 0;
    return used < physical ? physical - used : LastReserve;
}

std::uint64_t FreeMemoryEstimate()
{
    const system::TMemoryStatus& baseline = Baseline();
    return EstimateFreeMemory(baseline.TotalPhysical, baseline.AvailableVirtual,
                              system::GlobalMemoryStatus().AvailableVirtual);
}

bool FitsInMemory(std::uint64_t bytes)
{
    return bytes <= LastReserve || bytes <= FreeMemoryEstimate();
}

} // namespace qor::core
