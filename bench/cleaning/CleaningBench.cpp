#include "TestPaths.h"
#include "molecule/molfile/MolText.h"
#include "services/cleaning/OptimizeMolecule.h"

#include <benchmark/benchmark.h>

namespace qor::cleaning {
namespace {

void CleanQuinine(benchmark::State& state)
{
    const auto file = molecule::MolTextToSDFMolecule(QOR_SOURCE_DIR "/bench/molecule/quinine.mol", true);
    const auto drawn = molecule::T3DCoordMolecule::CreateFromSDF(*file);
    for ([[maybe_unused]] const auto round : state) {
        TOptimizeMolecule structure(drawn);
        structure.Clean();
        benchmark::DoNotOptimize(structure);
    }
}
BENCHMARK(CleanQuinine)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace qor::cleaning
