#pragma once

// Structures as the script interpreter exchanges them: in angstroms, with y pointing up.

#include "chemobjects/model/EdMol.h"

namespace qor::automation {

void WriteScriptMolecule(core::TBaseStream& stream, const chemobjects::TEdMol& structure);

/// Laid out anew unless every atom has coordinates. Null for a damaged stream, an unknown element and a bond to an
/// atom that is not there.
std::unique_ptr<chemobjects::TEdMol> ReadScriptMolecule(core::TBaseStream& stream, document::TPicture& picture);

} // namespace qor::automation
