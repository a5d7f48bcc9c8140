#include "fuzz/frame/Fuzzer.h"

#include <cstdint>
#include <cstdlib>
#include <fstream>

/// Puts the seeds into the corpus that the environment names.
extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    const auto seeds = qor::fuzz::Seeds();
    if (const char* corpus = std::getenv("QOR_FUZZ_CORPUS"))
        for (std::size_t i = 0; i < seeds.size(); ++i)
            std::ofstream(corpus + ("/seed-" + std::to_string(i)), std::ios::binary) << seeds[i];
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    qor::fuzz::Read({reinterpret_cast<const char*>(data), size});
    return 0;
}
