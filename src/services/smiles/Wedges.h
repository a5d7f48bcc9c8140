#pragma once

#include "services/smiles/SmilesMolecule.h"

namespace qor::smiles {

/// Draws the parity of an atom with two wedges, after making an atom of its implicit hydrogen.
void PlaceWedges(TSmilesMolecule& molecule, int centre);

} // namespace qor::smiles
