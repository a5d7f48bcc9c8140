// What CAS index names do differently with esters and with amides of ring nitrogens.

#include "naming/groups/GroupDetectMolecule.h"
#include "naming/groups/GroupsTable.h"
#include "naming/groups/Pseudohalogens.h"
#include "naming/tables/Replacements.h"

#include <algorithm>
#include <set>

namespace qor::naming {

namespace {

/// The rows R-O-R and R-S-R, from which the special esters are made.
constexpr int EtherCode = 23;
constexpr int SulfideCode = 22;

bool IsCommonAcid(std::string_view code)
{
    return IsReplacementTarget(ReplKind::FirstCASEsterCode, code);
}

bool IsCommonAlcohol(std::string_view code)
{
    return IsReplacementTarget(ReplKind::SecondCASEsterCode, code);
}

/// Whether a polyester stays an ester of its acid: its alcohols are unlike or common.
bool EsterCodesDiffer(const TFunctionalGroup& ester, const TEnvironmentCoder& environmentCode)
{
    std::set<std::string> codes;
    std::set<TElementCode> bridges;
    for (int atom = 1; atom <= ester.Count(); ++atom) {
        if (!ester.IsEsterAttachment(atom))
            continue;
        const int bridge = ester.AttachmentAtom(atom);
        if (const TNeighbourEntry* toAcid = OnwardBond(ester, bridge, atom))
            codes.insert(environmentCode(ester.Target(bridge), ester.Target(toAcid->Atom)));
        bridges.insert(ester.AtomSymbol(bridge));
    }
    return codes.size() != 1 || IsCommonAlcohol(*codes.begin()) || (bridges.contains("O") && bridges.contains("S"));
}

/// The ester as a derivative of its alcohol or thiol; null when the table lacks the row.
std::unique_ptr<TFunctionalGroup> CreateSpecialEster(const TEsterOxygen& bridge)
{
    const TFunctionGroupsTable* table = LoadFunctionalGroupTable();
    const TTableGroup* row = table ? table->FindByCode(bridge.IsOxygen ? EtherCode : SulfideCode) : nullptr;
    if (!row || row->FirstRAtom() == 0)
        return nullptr;

    const auto group = std::make_shared<TTableGroup>(*row);
    const int acyl = group->FirstRAtom();
    group->Atom(acyl).Element = "X";
    group->SetAtomMark(acyl, AttachmentCodeMark, 10 * AttachmentClass::Modifier);
    group->Words.Prefix.clear();
    group->Words.Modifier = "spetial ester";
    group->Words.Suffix = bridge.IsOxygen ? "ol" : "thiol";
    group->Code = bridge.IsOxygen ? GroupCode::Alcohol : GroupCode::Thiol;

    TGroupAtomMap map = NewGroupAtomMap(*group);
    for (int atom = 1; atom <= group->Count(); ++atom)
        map[atom] = group->IsRAtom(atom) ? bridge.AlcoholSide : group->IsXAtom(atom) ? bridge.AcidSide : bridge.Atom;
    return std::make_unique<TFunctionalGroup>(group, TGroupKind::Suffix, std::move(map));
}

/// False refuses the structure.
bool ResolveEster(std::unique_ptr<TFunctionalGroup>& ester, const TEnvironmentCoder& environmentCode)
{
    const std::optional<TEsterOxygen> bridge = ester->FindEsterOxygen();
    if (!bridge)
        return true;
    if (ester->HasSeveralEsterX())
        return EsterCodesDiffer(*ester, environmentCode);

    const std::string acid = environmentCode(bridge->Atom, bridge->AlcoholSide);
    if (!bridge->IsOxygen && (acid == "P/=SOO//" || acid == "P/=OOS//"))
        return false;
    if ((bridge->IsOxygen || acid == "P/=OOO//") && IsCommonAcid(acid) &&
        !IsCommonAlcohol(environmentCode(bridge->Atom, bridge->AcidSide)))
        if (auto special = CreateSpecialEster(*bridge))
            ester = std::move(special);
    return true;
}

void ReachThroughCarbons(const TMolecule& molecule, int atom, TAtomSet& reached)
{
    reached[atom] = true;
    for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds())
        if (!reached[bond.Atom] && molecule::BondKind(bond.Bond) == molecule::ChainSingle &&
            molecule.AtomSymbol(bond.Atom) == "C")
            ReachThroughCarbons(molecule, bond.Atom, reached);
}

} // namespace

bool TGroupDetectMolecule::CheckSpecialEsters(int seniorCode, const TEnvironmentCoder& environmentCode)
{
    const auto isSenior = [seniorCode](const auto& group) { return group->Code >= seniorCode; };
    const auto isOtherSenior = [&](const auto& group) {
        return isSenior(group) && !group->TableGroup->IsSFlaggedEster();
    };
    if (!IsCASMode() || seniorCode < GroupCode::FirstPrincipal || std::ranges::none_of(DetectedGroups, isSenior) ||
        std::ranges::any_of(DetectedGroups, isOtherSenior))
        return true;
    const bool supported = std::ranges::all_of(DetectedGroups, [&](auto& group) {
        return !group->TableGroup->IsSFlaggedEster() || ResolveEster(group, environmentCode);
    });
    MarkSkeletonAtoms();
    return supported;
}

int TGroupDetectMolecule::RingAmideNitrogen(const TFunctionalGroup& group) const
{
    if (group.IsAmideOccurrence())
        for (int atom = 1; atom <= group.Count(); ++atom)
            if (group.NitrogenClass(atom) == TNitrogenClass::Amide && IsRingAtom(group.Target(atom)))
                return group.Target(atom);
    return 0;
}

bool TGroupDetectMolecule::HasRingAmide() const
{
    return std::ranges::any_of(DetectedGroups, [this](const auto& group) { return RingAmideNitrogen(*group) != 0; });
}

void TGroupDetectMolecule::ResolveRingAmides()
{
    if (!IsCASMode() || RingParts.empty())
        return;
    const TGroupRank senior = SeniorGroup();
    std::vector<int> nitrogens;
    for (const auto& group : DetectedGroups)
        if (group->Rank() == senior)
            nitrogens.push_back(RingAmideNitrogen(*group));
    RemoveGroups([this](const TFunctionalGroup& group) { return RingAmideNitrogen(group) != 0; });
    if (std::ranges::count(nitrogens, 0) > 0)
        return;

    std::vector<int> parts;
    for (const int nitrogen : nitrogens) {
        parts.push_back(PartOfAtom[nitrogen]);
        RingParts.at(parts.back() - ChainPartCount - 1)->SetAtomMark(PositionInPart(nitrogen), AcylatedNitrogenMark, 1);
    }
    KeepSuffixReachedFrom(parts);
}

void TGroupDetectMolecule::KeepSuffixReachedFrom(const std::vector<int>& ringParts)
{
    const auto inRings = [&](int atom) { return std::ranges::count(ringParts, PartOfAtom[atom]) > 0; };
    TAtomSet reached = NewAtomSet();
    for (int atom = 1; atom <= Count(); ++atom)
        if (inRings(atom))
            ReachThroughCarbons(*this, atom, reached);

    const auto isCandidate = [&](const TFunctionalGroup& group) {
        return group.Kind == TGroupKind::Suffix && std::ranges::any_of(group.Atoms(), [&](const TAtom& atom) {
                   const int target = group.Target(atom.Number);
                   return group.IsRAtom(atom.Number) &&
                          (inRings(target) || (reached[target] && !InSpecialCodeRange(group.Code)));
               });
    };
    TGroupRank best;
    for (const auto& group : DetectedGroups)
        if (isCandidate(*group))
            best = std::max(best, group->Rank());
    RemoveGroups([&](const TFunctionalGroup& group) {
        return group.Kind != TGroupKind::CompulsoryPrefix && !(isCandidate(group) && group.Rank() == best);
    });
}

} // namespace qor::naming
