#pragma once

#include "molecule/Molecule.h"
#include "molecule/molfile/MolFile.h"

// Between the lines of a molfile and the records of a molecule.
namespace qor::molecule {

/// Adds the atoms, without hydrogens, and the unclassified bonds to an empty molecule. The larger extent of the
/// drawing spans 0 to 1000, y pointing down. Throws `EFail` for an atom with more than `MaxNeighbours` bonds.
void BuildConnectionTable(TMolecule& molecule, const TMolFile& file);

/// The hydrogens that a reader takes the atom to have, which has the bonds and charge of `line` already.
int ImpliedHydrogens(TAtom atom, const TMolFileAtom& line);

/// The molfile of a molecule, with every atom at the origin.
TMolFile DescribeMolecule(const TMolecule& molecule);

} // namespace qor::molecule
