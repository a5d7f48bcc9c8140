#pragma once

#include "services/smiles/SmilesMolecule.h"

// The aromatic bonds of a molfile do not tell pyrrole's nitrogen from pyridine's.
namespace qor::smiles {

/// After reading: gives a hydrogen to each aromatic atom that has room for a double bond and can get none.
void FindAromaticHydrogens(TSmilesMolecule& molecule);

/// Before writing: a ring system with a hydrogen on a heteroatom or on an ion gets alternating bonds, if it can.
void ResolveRingsWithHydrogens(TSmilesMolecule& molecule);

} // namespace qor::smiles
