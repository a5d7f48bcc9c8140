#include "services/smiles/Converter.h"

#include "platform/system/File.h"
#include "services/smiles/Layout.h"
#include "services/smiles/MolRecordReader.h"
#include "services/smiles/MolfileWriter.h"
#include "services/smiles/SmilesParser.h"
#include "services/smiles/SmilesWriter.h"

#include <memory>

namespace qor::smiles {
namespace {

void CopyWhole(std::string_view text, std::span<char> buffer)
{
    if (text.size() >= buffer.size())
        throw ESmilesError("The SMILES is too long");
    buffer[text.copy(buffer.data(), text.size())] = '\0';
}

} // namespace

bool TConverter::MolToSmiles(const std::string& fileName, std::span<char> buffer)
{
    if (!buffer.empty())
        buffer.front() = '\0';
    const std::optional<std::string> text = system::ReadWholeFile(fileName);
    if (!text)
        return false;
    m_lastError.clear();
    try {
        for (molecule::TLineReader reader(*text); !reader.AtEnd();)
            if (const auto record = std::make_unique<TSmilesMolecule>(); ReadMolRecord(reader, *record, m_lastError)) {
                CopyWhole(StructureToSmiles(*record), buffer);
                return true;
            }
    } catch (const ESmilesError& failure) {
        m_lastError = failure.what();
    }
    return false;
}

bool TConverter::SmilesToMol(std::string_view smiles, const std::string& fileName, bool append)
{
    if (smiles.empty() || fileName.empty())
        return false;
    const auto record = std::make_unique<TSmilesMolecule>();
    const TParseResult parsed = ParseSmiles(smiles, *record);
    if (!parsed) {
        m_lastError = "Incorrect or unrecognized SMILES.";
        return false;
    }
    try {
        LayoutSmilesMolecule(*record);
    } catch (const ESmilesError& failure) {
        m_lastError = failure.what();
        return false;
    }
    SpellOutHydrogens(*record);
    const std::string earlier = append ? system::ReadWholeFile(fileName).value_or("") : "";
    return system::WriteWholeFile(fileName, earlier + WriteMolfile(*record, parsed.Name));
}

void TConverter::SetLastErrorOnce(std::string_view text)
{
    if (m_lastError.empty())
        m_lastError = text;
}

} // namespace qor::smiles
