#pragma once

#include "molecule/Molecule.h"
#include "naming/Types.h"

namespace qor::naming {

/// The tautomers among which the one with the best name is chosen: those with the most double bonds to chalcogens,
/// then the fewest from a chain nitrogen into a ring, then the most imine NH groups in chains.
/// Empty when no proton can move, and when there are thousands of forms.
std::vector<TMolecule> PreferredTautomers(const TMolecule& molecule);

} // namespace qor::naming
