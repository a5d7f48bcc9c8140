#include "lib/core/Numbers.h"
#include "molecule/Molecule.h"
#include "molecule/perception/RingSearch.h"

#include <algorithm>

namespace qor::molecule {
namespace {

constexpr int SmallestRing = 3;

/// The search starts at the atoms that weigh most: those in several rings and in unsaturated ones.
int RingBondWeight(const TAtom& atom)
{
    constexpr int WeightOfKind[] = {0, 10, 20, 20, 25};
    int weight = 0;
    for (const TNeighbourEntry& bond : atom.Bonds())
        if (BondKind(bond.Bond) <= AromaticBond)
            weight += WeightOfKind[BondKind(bond.Bond)];
    return weight;
}

void AddShortestRingThrough(const TMolecule& molecule, int a, int b, TRings& rings)
{
    if (std::optional<TRing> ring = TRing::CreateFromPath(molecule, molecule.RingPathText(a, b, SmallestRing)))
        rings.Add(std::move(*ring));
}

void AddRingsForUncoveredBonds(const TMolecule& molecule, TRings& rings)
{
    for (const TAtom& atom : molecule.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds()) {
            const auto covers = [&](const TRing* ring) { return ring->HasCycleBond(atom.Number, bond.Atom); };
            if (IsRingBondKind(bond.Bond) && std::ranges::none_of(rings, covers))
                AddShortestRingThrough(molecule, atom.Number, bond.Atom, rings);
        }
}

void AddRingsAlongCycle(const TMolecule& molecule, const TRing& ring, TRings& rings)
{
    for (int position = 1; position <= ring.Size(); ++position) {
        const auto [a, b] = ring.CycleBond(position);
        AddShortestRingThrough(molecule, a, b, rings);
    }
}

/// Splits the rings into groups that hang together through `joined`, in the order of each group's first ring.
template <typename Test>
std::vector<std::vector<TRing*>> GroupRings(std::span<TRing* const> rings, Test joined)
{
    std::vector<std::vector<TRing*>> groups;
    std::vector<bool> grouped(rings.size());
    for (std::size_t first = 0; first < rings.size(); ++first) {
        if (grouped[first])
            continue;
        std::vector<TRing*>& group = groups.emplace_back(1, rings[first]);
        for (std::size_t member = 0; member < group.size(); ++member)
            for (std::size_t i = first + 1; i < rings.size(); ++i)
                if (!grouped[i] && joined(*rings[i], *group[member])) {
                    grouped[i] = true;
                    group.push_back(rings[i]);
                }
    }
    return groups;
}

void AddBridgedRings(const TMolecule& molecule, TRings& rings)
{
    const auto bridged = [](const TRing& a, const TRing& b) { return a.SharesTwoBondsWith(b); };
    for (const std::vector<TRing*>& group : GroupRings(rings, bridged)) {
        if (group.size() == 1)
            continue;
        const int largest = std::ranges::max(group, {}, &TRing::Size)->Size();
        for (const TRing* ring : group)
            if (ring->Size() == largest)
                AddRingsAlongCycle(molecule, *ring, rings);
    }
}

/// Distances from a, counted in atoms, as far as is needed to reach b with at least `minimum` of them.
TAtomMap DistancesUntil(const TMolecule& molecule, int a, int b, int minimum, const TAtomSet* excluded)
{
    TAtomMap distances(molecule.Count() + 1);
    distances[a] = 1;
    for (TAtomPath layer{a}; !layer.empty();) {
        TAtomPath next;
        for (const int atom : layer)
            for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds()) {
                const int distance = distances[atom] + 1;
                if (distances.at(bond.Atom) != 0 || (excluded && excluded->at(bond.Atom)) ||
                    (bond.Atom == b && distance < minimum))
                    continue;
                distances[bond.Atom] = distance;
                if (bond.Atom == b)
                    return distances;
                next.push_back(bond.Atom);
            }
        std::ranges::sort(next);
        layer = std::move(next);
    }
    return distances;
}

} // namespace

bool TMolecule::PerceiveStructure()
{
    CountBonds();
    NumberFragments();
    const bool perceived = PerceiveRings();
    PerceiveAromaticity();
    BuildRingSystems();
    return perceived;
}

bool TMolecule::PerceiveRings()
{
    RingSystems.clear();
    Rings.Clear();
    m_ringsPerceived = true;

    int heaviest = 0;
    for (const TAtom& atom : m_atoms)
        heaviest = std::max(heaviest, RingBondWeight(atom));
    const int target = RingCountTarget();
    for (const bool heavyPass : {true, false})
        for (int atom = 1; atom <= Count() && Rings.Count() < target; ++atom)
            if ((RingBondWeight(Atom(atom)) == heaviest) == heavyPass)
                SearchRingsFrom(*this, atom, Rings);

    AddRingsForUncoveredBonds(*this, Rings);
    AddBridgedRings(*this, Rings);
    return true;
}

int TMolecule::EstimatedRingCount(int fragment) const
{
    constexpr int HighestCountedDegree = 5;
    int atoms = 0;
    int bondEnds = 0;
    for (const TAtom& atom : m_atoms)
        if (fragment <= 0 || atom.Fragment == fragment) {
            ++atoms;
            bondEnds += std::min(AtomRecordDegree(atom), HighestCountedDegree);
        }
    return core::TrueRound(bondEnds / 2.0 - atoms + 1);
}

int TMolecule::EstimatedRingTotal() const
{
    int total = 0;
    for (int fragment = 1; fragment <= FragmentCount; ++fragment)
        total += EstimatedRingCount(fragment);
    return total;
}

int TMolecule::RingCountTarget() const
{
    return std::max(EstimatedRingTotal(), BondCount - Count() + 1);
}

TAtomPath TMolecule::RingPathText(int a, int b, int minimum, const TAtomSet* excluded) const
{
    if (!HasAtom(a) || !HasAtom(b))
        return {};
    const TAtomMap distances = DistancesUntil(*this, a, b, minimum, excluded);
    if (distances[b] == 0 || distances[b] < minimum)
        return {};

    TAtomPath path(distances[b], b);
    for (int distance = distances[b] - 1; distance >= 1; --distance) {
        const auto bonds = Atom(path[distance]).Bonds();
        const auto back =
            std::ranges::find_if(bonds, [&](const TNeighbourEntry& bond) { return distances[bond.Atom] == distance; });
        if (back == bonds.end())
            return {};
        path[distance - 1] = back->Atom;
    }
    return path;
}

TRingSystems TMolecule::CollectRingSystems(bool aromaticOnly)
{
    for (TAtom& atom : m_atoms)
        atom.RingSystem = 0;
    std::vector<TRing*> rings;
    for (TRing* ring : Rings)
        if (ring->IsAromatic || !aromaticOnly)
            rings.push_back(ring);
    const auto joined = [this](const TRing& a, const TRing& b) {
        return a.SharesBondWith(*this, b) || (SpiroJoinsRingSystems && a.SharesOneAtomWith(b));
    };

    TRingSystems systems;
    for (const std::vector<TRing*>& group : GroupRings(rings, joined)) {
        TRings& system = systems.emplace_back();
        system.SystemNumber = static_cast<int>(systems.size());
        for (TRing* ring : group) {
            system.AddBorrowed(*ring);
            ring->SystemNumber = system.SystemNumber;
            for (const int atom : ring->Atoms)
                Atom(atom).RingSystem = system.SystemNumber;
        }
    }
    return systems;
}

void TMolecule::MarkRingsSharingBonds()
{
    for (int i = 0; i < Rings.Count(); ++i)
        for (int j = i + 1; j < Rings.Count(); ++j)
            if (Rings[i].SharesTwoBondsWith(Rings[j]))
                Rings[i].SharesBondPath = Rings[j].SharesBondPath = true;
}

} // namespace qor::molecule
