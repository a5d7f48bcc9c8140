#pragma once

#include "molecule/AtomNMRLabels.h"

namespace qor::molecule {
class TMolecule;
}

namespace qor::labels {

class TLabelCodeMolecule;

/// Numbers from the atom with the largest code along the bonds, around each ring before its side chains.
/// Hydrogen atoms get their neighbour's number and a letter. Ties go to the lower atom number.
molecule::TAtomNMRLabels BuildNMRLabels(TLabelCodeMolecule& structure);

/// The same for any molecule, with a result that does not depend on the order of its atoms except among symmetric ones.
molecule::TAtomNMRLabels LabelAtoms(const molecule::TMolecule& structure);

} // namespace qor::labels
