#include "naming/atoms/Composition.h"
#include "naming/atoms/Seniority.h"
#include "naming/components/LastMolecule.h"
#include "naming/ringnames/PolyCycleMolecule.h"
#include "naming/ringnames/VonBaeyer.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

namespace {

constexpr int ChainPreferred = -1;
constexpr int RingPreferred = 1;

int CompareBySkeletonElements(const TMolecule& molecule, const TChain& chain, const TPolyCycleMolecule& ring)
{
    if (chain.IsCarbonChain() || IsLoneChalcogenChain(chain))
        return RingPreferred;
    if (!HasNonCarbonAtom(ring.Atoms()))
        return ChainPreferred;
    const TElementCode ringElement = MostSeniorHeteroElement(ring).Element;
    const TElementCode chainElement = chain.ChainElement(molecule, true);
    if (PrecedesInPrefixList(chainElement, ringElement))
        return ChainPreferred;
    const bool decided = IsCASMode() || ringElement == chainElement || PrecedesInPrefixList(ringElement, chainElement);
    return decided ? RingPreferred : 0;
}

} // namespace

TParentDecision TLastMolecule::SelectParent()
{
    TParentDecision decision;
    TCentreParent centre = DetectCentreParent();
    if (!centre.CanGoOn) {
        decision.Ok = Refuse(Msg::UnsupportedFragment);
        return decision;
    }
    decision.MetalCentre = !centre.Chains.empty();
    if (SelectCompulsoryNaturalParent(decision))
        return decision;
    if (decision.MetalCentre) {
        decision.ChainList = std::move(centre.Chains);
        return decision;
    }

    const TSeniorGroup principal = SeniorGroup();
    if (principal.Kinds.Has(TGroupKind::ClassName) || principal.Kinds.Has(TGroupKind::ParentClassName))
        SetClassNameOccurrences(false);

    bool multiparentRings = false;
    SelectSeniorRingPart(decision.RingList, multiparentRings);
    TPrincipalChains chains = SelectPrincipalChain();
    decision.ChainList = std::move(chains.Chains);
    const int preference = CompareRingWithChain(decision, principal.Code);
    if (preference == ChainPreferred)
        decision.DropRingParent();
    else if (preference == RingPreferred)
        decision.DropChainParent();

    SelectNaturalProduct(decision, principal.Code);
    decision.Carbohydrate = CarbohydrateWins(decision, principal);
    decision.AminoAcid = !decision.Carbohydrate && AminoAcidWins(decision, principal.Code);
    if (decision.Carbohydrate || decision.AminoAcid) {
        decision.Position = nullptr;
        decision.DropSkeletalParents();
        return decision;
    }

    decision.Onium = (decision.RingParent() && HasChargedHeteroAtom(decision.RingPart()->Atoms())) ||
                     AnyChainHasOnium(decision.ChainList, *this, true);
    if (decision.Onium && principal.Code < GroupCode::FirstIonic)
        DeactivateAllButCompulsory();
    else
        ConsiderClassName(decision, principal);
    if (decision.Position)
        decision.DropSkeletalParents();

    if (!CallsForMultiplicativeName(principal.Code))
        return decision;
    if (decision.RingParent() && multiparentRings) {
        decision.DropRingParent();
        ErrorInfo.SetMessage(Msg::MultiplicativeName);
    }
    if (decision.ChainParent() && chains.Multiparent) {
        decision.DropChainParent();
        ErrorInfo.SetMessage(Msg::MultiplicativeName);
    }
    return decision;
}

int TLastMolecule::CompareRingWithChain(TParentDecision& decision, int code) const
{
    const TChain* chain = decision.Chain();
    const TPolyCycleMolecule* ring = decision.RingPart();
    const int ringCations = ring ? CountChargedHeteroAtoms(*ring) : 0;
    const bool ionicSuffix = code > GroupCode::FirstIonic;
    if (code > GroupCode::FirstPrincipal) {
        if (ring && (ringCations == 0 || ionicSuffix))
            decision.RingCount = PrincipalGroupCount(decision.RingList.front().PartNumber, code);
        if (chain)
            decision.ChainCount = CountPrincipalGroups(*chain, code);
    }
    if (!ring || !chain)
        return chain ? ChainPreferred : ring ? RingPreferred : 0;

    const auto rank = [&](int cations, int groups) {
        return ionicSuffix ? std::pair(groups, cations) : std::pair(cations, groups);
    };
    const auto ringRank = rank(ringCations, decision.RingCount);
    const auto chainRank = rank(static_cast<int>(chain->OniumPositionCodes(*this, true).size()), decision.ChainCount);
    if (ringRank != chainRank)
        return chainRank > ringRank ? ChainPreferred : RingPreferred;
    return CompareBySkeletonElements(*this, *chain, *ring);
}

void TLastMolecule::ConsiderClassName(TParentDecision& decision, const TSeniorGroup& principal)
{
    const TGroupKinds& kinds = principal.Kinds;
    if (!kinds.Has(TGroupKind::ClassName) && !kinds.Has(TGroupKind::ParentClassName) &&
        !kinds.Has(TGroupKind::Anhydride))
        return;
    const bool classNameOnly = !kinds.Has(TGroupKind::Suffix) && !kinds.Has(TGroupKind::Special);
    decision.ClassName =
        (classNameOnly && principal.Code > GroupCode::FirstPrincipal) ||
        (!decision.Position && (!decision.RingParent() || ClassGroupBeatsRing(principal.Code, *decision.RingPart())) &&
         (!decision.ChainParent() || ClassGroupBeatsChain(principal.Code, *decision.Chain())));
    if (decision.ClassName && classNameOnly && (principal.Code > GroupCode::FirstPrincipal || IsCASMode())) {
        decision.DropSkeletalParents();
        decision.Position = nullptr;
    }
}

const TFunctionalGroup* TLastMolecule::FirstClassGroup(int code) const
{
    for (const auto& group : DetectedGroups)
        if (group->Code == code && IsClassGroup(*group))
            return group.get();
    return nullptr;
}

bool TLastMolecule::ClassGroupBeatsRing(int code, const TPolyCycleMolecule& ring) const
{
    const TFunctionalGroup* group = FirstClassGroup(code);
    return group && (!HasNonCarbonAtom(ring.Atoms()) ||
                     PrecedesInPrefixList(group->SeniorHeteroElement(), MostSeniorHeteroElement(ring).Element));
}

bool TLastMolecule::ClassGroupBeatsChain(int code, const TChain& chain) const
{
    const TFunctionalGroup* group = FirstClassGroup(code);
    return group && (chain.IsCarbonChain() ||
                     PrecedesInPrefixList(group->SeniorHeteroElement(), chain.ChainElement(*this, true)));
}

} // namespace qor::naming
