#include "Compilers.h"
#include "lib/core/Strings.h"
#include "naming/codes/CodeMolecule.h"
#include "naming/tables/Replacements.h"

#include <algorithm>
#include <limits>
#include <set>

namespace qor::naming::compiler {

namespace {

constexpr std::size_t MaxTextLength = 255;
constexpr int HighestRuleNumber = std::numeric_limits<std::int16_t>::max();
constexpr int FirstKind = 2;
/// The section that holds ranges of group codes instead of replacements.
constexpr int RulesSection = -1;

void CheckText(const TSourceRow& row, std::string_view text)
{
    if (text.size() > MaxTextLength)
        row.Reject("a text is longer than " + std::to_string(MaxTextLength) + " characters");
    if (std::ranges::count(text, '{') != std::ranges::count(text, '}'))
        row.Reject("the braces of \"" + std::string(text) + "\" do not pair");
}

void CheckRuleList(const TSourceRow& row, std::string_view list)
{
    int position = 1;
    for (std::string rule; core::NextWord(list, position, ";", rule);) {
        const std::size_t comma = rule.find(',');
        if (comma == 0 || comma == std::string::npos)
            row.Reject('"' + rule + "\" is not of the form rule,number");
        row.Number(rule.substr(comma + 1), 0, HighestRuleNumber);
    }
}

void CheckReplacement(const TSourceRow& row, const TReplItem& item)
{
    const bool isAcid = item.Kind == ReplKind::AcidOfParent || item.Kind == ReplKind::AcidOfWholeName;
    if (isAcid && !item.To.ends_with("ic"))
        row.Reject("the name of an acid must end in \"ic\"");
    if (item.From.starts_with(':') || item.From.ends_with(':') || item.From.find("::") != std::string::npos)
        row.Reject("a field of the pattern is empty");
    if (item.Kind == ReplKind::RuleList)
        CheckRuleList(row, item.To);
    if (item.Kind == ReplKind::SecondSpecialEster)
        row.Number(item.To, 0, molecule::MaxAtoms);
}

/// An acid or an alcohol, written from its oxygen, as the code by which its esters are recognised.
std::string CodeOfEsterHalf(const TSourceRow& row, const std::string& skeleton)
{
    if (!skeleton.starts_with('O'))
        row.Reject("the skeleton must begin with the oxygen of the ester");
    return TCNMRCodeMolecule(ReadSkeleton(row, skeleton)).EnvironmentCode(1);
}

/// Gathers the rows that apply to one mode.
class TTableBuilder
{
public:
    explicit TTableBuilder(std::string_view mode) : m_mode(mode) {}

    void Read(const TSourceRow& row)
    {
        if (row.Text.starts_with("== ")) {
            const std::string kind = core::ExtractWordN(2, row.Text, " ");
            m_section = kind == "rules" ? RulesSection : row.Number(kind, FirstKind, ReplKind::Count - 1);
            return;
        }
        const std::vector<std::string> columns = row.Columns();
        if (m_section == 0)
            row.Reject("the row stands before the first section");
        if (columns.size() != 2 && (columns.size() != 3 || (columns[2] != "iupac" && columns[2] != "cas")))
            row.Reject("expected a key, its replacement and perhaps \"iupac\" or \"cas\"");
        if (columns.size() == 3 && columns[2] != m_mode)
            return;
        CheckText(row, columns[0]);
        CheckText(row, columns[1]);
        if (m_section == RulesSection)
            AddRule(row, columns[0], columns[1]);
        else
            AddReplacement(row, {m_section, columns[0], columns[1]});
    }

    TReplacementTables Finish()
    {
        std::ranges::sort(m_rules, {}, &TRuleItem::Low);
        return {TReplTable(std::move(m_items)), std::move(m_rules)};
    }

private:
    void AddReplacement(const TSourceRow& row, TReplItem item)
    {
        if (item.Kind == ReplKind::FirstCASEsterCode || item.Kind == ReplKind::SecondCASEsterCode)
            item.To = CodeOfEsterHalf(row, item.To);
        CheckReplacement(row, item);
        if (!m_keys.emplace(item.Kind, item.From).second)
            row.Reject('"' + item.From + "\" is in this section already");
        m_items.push_back(std::move(item));
    }

    void AddRule(const TSourceRow& row, std::string_view range, const std::string& list)
    {
        const int low = row.Number(core::ExtractWordN(1, range, "-"), 1, HighestRuleNumber);
        const int high = row.Number(core::ExtractWordN(2, range, "-"), low, HighestRuleNumber);
        CheckRuleList(row, list);
        if (std::ranges::any_of(m_rules, [&](const TRuleItem& rule) { return rule.Low <= high && low <= rule.High; }))
            row.Reject("the range overlaps an earlier one");
        m_rules.push_back({low, high, list});
    }

    std::string_view m_mode;
    int m_section = 0;
    std::vector<TReplItem> m_items;
    std::set<std::pair<int, std::string>> m_keys;
    TRulesTable m_rules;
};

TReplacementTables BuildTables(const TSourceRows& rows, std::string_view mode)
{
    TTableBuilder builder(mode);
    for (const TSourceRow& row : rows)
        builder.Read(row);
    return builder.Finish();
}

} // namespace

void CompileReplacements(const TSourceRows& rows)
{
    const TReplacementTables iupac = BuildTables(rows, "iupac");
    const TReplacementTables cas = BuildTables(rows, "cas");
    WriteDataFile(IUPACReplacementFile, [&](core::TBaseStream& stream) { iupac.WriteTo(stream); });
    WriteDataFile(CASReplacementFile, [&](core::TBaseStream& stream) { cas.WriteTo(stream); });
}

} // namespace qor::naming::compiler
