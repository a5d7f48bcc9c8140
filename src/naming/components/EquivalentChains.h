#pragma once

#include "naming/chains/Chains.h"

namespace qor::naming {

/// False when the chains part at one place into bare tails of one length, as the two of an isopropyl group do.
/// They then give one name, and only one of them need be tried.
bool ChainsDiffer(const TMolecule& molecule, const TChains& chains);

/// Of the chains that start with one bond and do not differ, only the first stays.
void DropEquivalentChains(const TMolecule& molecule, TChains& chains);

} // namespace qor::naming
