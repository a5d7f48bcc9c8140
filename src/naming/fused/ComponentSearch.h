#pragma once

#include "naming/fused/TableMolecule.h"
#include "naming/graph/Bonds.h"

#include <optional>
#include <vector>

namespace qor::naming {

struct TPosition;
/// Those with the fewest `OutsideBonds` first.
using TPositions = std::vector<TPosition>;

/// A component in its place on the structure, with the components attached to it.
struct TPosition
{
    TEntryRef Entry;
    /// Both have an entry for every atom of the structure; 0 is unmapped.
    TAtomMap StructureToComponent;
    TAtomMap ComponentToStructure;
    TAtomSet OutsideAtoms;
    std::vector<int> OutsideRings; ///< Indexes into the structure's `Rings`.
    TBonds OutsideBonds;           ///< The bonds that are not the component's.
    TBonds FusionBonds;            ///< Those shared with the parent component.
    TPositions AttachedPositions;
};

struct TFusedComponents
{
    TPositions Positions; ///< Never empty.
    /// The components fit the skeleton only, so the heteroatoms need replacement prefixes.
    bool CarbonMode = false;
};

/// Every admissible way to put a fused system together from a main component and attached ones.
/// Nothing when there is none; a missing table and a multiparent system leave a message, a stop sets
/// `NamingCancelFlag`.
std::optional<TFusedComponents> FindFusedComponents(const TRingCompareMolecule& molecule);

} // namespace qor::naming
