#include "naming/ringnames/BridgeReadings.h"

#include "naming/atoms/Valence.h"
#include "naming/graph/Paths.h"
#include "naming/ringnames/BridgeNames.h"
#include "naming/ringnames/FusionNames.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Progress.h"
#include "naming/text/NameText.h"

#include <algorithm>
#include <set>

namespace qor::naming {

namespace {

/// A system is given up when this many of its bridges are parallel to others or crowd one bridgehead.
constexpr int TooComplex = 3;

bool IsBranchAtom(const TMolecule& system, int atom)
{
    return system.NeighbourCount(atom) > 2;
}

/// How many paths meet two or more later ones with other ends at one of their bridgeheads.
int CountCrowdedPaths(const TPathCollection& paths)
{
    int crowded = 0;
    for (auto path = paths.begin(); path != paths.end(); ++path) {
        std::set<std::pair<int, int>> atStart;
        std::set<std::pair<int, int>> atEnd;
        for (auto other = path + 1; other != paths.end(); ++other) {
            const std::pair ends(other->FirstAtom(), other->LastAtom());
            const auto touches = [&](int atom) { return ends.first == atom || ends.second == atom; };
            if (touches(path->FirstAtom()))
                atStart.insert(ends);
            else if (touches(path->LastAtom()))
                atEnd.insert(ends);
        }
        crowded += atStart.size() > 1 || atEnd.size() > 1 ? 1 : 0;
    }
    return crowded;
}

/// The unbranched stretches between two branch atoms; none for a system that is too complex.
TPathCollection CandidateBridgePaths(const TMolecule& system)
{
    TAtomSet branches = system.NewAtomSet();
    for (int atom = 1; atom <= system.Count(); ++atom)
        branches[atom] = IsBranchAtom(system, atom);

    TPathCollection candidates;
    int complexity = 0;
    for (int from = 1; from <= system.Count(); ++from)
        for (int to = from + 1; branches[from] && to <= system.Count(); ++to) {
            if (!branches[to])
                continue;
            TPathCollection paths;
            branches[to] = false;
            if (!EnumeratePaths(system, from, to, branches, paths))
                return {};
            branches[to] = true;
            std::erase_if(paths, [](const TPath& path) { return path.Count() < 2; });
            complexity += std::max(static_cast<int>(paths.size()) - 1, 0);
            candidates.insert(candidates.end(), paths.begin(), paths.end());
        }
    return complexity + CountCrowdedPaths(candidates) < TooComplex ? candidates : TPathCollection();
}

TSortedBridgeChains BridgeChainsOf(const TMolecule& system, const TPathCollection& paths)
{
    TSortedBridgeChains chains;
    for (const TPath& path : paths) {
        TBridgeChain& chain = chains.emplace_back(path.Bonds.front().To);
        for (const TPathBond& bond : std::span(path.Bonds).subspan(1, path.Count() - 2))
            chain.Bonds.push_back({bond.From, system.BondOrder(bond.From, bond.To), bond.To});
    }
    std::ranges::stable_sort(chains, {}, &TBridgeChain::Count);
    return chains;
}

TSortedBridgeChains SingleAtomBridges(const TMolecule& system)
{
    const auto leadsToBranch = [&](const TNeighbourEntry& bond) { return IsBranchAtom(system, bond.Atom); };
    TSortedBridgeChains chains;
    for (const TAtom& atom : system.Atoms())
        if (system.NeighbourCount(atom.Number) == 3 && std::ranges::all_of(atom.Bonds(), leadsToBranch))
            chains.emplace_back(atom.Number).BridgeShape = TBridgeShape::TrivalentAtom;
    return chains;
}

TAtomMap AtomsOffBridges(const TMolecule& system, const TSortedBridgeChains& bridges)
{
    TAtomMap map = system.NewAtomMap();
    std::fill_n(map.begin() + 1, system.Count(), 1);
    for (const TBridgeChain& bridge : bridges)
        for (const int atom : bridge.Atoms())
            map[atom] = 0;
    return map;
}

bool IsNamed(const std::unique_ptr<TBridgedFused>& reading)
{
    return !reading->FusedPart.Names.IsEmpty();
}

/// Null unless one system of several rings is left. That has no names when it takes no fusion name.
std::unique_ptr<TBridgedFused> ReadAsBridgedFused(const TMolecule& system, const TBridgeChain& bridge)
{
    TAtomMap map = AtomsOffBridges(system, {bridge});
    TPolyCycleMolecule part(system, 1, map);
    if (!part.ClassifyRingBonds() || !part.PerceiveStructure() || part.RingSystems.size() != 1 ||
        part.Rings.Count() < 2)
        return nullptr;
    if (bool byFusion = false; part.Classify(byFusion) && byFusion)
        part.Names = FusionNames(part);
    return std::make_unique<TBridgedFused>(TBridgedFused{{bridge}, std::move(map), std::move(part)});
}

/// The named readings with the shortest bridge that gives any; failing that, all the unnamed ones.
TReadings ReadingsWithOneOf(const TMolecule& system, const TSortedBridgeChains& bridges)
{
    TReadings readings;
    const TBridgeChain* named = nullptr;
    for (const TBridgeChain& bridge : bridges) {
        if (NamingCancelFlag)
            return {};
        if (named && bridge.Count() > named->Count())
            break;
        if (auto reading = ReadAsBridgedFused(system, bridge)) {
            named = IsNamed(reading) ? &bridge : named;
            readings.push_back(std::move(reading));
        }
    }
    if (named)
        std::erase_if(readings, std::not_fn(IsNamed));
    return readings;
}

TReadings ReadingsWithOnePath(const TMolecule& system)
{
    return ReadingsWithOneOf(system, BridgeChainsOf(system, CandidateBridgePaths(system)));
}

void RenumberChain(TBridgeChain& bridge, const TBridgedFused& reading)
{
    bridge.Atom = reading.SystemAtom(bridge.Atom);
    for (TChainBond& bond : bridge.Bonds)
        bond = {reading.SystemAtom(bond.From), bond.Order, reading.SystemAtom(bond.To)};
}

/// Takes a second bridge off what the first one leaves. Each fused part comes once.
TReadings ReadingsWithTwoPaths(const TMolecule& system, const TReadings& unnamed)
{
    TReadings readings;
    std::set<TAtomMap> fusedParts;
    for (const auto& outer : unnamed)
        for (auto& reading : ReadingsWithOnePath(outer->FusedPart)) {
            if (!IsNamed(reading))
                continue;
            RenumberChain(reading->Bridges.front(), *outer);
            reading->Bridges.push_back(outer->Bridges.front());
            std::ranges::stable_sort(reading->Bridges, {}, &TBridgeChain::Count);
            reading->AtomMap = AtomsOffBridges(system, reading->Bridges);
            if (fusedParts.insert(reading->AtomMap).second)
                readings.push_back(std::move(reading));
        }
    return readings;
}

TReadings NamedReadings(const TMolecule& system)
{
    TReadings readings = ReadingsWithOnePath(system);
    if (std::ranges::any_of(readings, IsNamed))
        return readings;
    if (ErrorInfo.MessageId() == Msg::FusedMultiparent)
        return {};
    if (TReadings trivalent = ReadingsWithOneOf(system, SingleAtomBridges(system));
        std::ranges::any_of(trivalent, IsNamed))
        return trivalent;
    return ReadingsWithTwoPaths(system, readings);
}

/// Nothing unless the only bond between the bridges joins an end of each.
std::optional<TBridgeChain> JoinBridges(const TMolecule& system, TBridgeChain first, TBridgeChain second)
{
    std::vector<TChainBond> links;
    for (const int from : first.Atoms())
        for (const int to : second.Atoms())
            if (system.IsBonded(from, to))
                links.push_back({from, system.BondOrder(from, to), to});
    if (links.size() != 1)
        return std::nullopt;

    const TChainBond link = links.front();
    if (first.LastAtom() != link.From)
        ReverseBridgeChain(first);
    if (second.FirstAtom() != link.To)
        ReverseBridgeChain(second);
    if (first.LastAtom() != link.From || second.FirstAtom() != link.To)
        return std::nullopt;
    first.Bonds.push_back(link);
    first.Bonds.insert(first.Bonds.end(), second.Bonds.begin(), second.Bonds.end());
    first.BridgeShape = TBridgeShape::Joined;
    return first;
}

/// A bridge prefix has no way to express a charge or a valence.
bool HasOrdinaryAtoms(const TMolecule& system, const TBridgeChain& bridge)
{
    return std::ranges::all_of(bridge.Atoms(), [&](int number) {
        const TAtom& atom = system.Atom(number);
        return atom.Charge == 0 && LambdaValence(atom) == NamingValence(atom.Element);
    });
}

/// Joins adjacent bridges, then names them and puts them in the order of citation. False rejects the reading.
bool CheckReadingBridges(const TMolecule& system, TBridgedFused& reading)
{
    TSortedBridgeChains& bridges = reading.Bridges;
    if (bridges.size() == 2 &&
        (ChainsAdjacent(bridges[0], bridges[1], system) || ChainsAdjacent(bridges[1], bridges[0], system))) {
        std::optional<TBridgeChain> joined = JoinBridges(system, bridges[0], bridges[1]);
        if (!joined)
            return false;
        bridges = {std::move(*joined)};
    }
    for (TBridgeChain& bridge : bridges) {
        const std::optional<TBridgeFormula> formula = OrientBridge(system, bridge);
        if (!formula || !HasOrdinaryAtoms(system, bridge))
            return false;
        bridge.Name = NameBridge(*formula);
    }
    std::ranges::stable_sort(bridges, {}, [](const TBridgeChain& bridge) { return NameSortKey(bridge.Name); });
    return true;
}

} // namespace

TReadings FindBridgedFusedReadings(const TMolecule& system)
{
    // What the trial parts are refused for says nothing about the system.
    const TIUErrorInfo earlier = std::exchange(ErrorInfo, {});
    TReadings readings = NamedReadings(system);
    if (!readings.empty() || ErrorInfo.MessageId() != Msg::FusedMultiparent)
        ErrorInfo = earlier;
    std::erase_if(readings, [&](const auto& reading) { return !CheckReadingBridges(system, *reading); });
    return readings;
}

} // namespace qor::naming
