#include "tautomers/engine/RingDescriptor.h"
#include "tautomers/engine/rules/Rules.h"

namespace qor::tautomers {

using namespace molecule;

namespace {

/// A group at a nitrogen, in one of its two forms.
struct TNitrogenGroup
{
    TNitrogenForm Form = TNitrogenForm::None;
    int Nitrogen = 0;
    int Oxygen = 0; ///< For a nitroso group or an oxime, any divalent atom.
    int Carbon = 0;
};

bool InFiveOrSixRing(const TMolecule& form, int atom)
{
    return std::ranges::any_of(form.Rings,
                               [=](const TRing* ring) { return IsFiveOrSixRing(*ring) && ring->Contains(atom); });
}

std::optional<TNitrogenGroup> FindOxide(const TTautomerMolecule& form, int nitrogen)
{
    if (!form.Is(nitrogen, "N") || form.NeighbourCount(nitrogen) != 3 || !InFiveOrSixRing(form, nitrogen))
        return {};
    int oxygen = 0;
    for (const TNeighbourEntry& bond : form.BondsOf(nitrogen)) {
        if (!IsSingleBondKind(bond.Bond))
            return {};
        if (form.Is(bond.Atom, "O"))
            oxygen = bond.Atom;
    }
    if (form.AtomCharge(nitrogen) == 1 && form.AtomCharge(oxygen) == -1 && form.HasHydrogens(nitrogen))
        return TNitrogenGroup{TNitrogenForm::Oxide, nitrogen, oxygen};
    if (form.HasHydrogens(oxygen))
        return TNitrogenGroup{TNitrogenForm::Hydroxy, nitrogen, oxygen};
    return {};
}

std::optional<TNitrogenGroup> FindNitroso(const TTautomerMolecule& form, int nitrogen)
{
    if (!form.IsNeutralNitrogen(nitrogen))
        return {};
    int oxygen = 0;
    int carbon = 0;
    for (const TNeighbourEntry& bond : form.BondsOf(nitrogen)) {
        const bool divalent = form.ValenceInUse(bond.Atom) == 2;
        if ((divalent || form.Is(bond.Atom, "C")) && std::exchange(divalent ? oxygen : carbon, bond.Atom) != 0)
            return {};
    }
    if (oxygen == 0 || carbon == 0 || !InFiveOrSixRing(form, carbon))
        return {};
    if (form.IsDoubleBond(nitrogen, oxygen) && form.IsSingleBond(nitrogen, carbon) && form.HasHydrogens(carbon))
        return TNitrogenGroup{TNitrogenForm::Nitroso, nitrogen, oxygen, carbon};
    if (form.IsSingleBond(nitrogen, oxygen) && form.IsDoubleBond(nitrogen, carbon) && form.HasHydrogens(oxygen))
        return TNitrogenGroup{TNitrogenForm::Oxime, nitrogen, oxygen, carbon};
    return {};
}

void SwitchForm(TTautomerMolecule& form, const TNitrogenGroup& group)
{
    const auto [from, nitrogen, oxygen, carbon] = group;
    if (from == TNitrogenForm::Oxide) {
        form.MoveProton(nitrogen, oxygen);
        form.SetNitrogenForm(nitrogen, TNitrogenForm::Hydroxy);
    } else if (from == TNitrogenForm::Hydroxy) {
        form.MoveProton(oxygen, nitrogen);
        form.SetNitrogenForm(nitrogen, TNitrogenForm::Oxide);
    } else {
        const bool toOxime = from == TNitrogenForm::Nitroso;
        form.BreakDoubleBond(nitrogen, toOxime ? oxygen : carbon);
        form.MakeDoubleBond(nitrogen, toOxime ? carbon : oxygen);
        form.SetNitrogenForm(nitrogen, toOxime ? TNitrogenForm::Oxime : TNitrogenForm::Nitroso);
    }
}

std::string TraceOf(const TNitrogenGroup& group)
{
    if (group.Carbon == 0)
        return group.Form == TNitrogenForm::Oxide ? "N+H" : "NOH";
    return (group.Form == TNitrogenForm::Oxime ? "N**(A)[" : "N**(B)[") + std::to_string(group.Nitrogen) + "]";
}

} // namespace

void ApplyNitrogenRules(TTautomerMolecule& form, TTautomerCollection& forms)
{
    for (int atom = 1; atom <= form.Count(); ++atom)
        for (const auto& group : {FindOxide(form, atom), FindNitroso(form, atom)}) {
            if (!group)
                continue;
            form.SetNitrogenForm(atom, group->Form);
            auto switched = TTautomerMolecule::CreateDerived(form, TraceOf(*group), TStability::Mixed);
            SwitchForm(*switched, *group);
            forms.Offer(form, std::move(switched), EquallyFavoured);
        }
}

bool RevertNitrogenForms(TTautomerMolecule& form)
{
    bool changed = false;
    for (int atom = 1; atom <= form.Count(); ++atom) {
        const TNitrogenForm noted = form.NitrogenForm(atom);
        if (noted != TNitrogenForm::Oxide && noted != TNitrogenForm::Nitroso)
            continue;
        if (const auto group = noted == TNitrogenForm::Oxide ? FindOxide(form, atom) : FindNitroso(form, atom)) {
            SwitchForm(form, *group);
            changed = true;
        }
    }
    if (changed)
        form.RecheckAromaticity();
    return changed;
}

} // namespace qor::tautomers
