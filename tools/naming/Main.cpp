// Compiles the text tables of data/naming into the data files of the naming library.

#include "Compilers.h"
#include "lib/core/Paths.h"

#include <algorithm>
#include <iostream>

using namespace qor;
using namespace qor::naming::compiler;

namespace {

struct TCompiler
{
    std::string_view Source;
    void (*Compile)(const TSourceRows& rows) = nullptr;
};

constexpr TCompiler Compilers[] = {
    {"natural.txt", CompileNaturalProducts}, {"replacements.txt", CompileReplacements},
    {"groups.txt", CompileGroups},           {"rings.txt", CompileRings},
    {"refused.txt", CompileRefused},
};

void Compile(const std::string& path)
{
    const std::string name = core::ExtractFileNameSafe(path);
    const auto compiler = std::ranges::find(Compilers, name, &TCompiler::Source);
    if (compiler == std::end(Compilers))
        throw ETableError(0, "is no table of the naming library");
    compiler->Compile(ReadSourceRows(path));
}

} // namespace

int main(int argc, char** argv)
{
    if (argc < 3) {
        std::cerr << "usage: compile_naming FOLDER TABLE...\n";
        return 2;
    }
    // A compiler that runs the engine finds there what the earlier tables gave.
    naming::SetDataFolder(argv[1]);
    for (int i = 2; i < argc; ++i) {
        try {
            Compile(argv[i]);
        } catch (const ETableError& error) {
            std::cerr << argv[i] << ':' << error.Line << ": " << error.what() << '\n';
            return 1;
        } catch (const std::exception& error) {
            std::cerr << argv[i] << ": " << error.what() << '\n';
            return 1;
        }
    }
    return 0;
}
