#pragma once

#include "naming/Types.h"

#include <vector>

namespace qor::naming {

class TFunctionalGroup;
class TSteroidTableMolecule;

/// How the suffixes are joined to a natural-product parent.
enum class TAttachmentSide
{
    None = 0,
    Attached = 1, ///< They hang on it: androstane-17-carboxylic acid.
    Carbon = 2    ///< Their carbon is one of its own: cholan-24-oic acid.
};

/// One occurrence of a table parent or an amino-acid residue in a structure.
struct TSteroidPosition
{
    bool Maps(int atom) const { return Map[atom] != 0; }
    /// Mapped, and to no end of a residue.
    bool Owns(int atom) const { return Maps(atom) && !IsGenericTableAtom(Map[atom]); }
    /// The mapped atoms of the structure, ascending.
    std::vector<int> Atoms() const;
    /// 0 when there is none.
    int StructureAtomOf(int tableAtom) const;

    bool IsGenericTableAtom(int tableAtom) const;
    bool HasTwoGenericAtoms() const;
    int TableCarbonCount() const;

    const TSteroidTableMolecule* Entry = nullptr;
    /// The table atom of each atom of the structure, or 0.
    TAtomMap Map;
    TAttachmentSide Side = TAttachmentSide::None;
    /// The suffixes; they stay owned by the detected groups.
    std::vector<TFunctionalGroup*> AttachedGroups;
};

using TSteroidPositions = std::vector<TSteroidPosition>;

/// The position that owns the atom, or null.
const TSteroidPosition* OwnerOf(const TSteroidPositions& positions, int atom);

} // namespace qor::naming
