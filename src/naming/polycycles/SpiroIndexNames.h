#pragma once

#include "naming/polycycles/RingCandidates.h"

// How CAS names cite the hydrogen and the multiple bonds of a spiro union with polycyclic components.
namespace qor::naming {

/// Stands around each pair of junction locants until their added hydrogen is cited.
inline constexpr char JunctionMarker = '*';

/// Sets the hydro data of a fused component's name. Hydrogen that is added for a spiro atom is listed as a bond
/// to it. The spiro atoms are served from the last locant to the first.
void SpiroComponentHydroTexts(const TMolecule& system, const TPolyCycleMolecule& component, TIUPACItem& name,
                              const TMarkedLocants& spiroLocants);

/// spiro[cyclohexane-1,1'(2'H)-naphthalene]
void CiteSpiroAddedHydrogen(TIUPACItem& name);
/// 1,1'(2H,2'H)-spirobi[naphthalene]
void CiteSpiroBiAddedHydrogen(TIUPACItem& name);

/// Of equally named components, the one with the fewest multiple bonds and their lowest locants.
const TPolySelectItem& ChooseSharedUnsaturationComponent(const TPolySelectItems& components);
/// Gives all names their "ene" and "yne"; equally named components get those of the one chosen above.
void ApplySharedUnsaturationName(TPolySelectItems& components);

bool HaveSameComponentName(const TPolySelectItems& components);

} // namespace qor::naming
