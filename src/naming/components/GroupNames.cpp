#include "naming/atoms/Valence.h"
#include "naming/components/LastMolecule.h"
#include "naming/prefixes/Prefixes.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

namespace {

/// Azoxy is cited from the side on which it is attached.
std::string PrefixWord(const TFunctionalGroup& group, int attach)
{
    constexpr int FarSideAtom = 4;
    if (group.Name != "%{NON}-azoxy")
        return group.Name;
    return attach == group.Target(FarSideAtom) ? "%{NNO}-azoxy" : "%{ONN}-azoxy";
}

} // namespace

bool TLastMolecule::NameGroupSubstituent(const TFunctionalGroup& group, TGetPartNameParameters& request,
                                         TJustIUPACItem& item)
{
    const bool suffix = group.Kind == TGroupKind::Suffix;
    const bool specialEster = group.TableGroup->Words.Modifier == "spetial ester";
    request.FormThreeFound = suffix;
    TCombineItem tree;
    for (int atom = 1; atom <= group.Count(); ++atom) {
        if (!group.IsGenericAtom(atom))
            continue;
        TGetPartNameParameters side{.AttachAtom = group.Target(group.AttachmentAtom(atom)),
                                    .FirstAtom = group.Target(atom),
                                    .GroupAllowed = !suffix || specialEster || group.AttachmentElement(atom) == "N",
                                    .CiteAllStereo = true};
        if (side.FirstAtom == request.AttachAtom || side.AttachAtom == request.AttachAtom)
            continue;
        if (!NamePart(side, item))
            return false;
        if (suffix || group.HasMixedAttachmentRanks()) {
            AttachGroupPrefix(item, group, atom, tree,
                              {.WithMark = HydrazidePrefixMarks(group),
                               .KeepKind = !suffix,
                               .MarkOffset = group.AttachedNitrogenRank(atom)});
        } else {
            AttachGroupPrefix(item, group, 0, tree, {.KeepKind = true});
        }
    }
    item.Combination = std::move(tree);
    NameGroupPrefix(item, group, request.AttachAtom, request.OxideAllowed);
    return true;
}

void TLastMolecule::NameGroupPrefix(TJustIUPACItem& item, const TFunctionalGroup& group, int attach, bool oxideAllowed)
{
    TCombineItem& tree = *item.Combination;
    tree.SetName(PrefixWord(group, attach));
    // On a chain atom "oxido" would be read as the anion, so there the oxygen stays "oxo" and counts in a lambda mark.
    if (group.IsChalcogenideOccurrence() && CanCarryOxide(Atom(attach)) && (oxideAllowed || IsRingAtom(attach))) {
        TFunctionalGroup oxide = group;
        oxide.UseChalcogenideName(oxideAllowed);
        tree.SetName(oxide.Name);
        ++Atom(attach).Marks[OxideCountMark - 1];
        if (oxideAllowed)
            tree.SetKind(TCombineKind::Oxide);
    }
    if (group.Kind == TGroupKind::Prefix || group.Kind == TGroupKind::CompulsoryPrefix)
        tree.SetRulesFromName();
    if (const std::string& modifier = group.TableGroup->Words.Modifier;
        group.Kind != TGroupKind::Prefix && !modifier.empty())
        tree.AddFunctionalModifier(modifier);
    AddGroupAtoms(tree, group);
}

bool TLastMolecule::HydrazidePrefixMarks(const TFunctionalGroup& group) const
{
    if (!IsCASMode() || group.TableGroup->Words.Modifier != "hydrazide")
        return true;
    const auto hasNitrogen = [&](TNitrogenClass nitrogenClass, const auto& test) {
        return std::ranges::any_of(group.Atoms(), [&](const TAtom& atom) {
            return group.NitrogenClass(atom.Number) == nitrogenClass && test(atom.Number);
        });
    };
    const auto carriesYlidene = [&](int atom) {
        return group.NeighbourCount(atom) == 2 && HydrogenCount(group.Target(atom)) == 0;
    };
    const auto isSubstituted = [&](int atom) { return group.NeighbourCount(atom) > 2; };
    return !hasNitrogen(TNitrogenClass::OuterHydrazide, carriesYlidene) ||
           hasNitrogen(TNitrogenClass::InnerHydrazide, isSubstituted);
}

} // namespace qor::naming
