#include "TestPaths.h"
#include "molecule/molfile/LineReader.h"
#include "naming/driver/MolfileNaming.h"
#include "naming/tables/DataFile.h"

#include <benchmark/benchmark.h>

namespace qor::naming {
namespace {

void NameQuinine(benchmark::State& state)
{
    SetDataFolder(QOR_SUITE_DIR);
    const std::string text = ReadMolfileText(QOR_SOURCE_DIR "/bench/molecule/quinine.mol").value();
    for ([[maybe_unused]] const auto round : state) {
        molecule::TLineReader reader(text);
        if (const TNamingResult result = NameNextRecord(reader, "quinine"); !result)
            return state.SkipWithError(result.Error.c_str());
    }
}
BENCHMARK(NameQuinine)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace qor::naming
