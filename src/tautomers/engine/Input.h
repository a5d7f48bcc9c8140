#pragma once

#include "molecule/Molecule.h"

#include <optional>

namespace qor::tautomers {

/// Reads molfile text, or the file that it names, and resolves its aromatic bonds. Nothing for a structure that
/// cannot be read, is empty or too large, or has an impossible valence or an alias that hides other atoms.
std::optional<molecule::TMolecule> ReadStructureInput(const char* structure, bool isFileName);

/// Why the rules cannot take a structure.
enum class TRefusal
{
    NoAtoms,
    Organometallic,
    UntypicalValence,
    Charged,
    SeveralStructures
};

/// Nothing when the search may run. Perceives the structure.
std::optional<TRefusal> CheckTautomerInput(molecule::TMolecule& structure);

} // namespace qor::tautomers
