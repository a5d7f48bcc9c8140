#pragma once

#include "naming/Types.h"

// CAS mode names a structure whose charges balance as its neutral form.
namespace qor::naming {

/// An organic structure whose charges add up to 0, none of them on carbon, an "ate" centre or an azide-like nitrogen.
bool IsNeutralisable(const TMolecule& molecule);

/// Needs the fragment numbers. Answers the number of kept cations: those without hydrogen, whose anion
/// in the same fragment was neutralised. Free metal ions keep their charge too.
int NeutraliseChargedAtoms(TMolecule& molecule);

} // namespace qor::naming
