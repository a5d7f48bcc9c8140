#pragma once

#include "services/smiles/SmilesMolecule.h"

#include <string>
#include <string_view>

namespace qor::smiles {

/// Restates the hydrogen counts of a parsed molecule in ways that every reader of molfiles understands: as radicals,
/// as valences and, where aromatic bonds would hide them, as alternating bonds.
void SpellOutHydrogens(TSmilesMolecule& molecule);

/// One V2000 record, up to and including "$$$$".
std::string WriteMolfile(const TSmilesMolecule& molecule, std::string_view name);

} // namespace qor::smiles
