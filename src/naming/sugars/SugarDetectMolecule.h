#pragma once

#include "naming/natural/SteroidProcessingMolecule.h"

namespace qor::naming {

/// The stage that finds monosaccharide units. It runs before the functional groups are detected.
class TSugarDetectMolecule : public TSteroidProcessingMolecule
{
public:
    using TSteroidProcessingMolecule::TSteroidProcessingMolecule;

    /// Fills `CarbohydrateParents`. False refuses the component and leaves a message.
    bool DetectCarbohydrates();

    /// Drops the alcohols, ketones and their like whose carbon hangs on a heteroatom of a unit.
    void DropGroupsOnSugarLinks();
    void DropGroupsInSugars();
    /// The groups to express when a unit is the parent.
    TGroupSet GroupsOutsideSugars() const;

private:
    TChains FindSugarChains();
    /// Leaves in the skeleton only the chain atoms and the ring systems of cyclic ethers.
    void MaskSugarRingSystems();
    /// The carbon through which a chain leaves the atom; 0 when no chain ends there.
    int SingleChainNeighbour(int atom) const;
    bool ResolveOverlappingSugars();
    bool GroupTouchesSugar(const TFunctionalGroup& group) const;
};

} // namespace qor::naming
