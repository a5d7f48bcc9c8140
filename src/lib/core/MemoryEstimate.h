#pragma once

#include <cstdint>

namespace qor::core {

/// Keeps the present memory use as the base of `FreeMemoryEstimate`.
void RecordMemoryBaseline();

/// Bytes that the program may still allocate: the physical memory less what it took since the baseline.
std::uint64_t FreeMemoryEstimate();

/// The rule behind `FreeMemoryEstimate`, from two readings of the available virtual memory.
/// It gives 102400 once all physical memory is used.
std::uint64_t EstimateFreeMemory(std::uint64_t physical, std::uint64_t availableAtBaseline, std::uint64_t availableNow);

/// True when a block of that size fits the estimate; costs nothing for small blocks.
bool FitsInMemory(std::uint64_t bytes);

} // namespace qor::core
