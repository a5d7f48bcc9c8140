#include "naming/polycycles/MainRing.h"

#include "molecule/Molecule.h"
#include "naming/state/Messages.h"
#include "naming/state/Progress.h"

#include <algorithm>

namespace qor::naming {

namespace {

using molecule::TAtomPath;
using molecule::TRing;

constexpr int StepsBetweenChecks = 4096;

bool IsBranchAtom(const TMolecule& system, int atom)
{
    return system.NeighbourCount(atom) > 2;
}

/// From the lowest atom towards its higher neighbour.
TAtomPath NormalCycle(const TRing& ring)
{
    TAtomPath cycle = ring.Cycle;
    std::ranges::rotate(cycle, std::ranges::min_element(cycle));
    if (cycle.size() > 2 && cycle[1] < cycle.back())
        std::reverse(cycle.begin() + 1, cycle.end());
    return cycle;
}

/// Offers every cycle to a list of main rings, one start atom after the other.
class TCycleSearch
{
public:
    TCycleSearch(const TMolecule& system, TMainRings& rings)
        : m_system(system), m_rings(rings), m_taken(system.NewAtomSet())
    {}

    /// The start stays taken: no later search needs to find the cycles through it again.
    bool CollectMainRingsFrom(int start)
    {
        m_start = start;
        m_taken[start] = true;
        return ContinueSearch(Msg::SearchingMainRing, start, m_system.Count()) && LongestCyclesThrough(start);
    }

private:
    bool LongestCyclesThrough(int atom)
    {
        if (++m_steps % StepsBetweenChecks == 0 && !ContinueSearch(Msg::SearchingMainRing, m_start, m_system.Count()))
            return false;
        for (const TNeighbourEntry& bond : m_system.Atom(atom).Bonds()) {
            m_path.AddBond(atom, bond.Atom);
            if (bond.Atom == m_start && m_path.Count() > 2) {
                m_rings.AddLargest(m_path);
            } else if (!std::exchange(m_taken[bond.Atom], true)) {
                if (!LongestCyclesThrough(bond.Atom))
                    return false;
                m_taken[bond.Atom] = false;
            }
            m_path.Bonds.pop_back();
        }
        return true;
    }

    const TMolecule& m_system;
    TMainRings& m_rings;
    TAtomSet m_taken;
    TPath m_path;
    int m_start = 0;
    unsigned m_steps = 0;
};

/// Calls `found` with the paths between each two marked branch atoms that run through unmarked atoms.
template <class Found>
bool ForEachBridgePath(const TMolecule& system, TAtomSet marks, Found found)
{
    TAtomPath heads;
    for (int atom = 1; atom <= system.Count(); ++atom)
        if (marks[atom] && IsBranchAtom(system, atom))
            heads.push_back(atom);

    for (auto from = heads.begin(); from != heads.end(); ++from) {
        for (auto to = from + 1; to != heads.end(); ++to) {
            TPathCollection paths;
            marks[*to] = false;
            if (!EnumeratePaths(system, *from, *to, marks, paths))
                return false;
            marks[*to] = true;
            for (TPath& path : paths)
                found(std::move(path));
        }
    }
    return true;
}

int AtomsBetween(const TRing& ring, int from, int to)
{
    const auto distance = std::ranges::find(ring.Cycle, to) - std::ranges::find(ring.Cycle, from);
    return static_cast<int>(distance + ring.Size() - 1) % ring.Size();
}

bool RunsThroughMarkedAtom(const TPath& path, const TAtomSet& marks)
{
    return std::any_of(path.Bonds.begin() + 1, path.Bonds.end(),
                       [&](const TPathBond& bond) { return marks[bond.From]; });
}

} // namespace

TMainRing TMainRing::CreateFromPaths(const TPath& first, const TPath& second)
{
    TMainRing ring;
    ring.RingPath = first;
    for (auto bond = second.Bonds.rbegin(); bond != second.Bonds.rend(); ++bond)
        ring.RingPath.AddBond(bond->To, bond->From);
    ring.TakeCycleFromPath();
    ring.Atoms = ring.Cycle;
    std::ranges::sort(ring.Atoms);
    return ring;
}

void TMainRing::TakeCycleFromPath()
{
    Cycle.clear();
    for (const TPathBond& bond : RingPath.Bonds)
        Cycle.push_back(bond.From);
    OriginAtom = RingPath.FirstAtom();
    ClosingAtom = Cycle.empty() ? 0 : Cycle.back();
}

bool TMainRing::OrderAroundCycle(const TMolecule&)
{
    TakeCycleFromPath();
    return true;
}

int TMainRing::CompareWith(const TRing& other) const
{
    const auto order = Size() != other.Size() ? Size() <=> other.Size() : NormalCycle(*this) <=> NormalCycle(other);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

TMainRing* TMainRings::AddLargest(const TPath& first, const TPath& second)
{
    const int size = first.Count() + second.Count();
    if (!empty() && size < back().Size())
        return nullptr;
    if (!empty() && size > back().Size())
        clear();

    TMainRing ring = TMainRing::CreateFromPaths(first, second);
    const auto place =
        std::partition_point(begin(), end(), [&](const TMainRing& own) { return own.CompareWith(ring) < 0; });
    if (place != end() && place->CompareWith(ring) == 0)
        return nullptr;
    return &*insert(place, std::move(ring));
}

void MarkRingAtoms(const TRing& ring, TAtomSet& marks)
{
    for (const int atom : ring.Atoms)
        marks.at(atom) = true;
}

int CompareByMainBridge(const TMainRing& a, const TMainRing& b)
{
    if (a.MainBridges.empty() || b.MainBridges.empty())
        return int{a.MainBridges.empty()} - int{b.MainBridges.empty()};
    return TBridgeCollection::Compare(a.MainBridges.front(), b.MainBridges.front());
}

bool FindMainRings(const TMolecule& system, TMainRings& rings)
{
    TCycleSearch search(system, rings);
    bool branched = false;
    for (int atom = 1; atom <= system.Count(); ++atom) {
        if (!IsBranchAtom(system, atom))
            continue;
        branched = true;
        if (!search.CollectMainRingsFrom(atom))
            return false;
    }
    return branched || system.Count() == 0 || search.CollectMainRingsFrom(1);
}

bool FindMainBridges(const TMolecule& system, TMainRing& ring)
{
    TAtomSet marks = system.NewAtomSet();
    MarkRingAtoms(ring, marks);
    ring.MainBridges.clear();
    return ForEachBridgePath(system, std::move(marks), [&](TPath path) {
        const int along = AtomsBetween(ring, path.FirstAtom(), path.LastAtom());
        AddMainBridgeCandidate(ring.MainBridges, TBridge(std::move(path)), ring.Size() - along - 2, along);
    });
}

bool KeepBestMainRings(const TMolecule& system, TMainRings& rings)
{
    TMainRings best;
    int step = 0;
    for (TMainRing& ring : rings) {
        if (!ContinueSearch(Msg::SearchingMainBridge, ++step, static_cast<int>(rings.size())) ||
            !FindMainBridges(system, ring))
            return false;
        const int order = best.empty() ? 0 : CompareByMainBridge(best.front(), ring);
        if (order < 0)
            best.clear();
        if (order <= 0)
            best.push_back(ring);
    }
    rings = std::move(best);
    return true;
}

bool FindSecondaryBridges(const TMolecule& system, const TMainRing& ring, const TPath& mainBridge,
                          std::span<int> locants, int lastLocant, T2ndBridgeCollection& bridges)
{
    TAtomSet marks = system.NewAtomSet();
    MarkRingAtoms(ring, marks);
    MarkPathAtoms(mainBridge, marks);

    // Each round finds the bridges that depend on those of the round before.
    for (;;) {
        T2ndBridgeCollection candidates(true);
        const bool complete = ForEachBridgePath(system, marks, [&](TPath path) {
            if (!FirstCommonBond(path, mainBridge) && !FirstCommonBond(path, ring.RingPath) &&
                !PathSharesBondWith(bridges, path) && T2ndBridgeCollection::IsAnchored(path, locants))
                candidates.AddBridge(std::move(path), locants);
        });
        if (!complete || candidates.empty())
            return complete;
        candidates.DropCrossingLongest();

        T2ndBridgeCollection accepted;
        for (const TBridge& bridge : candidates) {
            // Two bridges may cross at an atom of four bonds without sharing a bond; it must be counted once.
            if (RunsThroughMarkedAtom(bridge, marks))
                continue;
            MarkPathAtoms(bridge, marks);
            bridges.Add(bridge);
            accepted.Add(bridge);
        }
        for (const TBridge& bridge : accepted)
            for (const TPathBond& bond : bridge.Bonds)
                if (locants[bond.To] == 0)
                    locants[bond.To] = ++lastLocant;
    }
}

} // namespace qor::naming
