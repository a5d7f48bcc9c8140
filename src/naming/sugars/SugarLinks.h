#pragma once

#include "naming/sugars/SugarPresentation.h"

#include <span>

// How monosaccharide units are joined to the rest of a structure, and which of them is the parent.
namespace qor::naming {

using TSugarUnits = std::span<const TSugarParentPresentation>;
/// Points into the list of units from which it was made.
using TSortedSugarCollection = std::vector<const TSugarParentPresentation*>;

/// An anomeric carbon whose oxygen carries an alkyl or aryl group, or another unit.
bool IsGlycosidicCarbon(const TMolecule& structure, int atom, const TSugarParentPresentation& unit);
bool IsGlycosidicOxygen(const TMolecule& structure, int atom, const TSugarParentPresentation& unit);
bool HasTwoGlycosidicCarbons(const TMolecule& structure, const TSugarParentPresentation& unit);
bool IsEsterOxygen(const TMolecule& structure, int atom, const TSugarParentPresentation& unit);
bool IsEsterifiedCarboxyl(const TMolecule& structure, int atom, const TSugarParentPresentation& unit);
/// The carbons that share a ring system with the chain without being on it, as that of a cyclic acetal does.
std::vector<int> RingCarbonsOutsideChain(const TMolecule& structure, const TSugarParentPresentation& unit);
/// Stops counting a linking S, Se or Te as the unit's own, for a name in which the other side cites it.
void UncountChalcogenLink(const TMolecule& structure, int atom, TSugarParentPresentation& unit);

bool SugarPrecedes(const TMolecule& structure, const TSugarParentPresentation& a, const TSugarParentPresentation& b);
/// The units that are no glycosyl group of another, the preferred parent first.
TSortedSugarCollection BuildSortedSugars(const TMolecule& structure, TSugarUnits units);

/// The glycosyl unit that begins at `atom`: at its glycosidic oxygen or, `throughCarbon`, at the carbon behind that
/// oxygen, which is then `from`. Null when there is none.
const TSugarParentPresentation* LinkedSugarAt(const TMolecule& structure, TSugarUnits units, int from, int atom,
                                              bool throughCarbon);
/// Whether at least two other units are joined to this one.
bool IsBranchedSugarLink(const TMolecule& structure, TSugarUnits units, const TSugarParentPresentation& unit);

} // namespace qor::naming
