#pragma once

#include "molecule/Molecule.h"

namespace qor::tautomers {

/// The rules move hydrogen counts, not atoms. This remembers the hydrogen atoms that say more than a count does:
/// deuterium, tritium, and those on a wedge.
class TKeptHydrogens
{
public:
    /// Folds every hydrogen atom of the molecule into its neighbour's count.
    explicit TKeptHydrogens(molecule::TMolecule& structure);

    /// Puts them back into a tautomer of that molecule. An isotope whose atom has run out of hydrogens goes to an atom
    /// that gained one; a wedge stays only on an atom whose hydrogens did not change.
    void RestoreInto(molecule::TMolecule& tautomer) const;

private:
    struct THydrogen
    {
        molecule::TAtom Record; ///< Without bonds.
        int Holder = 0;
        int Bond = molecule::ChainSingle; ///< As seen from the holder.
    };

    std::vector<THydrogen> m_hydrogens;
    std::vector<int> m_inputCounts; ///< By atom number.
};

} // namespace qor::tautomers
