#include "naming/assembly/AssemblyState.h"
#include "naming/components/LastMolecule.h"
#include "naming/prefixes/Prefixes.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/text/Numerals.h"

namespace qor::naming {

namespace {

TAcidForm AcidFormAt(const TTableGroup& anhydride, int atom)
{
    if (anhydride.IsOxoAnhydrideAtom(atom))
        return TAcidForm::Carboxylic;
    return anhydride.IsThioxoAnhydrideAtom(atom) ? TAcidForm::Carbothioic : TAcidForm::None;
}

/// For what a generic atom of a class group stands for.
TGetPartNameParameters SideRequest(const TFunctionalGroup& group, int atom, bool groupAllowed)
{
    return {.AttachAtom = group.Target(group.AttachmentAtom(atom)),
            .FirstAtom = group.Target(atom),
            .GroupAllowed = groupAllowed,
            .OxideAllowed = true,
            .CiteAllStereo = true};
}

} // namespace

int TLastMolecule::FunctionalClassPart(int code) const
{
    for (const auto& group : DetectedGroups)
        for (int atom = 1; atom <= group->Count(); ++atom)
            if (!group->IsGenericAtom(atom) && !ChainFlags[group->Target(atom)])
                return -1;
    const auto count = std::ranges::count_if(
        DetectedGroups, [&](const auto& group) { return group->Code == code && IsClassGroup(*group); });
    return count == 1 ? PartOfAtom[FirstClassGroup(code)->LastHeteroTarget()] : -1;
}

bool TLastMolecule::ClassNameAllowed(const TFunctionalGroup& group) const
{
    if (group.Kind != TGroupKind::ClassName && group.Kind != TGroupKind::ParentClassName)
        return false;
    return group.Name != "alcohol" || std::ranges::none_of(group.Atoms(), [&](const TAtom& atom) {
               return group.IsRAtom(atom.Number) && IsRingAtom(group.Target(atom.Number));
           });
}

void TLastMolecule::ChooseFirstClassSide(TFunctionalGroup& group, int a, int b)
{
    TCandidate sideA{TJustIUPACItem()};
    TCandidate sideB{TJustIUPACItem()};
    if (AttachClassSubstituents(group, a, sideA) && AttachClassSubstituents(group, b, sideB))
        ++group.Atom(sideA.IsPreferredTo(sideB) ? b : a).Marks[NitrogenRankMark - 1];
}

bool TLastMolecule::AttachClassSubstituents(const TFunctionalGroup& group, int patternAtom, TCandidate& candidate)
{
    for (int atom = 1; atom <= group.Count(); ++atom) {
        const int bearer = group.AttachmentAtom(atom);
        if (bearer == 0 || (patternAtom != 0 && bearer != patternAtom))
            continue;
        // What stands on N, P, As or B is cited as a prefix, which a group can be; an ester word cannot.
        const bool groupAllowed = group.AtomSymbol(bearer) == "N" || group.IsMarkedCentre(bearer);
        if (TGetPartNameParameters request = SideRequest(group, atom, groupAllowed); !NamePart(request, candidate.Item))
            return false;
        AttachGroupPrefix(candidate.Item, group, atom, candidate.Tree,
                          {.MarkOffset = group.AttachedNitrogenRank(atom)});
    }
    candidate.ExportNames();
    return true;
}

bool TLastMolecule::NameFunctionalClass(TJustIUPACItem& item, int code)
{
    if (CallsForMultiplicativeName(code) && CheckMultiparentGroups(code))
        return Refuse(Msg::MultiplicativeName);

    std::optional<TCandidate> best;
    const TFunctionalGroup* bestGroup = nullptr;
    for (const auto& group : DetectedGroups) {
        if (group->Code != code || !ClassNameAllowed(*group))
            continue;
        ActivateGroupSet(GroupWithPrefixes(*group));
        if (const auto nitrogens = group->TableGroup->FindNitrogenPair())
            ChooseFirstClassSide(*group, nitrogens->first, nitrogens->second);
        TCandidate candidate(item);
        if (!AttachClassSubstituents(*group, 0, candidate))
            return false;
        if (!best || candidate.IsPreferredTo(*best)) {
            best = std::move(candidate);
            bestGroup = group.get();
        }
    }
    if (!best)
        return false;

    best->MoveInto(item);
    FinishFunctionalClass(item, *bestGroup);
    if (IsCASMode())
        if (const std::optional<bool> monoester = bestGroup->TableGroup->CheckSimpleEster())
            AssemblyState.SingleModifierSwitch = *monoester;
    return true;
}

void TLastMolecule::FinishFunctionalClass(TJustIUPACItem& item, const TFunctionalGroup& group)
{
    TCombineItem& name = *item.Combination;
    name.SetName(group.Name);
    if (const int hydrogens = group.TableGroup->GroupDigitFlag())
        name.SetParentText(MultiplyingPrefix(hydrogens) + "hydrogen");
    if (const std::string& modifier = group.TableGroup->Words.Modifier; !modifier.empty())
        name.AddFunctionalModifier(modifier);
    AddGroupAtoms(name, group);
    name.SetRulesFromName(group.Code);
    if (group.Kind == TGroupKind::ParentClassName) {
        name.SetKind(TCombineKind::WholeParent);
    } else {
        name.AddRule("C-21 (Table C-IV)", 1340);
        name.SetKind(TCombineKind::ClassParent);
    }
}

bool TLastMolecule::NameAnhydride(TJustIUPACItem& item)
{
    const auto found = std::ranges::find(DetectedGroups, TGroupKind::Anhydride, &TFunctionalGroup::Kind);
    if (found == DetectedGroups.end())
        return false;
    TFunctionalGroup& group = **found;
    ActivateGroupSet(GroupWithPrefixes(group));

    TCombineItem anhydride;
    for (int atom = 1; atom <= group.Count(); ++atom) {
        if (!group.IsGenericAtom(atom))
            continue;
        TGetPartNameParameters request = SideRequest(group, atom, false);
        request.AcidForm = AcidFormAt(*group.TableGroup, atom);
        if (!NamePart(request, item))
            return false;
        if (IsRingAtom(request.FirstAtom))
            AttachItem(item, anhydride);
        else
            AttachAcidSuffix(item, anhydride, static_cast<int>(request.AcidForm), request.FormThreeFound);
    }
    item.Combination = std::move(anhydride);
    FinishAnhydride(item, group);
    return true;
}

void TLastMolecule::FinishAnhydride(TJustIUPACItem& item, const TFunctionalGroup& group)
{
    TCombineItem& name = *item.Combination;
    name.SetName(group.Name);
    AddGroupAtoms(name, group);
    name.SetRulesFromName(group.Code);
    name.SetKind(TCombineKind::FunctionalClassName);
}

} // namespace qor::naming
