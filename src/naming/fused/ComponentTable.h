#pragma once

#include "naming/fused/TableMolecule.h"
#include "naming/state/Messages.h"
#include "naming/tables/DataFile.h"

namespace qor::naming {

inline constexpr TDataFile IUPACFusedFile{"IPOLYTAB.DAT", 1, Msg::IUPACFusedTableMissing, Msg::IUPACFusedTableOld};
inline constexpr TDataFile CASFusedFile{"CPOLYTAB.DAT", 1, Msg::CASFusedTableMissing, Msg::CASFusedTableOld};

/// The parent components in rising seniority: carbocycles, heterocycles without nitrogen, then those with it.
class TAromaMoleculesTable
{
public:
    TAromaMoleculesTable() = default;
    /// Keeps the order. Entries beyond the engine's limits, or with an unsupported element, are left out.
    explicit TAromaMoleculesTable(std::vector<TAromaTableMolecule> entries);

    static TAromaMoleculesTable CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_entries.size()); }
    const TEntryRef& ItemAt(int index) const { return m_entries.at(index); }
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

    /// The bounds of the group for a structure's most senior element.
    int FirstTableIndexFor(TElementCode element) const;
    int LastTableIndexFor(TElementCode element) const;

private:
    void CountTableGroups();

    std::vector<TEntryRef> m_entries;
    int m_carbocycleEnd = 0;
    int m_nonNitrogenEnd = 0;
};

/// The table of the current mode, read on first use; null leaves a message.
const TAromaMoleculesTable* LoadFusedComponentTable();

} // namespace qor::naming
