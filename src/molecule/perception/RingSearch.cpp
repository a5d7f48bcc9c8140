#include "molecule/perception/RingSearch.h"

#include <algorithm>

namespace qor::molecule {
namespace {

/// Where two branches of the search meet: at a bond between atoms of one level, or at one atom (`A` = `B`).
struct TClosure
{
    int A = 0;
    int B = 0;
    int Multiplicity = 1;
};

/// The atoms of a fragment by their distance from a start atom.
class TLayering
{
public:
    TLayering(const TMolecule& molecule, int start) : Levels(molecule.Count() + 1)
    {
        Levels[start] = 1;
        for (TAtomPath layer{start}; !layer.empty();)
            layer = NextLayer(molecule, layer);
    }

    TAtomMap Levels;
    std::vector<TClosure> Closures;

private:
    TAtomPath NextLayer(const TMolecule& molecule, const TAtomPath& layer)
    {
        TAtomPath next;
        for (const int atom : layer)
            for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds()) {
                int& level = Levels.at(bond.Atom);
                if (level == Levels[atom]) {
                    Record(std::min(atom, bond.Atom), std::max(atom, bond.Atom));
                } else if (level == Levels[atom] + 1) {
                    Record(bond.Atom, bond.Atom);
                } else if (level == 0) {
                    level = Levels[atom] + 1;
                    next.push_back(bond.Atom);
                }
            }
        std::ranges::sort(next);
        return next;
    }

    void Record(int a, int b)
    {
        constexpr std::size_t MaxClosures = 100;
        const auto known = std::ranges::find_if(Closures, [=](const TClosure& c) { return c.A == a && c.B == b; });
        if (known != Closures.end())
            ++known->Multiplicity;
        else if (Closures.size() < MaxClosures)
            Closures.push_back({a, b});
    }
};

/// Walks from a closure back towards the start atom until its two sides meet.
class TDescent
{
public:
    TDescent(const TMolecule& molecule, const TAtomMap& levels, const TClosure& closure)
        : m_molecule(molecule), m_levels(levels), m_closure(closure), m_steps(levels.size()), m_back(levels.size()),
          m_meetingsLeft(closure.Multiplicity)
    {
        Reach(closure.A, 1);
        if (closure.B != closure.A)
            Reach(closure.B, 1);
    }

    /// The atoms passed until the next meeting; none when there are no more meetings.
    TAtomPath NextCandidate()
    {
        if (m_meetingsLeft <= 0)
            return {};
        std::ranges::fill(m_back, 0);
        for (const int before = m_meetingsLeft; m_meetingsLeft == before;) {
            if (m_frontier == m_reached.size())
                return {};
            Descend();
        }
        const int top = m_steps[m_reached.back()];
        TAtomPath atoms = m_reached;
        std::erase_if(atoms, [&](int atom) { return m_steps[atom] == top && m_back[atom] == 0; });
        return atoms;
    }

private:
    void Reach(int atom, int step)
    {
        m_steps[atom] = step;
        m_reached.push_back(atom);
    }

    void Descend()
    {
        const std::size_t end = m_reached.size();
        std::sort(m_reached.begin() + m_frontier, m_reached.end());
        for (; m_frontier < end; ++m_frontier) {
            const int atom = m_reached[m_frontier];
            for (const TNeighbourEntry& bond : m_molecule.Atom(atom).Bonds())
                if (m_levels[bond.Atom] <= m_levels[atom])
                    Follow(atom, bond.Atom);
        }
    }

    void Follow(int atom, int next)
    {
        const bool isClosureBond = std::min(atom, next) == m_closure.A && std::max(atom, next) == m_closure.B;
        if (m_steps[next] == m_steps[atom] && !isClosureBond) {
            --m_meetingsLeft;
            m_back[next] = m_back[atom] = atom;
        } else if (m_steps[next] == m_steps[atom] + 1) {
            --m_meetingsLeft;
            --m_back[next];
        } else if (m_steps[next] == 0) {
            Reach(next, m_steps[atom] + 1);
        }
    }

    const TMolecule& m_molecule;
    const TAtomMap& m_levels;
    TClosure m_closure;
    TAtomMap m_steps; ///< At which step an atom was reached.
    TAtomMap m_back;  ///< Not 0 for the atoms where the sides met.
    TAtomPath m_reached;
    std::size_t m_frontier = 0; ///< The first of `m_reached` that is still to be walked on from.
    int m_meetingsLeft = 0;
};

/// The ring that remains of the atoms once their loose ends are cut; nothing when it branches.
std::optional<TRing> ValidateRingCandidate(const TMolecule& molecule, TAtomPath atoms)
{
    TRing ring = TRing::CreatePacked(atoms);
    const auto ringNeighbours = [&](int atom) {
        return std::ranges::count_if(molecule.Atom(atom).Bonds(),
                                     [&](const TNeighbourEntry& bond) { return ring.Contains(bond.Atom); });
    };
    if (std::erase_if(atoms, [&](int atom) { return ringNeighbours(atom) < 2; }) > 0)
        ring = TRing::CreatePacked(atoms);
    if (ring.Size() < 2 || std::ranges::any_of(atoms, [&](int atom) { return ringNeighbours(atom) > 2; }))
        return std::nullopt;
    return ring;
}

} // namespace

void SearchRingsFrom(const TMolecule& molecule, int start, TRings& rings)
{
    const TLayering layering(molecule, start);
    for (const TClosure& closure : layering.Closures) {
        TDescent descent(molecule, layering.Levels, closure);
        for (TAtomPath atoms = descent.NextCandidate(); !atoms.empty(); atoms = descent.NextCandidate()) {
            std::optional<TRing> ring = ValidateRingCandidate(molecule, std::move(atoms));
            if (ring && !rings.Contains(*ring) && ring->OrderAroundCycle(molecule))
                rings.Add(std::move(*ring));
        }
    }
}

} // namespace qor::molecule
