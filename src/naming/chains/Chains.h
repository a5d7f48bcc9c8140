#pragma once

#include "naming/chains/Chain.h"

// The candidates for a principal chain, and the filters that narrow them. Each keeps the order of what it leaves.
namespace qor::naming {

using TChains = std::vector<TChain>;

/// Set around the filters of CAS mode: `KeepLongestChains` then leaves all but replacement chains alone.
inline bool CASChainSwitch = false;

void AppendAll(TChains& chains, const TChains& more);
bool AnyNonCarbonChain(const TChains& chains);
bool AnyChainHasOnium(const TChains& chains, const TMolecule& molecule, bool parent);

void KeepMostMultipleBonds(TChains& chains, bool parent);
void KeepMostDoubleBonds(TChains& chains, bool parent);
void KeepLongestChains(TChains& chains);
/// These two remove nothing when some chain has no such bond.
void KeepLowestMultipleBondLocants(TChains& chains, bool parent);
void KeepLowestDoubleBondLocants(TChains& chains, bool parent);
/// Removes the carbon and replacement chains whose name is "R".
void RemoveRChains(TChains& chains);
void RemoveDuplicateChains(TChains& chains);

} // namespace qor::naming
