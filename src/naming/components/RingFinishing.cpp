#include "naming/assembly/PartAtoms.h"
#include "naming/assembly/Words.h"
#include "naming/atoms/Composition.h"
#include "naming/components/LastMolecule.h"
#include "naming/polycycles/RingCriteria.h"
#include "naming/prefixes/ParentRules.h"
#include "naming/prefixes/Prefixes.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/state/Preferences.h"
#include "naming/text/LocantLists.h"

namespace qor::naming {

using enum PolycycleKind;

namespace {

/// CAS: "[1,1'-biphenyl]", with the descriptors left in front.
void BracketAssemblyName(const TPolyCycleMolecule& ring, TIUPACItem& variant)
{
    if (!IsCASMode() || !ring.IsRingAssemblyKind())
        return;
    std::string& name = variant.ComponentText;
    const std::size_t descriptorsEnd = name.find('>');
    name.insert(descriptorsEnd == std::string::npos ? 0 : descriptorsEnd + 1, "[").append("]");
}

/// A name without replacement prefixes leaves room for locants in front of it.
bool AllowsFrontLocants(const TPolyCycleMolecule& ring, const TIUPACItem& variant)
{
    return !variant.Replacement && ring.Kind != AlternatingVonBaeyer && ring.Kind != AlternatingSpiro;
}

bool IsHeteroVonBaeyer(const TPolyCycleMolecule& ring)
{
    return ring.Kind == VonBaeyer && HasNonCarbonAtom(ring.Atoms());
}

void SetParentName(TCombineItem& parent, const TIUPACItem& variant)
{
    parent.SetName(CitedParentName(variant.ComponentText));
    if (IsCASMode() && !Preferences().NoRetainedNames)
        parent.ApplyParentPatterns();
}

void JoinRingSuffix(TCombineItem& parent, const TIUPACItem& variant, bool allowFrontLocants)
{
    const std::string addedHydrogen = AddedHydrogenText(variant.SecondStereoList);
    parent.JoinSuffix(
        {.StripHydro = variant.Numbered, .ExtraLocants = addedHydrogen, .AllowFrontLocants = allowFrontLocants});
}

} // namespace

void TLastMolecule::FinishRingParent(TIUPACItem& variant, TJustIUPACItem& item, int part) const
{
    const TPolyCycleMolecule& ring = RingPart(part);
    TCombineItem& parent = *item.Combination;
    if (parent.SuffixItem)
        BracketAssemblyName(ring, variant);
    SetParentName(parent, variant);
    parent.MapLocantAtoms(PartOfAtom, part);
    const bool homogeneous = ring.Kind == HomogeneousVonBaeyer || ring.Kind == HomogeneousSpiro;
    JoinRingSuffix(parent, variant, AllowsFrontLocants(ring, variant) && !homogeneous && !IsHeteroVonBaeyer(ring));
    AddRingParentRules(variant, ring, true, parent);
    TakeRingAtoms(variant, item, part);
}

void TLastMolecule::FinishRingSubstituent(TIUPACItem& variant, int bondOrder, int position, int part,
                                          TJustIUPACItem& item) const
{
    const TPolyCycleMolecule& ring = RingPart(part);
    const bool heteroMonocycle = IsHeteroMonocycle(ring);
    const TRadicalOptions options{.WithAddedHydrogen = variant.Numbered || ring.HasSpiroWithFusedParts(),
                                  .LocantInside = AllowsFrontLocants(ring, variant) && !IsHeteroVonBaeyer(ring),
                                  .WithLocants = !variant.Monocycle || heteroMonocycle ||
                                                 !(AllBondsSingle(ring) || IsBenzeneRing(ring)),
                                  .KeepAne = (heteroMonocycle && !(IsCASMode() && ring.Kind == VonBaeyer)) ||
                                             (ring.IsRingAssemblyKind() && IsNamedSaturated(ring))};
    BracketAssemblyName(ring, variant);

    TCombineItem& prefix = *item.Combination;
    prefix.SetName(
        CitedPrefixName(SubstituentRadicalName(variant, variant.MarkedLocantOfAtom(position), bondOrder, options)));
    prefix.MapLocantAtoms(PartOfAtom, part);
    AddRingParentRules(variant, ring, false, prefix);
    TakeRingAtoms(variant, item, part);
}

void TLastMolecule::FinishRingAcidSubstituent(TIUPACItem& variant, TJustIUPACItem& item, TAcidForm acidForm,
                                              int position, int part) const
{
    const TPolyCycleMolecule& ring = RingPart(part);
    TCombineItem& acid = *item.Combination;
    const TMarkedLocant locant = IsPlainRing(ring) ? TMarkedLocant() : variant.MarkedLocantOfAtom(position);
    acid.SuffixItem.Emplace(acidForm == TAcidForm::Carboxylic ? "carboxylic" : "carbothioic").AddLocant(locant);
    SetParentName(acid, variant);
    acid.MapLocantAtoms(PartOfAtom, part);
    AddRingParentRules(variant, ring, true, acid);
    TakeRingAtoms(variant, item, part);
    JoinRingSuffix(acid, variant, AllowsFrontLocants(ring, variant));
}

void TLastMolecule::TakeRingAtoms(TIUPACItem& variant, TJustIUPACItem& item, int part) const
{
    TCombineItem& tree = *item.Combination;
    variant.NumbersToMarkers();
    for (int position = 1; position <= RingPart(part).Count(); ++position) {
        const int atom = NthPositionOf(PartOfAtom, part, position);
        tree.AddAtom(atom);
        item.AtomLocants[atom] = variant.AtomLocants[position];
        if (!variant.Markers.Find(position))
            item.AddMarker(atom, std::to_string(variant.AtomLocants[position]));
    }
    item.AddMarkersRenumbered(PartOfAtom, part, variant.Markers);
    for (TCombineItem& child : tree.Children)
        if (IsOneOf(child.Name, {"hydro", "dehydro"}))
            child.Atoms = tree.Atoms;
}

} // namespace qor::naming
