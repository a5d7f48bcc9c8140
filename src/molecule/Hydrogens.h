#pragma once

#include "molecule/Atom.h"

namespace qor::molecule {

struct TElement;

/// Sets `HCount` from the first valence of the element table that fits; metals get none.
/// Answers whether one fitted, or for a metal whether it can have that many neighbours.
/// An atom of an unknown element is left as it is.
bool ComputeImplicitHydrogens(TAtom& atom);

/// Sets `HCount` by fixed rules for each element and, unless it is kept, the charge that the bonds call for.
/// `valence` receives the valence used, or a metal's oxidation state. Answers whether the atom is valid.
bool AssignHydrogens(TAtom& atom, int& valence, bool keepCharge);
bool AssignHydrogensKeepCharge(TAtom& atom, int* valence = nullptr);

/// Whether the atom is valid with the charge it has; nothing changes.
inline bool AtomValenceIsTypical(TAtom atom)
{
    return AssignHydrogensKeepCharge(atom);
}

/// Whether `ComputeImplicitHydrogens` gives the element no hydrogens.
bool IsMetalElement(const TElement& element);
/// Whether `AssignHydrogens` gives none; for Si, Ge, Sn and Pb that depends on the bonds.
bool TreatAsMetal(const TElement& element, int bondOrderSum);
/// 0 when there is none.
int FirstPositiveOxidationState(const TElement& element);

} // namespace qor::molecule
