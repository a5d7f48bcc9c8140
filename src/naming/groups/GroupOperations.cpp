#include "naming/atoms/Valence.h"
#include "naming/groups/GroupDetectMolecule.h"
#include "naming/state/Preferences.h"

#include <algorithm>
#include <ranges>

namespace qor::naming {

namespace {

bool IsNotCarbonOrSilicon(const TMolecule& molecule, int atom)
{
    return molecule.AtomSymbol(atom) != "C" && molecule.AtomSymbol(atom) != "Si";
}

/// An oxo group here belongs to an oxide or an acid derivative, and not to a ketone.
bool CannotCarryKetone(const TMolecule& molecule, int atom)
{
    if (molecule.AtomSymbol(atom) != "C")
        return true;
    const auto carbons = std::ranges::count_if(molecule.Atom(atom).Bonds(), [&](const TNeighbourEntry& bond) {
        return molecule.AtomSymbol(bond.Atom) == "C";
    });
    return !molecule.IsRingAtom(atom) && (carbons == 0 || molecule.NeighbourCount(atom) - carbons >= 2);
}

bool IsHeteroAttached(const TMolecule& molecule, const TFunctionalGroup& group)
{
    const bool ester = group.HasEsterAttachment();
    const bool alcohol = IsCASMode() && group.Code >= GroupCode::FirstHydroxyType && group.Code <= GroupCode::Alcohol;
    return std::ranges::any_of(group.Atoms(), [&](const TAtom& atom) {
        const int target = group.Target(atom.Number);
        if (ester)
            return group.IsEsterAttachment(atom.Number) && IsNotCarbonOrSilicon(molecule, target);
        if (!group.IsRAtom(atom.Number))
            return false;
        if (InSpecialCodeRange(group.Code))
            return CannotCarryKetone(molecule, target);
        return alcohol && IsNotCarbonOrSilicon(molecule, target);
    });
}

} // namespace

void TGroupDetectMolecule::RemoveGroups(const std::function<bool(const TFunctionalGroup&)>& unwanted)
{
    std::erase_if(DetectedGroups, [&](const auto& group) { return unwanted(*group); });
    MarkSkeletonAtoms();
}

void TGroupDetectMolecule::CountRingOxides()
{
    for (const auto& group : DetectedGroups) {
        const int target = group->Target(group->FirstRAtom());
        if (group->IsChalcogenideOccurrence() && IsRingAtom(target) && CanCarryOxide(Atom(target)))
            ++Atom(target).Marks[OxideCountMark - 1];
    }
}

void TGroupDetectMolecule::DropHeteroAttachedGroups()
{
    RemoveGroups([this](const TFunctionalGroup& group) { return IsHeteroAttached(*this, group); });
}

TSeniorGroup TGroupDetectMolecule::SeniorGroup() const
{
    TSeniorGroup senior;
    for (const auto& group : DetectedGroups) {
        const TGroupRank rank = group->Rank();
        if (rank > senior)
            senior = {rank, {}};
        if (rank == senior)
            senior.Kinds.Add(group->Kind);
    }
    return senior;
}

void TGroupDetectMolecule::KeepSeniorGroup(const TGroupRank& senior)
{
    if (senior.Code <= 0)
        return;
    RemoveGroups([&](const TFunctionalGroup& group) {
        return group.Kind != TGroupKind::CompulsoryPrefix &&
               (group.Kind == TGroupKind::Prefix || group.Rank() != senior);
    });
}

void TGroupDetectMolecule::SetClassNameOccurrences(bool active)
{
    for (const auto& group : DetectedGroups)
        if ((group->Kind == TGroupKind::ClassName || group->Kind == TGroupKind::ParentClassName) &&
            group->TableGroup->VariantText.empty())
            group->Active = active;
    MarkSkeletonAtoms();
}

void TGroupDetectMolecule::DeactivateAllButCompulsory()
{
    for (const auto& group : DetectedGroups)
        if (group->Kind != TGroupKind::CompulsoryPrefix)
            group->Deactivate();
    MarkSkeletonAtoms();
}

void TGroupDetectMolecule::RemoveAllButCompulsory()
{
    RemoveGroups([](const TFunctionalGroup& group) { return group.Kind != TGroupKind::CompulsoryPrefix; });
}

void TGroupDetectMolecule::UseChainSuffixNames(int code, bool carbonInChain)
{
    if (code < GroupCode::FirstPrincipal)
        return;
    for (const auto& group : DetectedGroups) {
        const TGroupWords& words = group->TableGroup->Words;
        const std::string& name = carbonInChain ? words.ChainSuffix : words.Suffix;
        if (group->Code == code && group->Kind == TGroupKind::Suffix && !name.empty())
            group->Name = name;
    }
}

const TTableGroup* TGroupDetectMolecule::TableGroupOfCode(int code) const
{
    for (const auto& group : DetectedGroups | std::views::reverse)
        if (code >= 0 && group->Code == code)
            return group->TableGroup.get();
    return nullptr;
}

TFunctionalGroup* TGroupDetectMolecule::FindGroupAt(int attach, int first, bool carbonMode)
{
    if (!HasAtom(attach) || !HasAtom(first) || SkeletonFlags[first])
        return nullptr;
    for (const auto& group : DetectedGroups) {
        const bool byCarbon = carbonMode && group->Kind == TGroupKind::Suffix;
        const auto isAttachment = [&](const TAtom& atom) {
            return group->Target(atom.Number) == attach &&
                   (byCarbon ? group->IsCarbonNextToRAtom(atom.Number) : group->IsRAtom(atom.Number));
        };
        if (group->Active && group->Covers(first) && std::ranges::any_of(group->Atoms(), isAttachment))
            return group.get();
    }
    return nullptr;
}

} // namespace qor::naming
