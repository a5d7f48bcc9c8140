#pragma once

#include "services/smiles/SmilesMolecule.h"

// What a molfile leaves to its reader: stereo from the drawing, and hydrogens.
namespace qor::smiles {

/// Wedges decide; an atom without them keeps the parity of its atom line.
void PerceiveStereoCentres(TSmilesMolecule& molecule);
/// Marks the ends of each double bond that has a configuration, and every other one as `Either`.
void DoubleBondMarkers(TSmilesMolecule& molecule);
void HydrogensFromValences(TSmilesMolecule& molecule);
/// Folds plain hydrogen atoms into their neighbours, whose stereo keeps its meaning.
void RemoveExplicitHydrogens(TSmilesMolecule& molecule);

} // namespace qor::smiles
