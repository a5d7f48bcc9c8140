#include "naming/natural/SteroidsTable.h"

#include "molecule/streams/ListStream.h"
#include "naming/stereo/Descriptors.h"
#include "naming/tables/RecordStream.h"

#include <charconv>

namespace qor::naming {

namespace {

constexpr TElementCode CountedElements[] = {"C", "N", "O", "P", "S"};
constexpr std::size_t WordLength = std::size(CountedElements);
constexpr std::size_t WordStride = WordLength + 1;

std::vector<std::string_view> Split(std::string_view text, std::string_view separators)
{
    std::vector<std::string_view> parts;
    for (std::size_t start = 0; start < text.size();) {
        const std::size_t end = std::min(text.find_first_of(separators, start), text.size());
        parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

int LeadingNumber(std::string_view text)
{
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

std::vector<TParentStereo::TCentre> ParseCentres(std::string_view list)
{
    std::vector<TParentStereo::TCentre> centres;
    for (const std::string_view item : Split(list, ",")) {
        const std::vector<std::string_view> fields = Split(item, "-");
        if (fields.size() == 2 && !fields[1].empty())
            centres.push_back({LeadingNumber(fields[0]), fields[1][0] == 'r' ? Descriptor::R : Descriptor::S,
                               fields[1].size() > 1 ? fields[1][1] : '\0'});
    }
    return centres;
}

std::vector<std::string_view> WordsOf(std::string_view composition)
{
    std::vector<std::string_view> words;
    for (std::size_t start = 0; start < composition.size(); start += WordStride)
        words.push_back(composition.substr(start, WordLength));
    return words;
}

bool ReadTable(core::TBaseStream& stream, TSteroidsTable& table)
{
    table = TSteroidsTable::CreateFromStream(stream);
    return true;
}

} // namespace

TParentStereo TParentStereo::Parse(std::string_view text)
{
    constexpr std::size_t PartCount = 4;
    std::vector<std::string_view> parts = Split(text, "/\\");
    parts.resize(PartCount);

    TParentStereo stereo{.Implied = ParseCentres(parts[0]), .Cited = ParseCentres(parts[3])};
    for (const std::string_view item : Split(parts[1], ","))
        if (const int atom = LeadingNumber(item))
            stereo.RankedRingAtoms.push_back(atom);
    for (const std::string_view item : Split(parts[2], ","))
        if (const std::vector<std::string_view> fields = Split(item, "-"); fields.size() == 3)
            stereo.DoubleBonds.push_back({LeadingNumber(fields[0]), LeadingNumber(fields[1]), fields[2] == "c"});
    return stereo;
}

const TParentStereo::TCentre* TParentStereo::Find(std::span<const TCentre> centres, int atom)
{
    const auto found = std::ranges::find(centres, atom, &TCentre::Atom);
    return found == centres.end() ? nullptr : &*found;
}

TSteroidTableMolecule TSteroidTableMolecule::CreateFromStream(core::TBaseStream& stream)
{
    TSteroidTableMolecule entry(TStoreMoleculeWithXY::Load(stream));
    entry.CompositionText = stream.ReadShortString();
    entry.ParentCode = stream.ReadInt16();
    entry.ParentName = stream.ReadShortString();
    entry.SetStereoText(stream.ReadShortString());
    entry.Numberings = TIUPACItemCollection::CreateFromStream(stream);
    molecule::CheckRead(stream, entry.Count() > 0 && entry.Count() <= AtomLimit);
    return entry;
}

void TSteroidTableMolecule::WriteTo(core::TBaseStream& stream) const
{
    TStoreMoleculeWithXY::Store(*this, stream);
    stream.WriteShortString(CompositionText);
    stream.WriteInt16(ParentCode);
    stream.WriteShortString(ParentName);
    stream.WriteShortString(StereoText);
    Numberings.WriteTo(stream);
}

void TSteroidTableMolecule::SetStereoText(std::string text)
{
    StereoText = std::move(text);
    Stereo = TParentStereo::Parse(StereoText);
}

int TSteroidTableMolecule::LocantOf(int atom) const
{
    return Numberings.IsEmpty() ? 0 : std::max(Numberings[0].AtomLocants.at(atom), 0);
}

bool IsSteroidClassEntry(const TSteroidTableMolecule& entry)
{
    return entry.ParentCode >= ParentClass::FirstSteroid && entry.ParentCode <= ParentClass::LastSteroid;
}

bool IsAminoAcidEntry(const TSteroidTableMolecule& entry)
{
    return entry.ParentCode >= ParentClass::FirstAminoAcid;
}

TSteroidsTable TSteroidsTable::CreateFromStream(core::TBaseStream& stream)
{
    TSteroidsTable table{.Entries = ReadSortedRecords<TSteroidTableMolecule>(stream)};
    molecule::CheckRead(stream);
    for (const TSteroidTableMolecule& entry : table.Entries) {
        table.SteroidCount += IsSteroidClassEntry(entry);
        table.AminoAcidCount += IsAminoAcidEntry(entry);
        int& least = IsAminoAcidEntry(entry) ? table.MinAminoAcidAtoms : table.MinParentAtoms;
        least = least == 0 ? entry.Count() : std::min(least, entry.Count());
    }
    return table;
}

void TSteroidsTable::WriteTo(core::TBaseStream& stream) const
{
    WriteSortedRecords(stream, Entries);
}

const TSteroidsTable* LoadSteroidTable()
{
    static TModeTables<TSteroidsTable> tables(IUPACSteroidFile, CASSteroidFile, ReadTable);
    return tables.Current();
}

std::string BuildCompositionText(const TMolecule& molecule)
{
    std::string text;
    for (int system = 0; system <= std::ssize(molecule.RingSystems); ++system) {
        if (system > 0)
            text += ',';
        for (const TElementCode element : CountedElements)
            text += static_cast<char>(std::ranges::count_if(molecule.Atoms(), [&](const TAtom& atom) {
                return atom.Element == element && (system == 0 || atom.RingSystem == system);
            }));
    }
    return text;
}

bool CompositionMayContain(std::string_view structure, std::string_view entry)
{
    const std::vector<std::string_view> present = WordsOf(structure);
    const std::vector<std::string_view> wanted = WordsOf(entry);
    if (wanted.empty())
        return true;
    return present.size() >= wanted.size() && present.front() >= wanted.front() &&
           std::all_of(wanted.begin() + 1, wanted.end(), [&](std::string_view word) {
               return std::find(present.begin() + 1, present.end(), word) != present.end();
           });
}

} // namespace qor::naming
