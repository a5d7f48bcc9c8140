#include "tautomers/engine/RingQuestions.h"
#include "tautomers/engine/rules/RingRuleTable.h"
#include "tautomers/engine/rules/Rules.h"

namespace qor::tautomers {

using molecule::TRing;

namespace {

enum class TFavoured
{
    Neither,
    First,
    Second,
    Both
};

constexpr std::array OrthoAndPara{2, 4, 6};

/// One rule at one position of a ring, where the form at hand is one of the rule's two.
class TRingShift
{
public:
    TRingShift(const TRingRule& rule, const TRingSite& site, bool inFirstForm, TTautomerMolecule& form)
        : m_rule(rule), m_view(site.View), m_fused(site.Fused), m_form(form), m_inFirstForm(inFirstForm)
    {}

    void Apply(TTautomerCollection& forms)
    {
        if (IsOxoRule())
            ApplyOxoRule(forms);
        else
            ApplyPlaceRule(forms);
    }

private:
    bool IsOxoRule() const { return m_rule.First.HydrogenPlace == 0; }
    TFavoured Own() const { return m_inFirstForm ? TFavoured::First : TFavoured::Second; }
    static TOutcome OutcomeOf(TFavoured side) { return side == TFavoured::Both ? EquallyFavoured : NewFormFavoured; }

    std::unique_ptr<TTautomerMolecule> BuildOtherForm(TStability stability) const
    {
        const TRingForm& from = m_inFirstForm ? m_rule.First : m_rule.Second;
        const TRingForm& to = m_inFirstForm ? m_rule.Second : m_rule.First;
        auto other = TTautomerMolecule::CreateDerived(m_form, to.Trace, stability);
        from.Pattern.ShiftTo(to.Pattern, *other, m_view, m_fused);
        return other;
    }

    void MarkRing(TTautomerMolecule& form) const
    {
        MarkRingAtoms(form, m_view, !IsOxoRule());
        const auto markNitroso = [&](int place) {
            if (form.IsNitrosoNitrogen(m_view.X[place]))
                form.SetRingMark(m_view.X[place], TRingMark::Tautomeric);
        };
        if (m_rule.Verdict == TRingVerdict::SixRingOxo)
            std::ranges::for_each(OrthoAndPara, markNitroso);
        for (const int place : {m_rule.First.HydrogenPlace, m_rule.Second.HydrogenPlace})
            if (place > 1)
                markNitroso(place);
    }

    void JudgeAndMark(TTautomerMolecule& other, TOutcome outcome)
    {
        m_form.Judge(outcome.Parent);
        MarkRing(other);
        if (outcome.Child == TStability::Mixed)
            MarkRing(m_form);
    }

    // Hydroxy against oxo, amino against imino.

    bool HasAzineNitrogenAt(int place) const
    {
        return m_form.IsNeutralNitrogen(m_view.R[place]) || m_form.IsNOxideCation(m_view.R[place]);
    }

    /// What the ring makes of a hydroxy group; an amino group always stays one.
    TFavoured RingPreference() const
    {
        const auto nitrogenAt = [&](int place) { return HasAzineNitrogenAt(place); };
        const auto nitrosoAt = [&](int place) { return m_form.IsNitrosoNitrogen(m_view.X[place]); };
        if (m_rule.Verdict == TRingVerdict::SixRingOxo)
            return std::ranges::any_of(OrthoAndPara, nitrogenAt) || std::ranges::any_of(OrthoAndPara, nitrosoAt)
                       ? TFavoured::Second
                       : TFavoured::First;
        if (m_rule.Verdict == TRingVerdict::FusedFiveRingOxo)
            return m_form.Is(m_view.R[5], "N") ? TFavoured::Second : TFavoured::Both;
        if (CountDivalent(m_form, m_view.Atoms(2, 5)) == 0 && std::ranges::any_of(std::array{2, 3, 4, 5}, nitrogenAt))
            return TFavoured::Second;
        return CountDivalent(m_form, m_view.Atoms(3, 5)) > 0 ? TFavoured::Both : TFavoured::Neither;
    }

    TFavoured ChooseOxoOrHydroxy(const TTautomerMolecule& hydroxy, const TTautomerMolecule& oxo) const
    {
        const int substituent = m_view.X[1];
        if (oxo.AtomHasAromaticBond(substituent))
            return RingFullyAromatic(hydroxy, m_view) ? TFavoured::Both : TFavoured::Second;
        const TFavoured preference = RingPreference();
        if (preference == TFavoured::First || preference == TFavoured::Neither)
            return preference;
        if (oxo.IsCrossConjugated(substituent))
            return TFavoured::Neither;
        return m_form.ValenceInUse(substituent) == 2 ? preference : TFavoured::First;
    }

    void ApplyOxoRule(TTautomerCollection& forms)
    {
        auto other = BuildOtherForm(TStability::Stable);
        if (!other->Valid)
            return;
        other->RecheckAromaticity();
        const TFavoured side = m_inFirstForm ? ChooseOxoOrHydroxy(m_form, *other) : ChooseOxoOrHydroxy(*other, m_form);
        if (side == TFavoured::Neither)
            return;
        if (side == Own())
            return MarkRing(m_form);

        const TOutcome outcome = OutcomeOf(side);
        other->Stability = outcome.Child;
        other->FromLevels.SetStability(m_form.Level, outcome.Child);
        JudgeAndMark(*other, outcome);
        forms.AddIfNew(std::move(other), outcome.Parent);
    }

    // One ring place against another.

    bool IsActive(int atom) const
    {
        return m_form.Is(atom, "N") || (m_form.Is(atom, "C") && m_form.HasNitrosoNeighbour(atom));
    }

    TFavoured ChoosePlace() const
    {
        const int first = m_view.R[m_rule.First.HydrogenPlace];
        const int second = m_view.R[m_rule.Second.HydrogenPlace];
        if (!AllCarbonOrNitrogen(m_form, std::array{first, second}))
            return TFavoured::Neither;
        if (IsActive(first) != IsActive(second))
            return IsActive(first) ? TFavoured::First : TFavoured::Second;
        return IsActive(first) || m_rule.Verdict == TRingVerdict::AlsoBetweenCarbons ? TFavoured::Both
                                                                                     : TFavoured::Neither;
    }

    void ApplyPlaceRule(TTautomerCollection& forms)
    {
        const TFavoured side = ChoosePlace();
        if (side == TFavoured::Neither)
            return;
        if (side == Own())
            return MarkRing(m_form);

        const TOutcome outcome = OutcomeOf(side);
        auto other = BuildOtherForm(outcome.Child);
        if (!other->Valid)
            return;
        JudgeAndMark(*other, outcome);
        other->RecheckAromaticity(m_rule.Verdict == TRingVerdict::AzoleNitrogen ? nullptr : &m_form.Stability);
        forms.AddIfNew(std::move(other), outcome.Parent);
    }

    const TRingRule& m_rule;
    const RingDescriptor& m_view;
    const RingDescriptor& m_fused;
    TTautomerMolecule& m_form;
    bool m_inFirstForm = false;
};

void ApplyRuleAt(const TRingRule& rule, TTautomerMolecule& form, const TRing& ring, const RingDescriptor& view,
                 TTautomerCollection& forms)
{
    TRingSite site{form, view, {}};
    if (const auto [first, last] = rule.FusedAt; first != 0) {
        const auto fused = SharesSixRingEdge(form, ring, view.R[first], view.R[last]);
        if (!fused)
            return;
        site.Fused = *fused;
    }
    const bool inFirstForm = rule.First.Pattern.Matches(form, view, site.Fused);
    if ((inFirstForm || rule.Second.Pattern.Matches(form, view, site.Fused)) && rule.Fits(site))
        TRingShift(rule, site, inFirstForm, form).Apply(forms);
}

bool IsLeftAlone(TTautomerMolecule& form, const TRing& ring)
{
    return !IsFiveOrSixRing(ring) ||
           std::ranges::any_of(ring.Atoms, [&](int atom) { return form.RingMark(atom) == TRingMark::Anchor; }) ||
           IsAnchoredFiveRing(form, ring) || IsAnchoredSixRing(form, ring);
}

} // namespace

void ApplyAromaticRules(TTautomerMolecule& form, TTautomerCollection& forms)
{
    for (const TRing* ring : form.Rings) {
        if (IsLeftAlone(form, *ring))
            continue;
        const std::vector<RingDescriptor> positions = RingPositions(form, *ring);
        for (const TRingRule& rule : RingRules())
            if (rule.Size == ring->Size() && (!rule.Precondition || rule.Precondition(form, positions.front())))
                for (const RingDescriptor& view : positions)
                    ApplyRuleAt(rule, form, *ring, view, forms);
    }
}

} // namespace qor::tautomers
