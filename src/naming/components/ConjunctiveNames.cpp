#include "naming/components/LastMolecule.h"
#include "naming/ringnames/PolyCycleMolecule.h"
#include "naming/state/Messages.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

bool TLastMolecule::NameConjunctiveParents(TParentDecision& decision, TIUPACItemCollection& names, int code)
{
    if (!names.IsEmpty())
        return true;
    TConjunctiveParents parents =
        FindConjunctiveParents(code, decision.RingParent() ? decision.RingCount : decision.ChainCount);
    if (parents.empty())
        return true;

    decision.DropChainParent();
    KeepMostComponents(parents);
    KeepSeniorRings(parents);
    if (decision.RingCount < std::ssize(parents.front().ChainComponents))
        decision.DropRingParent();
    if (CompareWithRingParent(parents, decision.RingPart()) > 0)
        return true;
    decision.DropRingParent();

    SelectConjunctiveParent(parents);
    TIUPACItemCollection results;
    for (const TConjunctiveParent& parent : parents)
        if (TJustIUPACItem item; NameConjunctiveParent(parent, item, code))
            CompleteName(std::move(item), results);
    KeepFirstNames(results);
    if (!results.IsEmpty())
        names.Add(std::move(results[0]));
    return results.Count() <= 1;
}

bool TLastMolecule::NameConjunctiveParent(const TConjunctiveParent& parent, TJustIUPACItem& item, int code)
{
    TIUPACItemCollection variants = ConjunctiveVariants(parent);
    const TChainSuffixScope suffixWords(*this, code, parent.CarbonFlag());
    const TGroupSet groups = PrefixGroups(parent, code, parent.CarbonFlag());
    const TSuffixUse suffixes(*this, groups, code);
    ActivateGroupSet(groups);

    std::optional<TCandidate> best;
    int bestIndex = 0;
    bool keepModifierLocants = true;
    for (int index = 0; index < variants.Count(); ++index) {
        TCandidate candidate(item);
        if (!MayTryCandidate(Msg::LowestAlphanumericalOrder, index, variants.Count()) ||
            !AttachToConjunctiveRing(parent, variants[index], code, candidate))
            return false;
        if (best && suffixes.FormThreeCount == 2 && candidate.DiffersInsideSuffixes(*best))
            keepModifierLocants = false;
        if (!best || candidate.IsPreferredTo(*best)) {
            best = std::move(candidate);
            bestIndex = index;
        }
    }
    if (!best)
        return false;

    TIUPACItem& variant = variants[bestIndex];
    if (!Preferences().IgnoreStereo)
        AddStereoPrefix(best->Stereo, variant);
    TCombineItem& name = best->MoveInto(item);
    name.SetKind(TCombineKind::Conjunctive);
    suffixes.SettleModifierLocants(name, keepModifierLocants);
    name.PrimeConjunctiveLocants();
    NameConjunctiveRing(variant, item, parent);
    return true;
}

bool TLastMolecule::AttachToConjunctiveRing(const TConjunctiveParent& parent, const TIUPACItem& variant, int code,
                                            TCandidate& candidate)
{
    const TAcyclicComponents& components = parent.ChainComponents;
    const bool oneChain = components.size() == 1;
    for (const TChainBond& bond : BondsLeavingPart(parent.Part)) {
        const int position = PositionInPart(bond.From);
        const auto component = std::ranges::find(components, PartOfAtom[bond.To], [&](const TAcyclicComponent& own) {
            return PartOfAtom[own.Chain.FirstAtom()];
        });
        const bool isChain = component != components.end();
        const TMarkedLocant locant = oneChain ? TMarkedLocant() : variant.MarkedLocantOfAtom(position);
        TGetPartNameParameters request{.AttachAtom = bond.From, .FirstAtom = bond.To, .OxideAllowed = true};
        if (isChain ? !NameChainComponent(*component, locant, code, candidate.Item)
                    : !NamePart(request, candidate.Item))
            return false;
        const bool withLocant = !isChain || !oneChain || !IsPlainRing(*parent.RingPart);
        AddConjunctiveSubstituent(variant, position, isChain, candidate.Tree, candidate.Item, withLocant);
    }
    AddDetachableHydroPrefixes(*parent.RingPart, candidate.Tree, variant);
    candidate.Tree.ExportConjunctiveNames(&candidate.Prefixes, &candidate.Inner);
    ConjunctiveStereoNames(parent, variant, candidate.Stereo);
    return true;
}

bool TLastMolecule::NameChainComponent(const TAcyclicComponent& component, const TMarkedLocant& locant, int code,
                                       TJustIUPACItem& item)
{
    const TChain& chain = component.Chain;
    const bool carbonFlag = IsCarbonPassChain(chain);
    TCombineItem tree;
    bool hasSuffix = false;
    for (int index = 0; index < chain.Count(); ++index) {
        const int atom = chain.Bonds[index].From;
        for (const TNeighbourEntry& bond : Atom(atom).Bonds()) {
            if (chain.ContainsAtom(bond.Atom))
                continue;
            TGetPartNameParameters request{
                .AttachAtom = atom, .FirstAtom = bond.Atom, .GroupSearchFlag = carbonFlag, .OxideAllowed = true};
            if (!NamePart(request, item))
                return false;
            AddChainGroupItem(item, hasSuffix, request.FormThreeFound, code, tree, ConjunctiveMark(index, carbonFlag),
                              locant);
        }
    }
    item.Combination = std::move(tree);
    NameConjunctiveChain(item, carbonFlag ? 1 : 0, component);
    return true;
}

} // namespace qor::naming
