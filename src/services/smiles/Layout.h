#pragma once

#include "services/smiles/SmilesMolecule.h"

namespace qor::smiles {

/// Gives a parsed molecule schematic coordinates, good for its stereo and as the start of a cleaning: chains run to
/// the right and branches step up and down. Throws `ESmilesError` when the hydrogens of its centres do not fit.
void LayoutSmilesMolecule(TSmilesMolecule& molecule);

} // namespace qor::smiles
