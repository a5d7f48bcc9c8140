#pragma once

#include "naming/assembly/NameItem.h"
#include "naming/natural/SteroidPosition.h"

// The name of a natural-product parent, with the unsaturation that the structure has in addition or lacks.
namespace qor::naming {

/// One item for each numbering of the entry, in the atoms of the structure; the name is the `ComponentText`.
std::vector<TJustIUPACItem> ParentNameItems(const TSteroidPosition& position);

/// Turns the bonds of each benzene ring so that they start at its lowest locant: estra-1,3,5(10)-triene.
void ArrangeParentBenzeneRings(TMolecule& structure, const TSteroidPosition& position);

/// Adds the endings "ene", "yne" and "ium" and, in IUPAC mode, the hydro and dehydro prefixes.
void FinishParentName(const TMolecule& structure, const TSteroidPosition& position, TJustIUPACItem& numbering);
/// CAS: hangs the hydro and dehydro prefixes among the other prefixes.
void AddHydroDehydroItems(const TMolecule& structure, const TSteroidPosition& position, const TJustIUPACItem& numbering,
                          TCombineItem& parent);

/// -1 when the multiple bonds have lower locants in a, 1 when in b, else 0.
int CompareParentNumberings(const TMolecule& structure, const TSteroidPosition& position, const TJustIUPACItem& a,
                            const TJustIUPACItem& b);

} // namespace qor::naming
