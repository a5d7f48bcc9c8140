#pragma once

#include "naming/stereo/LigandTree.h"

namespace qor::naming {

/// A plain chain double bond, not cumulated, with a singly bonded neighbour at each end.
bool IsDoubleBondStereoCandidate(const TMolecule& molecule, int a, int b);
/// E or Z for the ends of a double bond or an odd cumulene; none when the rules or the drawing cannot tell.
int DoubleBondDescriptor(const TMolecule& molecule, int a, int b,
                         TSequenceRule lastRule = TSequenceRule::DescriptorValue);
/// Puts that descriptor, if there is one, on both atoms.
void AssignDoubleBondDescriptor(TMolecule& molecule, int a, int b);

/// One chain double bond, and otherwise only single bonds, at least one.
bool IsCumuleneEnd(const TMolecule& molecule, int atom);
/// The number of chain double bonds in a row that lead from a to b; 0 when none do.
int CumuleneLength(const TMolecule& molecule, int a, int b);
/// Whether a and b end a cumulene that is odd or has a wedge. `length` is 0 unless both are cumulene ends.
bool IsStereoCumulene(const TMolecule& molecule, int a, int b, int& length);
/// Puts R or S on both ends of an even cumulene, if it has a configuration.
void AssignAxialDescriptor(TMolecule& molecule, int a, int b);

} // namespace qor::naming
