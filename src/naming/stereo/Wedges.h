#pragma once

#include "naming/Types.h"
#include "naming/graph/Bonds.h"

namespace qor::naming {

/// Where the far atom of a bond code lies. A wedge reads the same from both ends, unless `WedgeAtBothEnds` is on.
bool IsUpMark(int code);
bool IsDownMark(int code);
/// The mark is meant for both ends.
bool IsSymmetricMark(int code);

bool BondHasStereoMark(const TMolecule& molecule, int a, int b);
bool AtomHasStereoBond(const TMolecule& molecule, int atom);

/// Whether a-b is the front edge of a Haworth projection: a raised bond between the wide ends of two solid wedges.
/// `q` gets the narrow end of the wedge at a, `p` that of the wedge at b.
bool IsWedgePairBond(const TMolecule& molecule, int a, int b, int& p, int& q);
/// Makes all such bonds plain and lists them.
void DetachWedgePairs(TMolecule& molecule, TBonds& bonds);
/// Raises the listed bonds at both ends.
void RestoreWedgePairs(TMolecule& molecule, const TBonds& bonds);

} // namespace qor::naming
