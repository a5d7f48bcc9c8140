#pragma once

#include "naming/detection/MultMolecule.h"

namespace qor::naming {

class TComponentNames;

struct TPrincipalChains
{
    TChains Chains; ///< Equally good, each with its `SuffixMark`; empty when there is no principal chain.
    bool Multiparent = false;
};

/// The stage that chooses among chains.
class TChainSelectingMolecule : public TMultMolecule
{
public:
    using TMultMolecule::TMultMolecule;

    TPrincipalChains SelectPrincipalChain();
    /// Keeps the equally best chains. `withPrincipal` needs their `SuffixMark`.
    void ApplyChainCriteria(TChains& chains, bool includeFirst, bool withPrincipal) const;
    /// Most substituents, then their lowest locants.
    void BreakChainTies(TChains& chains);
    void KeepMostSubstituents(TChains& chains);
    void KeepLowestSubstituentLocants(TChains& chains, int code);
    /// One byte, its locant, for each substituent. With a principal code it activates the chain's group set.
    std::string SubstituentLocantText(const TChain& chain, int code);

    /// The groups to express when the chain is the parent.
    TGroupSet ChainGroupSet(int code, const TChain& chain) const;
    /// The compulsory prefixes that are none of these groups, and then the groups.
    TGroupSet WithCompulsoryPrefixes(const TGroupSet& principal) const;
    /// Activates exactly these groups.
    void ActivateGroupSet(const TGroupSet& groups);
    TGroupSet PrincipalGroupsOfChain(const TChain& chain, bool isRMark, int code) const;
    /// The code of a suffix that lies in part a and hangs on part b; 0 when there is none.
    int GroupCodeBetweenParts(int a, int b) const;
    /// Adds the descriptor of each stereocentre.
    void ChainStereoNames(TComponentNames& names, const TChain& chain) const;

private:
    TChains SelectChainsWithoutPrincipalGroup() const;
    TChains SelectChainsBySuffixPasses(int code);
    void SelectChainsByGroupChoice(TChains& chains, int code);
    bool AllowsCarbonPass(int code, int best) const;
    void MergeChains(TChains& chains, TChains more) const;
};

} // namespace qor::naming
