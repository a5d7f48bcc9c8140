#include "tautomers/engine/rules/Rules.h"

namespace qor::tautomers {

using namespace molecule;

namespace {

constexpr int LongestChain = 6; ///< Atoms, the centre included.

/// Walks the conjugated carbon chains that start at one carbon, the centre, and moves a hydrogen between the far end
/// of a chain and a hetero atom on the centre.
class TChainWalk
{
public:
    TChainWalk(TTautomerMolecule& form, int centre, TTautomerCollection& forms)
        : m_form(form), m_forms(forms), m_centre(centre), m_distance(form.Count() + 1), m_reached{centre}
    {
        m_distance[centre] = 1;
    }

    /// From HD-C=C to D=C-CH.
    void ShiftFromEnol()
    {
        Walk(0, 2, [&](int end) {
            for (const TNeighbourEntry& bond : m_form.BondsOf(m_centre))
                TryFromEnol(end, bond.Atom);
        });
    }

    /// From D=C-CH to HD-C=C, along the chain that begins with `first`.
    void ShiftToEnol(int oxo, int first)
    {
        const int substituent = m_form.FirstNeighbourOutside(m_centre, {oxo, first});
        if (!m_form.IsNeutralCarbon(first) || m_form.HasHydrogenOnType1(substituent) || !IsPlainOnCentre(substituent))
            return;
        Reach(first, 2);
        Walk(1, 1, [&](int end) { TryToEnol(end, oxo, substituent); });
    }

private:
    struct TShift
    {
        int End = 0;
        int Hetero = 0;
        int Substituent = 0;
        bool FromEnol = false;
        bool AvoidHighValent = true;
    };

    void Reach(int atom, int distance)
    {
        m_distance[atom] = distance;
        m_reached.push_back(atom);
    }

    /// Breadth first, over bonds that alternate beginning with `firstOrder` at the centre.
    template <typename Visit>
    void Walk(std::size_t start, int firstOrder, Visit visitEnd)
    {
        for (std::size_t i = start; i < m_reached.size(); ++i) {
            const int atom = m_reached[i];
            const int distance = m_distance[atom];
            if (distance > LongestChain)
                return;
            if (distance % 2 == 0)
                visitEnd(atom);
            const int order = distance % 2 == 1 ? firstOrder : OtherOrder(firstOrder);
            for (const TNeighbourEntry& bond : m_form.BondsOf(atom))
                if (m_distance[bond.Atom] == 0 && BondValence(bond.Bond) == order &&
                    m_form.IsNeutralCarbon(bond.Atom) && !m_form.InMarkedRing(bond.Atom))
                    Reach(bond.Atom, distance + 1);
        }
    }

    static int OtherOrder(int order) { return 3 - order; }
    bool IsPlainOnCentre(int atom) const { return atom == 0 || m_form.IsSingleBond(m_centre, atom); }

    /// How many groups on the end of the chain favour the enol.
    int EnolSupport(int end) const
    {
        int seen = 0;
        int support = 0;
        for (const TNeighbourEntry& bond : m_form.BondsOf(end))
            if (m_distance[bond.Atom] == 0 && IsSingleBondKind(bond.Bond) && ++seen <= 2)
                support += m_form.IsNeutralOxygenOrSulfur(bond.Atom) || m_form.IsConjugatedAcceptor(end, bond.Atom);
        return support;
    }

    /// How many it takes to balance the carbonyl form: more for an ester or amide than for a ketone.
    int CarbonylSupport(int substituent) const { return m_form.IsHeteroSubstituent(substituent) ? 2 : 1; }

    bool IsAcylated(int hetero) const
    {
        return m_form.IsAcceptorAtom(hetero, m_form.FirstNeighbourOutside(hetero, {m_centre}));
    }

    void TryFromEnol(int end, int hetero)
    {
        if (m_distance[hetero] != 0 || !m_form.HasHydrogens(hetero) || m_form.IsCarbonLike(hetero) ||
            !m_form.IsTautomerElement(hetero) || m_form.InMarkedRing(hetero))
            return;
        const int substituent =
            m_form.FirstNeighbourThat(m_centre, [&](int other) { return other != hetero && m_distance[other] == 0; });
        const int valence = m_form.ValenceInUse(hetero);
        if (!IsPlainOnCentre(substituent) || valence < 2)
            return;
        const TShift shift{end, hetero, substituent, true, valence < 4};
        if (valence >= 4)
            return Offer(shift, NewFormFavoured);
        if (m_form.HasHydrogenOnType1(hetero) || m_form.HasHydrogenOnType1(substituent))
            return;

        const int enol = EnolSupport(end);
        if (IsAcylated(hetero)) {
            if (valence == 3 && enol == 0)
                Offer(shift, EquallyFavoured);
        } else if (const int carbonyl = CarbonylSupport(substituent); enol <= carbonyl) {
            Offer(shift, enol < carbonyl ? NewFormFavoured : EquallyFavoured);
        }
    }

    void TryToEnol(int end, int oxo, int substituent)
    {
        const int valence = m_form.ValenceInUse(oxo);
        if (!m_form.HasHydrogens(end) || (valence != 2 && valence != 3))
            return;
        const TShift shift{end, oxo, substituent};
        const int enol = EnolSupport(end);
        if (IsAcylated(oxo)) {
            if (valence == 3)
                Offer(shift, enol == 0 ? EquallyFavoured : NewFormFavoured);
        } else if (const int carbonyl = CarbonylSupport(substituent); enol >= carbonyl) {
            Offer(shift, enol > carbonyl ? NewFormFavoured : EquallyFavoured);
        }
    }

    /// Swaps single and double bonds from the end back to the hetero atom. Only those two change their hydrogens.
    bool Flip(TTautomerMolecule& shifted, const TShift& shift) const
    {
        const auto highValent = [&](int other) { return m_form.HasHydrogenOnType1(other); };
        int order = shift.FromEnol ? 2 : 1;
        for (int atom = shift.End; atom != m_centre; order = OtherOrder(order)) {
            const int next = m_form.FirstNeighbourThat(atom, [&](int other) {
                return m_distance[other] == m_distance[atom] - 1 && m_form.BondOrderBetween(atom, other) == order;
            });
            if (next == 0 || (shift.AvoidHighValent && m_form.FirstNeighbourThat(atom, highValent)))
                return false;
            shifted.SetBondOrder(atom, next, OtherOrder(order));
            atom = next;
        }
        shifted.SetBondOrder(m_centre, shift.Hetero, OtherOrder(order));
        ++shifted.Atom(shift.FromEnol ? shift.End : shift.Hetero).HCount;
        --shifted.Atom(shift.FromEnol ? shift.Hetero : shift.End).HCount;

        const auto cumulated = [&](int atom) { return shifted.IsCumulatedCarbon(atom); };
        return std::ranges::none_of(m_reached, cumulated) && !cumulated(shift.Hetero) && !cumulated(shift.Substituent);
    }

    void Offer(const TShift& shift, TOutcome outcome)
    {
        const std::string trace = (shift.FromEnol ? " AL-II(F1) (" : " AL-II(F2) (") + std::to_string(m_centre) + ")";
        auto shifted = TTautomerMolecule::CreateDerived(m_form, trace, outcome.Child);
        if (Flip(*shifted, shift))
            m_forms.Offer(m_form, std::move(shifted), outcome);
    }

    TTautomerMolecule& m_form;
    TTautomerCollection& m_forms;
    int m_centre = 0;
    TAtomMap m_distance; ///< 1 for the centre, 0 for an atom that was not reached.
    TAtomPath m_reached;
};

} // namespace

void ApplyVinylogousRule(TTautomerMolecule& form, int carbon, TTautomerCollection& forms)
{
    const int partner = form.IsNeutralCarbon(carbon) ? form.UniqueDoubleBondPartner(carbon) : 0;
    if (form.Is(partner, "C"))
        return TChainWalk(form, carbon, forms).ShiftFromEnol();
    if (partner == 0 || form.InMarkedRing(partner) || form.IsCarbonLike(partner) || form.HasHydrogenOnType1(partner))
        return;
    for (const TNeighbourEntry& bond : form.BondsOf(carbon))
        if (bond.Atom != partner)
            TChainWalk(form, carbon, forms).ShiftToEnol(partner, bond.Atom);
}

} // namespace qor::tautomers
