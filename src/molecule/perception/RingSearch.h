#pragma once

#include "molecule/Molecule.h"

namespace qor::molecule {

/// Adds the rings that close in a breadth-first search from the start atom.
void SearchRingsFrom(const TMolecule& molecule, int start, TRings& rings);

} // namespace qor::molecule
