#pragma once

#include <cstddef>
#include <malloc.h>

namespace qor::test {

/// By how many bytes the heap grows over a hundred runs, once the first runs have filled tables and free lists.
/// The address sanitiser has a heap of its own, and finds leaks by itself.
template <typename Action>
std::ptrdiff_t HeapGrowthOverHundredRuns(Action action)
{
    const auto inUseAfterHundredRuns = [&] {
        for (int run = 0; run < 100; ++run)
            action();
        return static_cast<std::ptrdiff_t>(mallinfo2().uordblks);
    };
    const std::ptrdiff_t before = inUseAfterHundredRuns();
    return inUseAfterHundredRuns() - before;
}

} // namespace qor::test
