#pragma once

#include "naming/Types.h"

namespace qor::naming {

/// Reads wedges and double bonds, whose ring or chain kinds must be set, into the atoms' `DescriptorMark`.
/// An element whose ligands the rules cannot rank gets no descriptor. Answers false, with the marks as they were, for
/// an empty molecule, out of time, and with a message for a wedge between two stereocentres.
bool PerceiveStereo(TMolecule& molecule);

/// Gives the ends of a wedge their descriptors, and sets `LastStereoError` when it cannot tell to which it belongs.
void CheckStereoBond(TMolecule& molecule, int a, int b);

} // namespace qor::naming
