#include "naming/protocol/Protocol.h"

#include "naming/tables/RecordStream.h"

namespace qor::naming {

namespace {

constexpr int LastBytePartVersion = 3;
constexpr int ItemsGrowth = 3;

} // namespace

TNamePart TNamePart::CreateFromStream(core::TBaseStream& stream)
{
    if (NameStreamVersion <= LastBytePartVersion)
        return {stream.ReadByte() - 1, stream.ReadByte()};
    return {stream.ReadInt16(), stream.ReadInt16()};
}

void TNamePart::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInt16(Start);
    stream.WriteInt16(Length);
}

TRule TRule::CreateFromStream(core::TBaseStream& stream)
{
    const int number = stream.ReadWord();
    return {stream.ReadShortString(), number};
}

void TRule::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInt16(Number);
    stream.WriteShortString(Text);
}

TRulesCollection TRulesCollection::CreateFromStream(core::TBaseStream& stream)
{
    TRulesCollection rules;
    rules.m_rules = ReadSortedRecords<TRule>(stream);
    return rules;
}

void TRulesCollection::WriteTo(core::TBaseStream& stream) const
{
    WriteSortedRecords(stream, m_rules);
}

void TRulesCollection::Add(TRule rule)
{
    const auto place = std::ranges::lower_bound(m_rules, rule.Number, {}, &TRule::Number);
    m_rules.insert(place, std::move(rule));
}

TProtocolItem TProtocolItem::CreateUnion(const TProtocolItems& items)
{
    TProtocolItem all;
    for (const TProtocolItem& item : items)
        all.AddAtomsOf(item);
    return all;
}

TProtocolItem TProtocolItem::CreateFromStream(core::TBaseStream& stream)
{
    TProtocolItem item;
    const int count = stream.ReadWord() % (molecule::MaxAtoms + 1);
    for (int i = 0; i < count; ++i)
        item.AddAtom(stream.ReadInt16());
    item.m_parts = ReadSortedRecords<TNamePart>(stream);
    return item;
}

void TProtocolItem::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInt16(Count());
    for (const int atom : m_atoms)
        stream.WriteInt16(atom);
    WriteSortedRecords(stream, m_parts);
}

void TProtocolItem::AddAtom(int atom)
{
    if (std::ranges::find(m_atoms, atom) == m_atoms.end())
        m_atoms.push_back(atom);
}

void TProtocolItem::AddAtomsOf(const TProtocolItem& item)
{
    for (const int atom : item.m_atoms)
        AddAtom(atom);
}

void TProtocolItem::AddPart(int start, int length)
{
    m_parts.insert(std::ranges::lower_bound(m_parts, start, {}, &TNamePart::Start), {start, length});
}

void TProtocolItem::ShiftParts(int delta)
{
    for (TNamePart& part : m_parts)
        part.Start += delta;
}

void TProtocolItem::RenumberForInsertedAtoms(std::span<const int> inserted)
{
    for (const int newAtom : inserted)
        for (int& atom : m_atoms)
            if (atom >= newAtom)
                ++atom;
}

TProtocolItems TProtocolItems::CreateFromStream(core::TBaseStream& stream)
{
    TProtocolItems items;
    items.m_items = ReadRecords<TProtocolItem>(stream);
    return items;
}

void TProtocolItems::WriteTo(core::TBaseStream& stream) const
{
    WriteRecords(stream, m_items, ItemsGrowth);
}

void TProtocolItems::ShiftAll(int delta, TNamePart added)
{
    for (TProtocolItem& item : m_items) {
        item.ShiftParts(delta);
        if (added.Start + added.Length > 0)
            item.AddPart(added.Start, added.Length);
    }
}

void TProtocolItems::AppendShifted(TProtocolItems items, int delta, TNamePart added)
{
    items.ShiftAll(delta, added);
    std::ranges::move(items.m_items, std::back_inserter(m_items));
}

void TProtocolItems::RenumberAll(std::span<const int> inserted)
{
    for (TProtocolItem& item : m_items)
        item.RenumberForInsertedAtoms(inserted);
}

void TProtocolItems::MergeSameAtoms()
{
    std::vector<TProtocolItem> merged;
    for (TProtocolItem& item : m_items) {
        const auto same = std::ranges::find_if(merged, [&](const TProtocolItem& kept) { return kept.SameAtoms(item); });
        if (same == merged.end())
            merged.push_back(std::move(item));
        else
            for (const TNamePart& part : item.Parts())
                same->AddPart(part.Start, part.Length);
    }
    m_items = std::move(merged);
}

} // namespace qor::naming
