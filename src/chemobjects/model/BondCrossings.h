#pragma once

#include "chemobjects/model/EdBond.h"

namespace qor::document {
class TPicture;
}

// Where two bonds cross, the lower is interrupted; between equal levels, wedges decide before the order of the bonds.
// `TEdMol::RecomputeLayout` finds the crossings within one structure; those between the structures of a picture are
// found all at once, or bond by bond while the editor is idle. `changed` is widened by the bonds whose gaps change.
namespace qor::chemobjects {

/// All at once, in time proportional to the number of bonds. Leaves every bond `Done`.
void UpdateCrossings(document::TPicture& picture, TRect& changed);
/// The same among the bonds of one structure, whose states stay as they are.
void UpdateOwnCrossings(TEdMol& structure);

/// Closes the gaps in the bond and those that it makes in others; all these bonds become `Unmeasured`.
void RemoveBondCrossings(TEdBond& bond, TRect& changed);
/// The same for every bond of the structure.
void RecomputeCrossings(TEdMol& structure, TRect& changed);

/// First pass: the bond, and every bond that it crosses, becomes `Collected`.
void CollectCrossingBond(TEdBond& bond);
/// Second pass: the bond gets its gaps and becomes `Done`.
void ComputeCrossingGaps(TEdBond& bond, TRect& changed);

} // namespace qor::chemobjects
