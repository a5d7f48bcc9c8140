#include "molecule/Ring.h"

#include "molecule/Molecule.h"
#include "molecule/streams/ListStream.h"

#include <algorithm>

namespace qor::molecule {
namespace {

constexpr int SmallestRing = 3;
constexpr int RingListDelta = 2;

template <typename Test>
int CountNeighbours(const TMolecule& molecule, int atom, Test test)
{
    return static_cast<int>(std::ranges::count_if(molecule.GetAtom(atom).Bonds(), test, &TNeighbourEntry::Atom));
}

} // namespace

TRing TRing::CreatePacked(TAtomPath atoms)
{
    std::erase(atoms, 0);
    std::ranges::sort(atoms);
    TRing ring(static_cast<int>(atoms.size()));
    ring.Atoms = std::move(atoms);
    return ring;
}

std::optional<TRing> TRing::CreateFromPath(const TMolecule& molecule, TAtomPath path)
{
    TRing ring = CreatePacked(std::move(path));
    if (ring.Size() < SmallestRing || !ring.OrderAroundCycle(molecule) ||
        !molecule.HasBond(ring.Cycle.back(), ring.Cycle.front()))
        return std::nullopt;
    return ring;
}

TRing TRing::CreateCycleFrom(const TMolecule& molecule, int a, int b, const TRing& ring)
{
    TRing result = CreatePacked(ring.Atoms);
    TAtomPath walk{b, a};
    while (std::ssize(walk) < result.Size()) {
        const auto bonds = molecule.GetAtom(walk.back()).Bonds();
        const auto next = std::ranges::find_if(bonds, [&](const TNeighbourEntry& bond) {
            return result.Contains(bond.Atom) && bond.Atom != walk[walk.size() - 2];
        });
        if (next == bonds.end())
            break;
        walk.push_back(next->Atom);
    }
    walk.resize(result.Size());
    result.Cycle = std::move(walk);
    return result;
}

std::optional<TRing> TRing::CreateEnvelope(const TRing& ring, const TMolecule& molecule, const TRing& other)
{
    const auto isShared = [&](int atom) { return ring.Contains(atom) && other.Contains(atom); };
    TAtomPath outline;
    std::ranges::set_union(ring.Atoms, other.Atoms, std::back_inserter(outline));
    std::erase_if(outline, [&](int atom) { return isShared(atom) && CountNeighbours(molecule, atom, isShared) >= 2; });
    return CreateFromPath(molecule, std::move(outline));
}

TRing TRing::CreateFromStream(core::TBaseStream& stream)
{
    const int size = stream.ReadInt16();
    CheckRead(stream, size >= 1 && size <= MaxAtoms);
    TRing ring(size);
    ring.SystemNumber = stream.ReadInt16();
    ring.IsAromatic = stream.ReadBoolean();
    for (TAtomPath* atoms : {&ring.Atoms, &ring.Cycle})
        for (int& atom : *atoms) {
            atom = stream.ReadInt16();
            CheckRead(stream, atom >= 0 && atom <= MaxAtoms);
        }
    return ring;
}

void TRing::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInt16(Size());
    stream.WriteInt16(SystemNumber);
    stream.WriteBoolean(IsAromatic);
    for (const TAtomPath* atoms : {&Atoms, &Cycle})
        for (const int atom : *atoms)
            stream.WriteInt16(atom);
}

void TRing::Grow(int size)
{
    if (size <= Size())
        return;
    Atoms.resize(size);
    Cycle.resize(size);
}

void TRing::SetAtom(int position, int atom)
{
    if (position < 1)
        return;
    Grow(position);
    Atoms[position - 1] = atom;
}

void TRing::InsertSorted(int atom)
{
    const auto place = std::ranges::find_if(Atoms, [atom](int stored) { return stored == 0 || stored > atom; });
    if (place == Atoms.end())
        return;
    if (*place != 0)
        std::shift_right(place, Atoms.end(), 1);
    *place = atom;
}

int TRing::PositionOf(int atom) const
{
    const auto found = std::ranges::find(Atoms, atom);
    return found != Atoms.end() ? static_cast<int>(found - Atoms.begin()) + 1 : -1;
}

int TRing::StepInCycle(int atom, int steps) const
{
    const auto found = std::ranges::find(Cycle, atom);
    return found != Cycle.end() ? Cycle[(found - Cycle.begin() + steps) % Cycle.size()] : 0;
}

std::pair<int, int> TRing::CycleBond(int position) const
{
    if (position < 1 || position > Size())
        return {0, 0};
    return {Cycle[position - 1], Cycle[position % Size()]};
}

bool TRing::HasCycleBond(int a, int b) const
{
    return b != 0 && (NextInCycle(a) == b || PreviousInCycle(a) == b);
}

bool TRing::SharesBondWith(const TMolecule& molecule, const TRing& other) const
{
    const auto isShared = [&](int atom) { return other.Contains(atom) && Contains(atom); };
    return std::ranges::any_of(
        Atoms, [&](int atom) { return other.Contains(atom) && CountNeighbours(molecule, atom, isShared) > 0; });
}

bool TRing::SharesOneAtomWith(const TRing& other) const
{
    return std::ranges::count_if(Atoms, [&](int atom) { return other.Contains(atom); }) == 1;
}

bool TRing::SharesTwoBondsWith(const TRing& other) const
{
    int shared = 0;
    for (int position = 1; position <= Size() && shared < 2; ++position) {
        const auto [a, b] = CycleBond(position);
        shared += other.HasCycleBond(a, b);
    }
    return shared >= 2;
}

int TRing::CompareWith(const TRing& other) const
{
    const auto order = Size() != other.Size() ? Size() <=> other.Size() : Atoms <=> other.Atoms;
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

bool TRing::OrderAroundCycle(const TMolecule& molecule)
{
    Cycle.assign(Atoms.size(), 0);
    if (Atoms.empty())
        return true;
    Cycle.front() = Atoms.front();
    TAtomPath unplaced(Atoms.begin() + 1, Atoms.end());
    const auto isUnplaced = [&](int atom) { return std::ranges::find(unplaced, atom) != unplaced.end(); };

    for (int place = 1; place < Size(); ++place) {
        const int previous = Cycle[place - 1];
        // Taking the atom with the fewest ways on first keeps a chord from cutting atoms off.
        const auto leadsOn = [&](int atom) { return atom != previous && (atom == Cycle.front() || isUnplaced(atom)); };
        int fewestWays = MaxNeighbours + 1;
        for (const int candidate : unplaced) {
            if (!molecule.IsBonded(previous, candidate))
                continue;
            if (const int ways = CountNeighbours(molecule, candidate, leadsOn); ways < fewestWays) {
                fewestWays = ways;
                Cycle[place] = candidate;
            }
        }
        if (Cycle[place] == 0)
            return false;
        std::erase(unplaced, Cycle[place]);
    }
    return Cycle.front() != 0;
}

TRings::TRings(const TRings& other) : SystemNumber(other.SystemNumber)
{
    for (TRing* ring : other)
        m_rings.push_back(other.Owns(ring) ? m_owned.emplace_back(std::make_unique<TRing>(*ring)).get() : ring);
}

TRings TRings::CreateFromStream(core::TBaseStream& stream)
{
    TRings rings;
    ReadSortedList(stream, [&] {
        rings.m_owned.push_back(std::make_unique<TRing>(TRing::CreateFromStream(stream)));
        rings.m_rings.push_back(rings.m_owned.back().get());
    });
    return rings;
}

void TRings::WriteTo(core::TBaseStream& stream) const
{
    WriteSortedList(stream, Count(), RingListDelta, [&](int index) { m_rings[index]->WriteTo(stream); });
}

std::vector<TRing*>::const_iterator TRings::PlaceOf(const TRing& ring) const
{
    return std::ranges::partition_point(m_rings, [&](const TRing* stored) { return stored->CompareWith(ring) < 0; });
}

bool TRings::Owns(const TRing* ring) const
{
    return std::ranges::any_of(m_owned, [ring](const auto& owned) { return owned.get() == ring; });
}

int TRings::IndexOf(const TRing& ring) const
{
    const auto place = PlaceOf(ring);
    return place != end() && (*place)->CompareWith(ring) == 0 ? static_cast<int>(place - begin()) : -1;
}

TRing* TRings::Add(std::unique_ptr<TRing> ring)
{
    return AddBorrowed(*ring) ? m_owned.emplace_back(std::move(ring)).get() : nullptr;
}

TRing* TRings::AddBorrowed(TRing& ring)
{
    return Contains(ring) ? nullptr : *m_rings.insert(PlaceOf(ring), &ring);
}

void TRings::RemoveAt(int index)
{
    const TRing* ring = m_rings.at(index);
    m_rings.erase(m_rings.begin() + index);
    std::erase_if(m_owned, [ring](const auto& owned) { return owned.get() == ring; });
}

void TRings::Clear()
{
    m_rings.clear();
    m_owned.clear();
}

} // namespace qor::molecule
