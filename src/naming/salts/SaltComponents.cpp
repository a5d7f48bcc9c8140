#include "naming/salts/SaltComponents.h"

#include "naming/assembly/AssemblyState.h"
#include "naming/atoms/Composition.h"
#include "naming/atoms/Valence.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"

#include <algorithm>

namespace qor::naming {

namespace {

constexpr int MaxChargeSum = 255;

bool IsSingle(const TSaltItemCollection& items)
{
    return items.size() == 1 && items.front().Count() == 1;
}

bool CanBeNamed(const TSaltComponents& components, int totalCharge)
{
    const auto& [cations, anions, neutrals, addends] = components;
    if (IsCASMode())
        return IsSingle(neutrals) || Refuse(Msg::SeveralNontrivialComponents);

    const bool charged = !cations.empty() || !anions.empty();
    if (charged && !IsSingle(cations) && !IsSingle(anions))
        return Refuse(Msg::TooManyFragments);
    if (totalCharge != 0)
        return Refuse(Msg::ChargeNotZero);
    if (!charged && neutrals.empty())
        return Refuse(Msg::OnlyTrivialComponents);
    return (charged ? neutrals.size() <= 1 : neutrals.size() == 2 || IsSingle(neutrals)) ||
           Refuse(Msg::TooManyFragments);
}

bool IsPnictogenBase(const TAtom& atom)
{
    const bool isPnictogen = atom.Element == "N" || atom.Element == "P" || atom.Element == "As";
    return isPnictogen && atom.Charge == 0 && ChargeCorrectedValence(atom, true) == 3;
}

bool IsAcidicSite(const TAtom& atom)
{
    return IsPnictogenBase(atom) ||
           (IsChalcogenAtom(atom.Element) && atom.Charge == 0 && ChargeCorrectedValence(atom, true) == 2);
}

/// How many protons one of it takes the place of.
int CationValence(const TAddend& addend)
{
    if (addend.Charge > 0)
        return addend.Charge;
    return IsNonMetal(addend.Element) ? 0 : StandardValence(addend.Element);
}

} // namespace

TSaltItemCollection SplitIntoComponents(const TMolecule& salt, const TAtomMap& fragments)
{
    const molecule::TOptionScope tellIsomersApart(CompareStereoMarks, true);
    TSaltItemCollection items;
    for (int fragment = 1; fragment <= salt.FragmentCount; ++fragment) {
        auto component = std::make_unique<TLastMolecule>(salt, fragment, fragments);
        const auto twin = std::ranges::find_if(items, [&](const TSaltItem& item) {
            // A comparison leaves its traces in both molecules.
            TLastMolecule earlier(salt, item.Fragments.front(), fragments);
            TLastMolecule later(salt, fragment, fragments);
            return earlier.Count() == later.Count() && earlier.SameStructure(later);
        });
        const std::optional<TAddend> addend = TAddend::Of(*component);
        if (twin != items.end())
            twin->Fragments.push_back(fragment);
        else
            items.push_back({std::move(component), {fragment}, addend});
    }
    return items;
}

std::optional<TSaltComponents> ClassifyComponents(TSaltItemCollection items)
{
    TSaltComponents components;
    int totalCharge = 0;
    for (TSaltItem& item : items) {
        const auto [positive, negative] = SumCharges(*item.Molecule);
        if (std::max(positive, -negative) > MaxChargeSum) {
            ErrorInfo.SetMessage(Msg::TooManyCharges);
            return std::nullopt;
        }
        const int charge = IsCASMode() ? 0 : positive + negative;
        totalCharge += charge * item.Count();
        auto& ofItsCharge = charge > 0 ? components.Cations : charge < 0 ? components.Anions : components.Neutrals;
        (item.Addend ? components.Addends : ofItsCharge).push_back(std::move(item));
    }
    return CanBeNamed(components, totalCharge) ? std::optional(std::move(components)) : std::nullopt;
}

int AnalyseCasSalt(const TSaltComponents& components)
{
    int ammonia = 0;
    int cations = 0;
    int acids = 0;
    bool allMonovalent = true;
    for (const TSaltItem& item : components.Addends) {
        const TAddend& addend = *item.Addend;
        ammonia += addend.IsAmmonia() ? item.Count() : 0;
        acids += IsHalogenAtom(addend.Element) && addend.Hydrogens == 1 ? item.Count() : 0;
        cations += CationValence(addend) * item.Count();
        allMonovalent &= CationValence(addend) <= 1;
    }

    const TMolecule& main = *components.Neutrals.front().Molecule;
    int sites = 0;
    for (const TAtom& atom : main.Atoms())
        sites += IsAcidicSite(atom) ? main.TotalHydrogenCount(atom.Number) : 0;
    AssemblyState.SaltMonoCationSwitch = allMonovalent && ammonia + cations < sites;
    AssemblyState.SaltMonoAcidSwitch = acids < std::ranges::count_if(main.Atoms(), IsPnictogenBase);
    return sites - cations;
}

} // namespace qor::naming
