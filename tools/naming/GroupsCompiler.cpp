#include "Compilers.h"
#include "lib/core/Stream.h"
#include "naming/atoms/Composition.h"
#include "naming/atoms/Valence.h"
#include "naming/groups/GroupsTable.h"
#include "naming/groups/PatternText.h"

#include <algorithm>
#include <map>
#include <set>

namespace qor::naming::compiler {

namespace {

constexpr int LargestCode = 32767;

void ReadWord(const TSourceRow& row, const std::string& column, TGroupWords& words)
{
    static const std::map<std::string, std::string TGroupWords::*> Keys{
        {"prefix", &TGroupWords::Prefix},   {"also", &TGroupWords::AlternativePrefix},
        {"suffix", &TGroupWords::Suffix},   {"chain", &TGroupWords::ChainSuffix},
        {"class", &TGroupWords::ClassName}, {"modifier", &TGroupWords::Modifier},
        {"flags", &TGroupWords::Flags}};
    const std::size_t blank = column.find(' ');
    const auto key = Keys.find(column.substr(0, blank));
    if (key == Keys.end() || blank == std::string::npos || !(words.*key->second).empty())
        row.Reject("unknown, empty or repeated word: " + column);
    words.*key->second = column.substr(blank + 1);
}

TTableGroup ReadGroup(const TSourceRow& row)
{
    const std::vector<std::string> columns = row.Columns();
    if (columns.size() < 3)
        row.Reject("a row needs a code, a pattern and a word");
    TGroupWords words;
    for (std::size_t index = 2; index < columns.size(); ++index)
        ReadWord(row, columns[index], words);
    const int code = row.Number(columns[0], -LargestCode, LargestCode);
    try {
        TParsedPattern pattern = ParsePattern(columns[1]);
        words.AttachmentMarks = std::move(pattern.AttachmentMarks);
        return {std::move(pattern.Molecule), code, std::move(words)};
    } catch (const core::EFail& error) {
        row.Reject(error.what());
    }
}

bool HasSoundValence(const TAtom& atom)
{
    if (TTableGroup::IsGenericRecord(atom) || TTableGroup::IsLRRecord(atom))
        return AtomRecordDegree(atom) == 1;
    const int valence = ChargeCorrectedValence(atom);
    if (TTableGroup::IsChalcogenPlaceholderRecord(atom))
        return valence == 2;
    if (atom.Element == "C")
        return valence == 4;
    return IsAllowedValence(atom.Element, valence);
}

void CheckPattern(const TSourceRow& row, const TTableGroup& group)
{
    if (group.Count() > TTableGroup::MaxPatternAtoms)
        row.Reject("the pattern has too many atoms");
    if (HasUnsupportedAtom(group, true))
        row.Reject("the pattern has an unknown element");
    if (group.AnchorAtom() == 0)
        row.Reject("the pattern needs a heteroatom");
    if (!std::ranges::all_of(group.Atoms(), HasSoundValence))
        row.Reject("an atom of the pattern has a wrong valence");
}

void CheckWords(const TSourceRow& row, const TTableGroup& group)
{
    const TGroupWords& words = group.Words;
    if (group.Code == GroupCode::FirstPrincipal || group.Code == GroupCode::FirstIonic)
        row.Reject("this code is a boundary");
    if (!words.Suffix.empty() && group.Code < GroupCode::FirstPrincipal)
        row.Reject("the code is too low for a suffix");
    if (!(words.Prefix + words.Suffix).empty() && group.FirstRAtom() == 0)
        row.Reject("a prefix or suffix needs an R");
    if ((group.HasChainSuffix() && words.Suffix.empty()) || (group.HasCFlag() && words.Prefix.empty()))
        row.Reject("a word is missing");
    if (words.Flags.find_first_not_of("bcps123") != std::string::npos)
        row.Reject("unknown flag");
    const std::string names = words.Prefix + words.Suffix + words.ChainSuffix + words.ClassName + words.Modifier;
    if (names.find('/') != std::string::npos && !group.HasReplaceableAtoms())
        row.Reject("a word with \"/\" needs a placeholder in the pattern");
}

} // namespace

void CompileGroups(const TSourceRows& rows)
{
    std::vector<TTableGroup> groups;
    std::set<std::string> patterns;
    for (const TSourceRow& row : rows) {
        const TTableGroup& group = groups.emplace_back(ReadGroup(row));
        CheckPattern(row, group);
        CheckWords(row, group);
        if (!patterns.insert(row.Columns()[1]).second)
            row.Reject("the pattern is there already");
    }
    const TFunctionGroupsTable table(std::move(groups));
    WriteDataFile(IUPACGroupsFile, [&table](core::TBaseStream& stream) { table.WriteTo(stream); });
}

} // namespace qor::naming::compiler
