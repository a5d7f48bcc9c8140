#include "naming/components/LastMolecule.h"
#include "naming/prefixes/Prefixes.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"

namespace qor::naming {

/// The best ring parent so far.
struct TLastMolecule::TRingParent
{
    TCandidate Candidate;
    TIUPACItem Variant;
    int Part = 0;
    TSuffixUse Suffixes;
    bool KeepModifierLocants = true;
    /// Another ring system would give the same name.
    bool HasEqualParent = false;
};

bool TLastMolecule::NameRingSubstituent(const TGetPartNameParameters& request, TJustIUPACItem& item)
{
    const int part = PartOfAtom[request.FirstAtom];
    const TPolyCycleMolecule& ring = RingPart(part);
    const int order = BondOrder(request.AttachAtom, request.FirstAtom);
    TIUPACItemCollection variants = SubstituentVariants(part, {request.AttachAtom, order, request.FirstAtom});

    std::optional<TCandidate> best;
    int bestIndex = 0;
    const int count = NumberingMatters(part, variants) ? variants.Count() : std::min(variants.Count(), 1);
    for (int index = 0; index < count; ++index) {
        TCandidate candidate(item);
        if (!MayTryCandidate(Msg::LowestAlphanumericalOrder, index, variants.Count()) ||
            !AttachRingPrefixes(part, variants[index], request.AttachAtom, candidate))
            return false;
        if (!best || candidate.IsPreferredTo(*best)) {
            best = std::move(candidate);
            bestIndex = index;
        }
    }
    if (!best)
        return false;

    TCombineItem& prefix = best->MoveInto(item);
    TIUPACItem& variant = variants[bestIndex];
    const int position = PositionInPart(request.FirstAtom);
    if (!Preferences().IgnoreStereo)
        AddRingStereoDescriptors(ring, variant, position, request.CiteAllStereo);
    if (request.AcidForm == TAcidForm::None)
        FinishRingSubstituent(variant, order, position, part, item);
    else
        FinishRingAcidSubstituent(variant, item, request.AcidForm, position, part);
    if (!IsComplexName(prefix.Name) && PartHasNoHydrogen(part))
        prefix.DropRedundantLocants(false);
    return true;
}

bool TLastMolecule::AttachRingPrefixes(int part, const TIUPACItem& variant, int attachAtom, TCandidate& candidate)
{
    for (const TChainBond& bond : BondsLeavingPart(part)) {
        if (bond.To == attachAtom)
            continue;
        TGetPartNameParameters request{.AttachAtom = bond.From, .FirstAtom = bond.To};
        if (!NamePart(request, candidate.Item))
            return false;
        AttachLocatedPrefix(variant.MarkedLocantOfAtom(PositionInPart(bond.From)), candidate.Item, candidate.Tree);
    }
    AddDetachableHydroPrefixes(RingPart(part), candidate.Tree, variant);
    candidate.ExportNames();
    AddRingStereoComponents(RingPart(part), candidate.Stereo, variant);
    return true;
}

bool TLastMolecule::NameRingParent(const TPolySelectItems& candidates, TJustIUPACItem& item, int code)
{
    const TTableGroup* group = TableGroupOfCode(code);
    if (code != NoSuffix && (!group || group->Words.Suffix.empty()))
        return false;

    std::optional<TRingParent> best;
    for (const TPolySelectItem& candidate : candidates)
        if (!TryRingParent(candidate.PartNumber, code, item, best))
            return false;
    if (!best)
        return false;
    if (best->HasEqualParent && Preferences().AllowMultiplicativeNames)
        return Refuse(Msg::MultiplicativeName);

    if (!Preferences().IgnoreStereo)
        AddRingStereoDescriptors(RingPart(best->Part), best->Variant, 0, false);
    TCombineItem& parent = best->Candidate.MoveInto(item);
    best->Suffixes.SettleModifierLocants(parent, best->KeepModifierLocants);
    FinishRingParent(best->Variant, item, best->Part);
    if (!IsComplexName(parent.Name) && PartHasNoHydrogen(best->Part) && best->Suffixes.FullySubstituted)
        parent.DropRedundantLocants(false);
    return true;
}

bool TLastMolecule::TryRingParent(int part, int code, const TJustIUPACItem& item, std::optional<TRingParent>& best)
{
    const TGroupSet groups = PartGroupSet(part, code);
    const TSuffixUse suffixes(*this, groups, code);
    ActivateGroupSet(groups);
    bool keepModifierLocants = true;
    const TIUPACItemCollection variants = ParentVariants(part, suffixes, keepModifierLocants);
    if (variants.IsEmpty())
        return false;

    const int count = NumberingMatters(part, variants) ? variants.Count() : 1;
    for (int index = 0; index < count; ++index) {
        TCandidate candidate(item);
        if (!MayTryCandidate(Msg::LowestAlphanumericalOrder, index, variants.Count()) ||
            !AttachToRingParent(part, variants[index], suffixes, candidate))
            return false;
        if (best && best->Part == part && suffixes.FormThreeCount == 2 &&
            candidate.DiffersInsideSuffixes(best->Candidate))
            keepModifierLocants = false;

        if (!best || candidate.IsPreferredTo(best->Candidate))
            best = TRingParent{std::move(candidate), variants[index], part, suffixes};
        else if (best->Part != part && CallsForMultiplicativeName(code) && candidate.SameNames(best->Candidate) &&
                 !PrincipalGroupLinksParts(best->Part, part, code))
            best->HasEqualParent = true;
    }
    if (best->Part == part)
        best->KeepModifierLocants = keepModifierLocants;
    return true;
}

bool TLastMolecule::AttachToRingParent(int part, const TIUPACItem& variant, const TSuffixUse& suffixes,
                                       TCandidate& candidate)
{
    const TPolyCycleMolecule& ring = RingPart(part);
    const bool plainRing = IsPlainRing(ring);
    const bool oneSuffix = suffixes.FormThreeCount == 1;
    const std::vector<TChainBond> bonds = BondsLeavingPart(part);
    for (const TChainBond& bond : bonds) {
        TGetPartNameParameters request{.AttachAtom = bond.From, .FirstAtom = bond.To, .OxideAllowed = true};
        if (!NamePart(request, candidate.Item))
            return false;
        const int position = PositionInPart(bond.From);
        if (IsRingAtom(bond.To) || suffixes.Code == NoSuffix) {
            const bool keepNumber = !plainRing || bonds.size() != 1;
            AttachLocatedPrefix(variant.MarkedLocantOfAtom(position), candidate.Item, candidate.Tree, keepNumber);
        } else {
            const TAtomPrefixOptions options{.AsSuffix = request.FormThreeFound,
                                             .DropIfSuffix = oneSuffix,
                                             .ForceLocant = !(oneSuffix && plainRing),
                                             .Code = suffixes.Code};
            AttachAtomPrefix(variant, candidate.Item, position, options, candidate.Tree);
        }
    }
    AddDetachableHydroPrefixes(ring, candidate.Tree, variant);
    candidate.ExportNames();
    AddRingStereoComponents(ring, candidate.Stereo, variant);
    return true;
}

std::vector<TChainBond> TLastMolecule::BondsLeavingPart(int part) const
{
    std::vector<TChainBond> bonds;
    for (const TAtom& atom : Atoms()) {
        if (PartOfAtom[atom.Number] != part)
            continue;
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (PartOfAtom[bond.Atom] != part)
                bonds.push_back({atom.Number, molecule::BondOrderOfCode(bond.Bond), bond.Atom});
    }
    return bonds;
}

bool TLastMolecule::PartHasNoHydrogen(int part) const
{
    return std::ranges::none_of(Atoms(),
                                [&](const TAtom& atom) { return PartOfAtom[atom.Number] == part && atom.HCount > 0; });
}

} // namespace qor::naming
