#include "SourceTable.h"

#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "molecule/Hydrogens.h"
#include "naming/groups/PatternText.h"

#include <fstream>

namespace qor::naming::compiler {

std::vector<std::string> TSourceRow::Columns() const
{
    std::vector<std::string> columns;
    for (std::string_view rest = Text; !rest.empty();) {
        const std::string_view column = rest.substr(0, rest.find("  "));
        columns.emplace_back(column);
        rest = core::TrimView(rest.substr(column.size()));
    }
    return columns;
}

int TSourceRow::Number(std::string_view text, int low, int high) const
{
    int number = 0;
    if (!core::StrToIntChecked(text, number) || number < low || number > high)
        Reject('"' + std::string(text) + "\" is no number from " + std::to_string(low) + " to " + std::to_string(high));
    return number;
}

TMolecule TSourceRow::Skeleton(const std::string& text) const
{
    try {
        TMolecule skeleton = ParsePattern(text).Molecule;
        for (TAtom& atom : skeleton.Atoms())
            molecule::ComputeImplicitHydrogens(atom);
        skeleton.ClassifyRingBonds();
        skeleton.PerceiveStructure();
        return skeleton;
    } catch (const core::EFail&) {
        Reject("the skeleton cannot be read");
    }
}

void TSourceRow::Reject(const std::string& message) const
{
    throw ETableError(Line, message);
}

TSourceRows ReadSourceRows(const std::string& path)
{
    std::ifstream source(path);
    if (!source)
        throw ETableError(0, "cannot be read");
    TSourceRows rows;
    int line = 1;
    for (std::string text; std::getline(source, text); ++line)
        if (const std::string_view trimmed = core::TrimView(text); !trimmed.empty() && !trimmed.starts_with('#'))
            rows.push_back({line, std::string(trimmed)});
    return rows;
}

void WriteDataFile(const TDataFile& file, const std::function<void(core::TBaseStream&)>& writeContent)
{
    const std::string path = DataFolder() + std::string(file.Name);
    const auto write = [&](core::TBaseStream& stream) {
        WriteDataFileHeader(stream, file);
        writeContent(stream);
    };
    if (!core::SaveStreamToFile(path, write))
        throw ETableError(0, "cannot write " + path);
}

} // namespace qor::naming::compiler
