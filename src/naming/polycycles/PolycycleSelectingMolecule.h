#pragma once

#include "naming/detection/ChainSelectingMolecule.h"
#include "naming/polycycles/RingCandidates.h"

namespace qor::naming {

/// The stage that chooses among ring parts. `positions` are a part's `PartAttachmentPositions`.
class TPolycycleSelectingMolecule : public TChainSelectingMolecule
{
public:
    using TChainSelectingMolecule::TChainSelectingMolecule;

    /// Leaves the equally senior ring parts in `items`; false when no ring part has names.
    bool SelectSeniorRingPart(TPolySelectItems& items, bool& multiparent);

    // These drop candidates and answer whether at most one is left.

    bool KeepByPrincipalGroups(TPolySelectItems& items) const;
    bool KeepMostNeighbourParts(TPolySelectItems& items) const;

    int PrincipalGroupCount(int part, int code) const;

    TMarkedLocants PrincipalGroupLocants(const TIUPACItem& name, std::span<const int> positions, int code,
                                         int part) const;
    /// With a principal code, the prefixes inside those groups count at the atom that carries the group.
    TMarkedLocants SubstituentLocants(const TIUPACItem& name, std::span<const int> positions, int code, int part) const;

    /// One of the two above.
    using TPositionLocantsBuilder = decltype(&TPolycycleSelectingMolecule::SubstituentLocants);

    /// Works as `LowestLocantsOfNames` does.
    TMarkedLocants LowestLocantsByPositions(TPositionLocantsBuilder builder, TIUPACItemCollection& names,
                                            std::span<const int> positions, int code, int part) const;

private:
    int PrincipalGroupsAt(int part, int position, int code) const;
    bool KeepLowestPositionLocants(TPolySelectItems& items, TPositionLocantsBuilder builder, int code) const;
};

} // namespace qor::naming
