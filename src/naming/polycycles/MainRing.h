#pragma once

#include "molecule/Ring.h"
#include "naming/polycycles/Bridges.h"

// The von Baeyer analysis: `FindMainRings`, `KeepBestMainRings`, and for each numbering of a main ring with one of
// its main bridges `FindSecondaryBridges`. A search that answers false was stopped or grew too large.
namespace qor::naming {

/// A largest cycle of a ring system. Its `Cycle` starts at `OriginAtom`.
class TMainRing : public molecule::TRing
{
public:
    /// Out along `first` and back along `second`, which is empty when `first` is closed already.
    static TMainRing CreateFromPaths(const TPath& first, const TPath& second = {});

    /// 0 for the same cycle, wherever it starts and whichever way it runs.
    int CompareWith(const TRing& other) const override;
    bool OrderAroundCycle(const TMolecule&) override;

    TPath RingPath;
    TBridgeCollection MainBridges; ///< Empty for a monocycle.
    int OriginAtom = 0;
    int ClosingAtom = 0;

private:
    void TakeCycleFromPath();
};

/// Different rings of one size, in the order of `CompareWith`.
struct TMainRings : std::vector<TMainRing>
{
    /// Null when the list has this ring or larger ones. Smaller ones are dropped.
    TMainRing* AddLargest(const TPath& first, const TPath& second = {});
};

void MarkRingAtoms(const molecule::TRing& ring, TAtomSet& marks);
/// Compares the best main bridges as `TBridgeCollection::Compare` does; a ring without any comes last.
int CompareByMainBridge(const TMainRing& a, const TMainRing& b);

bool FindMainRings(const TMolecule& system, TMainRings& rings);
bool FindMainBridges(const TMolecule& system, TMainRing& ring);
/// Finds the main bridges of all rings and keeps the rings with the best ones.
bool KeepBestMainRings(const TMolecule& system, TMainRings& rings);

/// Adds the remaining bridges to `bridges` and numbers their atoms after `lastLocant`.
/// `locants` is indexed by atom number and holds those of the main ring and the main bridge.
bool FindSecondaryBridges(const TMolecule& system, const TMainRing& ring, const TPath& mainBridge,
                          std::span<int> locants, int lastLocant, T2ndBridgeCollection& bridges);

} // namespace qor::naming
