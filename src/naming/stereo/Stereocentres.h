#pragma once

#include "naming/stereo/LigandPositions.h"

namespace qor::naming {

/// A centre with a hydrogen may have one solid, one hashed and one plain bond. A caller sets it around its call.
inline bool AcceptMixedWedges = false;

/// Whether the atom has four single bonds, at most one to an implicit hydrogen, and wedges that can be read.
bool ValidateStereocentre(const TMolecule& molecule, int atom);
/// Four ligands, all different, however they are drawn.
bool IsPotentialStereocentre(const TMolecule& molecule, int atom);

/// Leaves the `DescriptorMark` alone when the atom is not valid or its ligands cannot be ranked.
void AssignStereocentreDescriptor(TMolecule& molecule, int atom);
/// The four neighbours from the highest down, with 0 for the hydrogen; empty unless all are different.
std::vector<int> RankedLigands(const TMolecule& molecule, int atom);
/// What the atom's R or S becomes while that ranking switch is on; none when it has neither. Needs no wedges.
int RerankedDescriptor(const TMolecule& molecule, int atom, bool& rankingSwitch);
/// The sense in which the three highest neighbours follow each other on the page: S when clockwise.
void AssignPlanarDescriptor(TMolecule& molecule, int atom);

} // namespace qor::naming
