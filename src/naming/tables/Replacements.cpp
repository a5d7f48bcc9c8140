#include "naming/tables/Replacements.h"

#include "lib/core/Exceptions.h"
#include "naming/tables/RecordStream.h"

namespace qor::naming {

namespace {

/// Only the kinds below this one can start at position 0.
constexpr int FirstIndexedKind = 2;

const TReplacementTables* CurrentTables()
{
    static TModeTables<TReplacementTables> tables(IUPACReplacementFile, CASReplacementFile,
                                                  [](core::TBaseStream& stream, TReplacementTables& table) {
                                                      table = TReplacementTables::CreateFromStream(stream);
                                                      return true;
                                                  });
    return tables.Current();
}

} // namespace

TReplItem TReplItem::CreateFromStream(core::TBaseStream& stream)
{
    return {stream.ReadByte(), stream.ReadShortString(), stream.ReadShortString()};
}

void TReplItem::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteByte(static_cast<std::uint8_t>(Kind));
    stream.WriteShortString(From);
    stream.WriteShortString(To);
}

TRuleItem TRuleItem::CreateFromStream(core::TBaseStream& stream)
{
    return {stream.ReadInt16(), stream.ReadInt16(), stream.ReadShortString()};
}

void TRuleItem::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInt16(Low);
    stream.WriteInt16(High);
    stream.WriteShortString(Text);
}

TReplTable::TReplTable(std::vector<TReplItem> items) : m_items(std::move(items))
{
    std::ranges::stable_sort(m_items, {}, &TReplItem::Kind);
    if (!m_items.empty() && m_items.front().Kind >= FirstIndexedKind)
        m_items.insert(m_items.begin(), TReplItem{});
    for (int position = static_cast<int>(m_items.size()) - 1; position >= 0; --position)
        m_firstOfKind.at(m_items[position].Kind) = position;
}

TReplTable TReplTable::CreateFromStream(core::TBaseStream& stream)
{
    TReplTable table;
    for (int& first : table.m_firstOfKind)
        first = stream.ReadInt16();
    table.m_items = ReadRecords<TReplItem>(stream);
    for (const int first : table.m_firstOfKind)
        if (first < 0 || first > std::ssize(table.m_items))
            throw core::EFail("The index of the replacement table points outside it");
    return table;
}

void TReplTable::WriteTo(core::TBaseStream& stream) const
{
    for (const int first : m_firstOfKind)
        stream.WriteInt16(first);
    WriteRecords(stream, m_items);
}

std::span<const TReplItem> TReplTable::Entries(int kind) const
{
    if (kind < 0 || kind >= ReplKind::Count || (kind >= FirstIndexedKind && m_firstOfKind[kind] == 0))
        return {};
    const auto first = m_items.begin() + m_firstOfKind[kind];
    return {first, std::find_if(first, m_items.end(), [kind](const TReplItem& item) { return item.Kind != kind; })};
}

TReplacementTables TReplacementTables::CreateFromStream(core::TBaseStream& stream)
{
    return {TReplTable::CreateFromStream(stream), ReadSortedRecords<TRuleItem>(stream)};
}

void TReplacementTables::WriteTo(core::TBaseStream& stream) const
{
    Replacements.WriteTo(stream);
    WriteSortedRecords(stream, Rules);
}

bool LoadReplacementTables()
{
    return CurrentTables() != nullptr;
}

std::span<const TReplItem> ReplacementEntries(int kind)
{
    const TReplacementTables* tables = CurrentTables();
    return tables ? tables->Replacements.Entries(kind) : std::span<const TReplItem>();
}

std::optional<std::string> ReplacementLookup(int kind, std::string_view name)
{
    if (name.empty())
        return std::nullopt;
    const std::size_t leadEnd = name.find('>');
    const std::string_view lead = name.substr(0, leadEnd == std::string_view::npos ? 0 : leadEnd + 1);
    name.remove_prefix(lead.size());
    const std::string_view key = name.substr(0, name.find('>'));
    for (const TReplItem& item : ReplacementEntries(kind))
        if (item.From == key)
            return std::string(lead) + item.To;
    return std::nullopt;
}

std::string ReplacementOrEmpty(int kind, std::string_view name)
{
    return ReplacementLookup(kind, name).value_or("");
}

bool IsReplacementTarget(int kind, std::string_view text)
{
    return std::ranges::any_of(ReplacementEntries(kind), [&](const TReplItem& item) { return item.To == text; });
}

int ReplacementCount(int kind)
{
    return static_cast<int>(ReplacementEntries(kind).size());
}

const TReplItem* ReplacementEntry(int kind, int index)
{
    const std::span<const TReplItem> entries = ReplacementEntries(kind);
    return index >= 1 && index <= std::ssize(entries) ? &entries[index - 1] : nullptr;
}

std::string RuleText(int number)
{
    if (const TReplacementTables* tables = CurrentTables())
        for (const TRuleItem& rule : tables->Rules)
            if (rule.Low <= number && number <= rule.High)
                return rule.Text;
    return {};
}

} // namespace qor::naming
