#pragma once

#include "naming/assembly/NameItem.h"
#include "naming/natural/SteroidPosition.h"

// One amino-acid residue. `attachAtom` is the end through which it is a substituent, or 0 for the parent.
namespace qor::naming {

/// Whether the name of the entry can express this occurrence.
bool IsAcceptableResidue(const TMolecule& structure, const TSteroidPosition& residue);
bool IsGenericAtomOf(const TSteroidPosition& residue, int atom);
bool IsResidueOxygen(const TMolecule& structure, const TSteroidPosition& residue, int atom);
/// Whether `acyl` acylates a nitrogen of `amine`.
bool ResidueLinkedTo(const TSteroidPosition& amine, const TSteroidPosition& acyl);
/// Every end is an acyclic O or, unless `oxygenOnly`, an acyclic N or a halogen.
bool ResidueEndsAreHetero(const TMolecule& structure, const TSteroidPosition& residue, bool oxygenOnly = false);

/// The group codes of the ends.
struct TEndRanks
{
    int Highest = 0;
    int Second = 0;

    /// How many ends have the highest rank.
    int Count() const { return Second == Highest ? 2 : 1; }
};

TEndRanks ResidueEndRanks(const TMolecule& structure, const TSteroidPosition& residue);
/// Against another parent that carries `groups` groups of the senior code.
bool ResiduePrecedesParent(const TEndRanks& ranks, int seniorCode, int groups);
/// The same against a chain or a ring, whose number of atoms breaks a tie.
bool ResiduePrecedesSkeleton(const TSteroidPosition& residue, const TEndRanks& ranks, int seniorCode, int groups,
                             int atomCount);

/// Whether there is a name for the ends as they are. `single` tells that the residue is no part of a peptide.
bool IsValidResidueForm(const TMolecule& structure, const TSteroidPosition& residue, int attachAtom, bool single);
/// "glycine", "glycyl", "glycinamide"
std::string ResidueName(const TMolecule& structure, const TSteroidPosition& residue, int attachAtom);
/// "L-", "D-allo"; empty when the descriptors have to be cited instead.
std::string ResidueConfigurationPrefix(TMolecule& structure, const TSteroidPosition& residue);
void ClearImpliedResidueDescriptors(TMolecule& structure, const TSteroidPosition& residue);

/// Of the atoms that can carry a prefix, heteroatoms included.
TMarkedLocants ResidueLocants(const TMolecule& structure, const TSteroidPositions& residues,
                              const TSteroidPosition& residue, const TJustIUPACItem& numbering, int attachAtom);
int CountFreeAminoNitrogens(const TMolecule& structure, const TSteroidPosition& residue);
bool AtomInOtherResidue(const TSteroidPositions& residues, const TSteroidPosition& residue, int atom);

} // namespace qor::naming
