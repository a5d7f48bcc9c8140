#include "tautomers/engine/Fingerprint.h"

#include "molecule/Molecule.h"

#include <algorithm>
#include <numeric>

namespace qor::tautomers {

using namespace molecule;

namespace {

using THashes = std::vector<std::uint64_t>; ///< By atom number.

/// The finaliser of SplitMix64, after which different sums of hashes seldom collide.
std::uint64_t Scramble(std::uint64_t value)
{
    value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9;
    value = (value ^ (value >> 27)) * 0x94D049BB133111EB;
    return value ^ (value >> 31);
}

THashes HashAtoms(const TMolecule& structure)
{
    THashes hashes(structure.Count() + 1);
    for (const TAtom& atom : structure.Atoms()) {
        // The comparison of structures does not count the hydrogens of a charged atom.
        const int hydrogens = atom.Charge == 0 ? atom.HCount : -1;
        hashes[atom.Number] = Scramble(Scramble(atom.Element.First()) + hydrogens);
    }
    return hashes;
}

THashes AddNeighbours(const TMolecule& structure, const THashes& hashes)
{
    THashes wider(hashes.size());
    for (const TAtom& atom : structure.Atoms()) {
        std::uint64_t sum = Scramble(hashes[atom.Number]);
        for (const TNeighbourEntry& bond : atom.Neighbours)
            if (bond.IsOccupied())
                sum += hashes[bond.Atom];
        wider[atom.Number] = Scramble(sum);
    }
    return wider;
}

std::ptrdiff_t CountDistinct(THashes hashes)
{
    std::sort(hashes.begin(), hashes.end());
    return std::unique(hashes.begin(), hashes.end()) - hashes.begin();
}

} // namespace

std::uint64_t HydrogenFingerprint(const TMolecule& structure)
{
    // Each round looks one bond further, until that tells no more atoms apart.
    THashes hashes = HashAtoms(structure);
    for (std::ptrdiff_t before = 0, classes = CountDistinct(hashes); classes > before;) {
        hashes = AddNeighbours(structure, hashes);
        before = std::exchange(classes, CountDistinct(hashes));
    }
    return std::reduce(hashes.begin(), hashes.end());
}

} // namespace qor::tautomers
