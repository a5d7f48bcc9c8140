#pragma once

#include "services/smiles/SmilesMolecule.h"

#include <string>

namespace qor::smiles {

/// Not canonical: each fragment is walked from its lowest atom, and neighbours are taken in the order of their list.
/// Throws `ESmilesError` when more rings are open at once than the notation has numbers.
std::string StructureToSmiles(const TSmilesMolecule& molecule);

} // namespace qor::smiles
