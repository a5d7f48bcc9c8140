#pragma once

// The optimiser's y runs down, and the viewer's up.

#include "bindings/Optimize3D.h"
#include "molecule/CoordMolecule.h"

namespace qor::viewer3d {

molecule::T3DCoordMolecule ToOptimizerAxes(molecule::T3DCoordMolecule molecule);

/// Moves the atoms and adds the hydrogens that were placed. False, changing nothing, when atoms are missing.
bool TakeOverGeometry(molecule::T3DCoordMolecule& molecule, const bindings::T3DMolInfo4Vardex& geometry);

} // namespace qor::viewer3d
