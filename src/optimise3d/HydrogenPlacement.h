#pragma once

#include "optimise3d/forcefield/WorkTables.h"

namespace qor::optimise3d {

/// Appends the implicit hydrogens of a typed atom to the tables, at ideal angles to its bonds.
/// They stay implicit when the atom has no neighbour, or its shape no room for them.
void PlaceImplicitHydrogens(TWorkTables& tables, int atom);

} // namespace qor::optimise3d
