#pragma once

#include "naming/polycycles/RingCandidates.h"

// Which of several ring systems is the senior one. Both chains drop the losers, leave each heterocycle's hetero code
// in its `ComponentName`, and answer whether at most one candidate is left.
namespace qor::naming {

/// `structure` is the molecule that the candidates are parts of.
bool RingSeniority(TPolySelectItems& items, const TMolecule& structure);
bool CasRingSeniority(TPolySelectItems& items);
/// The chain of the current mode.
bool KeepSeniorRingSystems(TPolySelectItems& items, const TMolecule& structure);

/// Narrows the readings of a bridged fused system to the preferred ones.
void SelectBridgedFusedReading(TPolyCycleMolecule& system);

} // namespace qor::naming
