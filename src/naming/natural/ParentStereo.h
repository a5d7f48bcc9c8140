#pragma once

#include "naming/assembly/ComponentNames.h"
#include "naming/natural/SteroidPosition.h"

// The configurations of natural-product parents. Centres are read from their R or S, never from the drawing, so the
// result does not depend on which way the structure is turned or on which bonds carry the wedges.
namespace qor::naming {

class TJustIUPACItem;

/// Sets the `RankingMark` of the position's atoms from the parent's numbering, and clears that of all others.
void MarkParentNumbering(TMolecule& structure, const TSteroidPosition& position);

/// The side of the conventional drawing on which the senior substituent of a ring centre lies; none when alpha and
/// beta cannot tell its substituents apart. Needs `MarkParentNumbering`.
int SideOfSubstituent(const TMolecule& structure, const TSteroidPosition& position, int atom);

/// Leaves in the `DescriptorMark` of the position's atoms only what the parent's name does not imply.
void PerceiveParentStereo(TMolecule& structure, const TSteroidPosition& position);

void AddParentStereoNames(const TMolecule& structure, const TSteroidPosition& position, const TJustIUPACItem& numbering,
                          TComponentNames& names);

/// The name with the descriptors in front, unless `IgnoreStereo` is on.
std::string DescriptorPrefixText(const TComponentNames& descriptors, const std::string& name);

} // namespace qor::naming
