#include "naming/polycycles/PolycycleSelectingMolecule.h"

#include "naming/assembly/PartAtoms.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/polycycles/RingSeniority.h"
#include "naming/ringnames/PolyCycleMolecule.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

namespace {

/// The prefixes that a group carries outside a part, such as the methyl of an N-methylcarboxamide.
int OuterPrefixCount(const TFunctionalGroup& group, const TAtomMap& partOfAtom, int part)
{
    int count = 0;
    for (int atom = 1; atom <= group.Count(); ++atom)
        count += TensOfCode(group.AttachmentCode(atom)) == AttachmentClass::Prefix && group.Target(atom) != 0 &&
                 partOfAtom[group.Target(atom)] != part;
    return count;
}

/// Index names cite hydro prefixes among the substituents.
std::vector<std::string_view> HydroSubstituents(const TIUPACItem& name)
{
    return SplitLocantTokens(IsCASMode() ? std::string_view(name.ThirdList) : std::string_view());
}

} // namespace

bool TPolycycleSelectingMolecule::SelectSeniorRingPart(TPolySelectItems& items, bool& multiparent)
{
    items.clear();
    multiparent = false;
    for (int part = ChainPartCount + 1; part <= LastPart(); ++part)
        if (TPolyCycleMolecule& system = RingPart(part); !system.Names.IsEmpty() || !system.SubSystems.empty())
            items.emplace_back(system, part);
    if (items.empty())
        return false;

    const int code = SeniorGroupCode();
    if (KeepByPrincipalGroups(items) || KeepSeniorRingSystems(items, *this) ||
        (code >= GroupCode::FirstPrincipal &&
         KeepLowestPositionLocants(items, &TPolycycleSelectingMolecule::PrincipalGroupLocants, code)) ||
        KeepLowestLocantParts(items, UnsaturationLocantSet) || KeepLowestLocantParts(items, DoubleBondOnlyLocantSet) ||
        (!IsCASMode() && KeepLowestLocantParts(items, HydroPrefixLocants)))
        return true;

    const auto isMultiparent = [&] {
        std::vector<int> parts;
        for (const TPolySelectItem& item : items)
            parts.push_back(item.PartNumber);
        return CheckMultiparentRings(parts);
    };
    if (!IsCASMode())
        multiparent = isMultiparent();
    const bool settled = KeepMostNeighbourParts(items) ||
                         KeepLowestPositionLocants(items, &TPolycycleSelectingMolecule::SubstituentLocants, code);
    if (IsCASMode() && !settled)
        multiparent = isMultiparent();
    return true;
}

bool TPolycycleSelectingMolecule::KeepByPrincipalGroups(TPolySelectItems& items) const
{
    const int code = SeniorGroupCode();
    const auto isCation = [](const TPolySelectItem& item) { return int{HasChargedHeteroAtom(item.Part->Atoms())}; };
    if (code < GroupCode::FirstIonic && std::ranges::any_of(items, isCation))
        return KeepLargest(items, isCation);
    if (code < GroupCode::FirstPrincipal)
        return items.size() < 2;
    return KeepLargest(items, [&](const TPolySelectItem& item) { return PrincipalGroupCount(item.PartNumber, code); });
}

bool TPolycycleSelectingMolecule::KeepMostNeighbourParts(TPolySelectItems& items) const
{
    return KeepLargest(items, [&](const TPolySelectItem& item) {
        return NeighbourParts(item.PartNumber).size() +
               (item.NameCopies.IsEmpty() ? 0 : HydroSubstituents(item.NameCopies[0]).size());
    });
}

bool TPolycycleSelectingMolecule::KeepLowestPositionLocants(TPolySelectItems& items, TPositionLocantsBuilder builder,
                                                            int code) const
{
    const auto lowest = [&](TPolySelectItem& item) {
        return LowestLocantsByPositions(builder, item.NameCopies, PartAttachmentPositions(item.PartNumber), code,
                                        item.PartNumber);
    };
    return KeepBest(items, lowest, TLowerLocantSet());
}

int TPolycycleSelectingMolecule::PrincipalGroupsAt(int part, int position, int code) const
{
    const auto isPrincipalGroup = [&](const TNeighbourEntry& bond) {
        const int other = PartOfAtom[bond.Atom];
        return !IsRingPart(other) && GroupCodeBetweenParts(other, part) == code;
    };
    const TAtom& atom = GetAtom(NthPositionOf(PartOfAtom, part, position));
    return IsRingPart(part) ? static_cast<int>(std::ranges::count_if(atom.Bonds(), isPrincipalGroup)) : 0;
}

int TPolycycleSelectingMolecule::PrincipalGroupCount(int part, int code) const
{
    int count = 0;
    for (const int position : PartAttachmentPositions(part))
        count += PrincipalGroupsAt(part, position, code);
    return count;
}

TMarkedLocants TPolycycleSelectingMolecule::PrincipalGroupLocants(const TIUPACItem& name,
                                                                  std::span<const int> positions, int code,
                                                                  int part) const
{
    TMarkedLocants locants;
    for (const int position : positions)
        for (int count = PrincipalGroupsAt(part, position, code); count > 0; --count)
            locants.Add(name.MarkedLocantOfAtom(position));
    return locants;
}

TMarkedLocants TPolycycleSelectingMolecule::SubstituentLocants(const TIUPACItem& name, std::span<const int> positions,
                                                               int code, int part) const
{
    TMarkedLocants locants;
    for (const int position : positions)
        for (const TNeighbourEntry& bond : GetAtom(NthPositionOf(PartOfAtom, part, position)).Bonds())
            if (PartOfAtom[bond.Atom] != part)
                locants.Add(name.MarkedLocantOfAtom(position));

    for (const auto& group : DetectedGroups) {
        if (code <= GroupCode::FirstPrincipal || !group || !group->Active || group->Code != code)
            continue;
        if (const int carrier = group->Target(group->FirstRAtom()); PartOfAtom[carrier] == part)
            for (int count = OuterPrefixCount(*group, PartOfAtom, part); count > 0; --count)
                locants.Add(name.MarkedLocantOfAtom(PositionInPart(carrier)));
    }

    for (const std::string_view token : HydroSubstituents(name))
        locants.Add(TMarkedLocant::CreateFromToken(token));
    return locants;
}

TMarkedLocants TPolycycleSelectingMolecule::LowestLocantsByPositions(TPositionLocantsBuilder builder,
                                                                     TIUPACItemCollection& names,
                                                                     std::span<const int> positions, int code,
                                                                     int part) const
{
    return KeepLowestLocants(names,
                             [&](const TIUPACItem& name) { return (this->*builder)(name, positions, code, part); });
}

} // namespace qor::naming
