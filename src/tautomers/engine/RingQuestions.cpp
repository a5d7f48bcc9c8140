#include "tautomers/engine/RingQuestions.h"

#include "tautomers/engine/RingPattern.h"

namespace qor::tautomers {

using molecule::TRing;

namespace {

struct TPiCounts
{
    int Doubles = 0;
    int Lent = 0;
};

std::optional<TPiCounts> CountPiBonds(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    TPiCounts counts;
    for (int place = 1; place <= view.Size; ++place) {
        const int atom = view.R[place];
        const int inside = form.BondOrderBetween(atom, view.R[place % view.Size + 1]);
        const int outside = form.BondOrderBetween(atom, view.X[place]);
        if (inside == 3 || outside == 3 || form.IsCumulatedCarbon(atom))
            return {};
        counts.Doubles += (inside == 2) + (outside == 2);
        counts.Lent += outside == 2 && IsLendingAtom(form, view.X[place]);
    }
    return counts;
}

bool HasOxoLikeGroup(const TTautUtilMolecule& form, const RingDescriptor& view, int place)
{
    return form.IsAnyOf(view.X[place], {"O", "S", "N"}) && form.IsDoubleBond(view.R[place], view.X[place]);
}

bool HasOxoOrHydroxy(const TTautUtilMolecule& form, const RingDescriptor& view, int place)
{
    const int substituent = view.X[place];
    return form.Is(view.R[place], "C") && form.ValenceInUse(substituent) == 2 &&
           (form.IsDoubleBond(view.R[place], substituent) || form.HasHydrogens(substituent));
}

bool IsAnchorCarbon(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    return form.Is(view.R[1], "C") && form.ValenceInUse(view.X[1]) == 2 &&
           AllTautomerElements(form, std::span(view.X).subspan(2));
}

bool IsSixRingAnchor(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    static const TRingPattern hydroxy = "x1-r1 r1=r2 r2-r3 r1-r6 Hx1";
    static const TRingPattern oxo = "x1=r1 r1-r2 r1-r6";
    return form.Is(view.R[4], "N") && (hydroxy.Matches(form, view) || oxo.Matches(form, view)) &&
           IsAnchorCarbon(form, view) && form.Is(view.R[2], "C") && form.Is(view.R[6], "C") &&
           AllCarbonOrNitrogen(form, view.Atoms(3, 5)) &&
           (HasOxoOrHydroxy(form, view, 3) || HasOxoOrHydroxy(form, view, 5));
}

bool IsFiveRingAnchor(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    static const TRingPattern hydroxy = "x1-r1 r1=r2 r1-r5 Hx1";
    static const TRingPattern oxo = "x1=r1 r1-r2 r1-r5";
    return (hydroxy.Matches(form, view) || oxo.Matches(form, view)) && IsAnchorCarbon(form, view) &&
           AreHeterocycleAtoms(form, view.Atoms(2, 5)) && CountDivalent(form, view.Atoms(2, 5)) <= 1 &&
           AllCarbonOrNitrogen(form, view.Atoms(3, 4)) &&
           std::ranges::any_of(std::array{2, 3, 4, 5}, [&](int place) { return HasOxoOrHydroxy(form, view, place); });
}

bool Anchor(TTautUtilMolecule& form, const TRing& ring, int fewestDoubleBonds,
            bool (*isAnchor)(const TTautUtilMolecule&, const RingDescriptor&))
{
    if (RingDoubleBondCount(form, BuildRingDescriptor(form, ring)) < fewestDoubleBonds)
        return false;
    for (const RingDescriptor& view : RingPositions(form, ring))
        if (isAnchor(form, view)) {
            UnmarkRing(form, ring);
            form.SetRingMark(view.R[1], TRingMark::Anchor);
            return true;
        }
    return false;
}

} // namespace

bool AllCarbonOrNitrogen(const TTautUtilMolecule& form, std::span<const int> atoms)
{
    return std::ranges::all_of(atoms, [&](int atom) { return form.IsAnyOf(atom, {"C", "N"}); });
}

bool AllTautomerElements(const TTautUtilMolecule& form, std::span<const int> atoms)
{
    return std::ranges::all_of(atoms, [&](int atom) { return form.IsTautomerElement(atom); });
}

int CountDivalent(const TTautUtilMolecule& form, std::span<const int> atoms)
{
    return static_cast<int>(std::ranges::count_if(atoms, [&](int atom) { return form.ValenceInUse(atom) == 2; }));
}

bool AreHeterocycleAtoms(const TTautUtilMolecule& form, std::span<const int> atoms)
{
    const auto fits = [&](int atom) { return form.IsAnyOf(atom, {"C", "N"}) || form.ValenceInUse(atom) == 2; };
    return std::ranges::all_of(atoms, fits) &&
           !std::ranges::all_of(atoms, [&](int atom) { return form.Is(atom, "C"); });
}

bool RingFullyAromatic(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    return std::ranges::all_of(view.Atoms(), [&](int atom) { return form.AtomHasAromaticBond(atom); });
}

bool IsLendingAtom(const TTautUtilMolecule& form, int atom)
{
    return form.IsAnyOf(atom, {"C", "N"}) && (form.AtomHasAromaticBond(atom) || form.IsCrossConjugated(atom));
}

int RingDoubleBondCount(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    const auto counts = CountPiBonds(form, view);
    return counts ? counts->Doubles : -1;
}

bool RingPiMatches(const TTautUtilMolecule& form, const RingDescriptor& view, int countIfTwo, int countOtherwise)
{
    const auto counts = CountPiBonds(form, view);
    if (!counts)
        return false;
    const int expected = counts->Lent == 2 ? countIfTwo : countOtherwise;
    return expected == AnyCount || counts->Doubles == expected;
}

bool RingPiPattern(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    const auto counts = CountPiBonds(form, view);
    if (!counts || counts->Lent == 1 || counts->Lent == 3)
        return false;
    return counts->Doubles == (counts->Lent == 2 ? 4 : counts->Lent == 4 ? 5 : 3);
}

bool IsExocyclicHeteroCandidate(const TTautUtilMolecule& form, int atom)
{
    if (atom <= 0 || !form.IsTautomerElement(atom))
        return false;
    return !form.IsCarbonLike(atom) || form.IsCumulatedCarbon(atom) ||
           form.FirstNeighbourThat(atom, [&](int other) { return form.IsConjugatedAcceptor(atom, other); });
}

bool IsRingPositionFree(const TTautUtilMolecule& form, const RingDescriptor& view, int first, int last)
{
    for (int place = first; place <= last; ++place) {
        const int ringAtom = view.R[place];
        const int atom = view.X[place];
        if (!form.IsTautomerElement(atom))
            return false;
        if (!form.IsCarbonLike(atom) || !form.IsDoubleBond(ringAtom, atom) || form.AtomHasAromaticBond(atom) ||
            form.IsCrossConjugated(atom))
            continue;
        const auto withdraws = [&](int other) { return other != ringAtom && form.IsConjugatedAcceptor(atom, other); };
        if (!form.Is(atom, "C") || !form.FirstNeighbourThat(atom, withdraws))
            return false;
    }
    return true;
}

bool IsCrossConjugatedPattern(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    static const TRingPattern diene = "r2=r3 r4=r5 r1-r2 r3-r4";
    if (!diene.Matches(form, view) || !form.Is(view.R[3], "C") || !form.Is(view.R[4], "C") ||
        !AllCarbonOrNitrogen(form, view.Atoms(2, 5)) || !form.IsTautomerElement(view.R[1]))
        return false;
    if (view.Size == 5)
        return form.IsSingleBond(view.R[1], view.R[5]) && HasOxoLikeGroup(form, view, 1);

    const auto conjugates = [&](int place) {
        const int atom = view.R[place];
        return form.IsTautomerElement(atom) && form.IsTautomerElement(view.X[place]) &&
               (!form.HasOnlySingleBonds(atom) || !form.IsCarbonLike(atom));
    };
    return form.IsSingleBond(view.R[5], view.R[6]) && conjugates(1) && conjugates(6) &&
           (HasOxoLikeGroup(form, view, 1) || HasOxoLikeGroup(form, view, 6));
}

void MarkRingAtoms(TTautUtilMolecule& form, const RingDescriptor& view, bool skipExocyclic)
{
    for (const int atom : view.Atoms())
        form.SetRingMark(atom, TRingMark::Tautomeric);
    if (!skipExocyclic)
        form.SetRingMark(view.X[1], TRingMark::Tautomeric);
}

void UnmarkRing(TTautUtilMolecule& form, const TRing& ring)
{
    for (const int atom : ring.Atoms) {
        const auto alsoHolds = [&](const TRing* other) { return other != &ring && other->Contains(atom); };
        if (form.InMarkedRing(atom) && std::ranges::none_of(form.Rings, alsoHolds))
            form.SetRingMark(atom, TRingMark::None);
    }
    form.AliphaticDone = false;
}

bool IsAnchoredFiveRing(TTautUtilMolecule& form, const TRing& ring)
{
    return ring.Size() == 5 && Anchor(form, ring, 2, IsFiveRingAnchor);
}

bool IsAnchoredSixRing(TTautUtilMolecule& form, const TRing& ring)
{
    return ring.Size() == 6 && Anchor(form, ring, 3, IsSixRingAnchor);
}

} // namespace qor::tautomers
