#pragma once

#include "molecule/StoreMolecule.h"
#include "naming/state/Messages.h"
#include "naming/tables/DataFile.h"

namespace qor::naming {

inline constexpr TDataFile RefusedFile{"CREFUSE.DAT", 1, Msg::RefusedTableMissing, Msg::RefusedTableOld};

/// A substructure whose index name needs rules that the engine does not have.
struct TRefusedMolecule
{
    static constexpr int AminoAcidKind = 1;

    static TRefusedMolecule CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    molecule::TMolecule Structure;
    int Kind = 0;
};

using TRefTable = std::vector<TRefusedMolecule>;

/// For CAS mode. True, with a message left, for a component that holds one, and when the table cannot be read.
bool IsRefusedStructure(const molecule::TMolecule& component);

} // namespace qor::naming
