#pragma once

#include "molecule/Molecule.h"
#include "molecule/Position.h"

namespace qor::molecule {

/// Remembers the handedness that wedges give their centres, so that it can be restored after the atoms have moved.
class TStereoConfKeeper
{
public:
    /// The positions are in atom order; only x and y count. Throws `EFail` when there are too few.
    TStereoConfKeeper(const TMolecule& molecule, std::span<const TPosition> positions);

    /// The wedges, each as the atom numbers of its narrow and its wide end, that must change between solid and
    /// hashed for every centre to keep its handedness at the new positions.
    std::vector<std::pair<int, int>> InvertedBonds(std::span<const TPosition> positions) const;

private:
    struct TCentre
    {
        TAtom Atom;
        double Handedness = 0; ///< 1 or -1
    };

    int m_atomCount = 0;
    std::vector<TCentre> m_centres;
};

} // namespace qor::molecule
