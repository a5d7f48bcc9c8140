#include "naming/graph/Paths.h"

#include "molecule/Molecule.h"
#include "naming/state/Progress.h"

#include <algorithm>

namespace qor::naming {

namespace {

constexpr int PathsBetweenReports = 1024;

/// A depth-first walk that enters only atoms from which the goal can still be reached,
/// so its time grows with the number of paths found and not with that of the dead ends.
class TPathSearch
{
public:
    TPathSearch(const TMolecule& molecule, int goal, TAtomSet blocked, TPathCollection& paths)
        : m_molecule(molecule), m_goal(goal), m_taken(std::move(blocked)), m_paths(paths)
    {
        m_taken.resize(molecule.Count() + 1);
    }

    bool Start(int from, int next)
    {
        m_taken[from] = true;
        return !AtomsThatReachGoal()[next] || Walk(from, next);
    }

private:
    bool Walk(int from, int atom)
    {
        m_path.AddBond(from, atom);
        m_taken[atom] = true;
        const bool complete = atom == m_goal ? KeepPath() : WalkOn(atom, from);
        m_taken[atom] = false;
        m_path.Bonds.pop_back();
        return complete;
    }

    bool WalkOn(int atom, int from)
    {
        const auto bonds = m_molecule.Atom(atom).Bonds();
        // The way to the goal that let us in leads on through the only other neighbour.
        const bool branches = m_molecule.NeighbourCount(atom) > 2;
        const TAtomSet open = branches ? AtomsThatReachGoal() : TAtomSet();
        for (const TNeighbourEntry& bond : bonds)
            if ((branches ? open[bond.Atom] != 0 : bond.Atom != from) && !Walk(atom, bond.Atom))
                return false;
        return true;
    }

    bool KeepPath()
    {
        if (std::ssize(m_paths) >= MaxPathCount)
            return false;
        m_paths.push_back(m_path);
        const int count = static_cast<int>(m_paths.size());
        return count % PathsBetweenReports != 0 || ContinueSearch(count, MaxPathCount);
    }

    TAtomSet AtomsThatReachGoal() const
    {
        TAtomSet reached(m_taken.size());
        std::vector<int> queue;
        const auto visit = [&](int atom) {
            if (!m_taken[atom] && !std::exchange(reached[atom], true))
                queue.push_back(atom);
        };
        visit(m_goal);
        for (std::size_t next = 0; next < queue.size(); ++next)
            for (const TNeighbourEntry& bond : m_molecule.Atom(queue[next]).Bonds())
                visit(bond.Atom);
        return reached;
    }

    const TMolecule& m_molecule;
    int m_goal = 0;
    TAtomSet m_taken;
    TPath m_path;
    TPathCollection& m_paths;
};

} // namespace

void TPath::Reverse()
{
    std::ranges::reverse(Bonds);
    for (TPathBond& bond : Bonds)
        std::swap(bond.From, bond.To);
}

bool EnumeratePaths(const TMolecule& molecule, int from, int to, const TAtomSet& blocked, TPathCollection& paths)
{
    for (int slot = 1; slot <= molecule::MaxNeighbours; ++slot)
        if (!EnumeratePathsVia(molecule, from, slot, blocked, paths, to))
            return false;
    return true;
}

bool EnumeratePathsVia(const TMolecule& molecule, int from, int slot, const TAtomSet& blocked, TPathCollection& paths,
                       int to)
{
    const TNeighbourEntry& first = molecule.GetAtom(from).Neighbours.at(slot - 1);
    if (!first.IsOccupied() || !molecule.HasAtom(to))
        return true;
    return TPathSearch(molecule, to, blocked, paths).Start(from, first.Atom);
}

} // namespace qor::naming
