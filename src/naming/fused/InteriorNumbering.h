#pragma once

#include "molecule/Molecule.h"
#include "naming/atoms/AtomInfo.h"

namespace qor::naming {

/// Numbers the atoms that have no locant yet, after the periphery has been numbered.
void NumberInterior(const TMolecule& molecule, bool heteroFusionAsCarbon, TAtomsInfo& numbering);

/// For each interior heteroatom, its position with the locant of the nearest peripheral atom.
TAtomsInfo InteriorHeteroPositions(const TMolecule& molecule, const TAtomsInfo& numbering);

} // namespace qor::naming
