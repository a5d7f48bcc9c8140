#include "Compilers.h"
#include "IndexGroups.h"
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

/// What a row says about the two modes.
struct TModeWords
{
    std::string OnlyIn;
    std::string IndexCode;
    std::string IndexPrefix;

    /// False for any other column.
    bool Take(const std::string& column)
    {
        for (auto [key, word] : {std::pair<std::string_view, std::string*>{"only ", &OnlyIn},
                                 {"cascode ", &IndexCode},
                                 {"casprefix ", &IndexPrefix}})
            if (column.starts_with(key)) {
                *word = column.substr(key.size());
                return true;
            }
        return false;
    }
};

/// Nothing for a row of the other mode.
std::optional<TTableGroup> ReadGroup(const TSourceRow& row, TNamingMode mode)
{
    const std::vector<std::string> columns = row.Columns();
    if (columns.size() < 3)
        row.Reject("a row needs a code, a pattern and a word");
    TGroupWords words;
    TModeWords modeWords;
    for (const std::string& column : std::span(columns).subspan(2))
        if (!modeWords.Take(column))
            ReadWord(row, column, words);
    if (modeWords.OnlyIn == (mode == TNamingMode::CAS ? "iupac" : "cas"))
        return std::nullopt;

    int code = row.Number(columns[0], -LargestCode, LargestCode);
    try {
        TParsedPattern pattern = ParsePattern(columns[1]);
        words.AttachmentMarks = std::move(pattern.AttachmentMarks);
        if (mode == TNamingMode::CAS) {
            code = modeWords.IndexCode.empty() ? IndexCodeOf(code) : row.Number(modeWords.IndexCode, 0, LargestCode);
            if (!modeWords.IndexPrefix.empty())
                words.Prefix = modeWords.IndexPrefix;
            if (words.Modifier == "ester")
                TurnEsterIntoAcid(words);
        }
        return TTableGroup(std::move(pattern.Molecule), code, std::move(words));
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

void CompileTable(const TSourceRows& rows, TNamingMode mode, const TDataFile& file)
{
    const TPreferenceScope inMode(mode);
    std::vector<TTableGroup> groups;
    std::set<std::string> patterns;
    for (const TSourceRow& row : rows) {
        std::optional<TTableGroup> group = ReadGroup(row, mode);
        if (!group)
            continue;
        CheckPattern(row, *group);
        CheckWords(row, *group);
        if (!patterns.insert(row.Columns()[1]).second)
            row.Reject("the pattern is there already");
        groups.push_back(std::move(*group));
    }
    const TFunctionGroupsTable table(std::move(groups));
    WriteDataFile(file, [&table](core::TBaseStream& stream) { table.WriteTo(stream); });
}

} // namespace

void CompileGroups(const TSourceRows& rows)
{
    CompileTable(rows, TNamingMode::IUPAC, IUPACGroupsFile);
    CompileTable(rows, TNamingMode::CAS, CASGroupsFile);
}

} // namespace qor::naming::compiler
