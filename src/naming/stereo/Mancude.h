#pragma once

#include "naming/Types.h"

#include <vector>

namespace qor::naming {

/// By atom number, the atomic number of the duplicate that an atom of a mancude ring system gets: the mean over the
/// neighbours to which its double bond could go, so that no rank depends on the Kekule structure drawn
/// (IUPAC 2013, P-92.1.4.4). 0 for all other atoms.
std::vector<double> MancudeDuplicateNumbers(const TMolecule& molecule);

} // namespace qor::naming
