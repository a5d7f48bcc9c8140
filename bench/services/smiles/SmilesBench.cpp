#include "TestPaths.h"
#include "services/smiles/Converter.h"

#include <benchmark/benchmark.h>

namespace qor::smiles {
namespace {

void MolfileToSmiles(benchmark::State& state)
{
    TConverter converter;
    char text[256];
    for ([[maybe_unused]] const auto round : state)
        if (!converter.MolToSmiles(QOR_SOURCE_DIR "/bench/molecule/quinine.mol", text))
            state.SkipWithError("not converted");
}
BENCHMARK(MolfileToSmiles)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace qor::smiles
