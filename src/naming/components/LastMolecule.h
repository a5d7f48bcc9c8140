#pragma once

#include "naming/components/Candidates.h"
#include "naming/components/ParentDecision.h"
#include "naming/components/PartRequest.h"
#include "naming/detection/ConjunctiveMolecule.h"
#include "naming/sugars/SugarLinks.h"

namespace qor::naming {

/// The principal group of the component named last, or 0, and how many of them its parent carries.
inline int LastGroupCode = 0;
inline int LastGroupCount = 0;
/// While it is on, `SameStructure` tells stereoisomers apart by their descriptors.
inline bool CompareStereoMarks = false;

/// One connected component, with all stages of its naming. It can be named once.
///
/// A name grows from the parent outwards: every routine names the substituents of its own atoms through `NamePart`.
/// Each takes an item without a combination, and answers whether it has given the item one.
class TLastMolecule : public TConjunctiveMolecule
{
public:
    using TConjunctiveMolecule::TConjunctiveMolecule;

    /// One name for each kind of parent that gave one. When there is none, `ErrorInfo` tells why.
    TIUPACItemCollection NameComponent(bool& stopped, bool removeDuplicates);
    /// The refusals that need no detection. The ring bonds must be classified.
    virtual bool CanName() const;

    bool AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule& other) const override;

    // The rest needs `RunDetection`.

    TParentDecision SelectParent();
    bool NamePart(TGetPartNameParameters& request, TJustIUPACItem& item);
    /// The chain that starts at `linkAtom` and bridges a sugar's `unitAtom` and up to two more oxygens, 0 if absent.
    bool NameAcetalChain(int unitAtom, int firstOxygen, TJustIUPACItem& item, int linkAtom, int secondOxygen);

private:
    /// In place of a principal code: all groups are prefixes.
    static constexpr int NoSuffix = 1;

    // ComponentFlow.cpp

    bool HasDisallowedValence() const;
    bool HasUnsupportedRingAtom() const;
    TIUPACItemCollection BuildName(bool removeDuplicates);
    void AddRingName(TParentDecision& decision, const TSeniorGroup& principal, TIUPACItemCollection& names);
    void AddChainName(TParentDecision& decision, int code, TIUPACItemCollection& names);
    void AddClassName(const TSeniorGroup& principal, TIUPACItemCollection& names);
    /// Writes the text of a named item and lists it, unless it is too long.
    static void CompleteName(TJustIUPACItem item, TIUPACItemCollection& names);

    // ParentSelection.cpp

    /// Sets the two counts. -1 prefers the chain, 1 the ring, and 0 leaves both.
    int CompareRingWithChain(TParentDecision& decision, int code) const;
    void ConsiderClassName(TParentDecision& decision, const TSeniorGroup& principal);
    bool ClassGroupBeatsRing(int code, const TPolyCycleMolecule& ring) const;
    bool ClassGroupBeatsChain(int code, const TChain& chain) const;
    const TFunctionalGroup* FirstClassGroup(int code) const;

    // NaturalParentSelection.cpp

    /// A steroid, a peptide or a sugar that cannot be a substituent. True when that, or a refusal, ends the decision.
    bool SelectCompulsoryNaturalParent(TParentDecision& decision);
    /// Null when no residue can be the parent.
    const TSteroidPosition* ParentResidue() const;
    /// Sets the position that carries at least as many principal groups as the ring and the chain.
    void SelectNaturalProduct(TParentDecision& decision, int code);
    bool CarbohydrateWins(const TParentDecision& decision, const TSeniorGroup& principal) const;
    bool AminoAcidWins(const TParentDecision& decision, int code) const;

    // NaturalProductNames.cpp. An `attachAtom` of 0 asks for the parent.

    struct TNumberedParent;
    using TAttachToNumbering = std::function<bool(const TJustIUPACItem& numbering, TCandidate& candidate)>;

    void AddNaturalProductName(const TSteroidPosition& position, int code, TIUPACItemCollection& names);
    /// For a request whose first atom lies in a natural product, a residue or a sugar.
    bool NameNaturalSubstituent(const TGetPartNameParameters& request, TJustIUPACItem& item);
    std::optional<TNumberedParent> BestNumbering(const TSteroidPosition& position, const TJustIUPACItem& item,
                                                 const TAttachToNumbering& attach);
    bool NumberingMatters(const TSteroidPosition& position, std::span<const TJustIUPACItem> numberings) const;
    std::optional<TNumberedParent> NameSteroid(const TSteroidPosition& position, const TJustIUPACItem& item,
                                               int attachAtom, int code);
    bool NameSteroidParent(const TSteroidPosition& position, TJustIUPACItem& item, int code);
    bool NameSteroidSubstituent(const TSteroidPosition& position, const TGetPartNameParameters& request,
                                TJustIUPACItem& item);
    bool NameAminoAcid(int attachAtom, TJustIUPACItem& item, const TSteroidPosition& residue);

    // CarbohydrateNames.cpp

    void AddCarbohydrateName(TIUPACItemCollection& names);
    bool NameCarbohydrateParent(const TSortedSugarCollection& units, TJustIUPACItem& item);
    bool NameCarbohydrateSubstituent(const TGetPartNameParameters& request, TJustIUPACItem& item);
    /// `linkAtom` is the glycosidic oxygen of a substituent, and 0 for the parent.
    bool AttachToSugar(const TSugarParentPresentation& unit, int linkAtom, TCandidate& candidate);
    bool AttachSugarSubstituent(const TSugarParentPresentation& unit, int atom, int first, bool onParent,
                                TCandidate& candidate);

    // RingNames.cpp

    struct TRingParent;

    bool NameRingSubstituent(const TGetPartNameParameters& request, TJustIUPACItem& item);
    bool NameRingParent(const TPolySelectItems& candidates, TJustIUPACItem& item, int code);
    bool TryRingParent(int part, int code, const TJustIUPACItem& item, std::optional<TRingParent>& best);
    bool AttachRingPrefixes(int part, const TIUPACItem& variant, int attachAtom, TCandidate& candidate);
    bool AttachToRingParent(int part, const TIUPACItem& variant, const TSuffixUse& suffixes, TCandidate& candidate);
    /// The bonds from a part to other parts, by atom and then in the order of the atom's neighbours.
    std::vector<TChainBond> BondsLeavingPart(int part) const;
    bool PartHasNoHydrogen(int part) const;

    // RingNumberings.cpp. A list of variants is empty when the search was stopped.

    TIUPACItemCollection RingVariants(int part, int code);
    TIUPACItemCollection SubstituentVariants(int part, const TChainBond& attachment);
    TIUPACItemCollection ParentVariants(int part, const TSuffixUse& suffixes, bool& keepModifierLocants);
    TIUPACItemCollection ConjunctiveVariants(const TConjunctiveParent& parent);
    /// Whether the variants could give different names.
    bool NumberingMatters(int part, const TIUPACItemCollection& variants) const;
    void KeepLowestAttachmentLocants(TIUPACItemCollection& variants, int code, int part) const;
    void KeepLowestSeniorGroupLocants(TIUPACItemCollection& variants, int code, int part) const;
    static void KeepLowestUnsaturationLocants(TIUPACItemCollection& variants, const TPolyCycleMolecule& ring);
    void MarkSuffixCarbonAttachments(int code, int part);
    void CountSpiroPrincipalGroups(TMolecule& spiro, int code, int part) const;
    bool LeadsToPrincipalGroup(const TChainBond& bond, int code) const;

    // RingFinishing.cpp

    void FinishRingParent(TIUPACItem& variant, TJustIUPACItem& item, int part) const;
    void FinishRingSubstituent(TIUPACItem& variant, int bondOrder, int position, int part, TJustIUPACItem& item) const;
    void FinishRingAcidSubstituent(TIUPACItem& variant, TJustIUPACItem& item, TAcidForm acidForm, int position,
                                   int part) const;
    void TakeRingAtoms(TIUPACItem& variant, TJustIUPACItem& item, int part) const;

    // ChainNames.cpp

    struct TChainCandidate;

    bool NameChainParent(TChains chains, TJustIUPACItem& item, int code);
    bool AttachToChainParent(const TChain& chain, const TSuffixUse& suffixes, TCandidate& candidate);
    /// Whether the only prefix in the middle of a malonic acid and its like needs no locant.
    bool MiddleLocantIsEvident(const TChain& chain, const TSuffixUse& suffixes) const;
    void FinishChainParent(const TChain& chain, TJustIUPACItem& item, bool carbonPass) const;
    bool NameChainSubstituent(TGetPartNameParameters& request, TJustIUPACItem& item);
    TChains SubstituentChains(const TChainBond& attachment);
    /// `linkAtoms` are further neighbours that belong to the other side.
    bool NameBestChain(TChains chains, const TGetPartNameParameters& request, std::span<const int> linkAtoms,
                       TJustIUPACItem& item);
    bool AttachChainPrefixes(const TChain& chain, int offset, std::span<const int> linkAtoms, TCandidate& candidate);
    void FinishChainSubstituent(const TChain& chain, TJustIUPACItem& item, int offset) const;

    // GroupNames.cpp

    bool NameGroupSubstituent(const TFunctionalGroup& group, TGetPartNameParameters& request, TJustIUPACItem& item);
    void NameGroupPrefix(TJustIUPACItem& item, const TFunctionalGroup& group, int attach, bool oxideAllowed);
    /// Whether the substituents of the group take element locants.
    bool HydrazidePrefixMarks(const TFunctionalGroup& group) const;

    // ClassNames.cpp

    /// The part of the only class group of the code; -1 when there is not exactly one.
    int FunctionalClassPart(int code) const;
    bool ClassNameAllowed(const TFunctionalGroup& group) const;
    /// Primes the one of two alike nitrogens whose substituents come later.
    void ChooseFirstClassSide(TFunctionalGroup& group, int a, int b);
    /// Those on one atom of the pattern, or on all for 0.
    bool AttachClassSubstituents(const TFunctionalGroup& group, int patternAtom, TCandidate& candidate);
    bool NameFunctionalClass(TJustIUPACItem& item, int code);
    static void FinishFunctionalClass(TJustIUPACItem& item, const TFunctionalGroup& group);
    bool NameAnhydride(TJustIUPACItem& item);
    static void FinishAnhydride(TJustIUPACItem& item, const TFunctionalGroup& group);

    // ConjunctiveNames.cpp

    /// May add a name and drop the other parents. False when two conjunctive parents give one name.
    bool NameConjunctiveParents(TParentDecision& decision, TIUPACItemCollection& names, int code);
    bool NameConjunctiveParent(const TConjunctiveParent& parent, TJustIUPACItem& item, int code);
    bool AttachToConjunctiveRing(const TConjunctiveParent& parent, const TIUPACItem& variant, int code,
                                 TCandidate& candidate);
    bool NameChainComponent(const TAcyclicComponent& component, const TMarkedLocant& locant, int code,
                            TJustIUPACItem& item);
};

} // namespace qor::naming
