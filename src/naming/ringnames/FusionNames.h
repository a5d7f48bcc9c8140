#pragma once

#include "naming/ringnames/PolyCycleMolecule.h"

namespace qor::naming {

/// The bare fusion names of an ortho-fused system, one item for each numbering, with their hydro data.
/// Sets the system's `Kind`. Empty when there is no name or the search was stopped.
TIUPACItemCollection FusionNames(TPolyCycleMolecule& system);
/// The same without hydro data.
TIUPACItemCollection FusionNameCandidates(TPolyCycleMolecule& system);

} // namespace qor::naming
