#include "TestPaths.h"
#include "molecule/molfile/MolText.h"
#include "platform/system/File.h"

#include <benchmark/benchmark.h>

namespace qor::molecule {
namespace {

std::string DrugText()
{
    return system::ReadWholeFile(QOR_SOURCE_DIR "/bench/molecule/quinine.mol").value();
}

void ReadAndPerceive(benchmark::State& state)
{
    const std::string text = DrugText();
    for ([[maybe_unused]] const auto round : state)
        benchmark::DoNotOptimize(MolTextToMolecule(text)->PerceiveStructure());
}
BENCHMARK(ReadAndPerceive)->Unit(benchmark::kMicrosecond);

void WriteMolFile(benchmark::State& state)
{
    const auto molecule = MolTextToMolecule(DrugText());
    for ([[maybe_unused]] const auto round : state)
        benchmark::DoNotOptimize(MoleculeToMolText(*molecule));
}
BENCHMARK(WriteMolFile)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace qor::molecule
