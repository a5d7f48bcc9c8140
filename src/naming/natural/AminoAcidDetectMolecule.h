#pragma once

#include "naming/sugars/SugarDetectMolecule.h"

namespace qor::naming {

/// The stage that finds amino-acid residues, joins them into peptides and chooses the parent among them.
class TAminoAcidDetectMolecule : public TSugarDetectMolecule
{
public:
    using TSugarDetectMolecule::TSugarDetectMolecule;

    /// Amino acids, then the other natural products. False refuses the component and leaves a message.
    bool DetectNaturalProductParents();
    bool DetectAminoAcids();
    /// No peptide bond joins it to another of `AminoAcidPositions`.
    bool IsIsolatedResidue(const TSteroidPosition& residue) const;

private:
    /// The C-terminal residue, and then those that acylate an earlier one.
    using TPeptide = std::vector<const TSteroidPosition*>;

    /// False when a systematic name would express more of the senior groups.
    bool ResidueSuffixFits(const TSteroidPosition& residue, int seniorCode) const;
    bool HasChainToRing(const TSteroidPosition& residue) const;
    void DropUnfitResidues();
    std::vector<TPeptide> BuildPeptides() const;
    bool ChooseParentResidue();
    /// Whether a residue outside the parent peptide can still be cited as an acyl group.
    bool StaysBeside(const TPeptide& peptide, const TSteroidPosition& residue) const;
};

} // namespace qor::naming
