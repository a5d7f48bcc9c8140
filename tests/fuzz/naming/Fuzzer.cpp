#include "fuzz/frame/Fuzzer.h"

#include "TestPaths.h"
#include "fuzz/Molfiles.h"
#include "molecule/molfile/LineReader.h"
#include "naming/driver/MolfileNaming.h"
#include "naming/state/Progress.h"
#include "naming/tables/DataFile.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    return {SampleMolfile};
}

void Read(std::string_view bytes)
{
    if (naming::DataFolderChanges() == 0)
        naming::SetDataFolder(QOR_SUITE_DIR);
    const naming::TTimeLimitScope limit(std::chrono::seconds(2));
    molecule::TLineReader reader(bytes);
    naming::NameNextRecord(reader, "input");
}

} // namespace qor::fuzz
