#pragma once

#include "naming/detection/ChainDetectMolecule.h"
#include "naming/natural/SteroidPosition.h"
#include "naming/sugars/SugarPresentation.h"

namespace qor::naming {

/// The stage that finds the skeletons of steroids and other natural products.
/// It also holds what the two stages above it find, since all three take their atoms out of `ChainFlags`.
class TSteroidProcessingMolecule : public TChainDetectMolecule
{
public:
    using TChainDetectMolecule::TChainDetectMolecule;
    using TPositionTest = std::function<bool(const TSteroidPosition&)>;

    /// False refuses the component and leaves a message.
    bool DetectNaturalProducts();
    void RecomputeParentFreeFlags();

    /// Drops the compulsory prefixes whose carbon belongs to a parent.
    void DropGroupsOnParents();
    TAttachmentSide AttachmentSide(const TSteroidPosition& position, const TFunctionalGroup& group) const;
    /// Gives the position the suffixes of the code that are joined to it in the more frequent way.
    void AttachSuffixGroups(TSteroidPosition& position, int code) const;
    /// The groups to express when the position is the parent.
    TGroupSet ParentPrefixGroups(const TSteroidPosition& position) const;

    /// Against an entry of the table, the unsaturation of rings and carbon chains is free.
    bool AtomsMatch(const TMolecule& pattern, const TAtom& targetAtom, const TAtom& patternAtom) const override;
    bool BondsMatch(const TMolecule& other, const TAtom& atom, const TAtom& otherAtom, const TNeighbourEntry& bond,
                    const TNeighbourEntry& otherBond) const override;

    TSteroidPositions NaturalProductPositions;
    /// The parent residue comes first.
    TSteroidPositions AminoAcidPositions;
    std::vector<TSugarParentPresentation> CarbohydrateParents;

protected:
    /// The scratch mark of the atoms that a position has taken.
    static constexpr int TakenMark = 6;

    /// Adds the occurrences that avoid the taken atoms and pass the test, and takes their atoms.
    /// False when there is one that the name of the entry cannot express.
    bool FindParentPositions(const TSteroidTableMolecule& entry, std::string_view composition,
                             TSteroidPositions& positions, const TPositionTest& accept = {});
    /// False, with a message, when the user or the time limit ends the search.
    static bool MayTryEntry(int index, int count);

private:
    void MarkPositionAtoms(const TSteroidPosition& position);
};

} // namespace qor::naming
