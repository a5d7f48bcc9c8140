#pragma once

#include "naming/chains/Chains.h"
#include "naming/natural/SteroidPosition.h"
#include "naming/polycycles/RingCandidates.h"

namespace qor::naming {

/// Which kinds of parent a component is named after. Each kind gives at most one name.
struct TParentDecision
{
    bool ChainParent() const { return !ChainList.empty(); }
    bool RingParent() const { return !RingList.empty(); }
    /// The first candidates; null when that parent is not to be named.
    const TChain* Chain() const { return ChainParent() ? &ChainList.front() : nullptr; }
    TPolyCycleMolecule* RingPart() const { return RingParent() ? RingList.front().Part : nullptr; }

    bool HasNaturalParent() const { return Position || Carbohydrate || AminoAcid; }
    /// How many principal groups the natural product can carry.
    int ProductCount() const { return Position ? static_cast<int>(Position->AttachedGroups.size()) : 0; }

    void DropChainParent()
    {
        ChainList.clear();
        ChainCount = 0;
    }

    void DropRingParent()
    {
        RingList.clear();
        RingCount = 0;
    }

    void DropSkeletalParents()
    {
        DropChainParent();
        DropRingParent();
    }

    /// False refuses the component, with a message.
    bool Ok = true;
    /// The one chain is a coordination centre.
    bool MetalCentre = false;
    bool ClassName = false;
    bool Carbohydrate = false;
    bool AminoAcid = false;
    /// The steroid or other natural product that is the parent, or null.
    const TSteroidPosition* Position = nullptr;
    /// The ring or chain parent has a cationic heteroatom.
    bool Onium = false;
    /// The equally good candidates.
    TChains ChainList;
    TPolySelectItems RingList;
    /// How many principal groups the parent can carry.
    int ChainCount = 0;
    int RingCount = 0;
};

} // namespace qor::naming
