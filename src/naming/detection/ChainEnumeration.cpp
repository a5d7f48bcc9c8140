// The walks that find the candidate chains.

#include "naming/atoms/Seniority.h"
#include "naming/detection/ChainDetectMolecule.h"

#include <algorithm>
#include <utility>

namespace qor::naming {
namespace {

TChainBond BondAlong(int from, const TNeighbourEntry& entry)
{
    return {from, molecule::BondOrderOfCode(entry.Bond), entry.Atom};
}

TChain Seed(const TChainBond& bond, TElementCode kind)
{
    TChain chain(bond.From);
    chain.SetElement(kind);
    chain.Bonds.push_back(bond);
    return chain;
}

/// Grows the seeds generation by generation; `extend(chain, next, complete)` adds the longer chains to `next`.
template <class Extend>
TChains GrowChains(TChains growing, Extend extend)
{
    TChains complete;
    while (!growing.empty()) {
        TChains next;
        for (TChain& chain : growing) {
            const std::size_t before = next.size();
            extend(chain, next, complete);
            if (next.size() == before)
                complete.push_back(std::move(chain));
        }
        growing = std::move(next);
    }
    return complete;
}

bool CrossesRingBorder(const TMolecule& structure, const TChainBond& last, const TNeighbourEntry& next)
{
    if (molecule::IsRingBondKind(structure.NeighbourBond(last.From, last.To)))
        return !molecule::IsRingBondKind(next.Bond);
    return structure.IsRingAtom(next.Atom) && !structure.IsRingAtom(last.From) && !structure.IsRingAtom(last.To);
}

void ExtendChain(const TGroupDetectMolecule& structure, const TChainWalkOptions& options, const TChain& chain,
                 TChains& next, TChains& complete)
{
    const TChainBond& last = chain.Bonds.back();
    for (const TNeighbourEntry& bond : structure.Atom(last.To).Bonds()) {
        const bool fits = chain.IsReplacementChain() || structure.AtomSymbol(bond.Atom) == chain.Kind;
        if (bond.Atom == last.From || !fits || !structure.IsSkeletonAtom(bond.Atom) ||
            (options.NoRevisit && chain.ContainsAtom(bond.Atom)))
            continue;
        if (options.CutAtRingBorder && CrossesRingBorder(structure, last, bond))
            complete.push_back(chain);
        next.push_back(TChain::CreateExtended(chain, BondAlong(last.To, bond)));
    }
}

void TrimReplacementChains(const TMolecule& structure, TChains& chains, bool includeFirst)
{
    for (TChain& chain : chains)
        while (chain.IsReplacementChain() && !IsChainFormingElement(structure.AtomSymbol(chain.LastAtom())))
            chain.Bonds.pop_back();
    std::erase_if(chains, [&](const TChain& chain) {
        return chain.IsReplacementChain() && !chain.IsReplacementCandidate(structure, includeFirst);
    });
}

/// Continues the chain in every way to a skeleton atom of the element.
void AddSteps(const TGroupDetectMolecule& structure, const TChain& chain, TElementCode element, TChains& longer)
{
    const TChainBond& last = chain.Bonds.back();
    for (const TNeighbourEntry& bond : structure.Atom(last.To).Bonds())
        if (bond.Atom != last.From && structure.IsSkeletonAtom(bond.Atom) && structure.AtomSymbol(bond.Atom) == element)
            longer.push_back(TChain::CreateExtended(chain, BondAlong(last.To, bond)));
}

void ExtendAlternatingChain(const TGroupDetectMolecule& structure, const TChain& chain, TChains& next)
{
    TChains halfway;
    AddSteps(structure, chain, structure.AtomSymbol(chain.Bonds.back().From), halfway);
    for (const TChain& longer : halfway)
        AddSteps(structure, longer, structure.AtomSymbol(chain.LastAtom()), next);
}

TChains AlternatingSeeds(const TGroupDetectMolecule& structure, const TChainBond& first, bool includeFirst)
{
    const TChain start = Seed(first, ChainKind::Alternating);
    const TAtom& end = structure.Atom(includeFirst ? first.From : first.To);
    TChains seeds;
    if (includeFirst) {
        const auto leadsToItsLike = [&](const TNeighbourEntry& bond) {
            return structure.AtomSymbol(bond.Atom) == end.Element;
        };
        if (IsAlternatingPair(end.Element, structure.AtomSymbol(first.To)) &&
            std::ranges::none_of(end.Bonds(), leadsToItsLike))
            AddSteps(structure, start, end.Element, seeds);
        return seeds;
    }
    for (const TNeighbourEntry& bond : end.Bonds())
        if (bond.Atom != first.From && structure.IsSkeletonAtom(bond.Atom) &&
            IsAlternatingPair(end.Element, structure.AtomSymbol(bond.Atom)))
            AddSteps(structure, TChain::CreateExtended(start, BondAlong(first.To, bond)), end.Element, seeds);
    return seeds;
}

void TrimAlternatingChains(const TMolecule& structure, TChains& chains, bool includeFirst)
{
    const auto isIncomplete = [&](const TChain& chain) {
        return !OddChainWithDistinctEnd(chain, structure, includeFirst);
    };
    for (TChain& chain : chains)
        while (chain.AtomCount(includeFirst) > 2 && isIncomplete(chain))
            chain.Bonds.resize(chain.Count() - 2);
    std::erase_if(chains, isIncomplete);
}

TChains EnumerateAlternatingChains(const TGroupDetectMolecule& structure, const TChainBond& bond, bool includeFirst)
{
    TChains chains =
        GrowChains(AlternatingSeeds(structure, bond, includeFirst), [&](const TChain& chain, TChains& next, TChains&) {
            ExtendAlternatingChain(structure, chain, next);
        });
    TrimAlternatingChains(structure, chains, includeFirst);
    return chains;
}

void DropPseudoChains(const TMolecule& structure, TChains& chains)
{
    std::erase_if(chains, [&](const TChain& chain) { return chain.IsSimpleHydride(structure); });
}

} // namespace

TChains TChainDetectMolecule::EnumerateChainsFromBond(const TChainBond& bond, bool includeFirst, TChainMode mode,
                                                      const TChainWalkOptions& options) const
{
    if (!includeFirst && IsIonicCentre(bond.To))
        return {Seed(bond, ChainKind::Metal)};

    const TElementCode element = AtomSymbol(includeFirst ? bond.From : bond.To);
    TChains seeds;
    if (element == AtomSymbol(bond.To) && (mode == TChainMode::All || element == "C"))
        seeds.push_back(Seed(bond, element));
    if (mode != TChainMode::CarbonOnly && IsChainFormingElement(element))
        seeds.push_back(Seed(bond, ChainKind::Replacement));

    TChains chains = GrowChains(std::move(seeds), [&](const TChain& chain, TChains& next, TChains& complete) {
        ExtendChain(*this, options, chain, next, complete);
    });
    TrimReplacementChains(*this, chains, includeFirst);
    if (mode == TChainMode::All)
        AppendAll(chains, EnumerateAlternatingChains(*this, bond, includeFirst));
    return chains;
}

bool TChainDetectMolecule::IsChainEnd(int atom) const
{
    return AcyclicNeighbourCount(*this, atom) <= 1;
}

int TChainDetectMolecule::LikeSkeletonNeighbourCount(int atom) const
{
    return static_cast<int>(std::ranges::count_if(Atom(atom).Bonds(), [&](const TNeighbourEntry& bond) {
        return IsSkeletonAtom(bond.Atom) && AtomSymbol(bond.Atom) == AtomSymbol(atom);
    }));
}

bool TChainDetectMolecule::IsHomoChainEnd(int atom) const
{
    return LikeSkeletonNeighbourCount(atom) < 2;
}

bool TChainDetectMolecule::IsStartAtom(int atom, int code, TChainPass pass) const
{
    if (!IsSkeletonAtom(atom))
        return false;
    const bool isEnd = IsChainEnd(atom) || IsHomoChainEnd(atom);
    if (pass != TChainPass::Carbon)
        return isEnd || (pass == TChainPass::Attached && IsPrincipalAttachment(atom, code));
    if (IsPrincipalGroupCarbon(atom, code))
        return !HasRingNeighbour(*this, atom);
    return isEnd && IsChainFormingElement(AtomSymbol(atom));
}

TChains TChainDetectMolecule::EnumerateChains(int code, TChainPass pass) const
{
    const bool carbonPass = pass == TChainPass::Carbon;
    const TChainMode mode = carbonPass ? TChainMode::CarbonAndReplacement : TChainMode::All;
    TChains chains;
    for (const TAtom& start : Atoms()) {
        if (!IsStartAtom(start.Number, code, pass))
            continue;
        for (const TNeighbourEntry& bond : start.Bonds())
            if (IsSkeletonAtom(bond.Atom))
                AppendAll(chains, EnumerateChainsFromBond(BondAlong(start.Number, bond), true, mode));
        const bool mayStandAlone = !carbonPass || (start.Element == "C" && !IsPrincipalGroupCarbon(start.Number, code));
        if (mayStandAlone && LikeSkeletonNeighbourCount(start.Number) == 0)
            chains.emplace_back(start.Number).SetElement(start.Element);
    }
    DropPseudoChains(*this, chains);
    return chains;
}

TChains TChainDetectMolecule::EnumerateCarbonPassChains(int code)
{
    TAtomSet saved = SkeletonFlags;
    MarkPrincipalGroupCarbons(code);
    TChains chains = EnumerateChains(code, TChainPass::Carbon);
    SkeletonFlags = std::move(saved);
    return chains;
}

TChains TChainDetectMolecule::EnumerateChainsByGroupChoice(int code, int& best, TChainPass pass)
{
    TGroupSet branching = PrincipalEntries(code);
    const int entryCount = static_cast<int>(branching.size());
    std::erase_if(branching, [](const TFunctionalGroup* group) { return group->HasSingleRAtom(); });
    const auto leaveOut = [&](const std::vector<bool>& chosen) {
        for (std::size_t index = 0; index < branching.size(); ++index)
            branching[index]->Active = !chosen[index];
        MarkSkeletonAtoms();
    };

    const bool carbonPass = pass == TChainPass::Carbon;
    TChains result;
    for (int size = 1; size <= std::ssize(branching) && entryCount - size >= best; ++size) {
        std::vector<bool> chosen(branching.size());
        std::fill_n(chosen.begin(), size, true);
        do {
            leaveOut(chosen);
            for (TChain& chain : carbonPass ? EnumerateCarbonPassChains(code) : EnumerateAttachedChains(code)) {
                chain.Name = carbonPass ? SuffixMark::Carbon : SuffixMark::Attached;
                if (const int count = CountPrincipalGroups(chain, code); count > 0 && count >= best) {
                    best = count;
                    result.push_back(std::move(chain));
                }
            }
        } while (std::prev_permutation(chosen.begin(), chosen.end()));
    }
    leaveOut(std::vector<bool>(branching.size()));
    return result;
}

TChains TChainDetectMolecule::ChainsToRings(const TChainBond& bond) const
{
    const auto extend = [this](const TChain& chain, TChains& next, TChains&) {
        const TChainBond& last = chain.Bonds.back();
        if (IsRingAtom(last.To))
            return;
        for (const TNeighbourEntry& entry : Atom(last.To).Bonds()) {
            const bool fits = IsRingAtom(entry.Atom) || (SkeletonFlags[entry.Atom] && AtomSymbol(entry.Atom) == "C");
            if (entry.Atom != last.From && fits && ChainFlags[entry.Atom] && molecule::IsSingleBondKind(entry.Bond))
                next.push_back(TChain::CreateExtended(chain, BondAlong(last.To, entry)));
        }
    };
    TChains chains = GrowChains({Seed(bond, ChainKind::Carbon)}, extend);
    std::erase_if(chains, [this](const TChain& chain) { return !IsRingAtom(chain.LastAtom()); });
    return chains;
}

} // namespace qor::naming
