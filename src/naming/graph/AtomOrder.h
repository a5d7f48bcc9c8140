#pragma once

#include "molecule/Molecule.h"

#include <vector>

namespace qor::naming {

/// The atom numbers in an order that follows from the structure alone, not from how it was drawn. It means nothing
/// chemically, and atoms with equal surroundings keep their order.
std::vector<int> AtomsInInvariantOrder(const molecule::TMolecule& structure);

} // namespace qor::naming
