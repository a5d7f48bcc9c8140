#pragma once

#include "naming/assembly/NameItem.h"

#include <memory>

namespace qor::naming {

class TPolyCycleMolecule;

/// The pieces of a ring system between its spiro atoms. Each spiro atom lies in two of them.
using TSpiroSystemsList = std::vector<std::unique_ptr<TPolyCycleMolecule>>;

/// The candidate names of any ring system, which overwrite its marks 3 to 5; none when it cannot be named.
/// A spiro union with a polycyclic component gets only its kind and its components: see `PolycyclicSpiroNames`.
/// `sorted` keeps one name of each text, in their order.
TIUPACItemCollection NameSpiroSystem(TPolyCycleMolecule& system, bool sorted = false);

/// The names of a union with polycyclic components; none when it is refused.
/// Mark 2 of `system` counts the principal groups on each atom.
TIUPACItemCollection PolycyclicSpiroNames(const TPolyCycleMolecule& system, const TSpiroSystemsList& components);

} // namespace qor::naming
