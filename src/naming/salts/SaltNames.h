#pragma once

#include "molecule/Molecule.h"
#include "naming/assembly/NameItem.h"

namespace qor::naming {

/// The name of a structure of several fragments, which must be numbered: a salt, a hydrate or an adduct.
/// An empty list leaves a message in `ErrorInfo`.
TIUPACItemCollection NameSalt(const TMolecule& salt, bool& cancelled);

} // namespace qor::naming
