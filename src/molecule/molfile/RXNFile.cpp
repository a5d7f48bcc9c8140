#include "molecule/molfile/RXNFile.h"

#include "lib/core/Exceptions.h"
#include "lib/core/Strings.h"
#include "molecule/molfile/MolLines.h"

namespace qor::molecule {
namespace {

constexpr std::string_view ReactionMark = "$RXN";
constexpr std::string_view MoleculeMark = "$MOL";

[[noreturn]] void Refuse()
{
    throw core::EFail("The reaction file is invalid");
}

void ReadMark(TLineReader& reader, std::string_view mark)
{
    std::string_view line;
    while (line.empty() && !reader.AtEnd())
        line = core::TrimView(reader.ReadLine());
    if (line != mark)
        Refuse();
}

std::vector<TMolFile> ReadMolFiles(TLineReader& reader, std::optional<int> count)
{
    if (count.value_or(-1) < 0)
        Refuse();
    std::vector<TMolFile> files;
    for (int i = 0; i < *count; ++i) {
        ReadMark(reader, MoleculeMark);
        files.push_back(TMolFile::CreateFromText(reader));
    }
    return files;
}

} // namespace

TRXNFile TRXNFile::CreateFromText(TLineReader& reader)
{
    ReadMark(reader, ReactionMark);
    TRXNFile file;
    file.Name = core::TrimTrailing(reader.ReadLine());
    reader.ReadLine();
    file.Comment = core::TrimTrailing(reader.ReadLine());
    const std::string_view counts = reader.ReadLine();
    file.Reactants = ReadMolFiles(reader, IntegerAt(counts, 1));
    file.Products = ReadMolFiles(reader, IntegerAt(counts, 4));
    return file;
}

void TRXNFile::Write(std::string& text) const
{
    std::string file;
    AppendLine(file, ReactionMark);
    AppendHeader(file, Name, "      Vardex", Comment);
    AppendInteger(file, static_cast<int>(Reactants.size()));
    AppendInteger(file, static_cast<int>(Products.size()));
    file += MolLineEnd;
    for (const std::vector<TMolFile>* side : {&Reactants, &Products})
        for (const TMolFile& molFile : *side) {
            AppendLine(file, MoleculeMark);
            molFile.Write(file);
        }
    text += file;
}

std::optional<TRXNFile> ReadRXNText(std::string_view text)
{
    try {
        TLineReader reader(text);
        return TRXNFile::CreateFromText(reader);
    } catch (const core::EFail&) {
        return std::nullopt;
    }
}

} // namespace qor::molecule
