#pragma once

#include "molecule/CoordMolecule.h"

namespace qor::tools {

/// Reads a structure in the notation of data/radicals/radicals.txt. Throws `std::runtime_error`.
molecule::T2DCoordMolecule ParseDrawnSmiles(std::string_view text, float bondLength);

} // namespace qor::tools
