#include "naming/stereo/Mancude.h"

#include "molecule/Elements.h"
#include "molecule/Molecule.h"

#include <algorithm>

namespace qor::naming {

using namespace molecule;

namespace {

/// The other end of the atom's only multiple bond, if that is a ring double bond; else 0.
int RingDoubleBondPartner(const TAtom& atom)
{
    if (BondOrderSum(atom) != AtomRecordDegree(atom) + 1)
        return 0;
    for (const TNeighbourEntry& bond : atom.Bonds())
        if (BondKind(bond.Bond) == RingDouble)
            return bond.Atom;
    return 0;
}

bool IsLink(const TNeighbourEntry& bond, const TAtomSet& mancude)
{
    return IsRingBondKind(bond.Bond) && mancude[bond.Atom];
}

/// The atoms whose double bond can move round a ring.
TAtomSet MancudeAtoms(const TMolecule& molecule)
{
    TAtomSet mancude = molecule.NewAtomSet();
    for (const TAtom& atom : molecule.Atoms())
        mancude[atom.Number] = RingDoubleBondPartner(atom) != 0;

    const auto isLink = [&](const TNeighbourEntry& bond) { return IsLink(bond, mancude); };
    for (bool shrunk = true; shrunk;) {
        shrunk = false;
        for (const TAtom& atom : molecule.Atoms())
            if (mancude[atom.Number] &&
                (!mancude[RingDoubleBondPartner(atom)] || std::ranges::count_if(atom.Bonds(), isLink) < 2)) {
                mancude[atom.Number] = false;
                shrunk = true;
            }
    }
    return mancude;
}

} // namespace

std::vector<double> MancudeDuplicateNumbers(const TMolecule& molecule)
{
    const TAtomSet mancude = MancudeAtoms(molecule);
    std::vector<double> numbers(mancude.size());
    for (const TAtom& atom : molecule.Atoms()) {
        if (!mancude[atom.Number])
            continue;
        int sum = 0;
        int count = 0;
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (IsLink(bond, mancude)) {
                sum += ElementNumberOfSymbol(molecule.AtomSymbol(bond.Atom));
                ++count;
            }
        numbers[atom.Number] = static_cast<double>(sum) / count;
    }
    return numbers;
}

} // namespace qor::naming
