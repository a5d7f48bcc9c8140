#pragma once

#include "naming/chains/Chain.h"
#include "naming/ringnames/PolyCycleMolecule.h"

namespace qor::naming {

enum class TBridgeShape : std::uint8_t
{
    Path = 1,
    TrivalentAtom = 2,
    Joined = 3 ///< Two adjacent bridges, with three ends.
};

/// A bridge, without its bridgeheads. `Name` is its prefix, such as "epoxy".
class TBridgeChain : public TChain
{
public:
    using TChain::TChain;

    /// Reads the same from either end.
    bool Symmetric = false;
    TBridgeShape BridgeShape = TBridgeShape::Path;
};

/// Shorter bridges first.
using TSortedBridgeChains = std::vector<TBridgeChain>;

/// One reading of a ring system as a fused part and one or two bridges.
struct TBridgedFused
{
    TSortedBridgeChains Bridges;
    /// By atom of the whole system: 1 in the fused part, 0 on a bridge.
    TAtomMap AtomMap;
    TPolyCycleMolecule FusedPart;

    int SystemAtom(int fusedAtom) const;
    int FusedAtom(int systemAtom) const;
    bool InFusedPart(int systemAtom) const { return AtomMap[systemAtom] == 1; }
};

/// Null unless the item is a bridged fused name.
inline const TBridgedFused* ReadingOf(const TIUPACItem& item)
{
    return static_cast<const TBridgedFused*>(item.Reference);
}

/// "1,4-epoxynaphthalene" with each of its numberings; sets the system's `Kind` and `Readings`.
TIUPACItemCollection BridgedFusedNames(TPolyCycleMolecule& system);

/// Whose atom numbers an item's numbering goes by.
enum class TNumberedAtoms
{
    System,
    FusedPart
};

/// Where the bridges are attached: in the order of citation, or with `asOneSet` in ascending order.
TMarkedLocants AllBridgeLocants(const TMolecule& system, const TIUPACItem& item, const TBridgedFused& reading,
                                bool asOneSet, TNumberedAtoms numbered);
/// The item's name with the bridges in front.
std::string BridgePrefixes(const TMolecule& system, const TIUPACItem& item, const TBridgedFused& reading,
                           TNumberedAtoms numbered);
int CountHeteroAtomsOfBridge(const TMolecule& system, const TBridgeChain& bridge);

} // namespace qor::naming
