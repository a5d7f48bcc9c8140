#pragma once

#include "molecule/Molecule.h"

namespace qor::labels {

/// New numbers for the atoms that follow from the structure alone. Only among symmetric atoms does the lower old
/// number come first.
molecule::TAtomMap CanonicalNumbers(molecule::TMolecule structure);

/// The atoms under their new numbers, each with its neighbours in ascending order.
molecule::TMolecule Renumbered(const molecule::TMolecule& structure, const molecule::TAtomMap& newNumbers);

} // namespace qor::labels
