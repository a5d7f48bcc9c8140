#include "naming/polycycles/Bridges.h"

#include <algorithm>
#include <tuple>

namespace qor::naming {

namespace {

/// The bonds that start at an interior atom.
std::span<const TPathBond> LaterBonds(const TPath& path)
{
    return std::span(path.Bonds).subspan(std::min(path.Count(), 1));
}

} // namespace

void MarkPathAtoms(const TPath& path, TAtomSet& marks)
{
    for (const TPathBond& bond : path.Bonds)
        marks.at(bond.From) = marks.at(bond.To) = true;
}

const TPathBond* FindPathBond(const TPath& path, int a, int b)
{
    const auto found = std::ranges::find_if(path.Bonds, [&](const TPathBond& bond) {
        return bond == TPathBond{a, b} || bond == TPathBond{b, a};
    });
    return found == path.Bonds.end() ? nullptr : &*found;
}

const TPathBond* FirstCommonBond(const TPath& path1, const TPath& path2)
{
    for (const TPathBond& bond : path1.Bonds)
        if (FindPathBond(path2, bond.From, bond.To))
            return &bond;
    return nullptr;
}

bool PathsShareInteriorAtom(const TPath& path1, const TPath& path2)
{
    return std::ranges::any_of(LaterBonds(path1), [&](const TPathBond& bond) {
        return std::ranges::count(LaterBonds(path2), bond.From, &TPathBond::From) > 0;
    });
}

bool PathSharesBondWith(std::span<const TBridge> bridges, const TPath& path)
{
    return std::ranges::any_of(bridges, [&](const TBridge& bridge) { return FirstCommonBond(path, bridge); });
}

void TBridge::Reverse()
{
    TPath::Reverse();
    std::swap(StartAtom, EndAtom);
    std::swap(StartLocant, EndLocant);
    std::swap(FirstSegment, SecondSegment);
}

int TBridgeCollection::Compare(const TBridge& a, const TBridge& b)
{
    const std::pair first(a.Count(), a.SegmentRatio);
    const std::pair second(b.Count(), b.SegmentRatio);
    return first < second ? -1 : second < first ? 1 : 0;
}

bool AddMainBridgeCandidate(TBridgeCollection& list, TBridge bridge, int firstSegment, int secondSegment)
{
    const auto [smaller, larger] = std::minmax(firstSegment, secondSegment);
    bridge.SegmentRatio = larger == 0 ? 0 : static_cast<double>(smaller) / larger;
    bridge.FirstSegment = firstSegment;
    bridge.SecondSegment = secondSegment;

    const int order = list.empty() ? 0 : TBridgeCollection::Compare(list.front(), bridge);
    if (order > 0)
        return false;
    if (order < 0)
        list.clear();
    list.insert(list.begin(), std::move(bridge));
    return true;
}

int T2ndBridgeCollection::Compare(const TBridge& a, const TBridge& b) const
{
    const auto key = [this](const TBridge& bridge) {
        return CitationOrder ? std::tuple(-bridge.Count(), bridge.EndLocant, bridge.StartLocant)
                             : std::tuple(-bridge.StartLocant, -bridge.EndLocant, -bridge.Count());
    };
    return key(a) < key(b) ? -1 : 1;
}

bool T2ndBridgeCollection::IsAnchored(const TPath& path, std::span<const int> locants)
{
    return path.Count() > 0 && locants[path.FirstAtom()] != 0 && locants[path.LastAtom()] != 0;
}

TBridge& T2ndBridgeCollection::Add(TBridge bridge)
{
    const auto place =
        std::partition_point(begin(), end(), [&](const TBridge& own) { return Compare(own, bridge) < 0; });
    return *insert(place, std::move(bridge));
}

TBridge& T2ndBridgeCollection::AddBridge(TPath path, std::span<const int> locants)
{
    TBridge bridge(std::move(path));
    bridge.StartLocant = locants[bridge.StartAtom];
    bridge.EndLocant = locants[bridge.EndAtom];
    if (bridge.StartLocant < bridge.EndLocant)
        bridge.Reverse();
    return Add(std::move(bridge));
}

void T2ndBridgeCollection::DropCrossingLongest()
{
    for (auto kept = begin(); kept != end() && kept->Count() == front().Count(); ++kept) {
        const auto crosses = [&](const TBridge& later) {
            return later.Count() == kept->Count() && PathsShareInteriorAtom(*kept, later);
        };
        erase(std::remove_if(kept + 1, end(), crosses), end());
    }
}

} // namespace qor::naming
