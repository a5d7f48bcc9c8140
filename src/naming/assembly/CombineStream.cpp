#include "naming/assembly/CombineItem.h"

#include "naming/tables/RecordStream.h"

namespace qor::naming {

namespace {

constexpr int MaxStoredAtoms = 255;

/// Keeps a damaged stream from nesting items until the stack ends.
class TNestingGuard
{
public:
    explicit TNestingGuard(core::TBaseStream& stream)
    {
        if (m_depth >= MaxStoredAtoms)
            stream.ReportError(core::StreamError::Read, m_depth);
        ++m_depth;
    }
    ~TNestingGuard() { --m_depth; }
    TNestingGuard(const TNestingGuard&) = delete;
    TNestingGuard& operator=(const TNestingGuard&) = delete;

private:
    static inline int m_depth = 0;
};

} // namespace

TCombineItems TCombineItems::CreateFromStream(core::TBaseStream& stream)
{
    TCombineItems items;
    items.m_items = ReadSortedRecords<TCombineItem>(stream);
    return items;
}

void TCombineItems::WriteTo(core::TBaseStream& stream) const
{
    WriteSortedRecords(stream, m_items, false);
}

TCombineItem TCombineItem::CreateFromStream(core::TBaseStream& stream)
{
    const TNestingGuard guard(stream);
    TCombineItem item;
    item.Kind = stream.ReadValue<TCombineKind>();
    item.Role = stream.ReadValue<TComponentRole>();
    const bool hasLocants = stream.ReadBoolean();
    const bool hasRules = stream.ReadBoolean();
    const bool hasChildren = stream.ReadBoolean();
    const bool hasSuffix = stream.ReadBoolean();
    item.Multiplicity = stream.ReadByte();
    item.Atoms.resize(stream.ReadByte());
    for (int& atom : item.Atoms)
        atom = stream.ReadInt16();
    item.Name = stream.ReadShortString();
    item.ParentText = stream.ReadShortString();
    item.FixedText = stream.ReadShortString();
    if (hasLocants)
        item.Locants = TMarkedLocants::CreateFromStream(stream);
    if (hasRules)
        item.Rules = TRulesCollection::CreateFromStream(stream);
    if (hasChildren)
        item.Children = TCombineItems::CreateFromStream(stream);
    if (hasSuffix)
        item.SuffixItem.Emplace(CreateFromStream(stream));
    return item;
}

void TCombineItem::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteValue(Kind);
    stream.WriteValue(Role);
    for (const bool present : {!Locants.IsEmpty(), !Rules.IsEmpty(), !Children.IsEmpty(), SuffixItem != nullptr})
        stream.WriteBoolean(present);
    stream.WriteByte(static_cast<std::uint8_t>(Multiplicity));
    const auto atoms = std::span(Atoms).first(std::min<std::size_t>(Atoms.size(), MaxStoredAtoms));
    stream.WriteByte(static_cast<std::uint8_t>(atoms.size()));
    for (const int atom : atoms)
        stream.WriteInt16(atom);
    stream.WriteShortString(Name);
    stream.WriteShortString(ParentText);
    stream.WriteShortString(FixedText);
    if (!Locants.IsEmpty())
        Locants.WriteTo(stream);
    if (!Rules.IsEmpty())
        Rules.WriteTo(stream);
    if (!Children.IsEmpty())
        Children.WriteTo(stream);
    if (SuffixItem)
        SuffixItem->WriteTo(stream);
}

} // namespace qor::naming
