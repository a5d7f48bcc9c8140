#pragma once

#include "naming/groups/GroupMatcher.h"

// Copies of a table group that are fitted to one match. The map grows with the atoms that they add.
namespace qor::naming {

/// The group with real elements for YB, NO and LR, and the words that go with them.
/// Empty when a chalcogen of the group is bonded to a like atom outside it.
std::optional<TTableGroup> CreateReplacedVariant(const TTableGroup& group, const TMolecule& structure,
                                                 TGroupAtomMap& map);

/// Whether a marked centre has substituents that the pattern does not show.
bool HasExtraSubstituents(const TTableGroup& group, const TMolecule& structure, const TGroupAtomMap& map);
/// The group with an X atom for each of them; empty when one would continue a chain of like atoms.
std::optional<TTableGroup> ExtendWithSubstituents(const TTableGroup& group, const TMolecule& structure,
                                                  TGroupAtomMap& map);

/// The group to record for a match: the row itself or a variant. Null rejects the match.
TTableGroupRef FinishMatch(TTableGroupRef group, const TMolecule& structure, TGroupAtomMap& map);

} // namespace qor::naming
