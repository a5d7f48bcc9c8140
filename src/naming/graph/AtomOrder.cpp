#include "naming/graph/AtomOrder.h"

#include "molecule/Elements.h"

#include <algorithm>
#include <numeric>

namespace qor::naming {

using namespace molecule;

namespace {

using TKeys = std::vector<std::vector<int>>;

/// Sorts the atoms by their keys and gives equal keys equal ranks; answers the number of ranks.
int Rank(std::vector<int>& atoms, const TKeys& keys, std::vector<int>& ranks)
{
    std::ranges::stable_sort(atoms, [&](int a, int b) { return keys[a] < keys[b]; });
    int count = 0;
    int previous = 0;
    for (const int atom : atoms) {
        count += keys[atom] != keys[previous];
        ranks[atom] = count;
        previous = atom;
    }
    return count;
}

} // namespace

std::vector<int> AtomsInInvariantOrder(const TMolecule& structure)
{
    std::vector<int> atoms(structure.Count());
    std::iota(atoms.begin(), atoms.end(), 1);
    std::vector<int> ranks(atoms.size() + 1);
    TKeys keys(atoms.size() + 1);
    for (const TAtom& atom : structure.Atoms())
        keys[atom.Number] = {ElementNumberOfSymbol(atom.Element), atom.Charge, atom.HCount, RecordHasRingBond(atom)};

    for (int before = 0, count = 0; (count = Rank(atoms, keys, ranks)) > before; before = count) {
        for (const TAtom& atom : structure.Atoms()) {
            std::vector<int>& key = keys[atom.Number];
            key.assign(1, ranks[atom.Number]);
            for (const TNeighbourEntry& bond : atom.Bonds())
                key.push_back(ranks[bond.Atom]);
            std::sort(key.begin() + 1, key.end());
        }
    }
    return atoms;
}

} // namespace qor::naming
