#include "naming/groups/FunctionalGroup.h"

#include "naming/atoms/Seniority.h"
#include "naming/state/Preferences.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {

namespace {

std::string NameOfKind(const TGroupWords& words, TGroupKind kind)
{
    switch (kind) {
    case TGroupKind::Prefix:
    case TGroupKind::CompulsoryPrefix:
        return Preferences().UseAlternativeGroupNames && !words.AlternativePrefix.empty() ? words.AlternativePrefix
                                                                                          : words.Prefix;
    case TGroupKind::Suffix:
        return words.Suffix;
    case TGroupKind::ClassName:
    case TGroupKind::ParentClassName:
    case TGroupKind::Anhydride:
        return words.ClassName;
    case TGroupKind::Blocking:
    case TGroupKind::Special:
        break;
    }
    return {};
}

} // namespace

TFunctionalGroup::TFunctionalGroup(TTableGroupRef tableGroup, TGroupKind kind, TGroupAtomMap map)
    : TAbstractGroup(*tableGroup), Kind(kind), Name(NameOfKind(tableGroup->Words, kind)),
      TableGroup(std::move(tableGroup)), AtomMap(std::move(map))
{}

int TFunctionalGroup::LastHeteroTarget() const
{
    for (int atom = Count(); atom >= 1; --atom)
        if (!IsGenericAtom(atom))
            return AtomMap[atom];
    return 0;
}

bool TFunctionalGroup::Covers(int target) const
{
    return std::ranges::any_of(
        Atoms(), [&](const TAtom& atom) { return AtomMap[atom.Number] == target && !IsGenericRecord(atom); });
}

TElementCode TFunctionalGroup::SeniorHeteroElement() const
{
    TElementCode senior;
    for (const TAtom& atom : Atoms())
        if (!IsGenericRecord(atom) && (senior.IsEmpty() || PrecedesInPrefixList(atom.Element, senior)))
            senior = atom.Element;
    return senior;
}

bool TFunctionalGroup::HasEsterAttachment() const
{
    return std::ranges::any_of(Atoms(), [this](const TAtom& atom) { return IsEsterAttachment(atom.Number); });
}

bool TFunctionalGroup::HasSeveralEsterX() const
{
    const auto isEsterX = [this](const TAtom& atom) { return IsXAtom(atom.Number) && IsEsterAttachment(atom.Number); };
    return std::ranges::count_if(Atoms(), isEsterX) > 1;
}

std::optional<TEsterOxygen> TFunctionalGroup::FindEsterOxygen() const
{
    for (const TAtom& atom : Atoms()) {
        if (atom.Element != "O" && atom.Element != "S")
            continue;
        TEsterOxygen bridge{.Atom = AtomMap[atom.Number], .IsOxygen = atom.Element == "O"};
        for (const TNeighbourEntry& bond : atom.Bonds())
            (IsXAtom(bond.Atom) ? bridge.AlcoholSide : bridge.AcidSide) = AtomMap[bond.Atom];
        if (bridge.AlcoholSide != 0 && bridge.AcidSide != 0)
            return bridge;
    }
    return std::nullopt;
}

bool TFunctionalGroup::IsAmideOccurrence() const
{
    return Name.ends_with("amide") &&
           (Kind == TGroupKind::Suffix || (Kind == TGroupKind::ClassName && Name.starts_with("methan")));
}

bool TFunctionalGroup::IsChalcogenideOccurrence() const
{
    return Kind == TGroupKind::Prefix && IsChalcogenideWord(Name, true);
}

void TFunctionalGroup::UseChalcogenideName(bool ideForm)
{
    static constexpr std::pair<std::string_view, std::string_view> Stems[] = {
        {"oxo", "oxid"}, {"thioxo", "sulfid"}, {"selenoxo", "selenid"}, {"telluroxo", "tellurid"}};
    for (const auto& [prefix, stem] : Stems)
        if (Name == prefix)
            Name = std::string(stem) + (ideForm ? 'e' : 'o');
}

bool SameFunctionalGroups(const TFunctionalGroup& first, const TFunctionalGroup& second)
{
    return first.Rank() == second.Rank() &&
           std::ranges::all_of(first.AtomMap, [&](int target) { return IsMapped(second.AtomMap, target); });
}

bool SharesHeteroAtom(const TFunctionalGroup& first, const TFunctionalGroup& second)
{
    return std::ranges::any_of(first.Atoms(), [&](const TAtom& atom) {
        return !atom.Element.IsGeneric() && atom.Element != "N" && second.Covers(first.AtomMap[atom.Number]);
    });
}

} // namespace qor::naming
