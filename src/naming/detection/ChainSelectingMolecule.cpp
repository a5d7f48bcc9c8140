#include "naming/detection/ChainSelectingMolecule.h"

#include "naming/assembly/ComponentNames.h"
#include "naming/chains/ChainGroups.h"
#include "naming/stereo/Descriptors.h"

#include <algorithm>

namespace qor::naming {
namespace {

/// A chain has two ends, so with more groups than that their carbons stay outside.
constexpr int MostTerminalGroups = 2;

TChains Marked(TChains chains, std::string_view suffixMark)
{
    for (TChain& chain : chains)
        chain.Name = suffixMark;
    return chains;
}

/// The substituents of the group that are cited as prefixes of the chain, as on the nitrogen of an amide.
int GroupPrefixCount(const TFunctionalGroup& group, const TChain& chain)
{
    return static_cast<int>(std::ranges::count_if(group.Atoms(), [&](const TAtom& atom) {
        return TensOfCode(group.AttachmentCode(atom.Number)) == AttachmentClass::Prefix &&
               !chain.ContainsAtom(group.Target(atom.Number));
    }));
}

} // namespace

TPrincipalChains TChainSelectingMolecule::SelectPrincipalChain()
{
    TPrincipalChains result;
    if (ChainPartCount == 0)
        return result;
    if (const int code = SeniorGroupCode(); code >= GroupCode::FirstPrincipal)
        result.Chains = SelectChainsBySuffixPasses(code);
    if (result.Chains.empty())
        result.Chains = SelectChainsWithoutPrincipalGroup();
    result.Multiparent = CheckMultiparent(result.Chains);
    BreakChainTies(result.Chains);
    return result;
}

TChains TChainSelectingMolecule::SelectChainsWithoutPrincipalGroup() const
{
    TChains chains = EnumerateChains(0, TChainPass::Plain);
    ApplyChainCriteria(chains, true, false);
    return chains;
}

TChains TChainSelectingMolecule::SelectChainsBySuffixPasses(int code)
{
    TChains chains = Marked(EnumerateAttachedChains(code), SuffixMark::Attached);
    ApplyChainCriteria(chains, true, true);
    const bool takesSuffix = chains.empty() || chains.front().AcceptsGroupCode(*this, code);
    if (takesSuffix && AllowsCarbonPass(code, chains.empty() ? 0 : CountPrincipalGroups(chains.front(), code)))
        MergeChains(chains, Marked(EnumerateCarbonPassChains(code), SuffixMark::Carbon));
    SelectChainsByGroupChoice(chains, code);
    return chains;
}

void TChainSelectingMolecule::SelectChainsByGroupChoice(TChains& chains, int code)
{
    int best = chains.empty() ? 0 : CountPrincipalGroups(chains.front(), code);
    if (best == 0)
        return;
    for (const TChainPass pass : {TChainPass::Attached, TChainPass::Carbon}) {
        if (pass == TChainPass::Carbon && !AllowsCarbonPass(code, best))
            break;
        if (TChains more = EnumerateChainsByGroupChoice(code, best, pass); !more.empty())
            MergeChains(chains, std::move(more));
    }
}

bool TChainSelectingMolecule::AllowsCarbonPass(int code, int best) const
{
    const TTableGroup* group = TableGroupOfCode(code);
    return best <= MostTerminalGroups && group && group->HasChainSuffix();
}

void TChainSelectingMolecule::MergeChains(TChains& chains, TChains more) const
{
    ApplyChainCriteria(more, true, true);
    RemoveRChains(chains);
    AppendAll(chains, more);
    ApplyChainCriteria(chains, true, true);
}

std::string TChainSelectingMolecule::SubstituentLocantText(const TChain& chain, int code)
{
    const int last = chain.AtomCount(true);
    std::string text;
    int locant = 0;
    for (const int atom : chain.Atoms()) {
        ++locant;
        const int chainNeighbours = (locant > 1 ? 1 : 0) + (locant < last ? 1 : 0);
        text.append(NeighbourCount(atom) - chainNeighbours, static_cast<char>(locant));
    }
    if (code <= GroupCode::FirstPrincipal || DetectedGroups.empty())
        return text;

    ActivateGroupSet(ChainGroupSet(code, chain));
    const TGroupSet suffixes = PrincipalGroupsOfChain(chain, !IsCarbonPassChain(chain), code);
    if (suffixes.size() != 2)
        return text;
    const auto hangsOn = IsCarbonPassChain(chain) ? HasGroupCarbonOn : HasRAtomOn;
    for (const TFunctionalGroup* group : suffixes) {
        const bool atStart = hangsOn(*group, chain.FirstAtom());
        text.insert(atStart ? 0 : text.size(), GroupPrefixCount(*group, chain), static_cast<char>(atStart ? 1 : last));
    }
    return text;
}

TGroupSet TChainSelectingMolecule::ChainGroupSet(int code, const TChain& chain) const
{
    TGroupSet groups = WithCompulsoryPrefixes(PrincipalGroupsOfChain(chain, !IsCarbonPassChain(chain), code));
    std::erase_if(groups, [&](const TFunctionalGroup* group) {
        return group->Kind == TGroupKind::CompulsoryPrefix && GroupAtEnd(chain, *group);
    });
    return groups;
}

TGroupSet TChainSelectingMolecule::WithCompulsoryPrefixes(const TGroupSet& principal) const
{
    TGroupSet groups;
    for (const auto& group : DetectedGroups) {
        const auto isSame = [&](const TFunctionalGroup* other) { return SameFunctionalGroups(*group, *other); };
        if (group->Kind == TGroupKind::CompulsoryPrefix && std::ranges::none_of(principal, isSame))
            groups.push_back(group.get());
    }
    groups.insert(groups.end(), principal.begin(), principal.end());
    return groups;
}

void TChainSelectingMolecule::ActivateGroupSet(const TGroupSet& groups)
{
    for (const auto& group : DetectedGroups)
        group->Active = std::ranges::find(groups, group.get()) != groups.end();
    MarkSkeletonAtoms();
}

TGroupSet TChainSelectingMolecule::PrincipalGroupsOfChain(const TChain& chain, bool isRMark, int code) const
{
    const std::vector<int> atoms = chain.Atoms();
    const auto hangsOnChain = [&](const TFunctionalGroup& group) {
        return ChainAvoidsGroupAtoms(chain, group, 0) &&
               std::ranges::any_of(atoms, [&](int atom) { return HasRAtomOn(group, atom); });
    };
    const auto endsChain = [&](const TFunctionalGroup& group) {
        if (chain.Bonds.empty())
            return HasGroupCarbonOn(group, chain.Atom);
        return (HasGroupCarbonOn(group, chain.FirstAtom()) && HasRAtomOn(group, chain.Bonds.front().To)) ||
               (HasGroupCarbonOn(group, chain.LastAtom()) && HasRAtomOn(group, chain.Bonds.back().From));
    };
    TGroupSet groups = PrincipalEntries(code);
    std::erase_if(groups, [&](const TFunctionalGroup* group) {
        return group->Kind != TGroupKind::Suffix || !(isRMark ? hangsOnChain(*group) : endsChain(*group));
    });
    return groups;
}

int TChainSelectingMolecule::GroupCodeBetweenParts(int a, int b) const
{
    for (const auto& group : DetectedGroups) {
        const auto hangsOnB = [&](const TAtom& atom) {
            return group->IsRAtom(atom.Number) && PartOfAtom[group->Target(atom.Number)] == b;
        };
        if ((group->Kind == TGroupKind::Suffix || group->Kind == TGroupKind::Special) &&
            PartOfAtom[group->LastHeteroTarget()] == a && std::ranges::any_of(group->Atoms(), hangsOnB))
            return group->Code;
    }
    return 0;
}

void TChainSelectingMolecule::ChainStereoNames(TComponentNames& names, const TChain& chain) const
{
    if (chain.Bonds.empty())
        return;
    int locant = 0;
    for (const int atom : chain.Atoms()) {
        ++locant;
        if (const int mark = AtomMark(atom, DescriptorMark);
            IsChiralityDescriptor(mark) || IsDoubleBondDescriptor(mark))
            names.Add(DescriptorWord(mark), {locant});
    }
}

} // namespace qor::naming
