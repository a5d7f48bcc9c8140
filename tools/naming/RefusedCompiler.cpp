#include "Compilers.h"
#include "naming/tables/RecordStream.h"
#include "naming/tables/RefusedTable.h"

namespace qor::naming::compiler {

void CompileRefused(const TSourceRows& rows)
{
    TRefTable table;
    for (const TSourceRow& row : rows) {
        const std::vector<std::string> columns = row.Columns();
        if (columns.size() != 2)
            row.Reject("a row needs a kind and a pattern");
        table.push_back({row.Skeleton(columns[1]), row.Number(columns[0], 0, TRefusedMolecule::AminoAcidKind)});
    }
    WriteDataFile(RefusedFile, [&](core::TBaseStream& stream) { WriteRecords(stream, table); });
}

} // namespace qor::naming::compiler
