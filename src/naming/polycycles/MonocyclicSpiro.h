#pragma once

#include "naming/polycycles/SpiroSystem.h"

namespace qor::naming {

/// "spiro[4.5]decane" with each of its numberings. None, with a message, when there would be too many.
TIUPACItemCollection MonocyclicSpiroNames(const TPolyCycleMolecule& system, const TSpiroSystemsList& components);

} // namespace qor::naming
