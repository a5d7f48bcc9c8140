#pragma once

#include "tautomers/engine/TautomerMolecule.h"

namespace qor::tautomers {

/// The rings that are aromatic, or that the ring rules take for an equivalent.
int CountAromaticRings(const TTautUtilMolecule& form);
/// Sets and answers the `FinalScore`, by which the forms are ordered.
int ComputeFinalScore(TTautUtilMolecule& form);
/// Sets and answers the `NitrogenScore`: the weight of the nitrogen rules' atoms in marked rings.
int ScoreTautomer(TTautUtilMolecule& form);

} // namespace qor::tautomers
