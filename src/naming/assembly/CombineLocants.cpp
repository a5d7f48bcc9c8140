#include "naming/assembly/CombineItem.h"

#include "naming/assembly/Words.h"
#include "naming/state/Preferences.h"

#include <map>
#include <tuple>
#include <utility>

namespace qor::naming {

using enum TCombineKind;

namespace {

/// Groups with only one position that can be substituted.
bool IsTerminalGroup(std::string_view name)
{
    if (IsOneOf(name, {"acetyl", "ethynyl", "hydrazono"}))
        return true;
    const auto [angle, main] = TCombineItem::SplitAngleText(name);
    return main == (IsCASMode() ? "azo" : "diazenyl") && IsOneOf(angle, {"", "(%{E})", "(%{Z})"});
}

bool HasPrefixOfClass(const TCombineItem& item, std::initializer_list<std::string_view> names)
{
    const auto qualifies = [&](const TCombineItem& child) {
        return child.HasNoChildren() ? IsOneOf(child.Name, names) : HasPrefixOfClass(child, names);
    };
    if (std::ranges::any_of(item.Children, qualifies))
        return true;
    return item.SuffixItem && std::ranges::any_of(item.SuffixItem->Children, [&](const TCombineItem& child) {
               return child.Kind != Ester && qualifies(child);
           });
}

void EraseLocants(TCombineItem& item)
{
    for (TMarkedLocant& locant : item.Locants)
        locant = {.Atom = locant.Atom};
}

bool HasElementLocants(const TCombineItem& child)
{
    return child.Kind == Prefix && !child.Locants.IsEmpty() && child.Locants[0].Mark != LocantMark::None;
}

/// Each prefix with element locants occurs equally often on each of `copies` groups.
bool ElementLocantsEvenlySpread(const TCombineItem& item, int copies)
{
    return std::ranges::all_of(item.Children, [&](const TCombineItem& child) {
        if (!HasElementLocants(child))
            return true;
        return std::ranges::all_of(child.Locants, [&](const TMarkedLocant& locant) {
            const auto run =
                std::ranges::count_if(child.Locants, [&](const auto& other) { return other.Equals(locant); });
            return run * copies == child.Locants.Count();
        });
    });
}

void NumberElementLocantsByCopy(TCombineItem& item)
{
    std::vector<TMarkedLocant*> marked;
    TMarkedLocants distinct;
    distinct.Duplicates = false;
    for (TCombineItem& child : item.Children) {
        for (TMarkedLocant& locant : child.Locants) {
            if (HasElementLocants(child) && locant.Mark != LocantMark::None) {
                marked.push_back(&locant);
                distinct.Add(locant);
            }
        }
    }
    // Each Greek letter has its own series of primes; the elements share one.
    const auto series = [](const TMarkedLocant& locant) { return GreekMarkText(locant.Mark); };
    for (TMarkedLocant* locant : marked) {
        const auto earlier = distinct.begin() + distinct.IndexOf(*locant);
        const auto primes = std::ranges::count(distinct.begin(), earlier, series(*locant), series);
        locant->SetPosition({.Primes = static_cast<int>(primes)});
    }
}

/// Two groups on one atom share their locant, so only primes can tell their nitrogens apart.
/// The one with more substituents, and then with the earlier ones, gets fewer. False when there are none such.
bool PrimeGeminalGroups(TCombineItem& suffix)
{
    struct TNitrogen
    {
        TMarkedLocant Locant;
        std::vector<int> Substituents;
    };
    std::map<int, TNitrogen> nitrogens;
    for (int index = 0; index < suffix.Children.Count(); ++index) {
        if (!HasElementLocants(suffix.Children[index]))
            continue;
        for (const TMarkedLocant& locant : suffix.Children[index].Locants)
            nitrogens.try_emplace(locant.Atom, locant).first->second.Substituents.push_back(index);
    }
    const auto rank = [&](int atom) {
        const std::vector<int>& substituents = nitrogens.at(atom).Substituents;
        return std::tuple(-std::ssize(substituents), substituents, atom);
    };
    bool primed = false;
    for (TCombineItem& child : suffix.Children) {
        if (!HasElementLocants(child))
            continue;
        const TMarkedLocants unprimed = std::exchange(child.Locants, {});
        for (TMarkedLocant locant : unprimed) {
            const auto primes = std::ranges::count_if(nitrogens, [&](const auto& other) {
                return other.second.Locant.Equals(locant) && rank(other.first) < rank(locant.Atom);
            });
            locant.Mark -= static_cast<int>(primes);
            primed = primed || primes > 0;
            child.Locants.Add(locant);
        }
    }
    return primed;
}

/// When all groups are on one atom, its number says nothing about their nitrogens. False when they are not.
bool DropSharedPosition(TCombineItem& suffix)
{
    const auto isShared = [&](const TMarkedLocant& locant) { return locant.Equals(suffix.Locants[0]); };
    if (suffix.Locants.Count() < 2 || suffix.Locants[0].IsEmpty() || !std::ranges::all_of(suffix.Locants, isShared))
        return false;
    for (TCombineItem& child : suffix.Children)
        if (HasElementLocants(child))
            std::ranges::for_each(child.Locants, &TMarkedLocant::Clear);
    return true;
}

} // namespace

bool TCombineItem::IsAcidModifierCase(TCombineKind kind) const
{
    if (!IsCASMode())
        return false;
    if (kind == Ester || kind == Hydrazide) {
        return HasPrefixOfClass(
            *this, {"sulfino", "carboxy", "carboperoxy", "sulfo", "selenono", "tellurono", "phosphono", "arsono"});
    }
    if (kind == Hydrazone || kind == Oxime)
        return HasPrefixOfClass(*this, {"oxo", "formyl"});
    return kind == SpecialEster && HasPrefixOfClass(*this, {"hydroxy"});
}

void TCombineItem::ClearLocantsOnTerminalGroups()
{
    if (HasNoChildren() || Name.empty())
        return;
    const bool terminal = IsTerminalGroup(Name);
    for (TCombineItem& child : Children) {
        if (terminal) {
            for (TMarkedLocant& locant : child.Locants)
                locant.Number = 0;
        }
        child.ClearLocantsOnTerminalGroups();
    }
}

void TCombineItem::ClearModifierLocants()
{
    TCombineItem* suffix = SuffixBearer().SuffixItem.get();
    if (!suffix)
        return;
    for (TCombineItem& child : suffix->Children) {
        const bool modifier = IsModifierKind(child.Kind) || (!IsCASMode() && child.Kind == SeparateWord);
        if (modifier && !IsAcidModifierCase(child.Kind))
            EraseLocants(child);
    }
}

void TCombineItem::DropRedundantLocants(bool ignoreSuffixLocants)
{
    if (Children.Count() != 1)
        return;
    TCombineItem& sole = Children[0];
    if (SuffixItem) {
        const auto differs = [&](const TCombineItem& child) { return child.Kind == Prefix && !child.SameText(sole); };
        if (std::ranges::any_of(SuffixItem->Children, differs))
            return;
        if (!ignoreSuffixLocants && !std::ranges::all_of(SuffixItem->Locants, &TMarkedLocant::IsEmpty))
            return;
        for (TCombineItem& child : SuffixItem->Children) {
            if (child.Kind == Prefix)
                EraseLocants(child);
        }
    }
    std::ranges::for_each(sole.Locants, &TMarkedLocant::Clear);
}

void TCombineItem::NumberEmptyLocants()
{
    for (TCombineItem& child : Children) {
        for (TMarkedLocant& locant : child.Locants) {
            if (child.Kind == Prefix && locant.IsEmpty())
                locant.Number = 1;
        }
    }
}

void TCombineItem::PrimeMultipliedParentLocants(bool check)
{
    TCombineItem& bearer = SuffixBearer();
    TCombineItem* suffix = bearer.SuffixItem.get();
    if (!suffix)
        return;
    const bool primed = PrimeGeminalGroups(*suffix);
    if (DropSharedPosition(*suffix) || primed)
        return;
    const int copies = &bearer == this ? suffix->Multiplicity : bearer.Multiplicity;
    if (copies > 1 && (!check || ElementLocantsEvenlySpread(*suffix, copies)))
        NumberElementLocantsByCopy(*suffix);
}

void TCombineItem::PrimeConjunctiveLocants()
{
    const TCombineItem& chain = SuffixBearer();
    if (&chain != this && ElementLocantsEvenlySpread(*this, chain.Multiplicity))
        NumberElementLocantsByCopy(*this);
}

} // namespace qor::naming
