#include "naming/atoms/Composition.h"
#include "naming/atoms/Valence.h"
#include "naming/components/LastMolecule.h"
#include "naming/fused/IndicatedHydrogen.h"
#include "naming/polycycles/SpiroSystem.h"
#include "naming/ringnames/Finishing.h"
#include "naming/ringnames/Narrowing.h"
#include "naming/ringnames/Unsaturation.h"
#include "naming/state/Messages.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/stereo/Descriptors.h"

namespace qor::naming {

namespace {

/// The scratch mark in which a spiro union is told how many principal groups each atom carries.
constexpr int PrincipalGroupCountMark = 2;

/// Shows a caption for the long searches to the end of the scope.
class [[nodiscard]] TSearchCaption
{
public:
    explicit TSearchCaption(int caption) { SearchProgressText = caption; }
    ~TSearchCaption() { SearchProgressText = 0; }
    TSearchCaption(const TSearchCaption&) = delete;
    TSearchCaption& operator=(const TSearchCaption&) = delete;
};

/// Its heteroatoms are cited by replacement prefixes, whose locants are still open.
bool HasReplacementLocants(const TPolyCycleMolecule& ring)
{
    return ring.IsMonocyclicSpiro() || ring.IsVonBaeyerKind() || (!IsCASMode() && ring.HasSpiroWithNonFusedParts());
}

/// Its multiple bonds are cited by "ene" and "yne".
bool IsChainLike(const TPolyCycleMolecule& ring)
{
    return HasReplacementLocants(ring) || ring.IsAssemblyOfKindTwoOrThree();
}

/// Such a union comes with its hydrogen worked out.
bool IsIndexedSpiroUnion(const TPolyCycleMolecule& ring)
{
    return IsCASMode() && ring.HasSpiroWithFusedParts();
}

/// Asks for a saturated position where bonds of that total order take an atom's last hydrogens.
void RequireHydrogen(TPolyCycleMolecule& ring, int position, const TAtom& atom, int order)
{
    if (IsIndexedSpiroUnion(ring) && ring.AtomMark(position, HydroMark) == HydrogenExcluded)
        return;
    if (ChargeCorrectedValence(atom) == ring.NeighbourCount(position) + order)
        ring.SetAtomMark(position, HydroMark, HydrogenRequired);
}

/// The criteria that come before the suffix or the free valence.
void NarrowBySkeleton(const TPolyCycleMolecule& ring, TIUPACItemCollection& variants)
{
    if (HasReplacementLocants(ring))
        KeepLowestHeteroLocants(ring, variants);
    if (!ring.TakesHydroPrefixes())
        return;
    const TSearchCaption caption(Msg::LowestIndicatedHydrogenLocants);
    KeepLowestHydroLocants(ring, variants,
                           IsIndexedSpiroUnion(ring) ? THydroCriterion::StoredIndicated : THydroCriterion::Indicated);
    KeepLowestCationLocants(ring, variants);
}

void NarrowAndFinishFusedNames(const TPolyCycleMolecule& ring, TIUPACItemCollection& variants)
{
    KeepLowestHydroLocants(ring, variants, THydroCriterion::Added);
    if (!IsCASMode()) {
        KeepLowestDehydroLocants(ring, variants);
        KeepLowestHydroLocants(ring, variants, THydroCriterion::HydroPrefixes);
    }
    for (TIUPACItem& variant : variants)
        FinishFusedName(ring, variant);
}

TIUPACItemCollection UnlessStopped(TIUPACItemCollection variants)
{
    return NamingCancelFlag ? TIUPACItemCollection() : std::move(variants);
}

} // namespace

TIUPACItemCollection TLastMolecule::RingVariants(int part, int code)
{
    const TPolyCycleMolecule& ring = RingPart(part);
    if (!ring.IsPolycyclicSpiro() || ring.SubSystems.empty())
        return ring.Names;
    TPolyCycleMolecule spiro{TMolecule(ring)};
    spiro.SetKind(ring.Kind);
    CountSpiroPrincipalGroups(spiro, code, part);
    return PolycyclicSpiroNames(spiro, ring.SubSystems);
}

TIUPACItemCollection TLastMolecule::SubstituentVariants(int part, const TChainBond& attachment)
{
    TPolyCycleMolecule& ring = RingPart(part);
    const TMarkScope requiredHydrogen(ring, HydroMark);
    const int position = PositionInPart(attachment.To);
    RequireHydrogen(ring, position, Atom(attachment.To), attachment.Order);

    TIUPACItemCollection variants = RingVariants(part, NoSuffix);
    NarrowBySkeleton(ring, variants);
    KeepLowestLocants(variants,
                      [&](const TIUPACItem& variant) { return TMarkedLocants{variant.MarkedLocantOfAtom(position)}; });
    if (IsChainLike(ring)) {
        KeepLowestUnsaturationLocants(variants, ring);
        for (TIUPACItem& variant : variants)
            FinishVonBaeyerName(ring, variant);
    }
    if (ring.TakesHydroPrefixes())
        NarrowAndFinishFusedNames(ring, variants);
    KeepLowestAttachmentLocants(variants, 0, part);
    return UnlessStopped(std::move(variants));
}

TIUPACItemCollection TLastMolecule::ParentVariants(int part, const TSuffixUse& suffixes, bool& keepModifierLocants)
{
    TPolyCycleMolecule& ring = RingPart(part);
    const TMarkScope requiredHydrogen(ring, HydroMark);
    const int code = suffixes.Code;
    if (ring.TakesHydroPrefixes())
        MarkSuffixCarbonAttachments(code, part);

    TIUPACItemCollection variants = RingVariants(part, suffixes.FormThreeCount > 0 ? code : NoSuffix);
    NarrowBySkeleton(ring, variants);
    if (code != NoSuffix)
        KeepLowestSeniorGroupLocants(variants, code, part);
    if (IsChainLike(ring)) {
        KeepLowestUnsaturationLocants(variants, ring);
        const bool hydrocarbon = suffixes.FormThreeCount == 0 && !HasNonCarbonAtom(ring.Atoms());
        for (TIUPACItem& variant : variants)
            FinishVonBaeyerName(ring, variant, NoPlaceholder, hydrocarbon && variant.Monocycle);
    }
    if (ring.TakesHydroPrefixes())
        NarrowAndFinishFusedNames(ring, variants);

    KeepLowestAttachmentLocants(variants, 0, part);
    const int count = variants.Count();
    KeepLowestAttachmentLocants(variants, code, part);
    keepModifierLocants = variants.Count() == count || suffixes.FormThreeCount != 2;
    return UnlessStopped(std::move(variants));
}

TIUPACItemCollection TLastMolecule::ConjunctiveVariants(const TConjunctiveParent& parent)
{
    TPolyCycleMolecule& ring = *parent.RingPart;
    const TMarkScope requiredHydrogen(ring, HydroMark);
    if (ring.TakesHydroPrefixes())
        MarkChainStartAtoms(parent);

    TIUPACItemCollection variants = RingVariants(parent.Part, NoSuffix);
    NarrowBySkeleton(ring, variants);
    KeepLowestAttachmentNames(parent, variants);
    if (ring.TakesHydroPrefixes())
        NarrowAndFinishFusedNames(ring, variants);
    if (IsChainLike(ring)) {
        KeepLowestUnsaturationLocants(variants, ring);
        for (TIUPACItem& variant : variants)
            FinishVonBaeyerName(ring, variant);
    }
    KeepLowestSubstituentNames(parent, variants);
    return UnlessStopped(std::move(variants));
}

bool TLastMolecule::NumberingMatters(int part, const TIUPACItemCollection& variants) const
{
    if (variants.Count() < 2)
        return false;
    std::vector<int> cited = PartAttachmentPositions(part);
    for (const TAtom& atom : RingPart(part).Atoms())
        if (IsChiralityDescriptor(atom.Marks[DescriptorMark - 1]))
            cited.push_back(atom.Number);
    return std::ranges::any_of(cited, [&](int position) {
        const TMarkedLocant first = variants[0].MarkedLocantOfAtom(position);
        return std::ranges::any_of(
            variants, [&](const TIUPACItem& variant) { return !variant.MarkedLocantOfAtom(position).Equals(first); });
    });
}

void TLastMolecule::KeepLowestAttachmentLocants(TIUPACItemCollection& variants, int code, int part) const
{
    if (variants.Count() > 1)
        LowestLocantsByPositions(&TLastMolecule::SubstituentLocants, variants, PartAttachmentPositions(part), code,
                                 part);
}

void TLastMolecule::KeepLowestSeniorGroupLocants(TIUPACItemCollection& variants, int code, int part) const
{
    const TSearchCaption caption(Msg::LowestGroupLocants);
    if (variants.Count() > 1)
        LowestLocantsByPositions(&TLastMolecule::PrincipalGroupLocants, variants, PartAttachmentPositions(part), code,
                                 part);
}

void TLastMolecule::KeepLowestUnsaturationLocants(TIUPACItemCollection& variants, const TPolyCycleMolecule& ring)
{
    const int multipleBonds = variants.IsEmpty() ? 0 : UnsaturationLocantSet(ring, variants[0]).Count();
    if (multipleBonds == 0)
        return;
    const TSearchCaption caption(Msg::LowestUnsaturationLocants);
    LowestLocantsOfNames(UnsaturationLocantSet, variants, ring);
    if (const int doubleBonds = DoubleBondOnlyLocantSet(ring, variants[0]).Count();
        doubleBonds > 0 && doubleBonds != multipleBonds) {
        SearchProgressText = Msg::LowestDoubleBondLocants;
        LowestLocantsOfNames(DoubleBondOnlyLocantSet, variants, ring);
    }
    if (IsCASMode() || !ring.HasSpiroWithNonFusedParts())
        for (TIUPACItem& variant : variants)
            SetVonBaeyerUnsaturation(ring, variant);
}

bool TLastMolecule::LeadsToPrincipalGroup(const TChainBond& bond, int code) const
{
    return code >= GroupCode::FirstPrincipal && !IsRingAtom(bond.To) &&
           GroupCodeBetweenParts(PartOfAtom[bond.To], PartOfAtom[bond.From]) == code;
}

void TLastMolecule::MarkSuffixCarbonAttachments(int code, int part)
{
    TAtomMap orders = NewAtomMap();
    for (const TChainBond& bond : BondsLeavingPart(part))
        if (LeadsToPrincipalGroup(bond, code))
            orders[bond.From] += bond.Order;
    for (const TAtom& atom : Atoms())
        if (orders[atom.Number] > 0)
            RequireHydrogen(RingPart(part), PositionInPart(atom.Number), atom, orders[atom.Number]);
}

void TLastMolecule::CountSpiroPrincipalGroups(TMolecule& spiro, int code, int part) const
{
    for (const TChainBond& bond : BondsLeavingPart(part))
        if (LeadsToPrincipalGroup(bond, code))
            ++spiro.Atom(PositionInPart(bond.From)).Marks[PrincipalGroupCountMark - 1];
}

} // namespace qor::naming
