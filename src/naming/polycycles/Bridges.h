#pragma once

#include "naming/graph/Paths.h"

#include <span>

namespace qor::naming {

void MarkPathAtoms(const TPath& path, TAtomSet& marks);
/// The bond between two atoms in either direction, or null.
const TPathBond* FindPathBond(const TPath& path, int a, int b);
/// The first bond of `path1` that `path2` has too, or null.
const TPathBond* FirstCommonBond(const TPath& path1, const TPath& path2);
bool PathsShareInteriorAtom(const TPath& path1, const TPath& path2);

/// A path between two bridgeheads.
struct TBridge : TPath
{
    /// The smaller segment of the main ring divided by the larger one.
    double SegmentRatio = 0;
    /// The main-ring atoms between the bridgeheads, walking from the start against the ring's order and along it.
    int FirstSegment = 0;
    int SecondSegment = 0;
    int StartAtom = 0;
    int EndAtom = 0;
    int StartLocant = 0;
    int EndLocant = 0;

    explicit TBridge(TPath path) : TPath(std::move(path)), StartAtom(FirstAtom()), EndAtom(LastAtom()) {}

    /// As a descriptor cites it: without the bridgeheads.
    int AtomCount() const { return Count() - 1; }
    void Reverse();
};

bool PathSharesBondWith(std::span<const TBridge> bridges, const TPath& path);

/// The candidates for a main bridge, all equally good.
struct TBridgeCollection : std::vector<TBridge>
{
    /// 1 when a is the longer bridge or divides the main ring more evenly, -1 when b is, else 0.
    static int Compare(const TBridge& a, const TBridge& b);
};

/// Takes the bridge unless the list holds better ones, and drops those that are worse.
bool AddMainBridgeCandidate(TBridgeCollection& list, TBridge bridge, int firstSegment, int secondSegment);

/// Secondary bridges, each running from its higher bridgehead to its lower one.
class T2ndBridgeCollection : public std::vector<TBridge>
{
public:
    /// The order in which the bridges are cited; otherwise the one in which their atoms are numbered.
    bool CitationOrder = false;

    explicit T2ndBridgeCollection(bool citationOrder = false) : CitationOrder(citationOrder) {}

    /// -1 when a comes before b, else 1.
    int Compare(const TBridge& a, const TBridge& b) const;
    /// Both ends have a locant. `locants` is indexed by atom number.
    static bool IsAnchored(const TPath& path, std::span<const int> locants);

    /// Goes in front of its equals.
    TBridge& Add(TBridge bridge);
    TBridge& AddBridge(TPath path, std::span<const int> locants);
    /// Of the longest bridges, drops those that run through an earlier one.
    void DropCrossingLongest();
};

} // namespace qor::naming
