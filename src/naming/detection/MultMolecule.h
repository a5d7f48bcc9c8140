#pragma once

#include "naming/polycycles/PolycycleDetectMolecule.h"

#include <span>

namespace qor::naming {

/// The stage that recognises a parent which occurs twice, joined by a linking structure.
/// Its checks answer false unless `AllowMultiplicativeNames` is on.
class TMultMolecule : public TPolycycleDetectMolecule
{
public:
    using TPolycycleDetectMolecule::TPolycycleDetectMolecule;

    bool CheckMultiparent(const TChains& chains);
    /// Takes the part numbers of the ring candidates.
    bool CheckMultiparentRings(std::span<const int> ringParts);
    bool CheckMultiparentGroups(int code);
    /// Whether p, a neighbour of a, and q, a neighbour of b, are joined by a link within the atoms of `mask`.
    bool IsLinkBetween(int a, int p, const TAtomSet& mask, int q, int b);

private:
    bool AreChainsLinked(const TChain& a, const TChain& b);
    bool AreRingPartsLinked(int first, int second);
    bool AreGroupsLinked(const TFunctionalGroup& first, const TFunctionalGroup& second);
};

} // namespace qor::naming
