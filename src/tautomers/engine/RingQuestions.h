#pragma once

#include "tautomers/engine/RingDescriptor.h"
#include "tautomers/engine/TautomerMolecule.h"

namespace qor::tautomers {

inline constexpr int AnyCount = -1;

bool AllCarbonOrNitrogen(const TTautUtilMolecule& form, std::span<const int> atoms);
bool AllTautomerElements(const TTautUtilMolecule& form, std::span<const int> atoms);
/// How many have a valence of 2, as O and S do.
int CountDivalent(const TTautUtilMolecule& form, std::span<const int> atoms);
/// Whether each is C, N or divalent, and not all are carbon.
bool AreHeterocycleAtoms(const TTautUtilMolecule& form, std::span<const int> atoms);

bool RingFullyAromatic(const TTautUtilMolecule& form, const RingDescriptor& view);
/// A C or N of a neighbouring aromatic or cross-conjugated ring, which lends its double bond to this one.
bool IsLendingAtom(const TTautUtilMolecule& form, int atom);
/// The double bonds in the ring and at its atoms; -1 with a triple bond or a cumulated atom.
int RingDoubleBondCount(const TTautUtilMolecule& form, const RingDescriptor& view);
/// Whether that count is the one expected with, and without, exactly two double bonds to lending atoms.
bool RingPiMatches(const TTautUtilMolecule& form, const RingDescriptor& view, int countIfTwo, int countOtherwise);
/// Whether that count is the one of an aromatic six-ring or of its oxo form.
bool RingPiPattern(const TTautUtilMolecule& form, const RingDescriptor& view);

/// Whether a substituent can hold the moving hydrogen.
bool IsExocyclicHeteroCandidate(const TTautUtilMolecule& form, int atom);
/// Whether the substituents at the places from `first` to `last` allow a shift in the ring.
bool IsRingPositionFree(const TTautUtilMolecule& form, const RingDescriptor& view, int first, int last);
/// A diene from r2 to r5 that an oxo, thioxo or imino group closes.
bool IsCrossConjugatedPattern(const TTautUtilMolecule& form, const RingDescriptor& view);

void MarkRingAtoms(TTautUtilMolecule& form, const RingDescriptor& view, bool skipExocyclic);
/// Hands the atoms that lie in no other ring back to the chain rules.
void UnmarkRing(TTautUtilMolecule& form, const molecule::TRing& ring);

/// Whether the ring has two oxo or hydroxy groups placed so that the ring rules leave it alone. It is marked when so.
bool IsAnchoredFiveRing(TTautUtilMolecule& form, const molecule::TRing& ring);
bool IsAnchoredSixRing(TTautUtilMolecule& form, const molecule::TRing& ring);

} // namespace qor::tautomers
