#pragma once

#include "naming/assembly/ComponentNames.h"
#include "naming/assembly/NameItem.h"
#include "naming/detection/PartDetectMolecule.h"

namespace qor::naming {

class TPolyCycleMolecule;

/// One chain of a conjunctive name.
struct TAcyclicComponent
{
    /// Of the ring atom that carries it, within the ring part.
    int Position = 0;
    /// From the principal group's carbon or attachment atom to the ring atom; its `SuffixMark` tells which.
    TChain Chain{0};
};

using TAcyclicComponents = std::vector<TAcyclicComponent>;

struct TConjunctiveParent
{
    TPolyCycleMolecule* RingPart = nullptr; ///< One of `RingParts`.
    int Part = 0;                           ///< Its part number.
    TAcyclicComponents ChainComponents;     ///< Never empty.

    /// The chains begin at the carbon of the principal group.
    bool CarbonFlag() const { return IsCarbonPassChain(ChainComponents.front().Chain); }
};

using TConjunctiveParents = std::vector<TConjunctiveParent>;

/// The stage of the conjunctive names of CAS mode, such as benzeneacetic acid.
class TConjunctiveMolecule : public TPartDetectMolecule
{
public:
    using TPartDetectMolecule::TPartDetectMolecule;

    // Choosing the parent.

    TConjunctiveParents FindConjunctiveParents(int code, int minimumChains);
    static void KeepMostComponents(TConjunctiveParents& parents);
    void KeepSeniorRings(TConjunctiveParents& parents);
    /// 1 when the ordinary ring parent beats every conjunctive ring, else -1; it may be null.
    int CompareWithRingParent(const TConjunctiveParents& parents, TPolyCycleMolecule* ringParent);
    void SelectConjunctiveParent(TConjunctiveParents& parents) const;

    // Choosing the numbering.

    static TMarkedLocants AttachmentLocants(const TConjunctiveParent& parent, const TJustIUPACItem& numbering);
    static TMarkedLocants LowestAttachmentLocants(const TConjunctiveParent& parent);
    static void KeepLowestAttachmentNames(const TConjunctiveParent& parent, TIUPACItemCollection& variants);
    void KeepLowestSubstituentNames(const TConjunctiveParent& parent, TIUPACItemCollection& variants) const;
    /// Marks the ring atoms whose last hydrogens the chains take.
    void MarkChainStartAtoms(const TConjunctiveParent& parent) const;

    // Building the name. The `Add` operations take the combination of `item`.

    TGroupSet PrefixGroups(const TConjunctiveParent& parent, int code, bool carbonFlag) const;
    /// `uncitedBonds` is 1 when the chain starts at the carbon of the suffix, else 0.
    static void NameConjunctiveChain(TJustIUPACItem& item, int uncitedBonds, const TAcyclicComponent& component);
    void NameConjunctiveRing(TIUPACItem& variant, TJustIUPACItem& item, const TConjunctiveParent& parent) const;
    static void AddConjunctiveSubstituent(const TJustIUPACItem& numbering, int position, bool isChain,
                                          TCombineItem& conjunctive, TJustIUPACItem& item, bool withLocant);
    /// `done` tells that the chain has its suffix.
    static void AddChainGroupItem(TJustIUPACItem& item, bool& done, bool isSuffix, int ruleTextNumber,
                                  TCombineItem& conjunctive, int greekMark, const TMarkedLocant& locant);
    void ConjunctiveStereoNames(const TConjunctiveParent& parent, const TIUPACItem& numbering,
                                TComponentNames& names) const;
    static void AddStereoPrefix(const TComponentNames& names, TJustIUPACItem& item);
    static void KeepFirstNames(TIUPACItemCollection& results);

private:
    TChains ConjunctiveChains(int code) const;
    /// The Greek mark of every branch of a chain.
    std::vector<int> BranchMarks(const TChain& chain) const;
    TMarkedLocants ConjunctiveSubstituentLocants(const TConjunctiveParent& parent,
                                                 const TJustIUPACItem& numbering) const;
};

/// The Greek mark of a chain's atom, counted from 0; the carbon of the suffix has none.
constexpr int ConjunctiveMark(int index, bool carbonFlag)
{
    const int lettered = carbonFlag ? index - 1 : index;
    return lettered < 0 ? LocantMark::None : LocantMark::Alpha - lettered;
}

} // namespace qor::naming
