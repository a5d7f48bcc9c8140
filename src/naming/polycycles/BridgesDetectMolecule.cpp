#include "naming/polycycles/BridgesDetectMolecule.h"

#include "naming/atoms/Composition.h"
#include "naming/state/Preferences.h"

#include <algorithm>

namespace qor::naming {

namespace {

using molecule::TRing;

bool IsLargeRing(const TRing* ring)
{
    constexpr int largestSmallRing = 4;
    return ring->Size() > largestSmallRing;
}

bool IsChargedHeteroAtom(const TAtom& atom)
{
    return atom.Element != "C" && atom.Charge == 1;
}

template <class Test>
bool AnyRingPair(const TMolecule& system, Test test)
{
    for (int first = 0; first < system.Rings.Count(); ++first)
        for (int second = first + 1; second < system.Rings.Count(); ++second)
            if (test(system.Rings[first], system.Rings[second]))
                return true;
    return false;
}

template <class Test>
bool AnyBond(const TMolecule& system, Test test)
{
    for (int atom = 1; atom <= system.Count(); ++atom)
        for (const TNeighbourEntry& bond : system.Atom(atom).Bonds())
            if (atom < bond.Atom && test(atom, bond.Atom))
                return true;
    return false;
}

} // namespace

bool FewerThanTwoLargeRings(const TMolecule& system)
{
    return std::ranges::count_if(system.Rings, IsLargeRing) < 2;
}

bool IsOrthoPairWithTriangles(const TMolecule& system, const TRing& first, const TRing& second)
{
    std::vector<std::pair<int, int>> common;
    for (int position = 1; position <= first.Size(); ++position)
        if (const auto bond = first.CycleBond(position); second.HasCycleBond(bond.first, bond.second))
            common.push_back(bond);
    if (common.size() != 1)
        return false;

    const int c = common.front().first;
    const int b = common.front().second;
    return std::ranges::all_of(first.Atoms, [&](int atom) {
        if (atom == c || atom == b)
            return true;
        const int shared = system.IsBonded(atom, c) ? c : b;
        int links = 0;
        for (const TNeighbourEntry& bond : system.Atom(atom).Bonds()) {
            if (bond.Atom == c || bond.Atom == b || !second.Contains(bond.Atom))
                continue;
            if (++links > 1 || !system.IsBonded(atom, shared) || !system.IsBonded(bond.Atom, shared))
                return false;
        }
        return true;
    });
}

bool HasLargeOrthoPairWithTriangles(const TMolecule& system)
{
    return Preferences().AllowComplexBridgedFused && AnyRingPair(system, [&](const TRing& first, const TRing& second) {
               return IsLargeRing(&first) && IsLargeRing(&second) && IsOrthoPairWithTriangles(system, first, second);
           });
}

bool HasRingsSharingThreeAtoms(const TMolecule& system)
{
    return AnyRingPair(system, [](const TRing& first, const TRing& second) {
        return std::ranges::count_if(first.Atoms, [&](int atom) { return second.Contains(atom); }) > 2;
    });
}

bool HasBondInThreeRings(const TMolecule& system)
{
    return AnyBond(system, [&](int a, int b) {
        const auto holdsBond = [&](const TRing* ring) { return ring->Contains(a) && ring->Contains(b); };
        return std::ranges::count_if(system.Rings, holdsBond) > 2;
    });
}

bool IsHeteroMonocycle(const TMolecule& system)
{
    return system.Rings.Count() == 1 && HasNonCarbonAtom(system.Atoms());
}

bool IsAlternatingSixRing(const TRing& ring, const TMolecule& system)
{
    return ring.Size() == 6 && std::ranges::all_of(ring.Atoms, [&](int atom) {
               int orders = 0;
               for (const int other : ring.Atoms)
                   orders += system.BondOrder(atom, other);
               return orders == 3;
           });
}

bool HasChargedHeteroAtom(std::span<const TAtom> atoms)
{
    return std::ranges::any_of(atoms, IsChargedHeteroAtom);
}

int CountChargedHeteroAtoms(const TMolecule& system)
{
    return static_cast<int>(std::ranges::count_if(system.Atoms(), IsChargedHeteroAtom));
}

bool OnlySiliconHeteroAtoms(std::span<const TAtom> atoms)
{
    return HasNonCarbonAtom(atoms) &&
           std::ranges::all_of(atoms, [](const TAtom& atom) { return atom.Element == "C" || atom.Element == "SI"; });
}

bool HasCumulatedRingBonds(const TMolecule& system)
{
    const auto isMultiple = [](const TNeighbourEntry& bond) {
        const int kind = molecule::BondKind(bond.Bond);
        return kind == molecule::RingDouble || kind == molecule::RingTriple;
    };
    return system.Count() > 2 && std::ranges::any_of(system.Atoms(), [&](const TAtom& atom) {
               return std::ranges::count_if(atom.Bonds(), isMultiple) > 1;
           });
}

bool AllBondsSingle(const TMolecule& system)
{
    return !AnyBond(system, [&](int a, int b) { return system.BondOrder(a, b) > 1; });
}

} // namespace qor::naming
