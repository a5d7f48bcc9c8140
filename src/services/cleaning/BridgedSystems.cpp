// Reduces each bridged ring system to one main ring and the bridges across it.

#include "services/cleaning/OptimizeMolecule.h"

#include <algorithm>

namespace qor::cleaning {
namespace {

/// A removed ring stays in the list, without atoms, until the list is packed.
bool IsRemoved(const TRing& ring)
{
    return ring.Size() == 0;
}

bool IsEnvelopeOf(const TRing& ring, const TRing& a, const TRing& b)
{
    const auto sharedWith = [&](const TRing& other) {
        return std::ranges::count_if(ring.Atoms, [&](int atom) { return other.Contains(atom); });
    };
    return std::ranges::all_of(ring.Atoms, [&](int atom) { return a.Contains(atom) || b.Contains(atom); }) &&
           (sharedWith(a) > 2 || sharedWith(b) > 2);
}

int CountNeighboursIn(const molecule::TAtom& atom, const TAtomSet& set)
{
    return static_cast<int>(std::ranges::count_if(atom.Bonds(), [&](const auto& bond) { return set[bond.Atom]; }));
}

} // namespace

bool TBridge::Contains(int atom) const
{
    return std::ranges::find(Atoms, atom) != Atoms.end();
}

void TOptimizeMolecule::PrepareBridgedSystems()
{
    m_bridges.clear();
    m_rings.clear();
    for (const TRing* ring : Rings)
        m_rings.push_back(*ring);
    RemoveEnvelopeRings();

    std::vector<bool> inSystem(m_rings.size());
    for (std::size_t first = 0; first < inSystem.size(); ++first) {
        if (inSystem[first])
            continue;
        TRingGroup system{first};
        for (std::size_t member = 0; member < system.size(); ++member)
            for (std::size_t i = first + 1; i < inSystem.size(); ++i)
                if (!inSystem[i] && m_rings[i].SharesTwoBondsWith(m_rings[system[member]])) {
                    inSystem[i] = true;
                    system.push_back(i);
                }
        if (system.size() > 1) {
            AddEnvelopeRing(system);
            BuildBridges(system);
        }
    }
    PackRings();
}

void TOptimizeMolecule::RemoveEnvelopeRings()
{
    for (auto a = m_rings.begin(); a != m_rings.end(); ++a)
        for (auto b = a + 1; b != m_rings.end(); ++b)
            for (auto ring = m_rings.begin(); ring != m_rings.end(); ++ring)
                if (ring != a && ring != b && !IsRemoved(*a) && !IsRemoved(*b) && IsEnvelopeOf(*ring, *a, *b))
                    *ring = TRing();
    PackRings();
}

void TOptimizeMolecule::PackRings()
{
    std::erase_if(m_rings, IsRemoved);
}

void TOptimizeMolecule::AddEnvelopeRing(TRingGroup& system)
{
    TRing envelope = m_rings[system.front()];
    std::vector<bool> merged(system.size());
    for (bool grown = true; std::exchange(grown, false);)
        for (std::size_t i = 1; i < system.size(); ++i) {
            const TRing& ring = m_rings[system[i]];
            if (merged[i] || !ring.SharesTwoBondsWith(envelope))
                continue;
            merged[i] = grown = true;
            envelope = TRing::CreateEnvelope(envelope, *this, ring).value_or(envelope);
        }

    if (std::ranges::none_of(system, [&](std::size_t i) { return m_rings[i].CompareWith(envelope) == 0; })) {
        system.push_back(m_rings.size());
        m_rings.push_back(std::move(envelope));
    }
}

void TOptimizeMolecule::BuildBridges(const TRingGroup& system)
{
    const std::size_t main = ChooseMainRing(system);
    const TRing& mainRing = m_rings[main];
    const TAtomSet bridgeSet = BridgeSet(system, mainRing);
    for (const std::size_t i : system)
        if (i != main)
            m_rings[i] = TRing();

    const auto isInterior = [&](int atom) {
        return bridgeSet[atom] && !mainRing.Contains(atom) && CountNeighboursIn(Atom(atom), bridgeSet) >= 2;
    };
    TAtomSet taken = NewAtomSet();
    for (int first = 1; first <= Count(); ++first) {
        if (taken[first] || !isInterior(first))
            continue;
        TBridge bridge{{first}, mainRing};
        taken[first] = true;
        for (std::size_t known = 0; std::exchange(known, bridge.Atoms.size()) < bridge.Atoms.size();)
            for (int atom = 1; atom <= Count(); ++atom)
                for (const TNeighbourEntry& bond : BondsOf(atom))
                    if (taken[atom] && bridgeSet[bond.Atom] && !taken[bond.Atom] && isInterior(atom)) {
                        taken[bond.Atom] = true;
                        bridge.Atoms.push_back(bond.Atom);
                    }
        m_bridges.push_back(std::move(bridge));
    }
}

std::size_t TOptimizeMolecule::ChooseMainRing(const TRingGroup& system) const
{
    return std::ranges::min(
        system, {}, [&](std::size_t i) { return std::pair(-m_rings[i].Size(), MainRingScore(system, m_rings[i])); });
}

/// Low for a ring that was drawn around the rest of its system and that carries substituents and multiple bonds.
double TOptimizeMolecule::MainRingScore(const TRingGroup& system, const TRing& ring) const
{
    const TPlanePoint centre = RingCentroid(ring);
    double score = 0;
    for (const std::size_t other : system)
        for (const int atom : m_rings[other].Atoms)
            if (!ring.Contains(atom))
                score += Distance(At(atom), centre);
    for (const int atom : ring.Cycle)
        score -= NeighbourCount(atom) + (BondOrder(atom, ring.NextInCycle(atom)) != 1);
    return score;
}

/// The system's atoms outside the main ring, and the bridgeheads.
TAtomSet TOptimizeMolecule::BridgeSet(const TRingGroup& system, const TRing& mainRing) const
{
    TAtomSet outside = NewAtomSet();
    for (const std::size_t i : system)
        for (const int atom : m_rings[i].Atoms)
            outside[atom] = !mainRing.Contains(atom);

    TAtomSet set = outside;
    for (const int atom : mainRing.Atoms)
        set[atom] = CountNeighboursIn(Atom(atom), outside) > 0;
    for (int atom = 1; atom <= Count(); ++atom)
        set[atom] = set[atom] && CountNeighboursIn(Atom(atom), set) > 0;
    return set;
}

} // namespace qor::cleaning
