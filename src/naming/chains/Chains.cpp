#include "naming/chains/Chains.h"

#include <algorithm>

namespace qor::naming {
namespace {

std::vector<int> UnsaturatedLocants(const TChain& chain, bool parent)
{
    std::vector<int> locants = chain.MultipleBondLocants(parent, 2);
    std::ranges::copy(chain.MultipleBondLocants(parent, 3), std::back_inserter(locants));
    std::ranges::sort(locants);
    return locants;
}

template <typename LocantsOf>
void KeepMost(TChains& chains, LocantsOf locantsOf)
{
    std::size_t most = 0;
    for (const TChain& chain : chains)
        most = std::max(most, locantsOf(chain).size());
    std::erase_if(chains, [&](const TChain& chain) { return locantsOf(chain).size() < most; });
}

template <typename LocantsOf>
void KeepLowest(TChains& chains, LocantsOf locantsOf)
{
    if (chains.empty())
        return;
    const std::vector<int> lowest = locantsOf(*std::ranges::min_element(chains, {}, locantsOf));
    if (!lowest.empty())
        std::erase_if(chains, [&](const TChain& chain) { return locantsOf(chain) != lowest; });
}

} // namespace

void AppendAll(TChains& chains, const TChains& more)
{
    chains.insert(chains.end(), more.begin(), more.end());
}

bool AnyNonCarbonChain(const TChains& chains)
{
    return std::ranges::any_of(chains, &TChain::IsNonCarbonChain);
}

bool AnyChainHasOnium(const TChains& chains, const TMolecule& molecule, bool parent)
{
    return std::ranges::any_of(chains, [&](const TChain& chain) { return chain.HasOniumAtom(molecule, parent); });
}

void KeepMostMultipleBonds(TChains& chains, bool parent)
{
    KeepMost(chains, [&](const TChain& chain) { return UnsaturatedLocants(chain, parent); });
}

void KeepMostDoubleBonds(TChains& chains, bool parent)
{
    KeepMost(chains, [&](const TChain& chain) { return chain.MultipleBondLocants(parent, 2); });
}

void KeepLongestChains(TChains& chains)
{
    const auto competes = [](const TChain& chain) { return !CASChainSwitch || chain.IsReplacementChain(); };
    int longest = 0;
    for (const TChain& chain : chains)
        if (competes(chain))
            longest = std::max(longest, chain.Count());
    std::erase_if(chains, [&](const TChain& chain) { return competes(chain) && chain.Count() < longest; });
}

void KeepLowestMultipleBondLocants(TChains& chains, bool parent)
{
    KeepLowest(chains, [&](const TChain& chain) { return UnsaturatedLocants(chain, parent); });
}

void KeepLowestDoubleBondLocants(TChains& chains, bool parent)
{
    KeepLowest(chains, [&](const TChain& chain) { return chain.MultipleBondLocants(parent, 2); });
}

void RemoveRChains(TChains& chains)
{
    std::erase_if(chains, [](const TChain& chain) {
        return (chain.IsCarbonChain() || chain.IsReplacementChain()) && chain.Name == "R";
    });
}

void RemoveDuplicateChains(TChains& chains)
{
    TChains distinct;
    for (TChain& chain : chains)
        if (std::ranges::none_of(distinct, [&](const TChain& kept) { return kept.SameChain(chain); }))
            distinct.push_back(std::move(chain));
    chains = std::move(distinct);
}

} // namespace qor::naming
