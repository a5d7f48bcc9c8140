#include "tautomers/engine/Scores.h"

namespace qor::tautomers {

using namespace molecule;

namespace {

constexpr int HighValentHydrogenScore = -10;
constexpr int OxideWeight = 1, NitrosoWeight = 100;

/// The O or S of a carbonyl group; 0 for any other carbon.
int OxoAtom(const TTautUtilMolecule& form, int carbon)
{
    const int partner = form.UniqueDoubleBondPartner(carbon);
    return form.ValenceInUse(partner) == 2 ? partner : 0;
}

bool IsAldehydeCarbon(const TTautUtilMolecule& form, int carbon)
{
    int carbons = 0;
    int heteroAtoms = 0;
    for (const TNeighbourEntry& bond : form.BondsOf(carbon)) {
        carbons += form.Is(bond.Atom, "C");
        heteroAtoms += form.IsHeteroSubstituent(bond.Atom);
    }
    return OxoAtom(form, carbon) != 0 && carbons == 1 && heteroAtoms == 1;
}

bool IsKetoneCarbon(const TTautUtilMolecule& form, int carbon)
{
    const int oxo = OxoAtom(form, carbon);
    const int first = form.FirstNeighbourThat(carbon, [&](int other) { return form.Is(other, "C"); });
    const int second = form.FirstNeighbourOutside(carbon, {oxo, first});
    return oxo != 0 && first != 0 && second != 0 && !form.IsHeteroSubstituent(second);
}

/// The third neighbour of the carbon of C=C-OH; 0 for any other carbon.
int EnolSubstituent(const TTautUtilMolecule& form, int carbon)
{
    const int partner = form.DoubleBondedCarbon(carbon);
    const int hydroxy = form.FirstNeighbourThat(
        carbon, [&](int other) { return form.ValenceInUse(other) == 2 && form.HasHydrogens(other); });
    return partner != 0 && hydroxy != 0 ? form.FirstNeighbourOutside(carbon, {partner, hydroxy}) : 0;
}

bool IsHeteroEnolCarbon(const TTautUtilMolecule& form, int carbon)
{
    return form.IsHeteroSubstituent(EnolSubstituent(form, carbon));
}

bool IsEnolCarbon(const TTautUtilMolecule& form, int carbon)
{
    return EnolSubstituent(form, carbon) != 0 && !IsHeteroEnolCarbon(form, carbon);
}

int AtomScore(const TTautUtilMolecule& form, int atom)
{
    if (form.HasHydrogenOnType1(atom))
        return HighValentHydrogenScore;
    if (form.InMarkedRing(atom) || !form.IsNeutralCarbon(atom))
        return 0;
    if (IsAldehydeCarbon(form, atom) || IsHeteroEnolCarbon(form, atom))
        return 2;
    return IsKetoneCarbon(form, atom) || IsEnolCarbon(form, atom) ? 1 : 0;
}

} // namespace

int CountAromaticRings(const TTautUtilMolecule& form)
{
    int count = 0;
    for (const TRing* ring : form.Rings) {
        const auto holds = [&](TRingMark mark) {
            return std::ranges::any_of(ring->Atoms, [&](int atom) { return form.RingMark(atom) == mark; });
        };
        count += holds(TRingMark::Tautomeric) || (ring->IsAromatic && !holds(TRingMark::Anchor));
    }
    for (int atom = 1; atom <= form.Count(); ++atom)
        count += form.RingMark(atom) == TRingMark::Anchor;
    return count;
}

int ComputeFinalScore(TTautUtilMolecule& form)
{
    form.FinalScore = form.AromaticRingAtomTotal();
    for (int atom = 1; atom <= form.Count(); ++atom)
        form.FinalScore += AtomScore(form, atom);
    return form.FinalScore;
}

int ScoreTautomer(TTautUtilMolecule& form)
{
    form.NitrogenScore = 0;
    for (int atom = 1; atom <= form.Count(); ++atom)
        if (form.InMarkedRing(atom) && form.NitrogenForm(atom) != TNitrogenForm::None)
            form.NitrogenScore += form.NitrogenForm(atom) >= TNitrogenForm::Nitroso ? NitrosoWeight : OxideWeight;
    return form.NitrogenScore;
}

} // namespace qor::tautomers
