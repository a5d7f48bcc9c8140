#include "naming/atoms/Valence.h"
#include "naming/components/EquivalentChains.h"
#include "naming/components/LastMolecule.h"
#include "naming/prefixes/ParentRules.h"
#include "naming/prefixes/Prefixes.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"

namespace qor::naming {

/// The best chain so far.
struct TLastMolecule::TChainCandidate
{
    TCandidate Candidate;
    /// With its name, which depends on the oxides that were counted while its prefixes were named.
    TChain Chain;
    TSuffixUse Suffixes;
};

namespace {

struct TBranch
{
    int Locant = 0;
    int Atom = 0;
    int Neighbour = 0;
};

/// The bonds that leave the chain, in the order of their locants.
std::vector<TBranch> BranchesOf(const TMolecule& molecule, const TChain& chain, bool parent)
{
    std::vector<TBranch> branches;
    int locant = 0;
    for (const int atom : chain.Atoms(parent)) {
        ++locant;
        for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds())
            if (!chain.ContainsAtom(bond.Atom))
                branches.push_back({locant, atom, bond.Atom});
    }
    return branches;
}

void TakeChainAtoms(const TChain& chain, bool withFirst, TJustIUPACItem& item)
{
    int locant = 0;
    for (const int atom : chain.Atoms(withFirst)) {
        item.Combination->AddAtom(atom);
        item.AtomLocants[atom] = ++locant;
        item.AddMarker(atom, std::to_string(locant));
    }
}

/// The hydrogens of a coordination centre are ligands.
void AddHydrideLigands(const TMolecule& molecule, const TChain& chain, TCombineItem& item)
{
    const int count = chain.IsMetalChain() ? molecule.HydrogenCount(chain.LastAtom()) : 0;
    if (count == 0)
        return;
    TCombineItem ligands(IsCASMode() ? "hydro" : "hydrido");
    while (ligands.Multiplicity < count)
        ligands.AddLocant({});
    item.AddChild(std::move(ligands));
}

} // namespace

bool TLastMolecule::NameChainParent(TChains chains, TJustIUPACItem& item, int code)
{
    DropEquivalentChains(*this, chains);
    const bool carbonPass = IsCarbonPassChain(chains.front());
    const TChainSuffixScope suffixWords(*this, code, carbonPass);
    const std::size_t offered = chains.size();
    KeepLowestSubstituentLocants(chains, code);
    bool keepModifierLocants = chains.size() == offered;

    std::optional<TChainCandidate> best;
    bool hasEqualParent = false;
    const int count = static_cast<int>(chains.size());
    for (int index = 0; index < count; ++index) {
        TChain& chain = chains[index];
        const TGroupSet groups = ChainGroupSet(code, chain);
        const TSuffixUse suffixes(*this, groups, code);
        ActivateGroupSet(groups);
        TCandidate candidate(item);
        if (!MayTryCandidate(Msg::SelectingParent, index, count) || !AttachToChainParent(chain, suffixes, candidate))
            return false;
        if (best && suffixes.FormThreeCount == 2 && candidate.DiffersInsideSuffixes(best->Candidate))
            keepModifierLocants = false;

        if (!best || candidate.IsPreferredTo(best->Candidate)) {
            best = TChainCandidate{std::move(candidate), chain, suffixes};
            best->Chain.BuildName(*this, true);
            hasEqualParent = false;
        } else if (CallsForMultiplicativeName(code) && candidate.SameNames(best->Candidate) &&
                   !ChainsTouch(chain, best->Chain) && !PrincipalGroupLinksChains(chain, best->Chain, code)) {
            hasEqualParent = true;
        }
    }
    if (!best || best->Chain.Name.empty())
        return false;
    if (hasEqualParent && Preferences().AllowMultiplicativeNames)
        return Refuse(Msg::MultiplicativeName);

    TCombineItem& parent = best->Candidate.MoveInto(item);
    best->Suffixes.SettleModifierLocants(parent, keepModifierLocants);
    FinishChainParent(best->Chain, item, carbonPass);
    const bool needsLocantOne = best->Suffixes.AmineLike && best->Chain.Bonds.empty();
    if (!IsComplexName(parent.Name) && best->Chain.HasNoHydrogenAtoms(*this, true) && !needsLocantOne &&
        best->Suffixes.FullySubstituted)
        parent.DropRedundantLocants(carbonPass);
    return true;
}

bool TLastMolecule::AttachToChainParent(const TChain& chain, const TSuffixUse& suffixes, TCandidate& candidate)
{
    ClearAtomMarks(OxideCountMark);
    const bool carbonPass = IsCarbonPassChain(chain);
    const std::vector<TBranch> branches = BranchesOf(*this, chain, true);
    const bool soleSubstituent = chain.Count() == 1 && branches.size() == 1;
    const bool evidentMiddle = MiddleLocantIsEvident(chain, suffixes);
    TAtomSet hasSuffix = NewAtomSet();
    for (const auto [number, atom, neighbour] : branches) {
        TGetPartNameParameters request{
            .AttachAtom = atom, .FirstAtom = neighbour, .GroupSearchFlag = carbonPass, .OxideAllowed = true};
        if (!NamePart(request, candidate.Item))
            return false;
        const bool evident = !request.FormThreeFound && (soleSubstituent || (evidentMiddle && number == 2));
        const TMarkedLocant locant{.Number = evident || chain.Bonds.empty() ? 0 : number, .Atom = atom};
        const TPrincipalOptions options{.Single = carbonPass,
                                        .MayDrop = chain.Count() == 1,
                                        .AsSuffix = request.FormThreeFound,
                                        .DropIfSuffix = suffixes.FormThreeCount == 1 || chain.Bonds.empty(),
                                        .Code = suffixes.Code};
        bool taken = hasSuffix[atom];
        AttachPrincipalPrefix(candidate.Item, options, taken, candidate.Tree, locant);
        hasSuffix[atom] = taken;
    }
    if (chain.Bonds.empty() && suffixes.AmineLike)
        candidate.Tree.NumberEmptyLocants();
    candidate.ExportNames();
    ChainStereoNames(candidate.Stereo, chain);
    return true;
}

bool TLastMolecule::MiddleLocantIsEvident(const TChain& chain, const TSuffixUse& suffixes) const
{
    const TTableGroup* group = TableGroupOfCode(suffixes.Code);
    return chain.Count() == 2 && suffixes.FormThreeCount == 2 && IsCarbonPassChain(chain) && group &&
           group->HasChainSuffix() && group->NoClassTwoMark();
}

void TLastMolecule::FinishChainParent(const TChain& chain, TJustIUPACItem& item, bool carbonPass) const
{
    TCombineItem& parent = *item.Combination;
    parent.SetName(CitedParentName(chain.Name));
    if (IsCASMode() && !Preferences().NoRetainedNames)
        parent.ApplyParentPatterns();
    parent.JoinSuffix({.HideSuffixLocants = carbonPass && !chain.IsReplacementChain(),
                       .AllowFrontLocants = !chain.IsReplacementChain() && !chain.IsAlternatingChain()});
    AddChainParentRules(true, parent, chain);
    TakeChainAtoms(chain, true, item);
    AddHydrideLigands(*this, chain, parent);
}

bool TLastMolecule::NameChainSubstituent(TGetPartNameParameters& request, TJustIUPACItem& item)
{
    const int attach = request.AttachAtom;
    const int first = request.FirstAtom;
    const TFunctionalGroup* active = FindGroupAt(attach, first, request.GroupSearchFlag);
    if (const std::optional<TFunctionalGroup> group = active ? std::nullopt : TryPrefixGroupAt(attach, first);
        active || group)
        return request.GroupAllowed ? NameGroupSubstituent(active ? *active : *group, request, item)
                                    : Refuse(Msg::UnsupportedGroup);

    TChains chains = SubstituentChains({attach, BondOrder(attach, first), first});
    if (!ChainsDiffer(*this, chains))
        chains.erase(chains.begin() + 1, chains.end());
    request.FormThreeFound = request.AcidForm != TAcidForm::None && AtomSymbol(first) == "C";
    return NameBestChain(std::move(chains), request, {}, item);
}

bool TLastMolecule::NameAcetalChain(int unitAtom, int firstOxygen, TJustIUPACItem& item, int linkAtom, int secondOxygen)
{
    const int order = 1 + (firstOxygen > 0) + (secondOxygen > 0);
    return NameBestChain(SubstituentChains({unitAtom, order, linkAtom}), {}, std::array{firstOxygen, secondOxygen},
                         item);
}

TChains TLastMolecule::SubstituentChains(const TChainBond& attachment)
{
    TChains chains = EnumerateChainsFromBond(attachment, false);
    ApplyChainCriteria(chains, false, false);
    BreakChainTies(chains);
    return chains;
}

bool TLastMolecule::NameBestChain(TChains chains, const TGetPartNameParameters& request, std::span<const int> linkAtoms,
                                  TJustIUPACItem& item)
{
    const TMarkScope oxideCounts(*this, OxideCountMark);
    const bool acid = request.AcidForm != TAcidForm::None;
    const int offset = request.FormThreeFound ? 1 : 0;
    std::optional<TChainCandidate> best;
    for (TChain& chain : chains) {
        TCandidate candidate(item);
        if (!AttachChainPrefixes(chain, offset, linkAtoms, candidate))
            return false;
        chain.BuildName(*this, acid, request.CiteAllStereo, acid);
        if (!best || candidate.IsPreferredTo(best->Candidate))
            best = TChainCandidate{std::move(candidate), chain, {}};
    }
    if (!best || best->Chain.Name.empty())
        return false;

    TCombineItem& prefix = best->Candidate.MoveInto(item);
    FinishChainSubstituent(best->Chain, item, offset);
    if (!IsComplexName(prefix.Name) && best->Chain.HasNoHydrogenAtoms(*this, false))
        prefix.DropRedundantLocants(false);
    return true;
}

bool TLastMolecule::AttachChainPrefixes(const TChain& chain, int offset, std::span<const int> linkAtoms,
                                        TCandidate& candidate)
{
    ClearAtomMarks(OxideCountMark);
    for (const auto [number, atom, neighbour] : BranchesOf(*this, chain, false)) {
        if (std::ranges::count(linkAtoms, neighbour) > 0)
            continue;
        TGetPartNameParameters request{.AttachAtom = atom, .FirstAtom = neighbour};
        if (!NamePart(request, candidate.Item))
            return false;
        AttachChainEndPrefix(candidate.Item, chain.Count() == 1 ? 0 : number + offset, candidate.Tree, atom,
                             chain.IsHomoHeteroChain());
    }
    candidate.ExportNames();
    ChainStereoNames(candidate.Stereo, chain);
    return true;
}

void TLastMolecule::FinishChainSubstituent(const TChain& chain, TJustIUPACItem& item, int offset) const
{
    TCombineItem& prefix = *item.Combination;
    prefix.SetName(CitedPrefixName(chain.Name));
    AddChainParentRules(false, prefix, chain);
    TakeChainAtoms(chain, offset > 0, item);
    AddHydrideLigands(*this, chain, prefix);
}

} // namespace qor::naming
