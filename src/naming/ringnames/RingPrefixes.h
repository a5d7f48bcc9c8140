#pragma once

#include "naming/ringnames/PolyCycleMolecule.h"

namespace qor::naming {

class TComponentNames;

// These hang "hydro" and "dehydro" under `node` as detachable prefixes.

/// From the hydro data of a fusion name.
void AddHydroCombineItems(const TPolyCycleMolecule& system, TCombineItem& node, const TIUPACItem& item);
/// For ring heteroatoms with more bonds than their name implies.
void AddAddedHydrogenItems(const TPolyCycleMolecule& system, TCombineItem& node, const TIUPACItem& item);
/// Where the shared name of a spirobi or spiroter union differs from its components.
void AddSpiroHydroItems(const TPolyCycleMolecule& system, TCombineItem& node, const TIUPACItem& item);

/// Puts "<(2%{R},3%{S})>" in front of the item's name. Without `citeAll` the attachment atom's E or Z is left out.
void AddRingStereoDescriptors(const TPolyCycleMolecule& system, TIUPACItem& item, int attachmentAtom, bool citeAll);
void AddRingStereoComponents(const TMolecule& system, TComponentNames& components, const TIUPACItem& item);

bool IsBenzeneRing(const TMolecule& system);
bool IsSaturatedCarbocycle(const TMolecule& system);
bool HasAtomMarkOne(const TMolecule& system);

} // namespace qor::naming
