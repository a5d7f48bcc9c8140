#include "naming/fused/ComponentTable.h"

#include "molecule/streams/ListStream.h"
#include "naming/atoms/Composition.h"

namespace qor::naming {

namespace {

constexpr int ListGrowth = 10;

bool ReadTable(core::TBaseStream& stream, TAromaMoleculesTable& table)
{
    table = TAromaMoleculesTable::CreateFromStream(stream);
    return true;
}

} // namespace

TAromaMoleculesTable::TAromaMoleculesTable(std::vector<TAromaTableMolecule> entries)
{
    for (TAromaTableMolecule& entry : entries)
        if (entry.Count() <= AtomLimit && entry.Rings.Count() <= RingLimit && !HasUnsupportedAtom(entry, false))
            m_entries.push_back(std::make_shared<const TAromaTableMolecule>(std::move(entry)));
    CountTableGroups();
}

TAromaMoleculesTable TAromaMoleculesTable::CreateFromStream(core::TBaseStream& stream)
{
    std::vector<TAromaTableMolecule> entries;
    molecule::ReadSortedList(stream, [&] { entries.push_back(TAromaTableMolecule::CreateFromStream(stream)); });
    molecule::CheckRead(stream);
    return TAromaMoleculesTable(std::move(entries));
}

void TAromaMoleculesTable::WriteTo(core::TBaseStream& stream) const
{
    molecule::WriteSortedList(stream, Count(), ListGrowth, [&](int index) { ItemAt(index)->WriteTo(stream); });
}

int TAromaMoleculesTable::FirstTableIndexFor(TElementCode element) const
{
    return element == "C" ? 0 : element == "N" ? m_nonNitrogenEnd : m_carbocycleEnd;
}

int TAromaMoleculesTable::LastTableIndexFor(TElementCode element) const
{
    return (element == "C" ? m_carbocycleEnd : element == "N" ? Count() : m_nonNitrogenEnd) - 1;
}

void TAromaMoleculesTable::CountTableGroups()
{
    for (const TEntryRef& entry : m_entries) {
        m_carbocycleEnd += HasNonCarbonAtom(entry->Atoms()) ? 0 : 1;
        m_nonNitrogenEnd += HasNitrogenAtom(entry->Atoms()) ? 0 : 1;
    }
}

const TAromaMoleculesTable* LoadFusedComponentTable()
{
    static TModeTables<TAromaMoleculesTable> tables(IUPACFusedFile, CASFusedFile, ReadTable);
    return tables.Current();
}

} // namespace qor::naming
