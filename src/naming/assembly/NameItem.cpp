#include "naming/assembly/NameItem.h"

#include "naming/assembly/PartAtoms.h"
#include "naming/assembly/TextBuffer.h"
#include "naming/state/Preferences.h"
#include "naming/tables/RecordStream.h"
#include "naming/text/RetainedNames.h"

#include <charconv>
#include <utility>

namespace qor::naming {

namespace {

constexpr int MaxAtom = std::tuple_size_v<TAtomLocants> - 1;
constexpr int StoredListGrowth = 10;

// Stream versions that changed the form of an item.
constexpr int VersionWithStoreFlags = 2;
constexpr int VersionWithLongNames = 4;

namespace StoreFlag {
constexpr int NoProtocol = 0x80;
constexpr int NoCombination = 0x40;
constexpr int NoMarkers = 0x20;
} // namespace StoreFlag

bool IsAtom(int atom)
{
    return atom >= 1 && atom <= MaxAtom;
}

std::string_view KeyOfName(std::string_view name)
{
    return name.empty() ? " " : name.substr(0, MaxShortTextLength);
}

/// Keeps the first of each group of equal items.
template <class Item, class Same>
void RemoveRepeats(std::vector<Item>& items, Same same)
{
    for (std::size_t index = items.size(); index-- > 1;) {
        const auto item = items.begin() + static_cast<std::ptrdiff_t>(index);
        if (std::any_of(items.begin(), item, [&](const Item& earlier) { return same(earlier, *item); }))
            items.erase(item);
    }
}

} // namespace

int ReadPlaceholderNumber(std::string_view text, std::size_t& position)
{
    if (position >= text.size() || text[position] != '@')
        return -1;
    std::uint8_t number = 0;
    const char* end = text.data() + text.size();
    const auto read = std::from_chars(text.data() + position + 1, end, number);
    if (read.ec != std::errc() || read.ptr == end || *read.ptr != '@')
        return -1;
    position = read.ptr - text.data() + 1;
    return number;
}

TPrimeNumbering NumberPrimePlaceholders(std::string_view text)
{
    TPrimeNumbering numbering{};
    int primes = 0;
    for (std::size_t position = 0; position < text.size();) {
        const int number = ReadPlaceholderNumber(text, position);
        if (number < 0)
            ++position;
        else if (numbering[number] == 0)
            numbering[number] = ++primes;
    }
    return numbering;
}

std::string ReplacePrimePlaceholders(std::string_view text, const TPrimeNumbering& numbering)
{
    std::string result;
    for (std::size_t position = 0; position < text.size();) {
        if (const int number = ReadPlaceholderNumber(text, position); number < 0)
            result += text[position++];
        else
            result.append(std::max(numbering[number], 0), '\'');
    }
    return result;
}

TMarkerItem TMarkerItem::CreateFromStream(core::TBaseStream& stream)
{
    return {stream.ReadInt16(), stream.ReadShortString()};
}

void TMarkerItem::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInt16(Atom);
    stream.WriteShortString(Text);
}

TMarkers TMarkers::CreateFromStream(core::TBaseStream& stream)
{
    TMarkers markers;
    markers.m_markers = ReadSortedRecords<TMarkerItem>(stream);
    return markers;
}

void TMarkers::WriteTo(core::TBaseStream& stream) const
{
    WriteRecords(stream, m_markers, StoredListGrowth);
    stream.WriteBoolean(true);
}

void TMarkers::Add(TMarkerItem marker)
{
    const auto place = std::ranges::lower_bound(m_markers, marker.Atom, {}, &TMarkerItem::Atom);
    m_markers.insert(place, std::move(marker));
}

const TMarkerItem* TMarkers::Find(int atom) const
{
    const auto place = std::ranges::lower_bound(m_markers, atom, {}, &TMarkerItem::Atom);
    return place != end() && place->Atom == atom ? &*place : nullptr;
}

TMarkerItem* TMarkers::Find(int atom)
{
    return const_cast<TMarkerItem*>(std::as_const(*this).Find(atom));
}

void TMarkers::RemoveDuplicates()
{
    RemoveRepeats(m_markers, std::mem_fn(&TMarkerItem::SameAs));
}

void TMarkers::ReplacePrimePlaceholders(const TPrimeNumbering& numbering)
{
    for (TMarkerItem& marker : m_markers)
        marker.SetText(naming::ReplacePrimePlaceholders(marker.Text, numbering));
}

TJustIUPACItem::TJustIUPACItem(std::string componentText, const TAtomLocants& atomLocants)
    : ComponentText(std::move(componentText)), AtomLocants(atomLocants)
{}

TJustIUPACItem TJustIUPACItem::CreateFromStream(core::TBaseStream& stream)
{
    TJustIUPACItem item;
    item.Name = NameStreamVersion >= VersionWithLongNames ? stream.ReadPChar() : stream.ReadShortString();
    if (item.Name.size() > MaxNameLength)
        item.Name = "Incorrect history version";
    item.Monocycle = stream.ReadBoolean();
    for (int& locant : item.AtomLocants)
        locant = stream.ReadInt16();
    const int flags = NameStreamVersion >= VersionWithStoreFlags ? stream.ReadByte() : 0;
    if (!(flags & StoreFlag::NoProtocol))
        item.Protocol = TProtocolItems::CreateFromStream(stream);
    if (!(flags & StoreFlag::NoCombination))
        item.Combination = TCombineItem::CreateFromStream(stream);
    if (!(flags & StoreFlag::NoMarkers))
        item.Markers = TMarkers::CreateFromStream(stream);
    return item;
}

void TJustIUPACItem::WriteTo(core::TBaseStream& stream) const
{
    stream.WritePChar(Name);
    stream.WriteBoolean(Monocycle);
    for (const int locant : AtomLocants)
        stream.WriteInt16(locant);
    stream.WriteByte((Protocol.IsEmpty() ? StoreFlag::NoProtocol : 0) | (Combination ? 0 : StoreFlag::NoCombination) |
                     (Markers.IsEmpty() ? StoreFlag::NoMarkers : 0));
    if (!Protocol.IsEmpty())
        Protocol.WriteTo(stream);
    if (Combination)
        Combination->WriteTo(stream);
    if (!Markers.IsEmpty())
        Markers.WriteTo(stream);
}

void TJustIUPACItem::SetName(std::string_view text)
{
    Name = text.substr(0, MaxNameLength);
}

void TJustIUPACItem::SetNameWithProtocol(std::string text, TProtocolItems protocol)
{
    if (text.empty() || !Combination)
        return;
    if (!Preferences().NoRetainedNames && text.size() <= MaxShortTextLength && ApplyRetainedWholeName(text)) {
        Protocol.Clear();
        Protocol.Add(TProtocolItem::CreateUnion(protocol)).AddPart(1, static_cast<int>(text.size()));
        Combination->SetFixedText(text);
    } else {
        Protocol = std::move(protocol);
    }
    Protocol.MergeSameAtoms();
    SetName(text);
}

TCombineItem TJustIUPACItem::TakeCombination()
{
    return std::exchange(Combination, std::nullopt).value();
}

void TJustIUPACItem::AddMarkersRenumbered(std::span<const int> partOfAtom, int part, const TMarkers& markers)
{
    for (const TMarkerItem& marker : markers)
        AddMarker(NthPositionOf(partOfAtom, part, marker.Atom), marker.Text);
}

TMarkedLocant TJustIUPACItem::MarkedLocantOfAtom(int atom) const
{
    TMarkedLocant locant;
    if (!IsAtom(atom))
        return locant;
    if (const TMarkerItem* marker = Markers.Find(atom)) {
        locant.SetMark(GreekMarkOfGroup(marker->Text));
        if (locant.Mark == LocantMark::None)
            locant = ParseLocant(marker->Text);
    }
    if (AtomLocants[atom] != 0)
        locant.Number = AtomLocants[atom];
    locant.Atom = atom;
    return locant;
}

int TJustIUPACItem::AtomOfLocantToken(std::string_view token, int atomCount) const
{
    if (token.empty() || token.size() > 2)
        return 0;
    const TMarkedLocant wanted = TMarkedLocant::CreateFromToken(token);
    for (int atom = 1; atom <= std::min(atomCount, MaxAtom); ++atom) {
        if (AtomLocants[atom] != wanted.Number)
            continue;
        const TMarkerItem* marker = Markers.Find(atom);
        if ((marker ? ParseLocantLetter(marker->Text).Letter : NoLocantLetter) == wanted.Letter)
            return atom;
    }
    return 0;
}

int TJustIUPACItem::HighestLocant(int atomCount) const
{
    return IsAtom(atomCount) ? std::ranges::max(std::span(AtomLocants).subspan(1, atomCount)) : 0;
}

void TJustIUPACItem::InsertAtoms(std::span<const int> positions)
{
    if (Protocol.IsEmpty())
        return;
    Protocol.RenumberAll(positions);
    for (const int position : positions) {
        for (TMarkerItem& marker : Markers)
            marker.Atom += marker.Atom >= position ? 1 : 0;
        if (IsAtom(position)) {
            std::shift_right(AtomLocants.begin() + position, AtomLocants.end(), 1);
            AtomLocants[position] = 0;
        }
    }
}

TIUPACItemCollection TIUPACItemCollection::CreateFromStream(core::TBaseStream& stream)
{
    TIUPACItemCollection list;
    for (TJustIUPACItem& item : ReadSortedRecords<TJustIUPACItem>(stream))
        list.m_items.emplace_back(std::move(item));
    return list;
}

void TIUPACItemCollection::WriteTo(core::TBaseStream& stream) const
{
    WriteRecords(stream, m_items, StoredListGrowth);
    stream.WriteBoolean(true);
}

std::vector<TIUPACItem>::iterator TIUPACItemCollection::PlaceOf(std::string_view name)
{
    return std::ranges::find_if(m_items,
                                [&](const TIUPACItem& item) { return KeyOfName(item.Name) >= KeyOfName(name); });
}

TIUPACItem& TIUPACItemCollection::Add(TIUPACItem item)
{
    const auto place = PlaceOf(item.Name);
    return *m_items.insert(place, std::move(item));
}

TIUPACItem* TIUPACItemCollection::AddName(std::string_view text, const TAtomLocants& atomLocants, bool unique)
{
    TIUPACItem item(std::string(text), atomLocants);
    if (!unique)
        return &Add(std::move(item));
    if (std::ranges::any_of(m_items, [&](const TIUPACItem& own) { return KeyOfName(own.Name) == KeyOfName(text); }))
        return nullptr;
    return &*m_items.insert(PlaceOf(text), std::move(item));
}

void TIUPACItemCollection::MoveItemsFrom(TIUPACItemCollection& other)
{
    std::vector<TIUPACItem> items = std::exchange(other.m_items, {});
    // Ring numberings have no names and come in thousands; one by one they would take quadratic time.
    if (std::ranges::all_of(items, [](const TIUPACItem& item) { return item.Name.empty(); })) {
        m_items.insert(PlaceOf({}), std::move_iterator(items.rbegin()), std::move_iterator(items.rend()));
        return;
    }
    for (TIUPACItem& item : items)
        Add(std::move(item));
}

void TIUPACItemCollection::AppendComponentText(std::string_view text, const TAtomLocants& atomLocants, int atom,
                                               int atomCount, bool citeLocant)
{
    if (IsEmpty()) {
        AddName(text, atomLocants);
        return;
    }
    for (TIUPACItem& item : m_items) {
        item.ComponentText.append(".").append(text);
        if (citeLocant && !IsCASMode() && IsAtom(atom) && item.AtomLocants[atom] > 0)
            item.ComponentText += "^{" + std::to_string(item.AtomLocants[atom]) + '}';
        for (int other = 1; other <= std::min(atomCount, MaxAtom); ++other) {
            if (item.AtomLocants[other] == 0 && atomLocants[other] > 0)
                item.AtomLocants[other] = atomLocants[other];
        }
    }
}

void TIUPACItemCollection::RemoveDuplicateNames()
{
    RemoveRepeats(m_items, [](const TIUPACItem& a, const TIUPACItem& b) { return a.Name == b.Name; });
}

bool TIUPACItemCollection::AllFlagged() const
{
    return std::ranges::all_of(m_items, &TIUPACItem::Monocycle);
}

} // namespace qor::naming
