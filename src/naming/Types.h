#pragma once

#include "molecule/Atom.h"

namespace qor::core {
class TBaseStream;
}

namespace qor::molecule {
class TMolecule;
}

// The words of the molecule model that every naming stage uses.
namespace qor::naming {

using molecule::TAtom;
using molecule::TAtomMap;
using molecule::TAtomSet;
using molecule::TElementCode;
using molecule::TMolecule;
using molecule::TNeighbourEntry;

/// The letter of a locant that has none. It sorts just before "a".
inline constexpr char NoLocantLetter = '`';

} // namespace qor::naming
