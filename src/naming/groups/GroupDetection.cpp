#include "naming/atoms/Seniority.h"
#include "naming/atoms/Valence.h"
#include "naming/graph/AtomOrder.h"
#include "naming/groups/GroupDetectMolecule.h"
#include "naming/groups/GroupVariants.h"
#include "naming/groups/GroupsTable.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Progress.h"

#include <algorithm>
#include <ranges>

namespace qor::naming {

namespace {

constexpr int GroupsPerProgressReport = 100;
constexpr std::array SpecialOccurrenceCodes{-1880, -5080};

std::vector<TGroupKind> KindsOf(const TTableGroup& group)
{
    using enum TGroupKind;
    if (group.HasBFlag())
        return {Blocking};
    std::vector<TGroupKind> kinds;
    if (!group.Words.Prefix.empty())
        kinds.push_back(group.HasCFlag() ? CompulsoryPrefix : Prefix);
    if (!group.Words.Suffix.empty())
        kinds.push_back(Suffix);
    if (std::ranges::count(SpecialOccurrenceCodes, group.Code) > 0)
        kinds.push_back(Special);
    if (group.HasClassName())
        kinds.push_back(group.IsAnhydride() ? Anhydride : group.HasPFlaggedClassName() ? ParentClassName : ClassName);
    return kinds;
}

/// The atom of that element which is bonded to the pattern's R atom by a bond of that order; 0 when there is none.
int FirstAtomOfPrefix(const TTableGroup& group, int rAtom, TElementCode element, int order)
{
    const int first = group.AttachmentAtom(rAtom);
    return group.AtomSymbol(first) == element && group.BondOrder(rAtom, first) == order ? first : 0;
}

} // namespace

bool TGroupDetectMolecule::DetectFunctionalGroups()
{
    DetectedGroups.clear();
    MarkSkeletonAtoms(false);
    bool supported = true;
    if (HasFreeHeteroAtom()) {
        const TFunctionGroupsTable* table = LoadFunctionalGroupTable();
        if (!table)
            return false;
        supported = !MatchGroupTable(table->Groups()) || (!HasBlockingGroup() && !HasOverlappingGroups());
    }
    MarkSkeletonAtoms();
    if (supported && !HasUnsupportedFreeAtom())
        return true;
    DetectedGroups.clear();
    return Refuse(Msg::UnsupportedGroup);
}

bool TGroupDetectMolecule::MatchGroupTable(std::span<const TTableGroupRef> table)
{
    const int count = static_cast<int>(table.size());
    // Where two matches of a group share atoms, as in a diacyl peroxide, the first takes them.
    const std::vector<int> targets = AtomsInInvariantOrder(*this);
    for (int index = count - 1; index >= 0 && HasFreeHeteroAtom(); --index) {
        if (index % GroupsPerProgressReport == 0 &&
            !(NamingProgressCallback(Msg::DetectingGroups, count - index, count) && WithinTimeLimit()))
            return false;
        if (table[index]->Count() <= Count())
            MatchGroup(table[index], targets);
    }
    return true;
}

void TGroupDetectMolecule::MatchGroup(const TTableGroupRef& group, std::span<const int> targets)
{
    const int anchor = group->AnchorAtom();
    const TElementCode element = group->AtomSymbol(anchor);
    const bool anyChalcogen = group->IsChalcogenPlaceholder(anchor);
    for (const int target : targets) {
        const TAtom& atom = Atom(target);
        if (!SkeletonFlags[target] || (anyChalcogen ? atom.Element == "C" : atom.Element != element))
            continue;
        // A nitrogen may carry several acyl groups, as in an imide.
        bool again = true;
        while (again)
            again = MatchGroupAt(group, anchor, target, targets) && element == "N" && group->HasNonNitrogenHetero();
    }
}

bool TGroupDetectMolecule::MatchGroupAt(const TTableGroupRef& group, int anchor, int target,
                                        std::span<const int> atomOrder)
{
    TGroupAtomMap map = NewGroupAtomMap(*group);
    if (!TGroupMatcher(*group, *this, TMatchMode::Strict, atomOrder).ExtendMatch(SkeletonFlags, map, anchor, target))
        return false;
    const TTableGroupRef found = FinishMatch(group, *this, map);
    if (!found)
        return false;
    const bool nitrogensStayFree = found->HasNonNitrogenHetero();
    for (const TAtom& atom : found->Atoms())
        if (!atom.Element.IsGeneric() && !(nitrogensStayFree && atom.Element == "N"))
            SkeletonFlags[map[atom.Number]] = false;
    AddOccurrences(found, map);
    return true;
}

void TGroupDetectMolecule::AddOccurrences(const TTableGroupRef& group, const TGroupAtomMap& map)
{
    for (const TGroupKind kind : KindsOf(*group))
        DetectedGroups.push_back(std::make_unique<TFunctionalGroup>(group, kind, map));
}

bool TGroupDetectMolecule::HasBlockingGroup() const
{
    return std::ranges::count(DetectedGroups, TGroupKind::Blocking, &TFunctionalGroup::Kind) > 0;
}

bool TGroupDetectMolecule::HasOverlappingGroups() const
{
    const auto overlap = [this](const TFunctionalGroup& first, const TFunctionalGroup& second) {
        return PartOfAtom[first.LastHeteroTarget()] == PartOfAtom[second.LastHeteroTarget()] &&
               SharesHeteroAtom(first, second) && !SameFunctionalGroups(first, second);
    };
    for (std::size_t second = 1; second < DetectedGroups.size(); ++second)
        for (std::size_t first = 0; first < second; ++first)
            if (overlap(*DetectedGroups[first], *DetectedGroups[second]))
                return true;
    return false;
}

bool TGroupDetectMolecule::HasUnsupportedFreeAtom() const
{
    for (const TAtom& atom : Atoms()) {
        if (!SkeletonFlags[atom.Number])
            continue;
        if (atom.Element == "C" && atom.Charge != 0) {
            ErrorInfo.SetMessage(Msg::ChargedCarbon);
            return true;
        }
        const bool fitsHydride = IsParentHydrideElement(atom.Element) && (atom.Charge == 0 || IsOniumAtom(atom));
        if (!fitsHydride && !IsIonicCentre(atom.Number))
            return true;
    }
    return false;
}

std::optional<TFunctionalGroup> TGroupDetectMolecule::TryPrefixGroupAt(int attach, int first) const
{
    if (!HasAtom(attach) || !HasAtom(first) || !SkeletonFlags[first] || !PartHasFreeHeteroAtom(PartOfAtom[first]))
        return std::nullopt;
    const TFunctionGroupsTable* table = LoadFunctionalGroupTable();
    if (!table)
        return std::nullopt;

    const int order = BondOrder(attach, first);
    for (const TTableGroupRef& group : table->Groups() | std::views::reverse) {
        if (group->Words.Prefix.empty() || group->Count() > Count())
            continue;
        const int rAtom = group->FirstRAtom();
        const int start = FirstAtomOfPrefix(*group, rAtom, AtomSymbol(first), order);
        if (start == 0)
            continue;
        TGroupAtomMap map = NewGroupAtomMap(*group);
        map[rAtom] = attach;
        if (!TGroupMatcher(*group, *this, TMatchMode::Relaxed).ExtendMatch(SkeletonFlags, map, start, first))
            continue;
        if (TTableGroupRef found = FinishMatch(group, *this, map))
            return TFunctionalGroup(std::move(found), TGroupKind::Prefix, std::move(map));
    }
    return std::nullopt;
}

} // namespace qor::naming
