// The order of seniority among chains.

#include "naming/atoms/Seniority.h"
#include "naming/detection/ChainSelectingMolecule.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/state/Preferences.h"

#include <algorithm>

namespace qor::naming {
namespace {

constexpr bool Most = true;
constexpr bool Lowest = false;

/// The criteria, each of which narrows one list of chains.
class TChainCriteria
{
public:
    TChainCriteria(const TChainDetectMolecule& structure, TChains& chains, bool includeFirst)
        : m_structure(structure), m_chains(chains), m_includeFirst(includeFirst)
    {}

    void KeepMostPrincipalGroups(int code)
    {
        Keep([&](const TChain& chain) { return m_structure.CountPrincipalGroups(chain, code); }, std::greater());
    }

    void KeepLowestPrincipalLocants(int code)
    {
        Keep([&](const TChain& chain) { return PrincipalLocantText(chain, code); },
             [](const auto& a, const auto& b) { return LongerOrLowerFirst(a, b, Lowest); });
    }

    void KeepOniumCentres(bool countOnly)
    {
        KeepAmongHetero([this](const TChain& chain) { return chain.OniumPositionCodes(m_structure, m_includeFirst); },
                        [=](const auto& a, const auto& b) { return LongerOrLowerFirst(a, b, countOnly); });
    }

    void KeepSeniorChainElement()
    {
        if (!AnyNonCarbonChain(m_chains))
            return;
        if (!std::ranges::all_of(m_chains, IsLoneChalcogenChain) && std::erase_if(m_chains, IsLoneChalcogenChain) > 0)
            return;
        std::erase_if(m_chains, [](const TChain& chain) { return chain.IsCarbonChain(); });
        Keep([this](const TChain& chain) { return chain.ChainElement(m_structure, m_includeFirst); },
             PrecedesInPrefixList);
    }

    void KeepMostHeteroAtoms()
    {
        KeepAmongHetero([this](const TChain& chain) { return chain.SkeletalCount(m_structure, m_includeFirst); },
                        std::greater());
    }

    void KeepLowestHeteroList(THeteroOrder order)
    {
        KeepAmongHetero([&](const TChain& chain) { return chain.HeteroPositions(m_structure, m_includeFirst, order); },
                        &THeterosInfo::IsLowerThan);
    }

    void KeepNonstandardValence(bool countOnly)
    {
        const auto lambdaCodes = [this](const TChain& chain) {
            return chain.IsHomoHeteroChain() ? chain.LambdaCodes(m_structure, m_includeFirst) : std::string();
        };
        KeepAmongHetero(lambdaCodes, [=](const auto& a, const auto& b) { return InterleavedFirst(a, b, countOnly); });
    }

    /// CAS mode settles the replacement chains among themselves, before they meet the others.
    void NarrowReplacementChains()
    {
        TChains best;
        std::ranges::copy_if(m_chains, std::back_inserter(best), &TChain::IsReplacementChain);
        TChainCriteria criteria(m_structure, best, m_includeFirst);
        criteria.KeepMostHeteroAtoms();
        KeepLongestChains(best);
        for (const auto order : {THeteroOrder::SeniorityOnly, THeteroOrder::HeteroFirst, THeteroOrder::Seniority})
            criteria.KeepLowestHeteroList(order);
        std::erase_if(m_chains, [&](const TChain& chain) {
            return chain.IsReplacementChain() &&
                   std::ranges::none_of(best, [&](const TChain& kept) { return kept.SameChain(chain); });
        });
    }

private:
    void Keep(auto keyOf, auto better) { KeepBest(m_chains, keyOf, better); }

    void KeepAmongHetero(auto keyOf, auto better)
    {
        if (AnyNonCarbonChain(m_chains))
            Keep(keyOf, better);
    }

    std::string PrincipalLocantText(const TChain& chain, int code) const
    {
        if (!chain.AcceptsGroupCode(m_structure, code))
            return {};
        const std::vector<int> locants = IsCarbonPassChain(chain) ? m_structure.TerminalPrincipalLocants(chain, code)
                                                                  : m_structure.AttachedPrincipalLocants(chain, code);
        return {locants.begin(), locants.end()};
    }

    const TChainDetectMolecule& m_structure;
    TChains& m_chains;
    bool m_includeFirst = true;
};

} // namespace

void TChainSelectingMolecule::ApplyChainCriteria(TChains& chains, bool includeFirst, bool withPrincipal) const
{
    if (chains.size() < 2)
        return;
    const int code = withPrincipal ? SeniorGroupCode() : 0;
    TChainCriteria criteria(*this, chains, includeFirst);

    if (code > GroupCode::FirstIonic)
        criteria.KeepMostPrincipalGroups(code);
    criteria.KeepOniumCentres(Most);
    criteria.KeepMostPrincipalGroups(code);
    if (IsCASMode())
        criteria.NarrowReplacementChains();
    criteria.KeepSeniorChainElement();
    criteria.KeepMostHeteroAtoms();
    if (!IsCASMode())
        KeepMostMultipleBonds(chains, includeFirst);
    KeepLongestChains(chains);
    // Duplicates fare alike, and finding them is quadratic: so they go only now that few chains are left.
    RemoveDuplicateChains(chains);
    criteria.KeepLowestHeteroList(THeteroOrder::SeniorityOnly);
    if (IsCASMode())
        KeepMostMultipleBonds(chains, includeFirst);
    criteria.KeepNonstandardValence(Most);
    KeepMostDoubleBonds(chains, includeFirst);

    criteria.KeepLowestHeteroList(THeteroOrder::HeteroFirst);
    criteria.KeepLowestHeteroList(THeteroOrder::Seniority);
    criteria.KeepLowestPrincipalLocants(code);
    criteria.KeepOniumCentres(Lowest);
    KeepLowestMultipleBondLocants(chains, includeFirst);
    KeepLowestDoubleBondLocants(chains, includeFirst);
    criteria.KeepNonstandardValence(Lowest);
}

void TChainSelectingMolecule::BreakChainTies(TChains& chains)
{
    KeepMostSubstituents(chains);
    KeepLowestSubstituentLocants(chains, 0);
}

void TChainSelectingMolecule::KeepMostSubstituents(TChains& chains)
{
    const auto count = [this](const TChain& chain) { return SubstituentLocantText(chain, 0).size(); };
    KeepBest(chains, count, std::greater());
}

void TChainSelectingMolecule::KeepLowestSubstituentLocants(TChains& chains, int code)
{
    KeepBest(
        chains, [&](const TChain& chain) { return SubstituentLocantText(chain, code); }, std::less());
}

} // namespace qor::naming
