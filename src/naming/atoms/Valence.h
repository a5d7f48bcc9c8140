#pragma once

#include "naming/Types.h"

namespace qor::naming {

/// The scratch mark that counts the attachments already taken out of an atom's valence, each worth two.
inline constexpr int OxideCountMark = 2;

/// H, B, C, N, O, F, Si, P, S, Cl, As, Se, Br, Te, I, D and T.
bool IsNonMetal(TElementCode element);
/// Ge, Sn, Pb, Sb and Bi are neither metals nor non-metals.
bool IsMetal(TElementCode element);
/// O, S, Se and Te.
bool IsChalcogenAtom(TElementCode element, bool withNitrogenAndHalogens = false);
/// F, Cl, Br and I.
bool IsHalogenAtom(TElementCode element);

/// The first valence of the element table; 0 when there is none.
int StandardValence(TElementCode element);
/// The valence that needs no lambda mark.
int NamingValence(TElementCode element);
bool IsAllowedValence(TElementCode element, int valence);
bool IsMonovalentElement(TElementCode element);

/// The orders of the atom's bonds. Unlike in `molecule::BondOrderSum`, a coordinating bond counts 1.
int HeavyBondOrderSum(const TAtom& atom);
/// The same plus the implicit hydrogens.
int TotalBondOrderSum(const TAtom& atom);
/// `TotalBondOrderSum` less the charge; with `metalsAddCharge`, plus the charge for all but non-metals.
/// A radical gives a value far outside the allowed valences.
int ChargeCorrectedValence(const TAtom& atom, bool metalsAddCharge = false);

/// Charge +1 and one bond more than the naming valence.
bool IsOniumAtom(const TAtom& atom);
bool IsHeteroRingAtom(const TAtom& atom);

/// The even part of what a ring heteroatom of non-standard valence spends outside its rings.
int ExocyclicValenceExcess(const TAtom& atom);
/// The valence without counted oxides and without `ExocyclicValenceExcess`.
int ReducedValence(const TAtom& atom);
/// The valence that a lambda mark would state in the current mode.
int LambdaValence(const TAtom& atom);

} // namespace qor::naming
