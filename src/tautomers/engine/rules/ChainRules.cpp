#include "tautomers/engine/rules/Rules.h"

namespace qor::tautomers {

using molecule::TNeighbourEntry;

namespace {

std::string Trace(const char* before, int atom, const char* after = ")")
{
    return before + std::to_string(atom) + after;
}

/// Moves a hydrogen over the centre: taker=centre-giver becomes taker-centre=giver.
void OfferShift(TTautomerMolecule& form, const std::string& trace, std::array<int, 3> path, TOutcome outcome,
                TTautomerCollection& forms)
{
    const auto [taker, centre, giver] = path;
    auto shifted = TTautomerMolecule::CreateDerived(form, trace, outcome.Child);
    shifted->BreakDoubleBond(taker, centre);
    shifted->MakeDoubleBond(centre, giver);
    forms.Offer(form, std::move(shifted), outcome);
}

// The 1,3-shift, as from an imidic acid to its amide.

std::optional<TOutcome> JudgeSimpleShift(const TTautomerMolecule& form, int taker, int centre, int giver)
{
    const auto isLowValent = [&](int atom) {
        return form.IsTautomerElement(atom) && (form.ValenceInUse(atom) == 2 || form.ValenceInUse(atom) == 3);
    };
    if (form.IsNeutralCarbon(centre) && (form.IsNeutralCarbon(taker) || form.IsNeutralCarbon(giver)))
        return {};
    if (form.IsNeutralNitrogen(centre)) {
        if (form.IsNeutralCarbon(taker) && (form.IsNeutralCarbon(giver) || isLowValent(giver)))
            return {};
        if (form.IsNeutralCarbon(giver) && isLowValent(taker))
            return NewFormFavoured;
    }
    const TAtomType from = form.AtomType(giver);
    const TAtomType to = form.AtomType(taker);
    if (from == TAtomType::Other || from > to || from == TAtomType::Carbon)
        return {};
    return from < to ? NewFormFavoured : EquallyFavoured;
}

void ApplySimpleShift(TTautomerMolecule& form, int centre, TTautomerCollection& forms)
{
    if (!form.IsTautomerElement(centre))
        return;
    for (const TNeighbourEntry& taker : form.BondsOf(centre)) {
        if (!molecule::IsDoubleBondKind(taker.Bond) || form.AtomType(taker.Atom) == TAtomType::Other)
            continue;
        for (const TNeighbourEntry& giver : form.BondsOf(centre)) {
            if (!molecule::IsSingleBondKind(giver.Bond) || !form.HasHydrogens(giver.Atom) ||
                form.HasDoubleBondOnCarbon(giver.Atom))
                continue;
            if (const auto outcome = JudgeSimpleShift(form, taker.Atom, centre, giver.Atom))
                OfferShift(form, Trace("AL_1 (F2) (", centre), {taker.Atom, centre, giver.Atom}, *outcome, forms);
        }
    }
}

// The shift between the two carbons of C=N-CH, towards the one without electron-withdrawing groups.

bool IsHydrogenHolder(const TTautomerMolecule& form, int atom)
{
    return form.HasHydrogenOnType1(atom) || form.IsNeutralOxygenOrSulfur(atom) || form.IsNeutralNitrogen(atom) ||
           form.AtomIs(atom, "Se", 0, 2) || form.AtomIs(atom, "Te", 0, 2);
}

struct TImineCarbon
{
    int Acceptors = 0;
    bool HasHolder = false;
    bool HolderBesideAcceptor = false;
};

std::optional<TImineCarbon> DescribeImineCarbon(const TTautomerMolecule& form, int carbon, int nitrogen)
{
    const int first = form.FirstNeighbourOutside(carbon, {nitrogen});
    const int second = form.FirstNeighbourOutside(carbon, {nitrogen, first});
    TImineCarbon result;
    bool plainHolder = false;
    for (const int substituent : {first, second}) {
        if (substituent == 0)
            continue;
        if (!form.IsTautomerElement(substituent) || !form.IsSingleBond(carbon, substituent))
            return {};
        const bool withdraws = form.IsConjugatedAcceptor(carbon, substituent);
        const bool holds = IsHydrogenHolder(form, substituent);
        result.Acceptors += withdraws;
        result.HasHolder |= holds;
        plainHolder |= holds && !withdraws;
    }
    result.HolderBesideAcceptor = result.Acceptors == 1 && plainHolder;
    return result;
}

void ApplyImineShift(TTautomerMolecule& form, int nitrogen, TTautomerCollection& forms)
{
    if (!form.IsNeutralNitrogen(nitrogen))
        return;
    const int taker = form.DoubleBondedCarbon(nitrogen);
    const int giver = form.FirstNeighbourOutside(nitrogen, {taker});
    if (taker == 0 || !form.HasHydrogens(giver) || !form.IsNeutralCarbon(giver))
        return;
    const auto from = DescribeImineCarbon(form, giver, nitrogen);
    const auto to = DescribeImineCarbon(form, taker, nitrogen);
    if (!from || !to || from->Acceptors + to->Acceptors == 0)
        return;

    const bool favoured = from->HolderBesideAcceptor || (from->Acceptors > to->Acceptors && !to->HasHolder);
    if (!favoured && from->Acceptors != to->Acceptors)
        return;
    const TOutcome outcome = favoured ? NewFormFavoured : EquallyFavoured;
    form.Judge(outcome.Parent);
    OfferShift(form, Trace("_AL_III (", nitrogen), {taker, nitrogen, giver}, outcome, forms);
}

// Shifts between a triple bond and cumulated double bonds.

void ApplyCumuleneShift(TTautomerMolecule& form, int centre, int end, int otherEnd, TTautomerCollection& forms)
{
    const int order = form.BondOrderBetween(centre, end);
    const int otherOrder = form.BondOrderBetween(centre, otherEnd);
    if (order < 2 || order + otherOrder != 4 || !form.IsTautomerElement(centre) || !form.IsTautomerElement(end) ||
        !form.IsTautomerElement(otherEnd) || (form.Is(end, "C") && form.Is(otherEnd, "C")))
        return;

    const bool fromTriple = order == 3;
    const bool carbonCentre = form.Is(centre, "C");
    const bool cationCentre = form.AtomIs(centre, "N", 1, 4);
    const bool applies =
        fromTriple ? (form.IsNeutralCarbon(end) && carbonCentre) ||
                         (form.IsNeutralNitrogen(end) && !form.Is(otherEnd, "C") && !carbonCentre && !cationCentre)
                   : form.IsNeutralNitrogen(end) && (carbonCentre || (cationCentre && form.Is(otherEnd, "C")));
    const auto [giver, taker] = fromTriple ? std::pair(otherEnd, end) : std::pair(end, otherEnd);
    if (!applies || !form.HasHydrogens(giver))
        return;

    auto shifted = TTautomerMolecule::CreateDerived(form, Trace(fromTriple ? "_AL_IV (F2) (" : "_AL_IV (F1) (", centre),
                                                    TStability::Stable);
    shifted->SetBondOrder(centre, giver, form.BondOrderBetween(centre, giver) + 1);
    shifted->SetBondOrder(centre, taker, form.BondOrderBetween(centre, taker) - 1);
    --shifted->Atom(giver).HCount;
    ++shifted->Atom(taker).HCount;
    forms.Offer(form, std::move(shifted), NewFormFavoured);
}

// N(+)H-O(-) to N-OH.

void ApplyOxideShift(TTautomerMolecule& form, int nitrogen, TTautomerCollection& forms)
{
    if (!form.Is(nitrogen, "N") || form.AtomCharge(nitrogen) != 1 || !form.HasHydrogens(nitrogen))
        return;
    for (const TNeighbourEntry& oxygen : form.BondsOf(nitrogen)) {
        if (!form.Is(oxygen.Atom, "O") || form.AtomCharge(oxygen.Atom) != -1 ||
            !molecule::IsSingleBondKind(oxygen.Bond))
            continue;
        auto shifted = TTautomerMolecule::CreateDerived(form, Trace("AL-VI[", nitrogen, "]"), TStability::Stable);
        shifted->MoveProton(nitrogen, oxygen.Atom);
        shifted->UpdateAtomType(nitrogen);
        forms.Offer(form, std::move(shifted), NewFormFavoured);
    }
}

} // namespace

void ApplyAliphaticRules(TTautomerMolecule& form, TTautomerCollection& forms)
{
    for (int atom = 1; atom <= form.Count(); ++atom) {
        const bool inChain = !form.InMarkedRing(atom);
        if (inChain) {
            ApplySimpleShift(form, atom, forms);
            ApplyVinylogousRule(form, atom, forms);
            ApplyImineShift(form, atom, forms);
        }
        for (const TNeighbourEntry& end : form.BondsOf(atom))
            for (const TNeighbourEntry& otherEnd : form.BondsOf(atom))
                if (end.Atom != otherEnd.Atom && !molecule::IsSingleBondKind(end.Bond))
                    ApplyCumuleneShift(form, atom, end.Atom, otherEnd.Atom, forms);
        if (inChain)
            ApplyOxideShift(form, atom, forms);
    }
}

} // namespace qor::tautomers
