#include "tautomers/engine/TautomerMolecule.h"

#include "tautomers/engine/KeptHydrogens.h"
#include "tautomers/engine/RingQuestions.h"

namespace qor::tautomers {

using namespace molecule;

namespace {

constexpr std::array StabilityWords{"Stbl.", "Mix.", "Unst."};

} // namespace

TTautUtilMolecule::TTautUtilMolecule(const TMolecule& input)
    : TMolecule(input), IsInput(true), m_keptHydrogens(std::make_shared<TKeptHydrogens>(static_cast<TMolecule&>(*this)))
{
    ClearAllMarks();
    PerceiveStructure();
    BuildMoleculeCode();
    AromaticTotal = AromaticRingAtomTotal();
    // Twice, because an imide is known by the types of its neighbours, which may come after it.
    for (int pass = 0; pass < 2; ++pass)
        for (int atom = 1; atom <= Count(); ++atom)
            UpdateAtomType(atom);
    MarkCrossConjugatedRings();
}

TTautUtilMolecule::TTautUtilMolecule(const TTautUtilMolecule& parent, std::string_view trace, TStability stability)
    : TMolecule(parent), Stability(stability), ParentOrdinal(parent.Ordinal),
      TraceLabel(std::string(trace) + "{" + StabilityWords.at(static_cast<int>(stability)) + "}"),
      AromaticTotal(parent.AromaticRingAtomTotal()), m_keptHydrogens(parent.m_keptHydrogens)
{
    FromLevels.Add({parent.Level, stability});
}

TMolecule TTautUtilMolecule::Structure() const
{
    TMolecule structure(*this);
    m_keptHydrogens->RestoreInto(structure);
    return structure;
}

void TTautUtilMolecule::Judge(TStability stability)
{
    if (Stability != TStability::Unstable)
        Stability = stability;
}

void TTautUtilMolecule::SetBondOrder(int a, int b, int order)
{
    const int single = BondKind(NeighbourBond(a, b)) <= RingTriple ? RingSingle : ChainSingle;
    if (order >= 1 && order <= 3)
        SetBond(a, b, single + order - 1);
}

void TTautUtilMolecule::SetBondOrderChecked(int a, int b, int order)
{
    if (order == 2 && !IsDoubleBond(a, b) && (HasDoubleBondOnCarbon(a) || HasDoubleBondOnCarbon(b)))
        Valid = false;
    else
        SetBondOrder(a, b, order);
}

void TTautUtilMolecule::BreakDoubleBond(int a, int b)
{
    if (!IsDoubleBond(a, b))
        return;
    SetBondOrder(a, b, 1);
    ++Atom(a).HCount;
    ++Atom(b).HCount;
}

bool TTautUtilMolecule::MakeDoubleBond(int a, int b)
{
    if (!IsSingleBond(a, b))
        return true;
    if (!HasHydrogens(a) || !HasHydrogens(b)) {
        Valid = false;
        return false;
    }
    SetBondOrderChecked(a, b, 2);
    --Atom(a).HCount;
    --Atom(b).HCount;
    return true;
}

void TTautUtilMolecule::MoveProton(int from, int to)
{
    --Atom(from).HCount;
    --Atom(from).Charge;
    ++Atom(to).HCount;
    ++Atom(to).Charge;
}

void TTautUtilMolecule::RecheckAromaticity(TStability* parentStability)
{
    PerceiveAromaticity();
    MarkCrossConjugatedRings();
    const int total = AromaticRingAtomTotal();
    if (parentStability && total > AromaticTotal) {
        *parentStability = TStability::Unstable;
        Stability = TStability::Stable;
    } else if (parentStability && total < AromaticTotal) {
        if (*parentStability == TStability::Unstable)
            *parentStability = TStability::Stable;
        Stability = TStability::Unstable;
        Valid = false;
    }
    AromaticTotal = total;
}

int TTautUtilMolecule::AromaticRingAtomTotal() const
{
    int total = 0;
    for (const TRing* ring : Rings)
        if (ring->IsAromatic)
            total += ring->Size();
    return total;
}

void TTautUtilMolecule::ClearRingMarks()
{
    for (int atom = 1; atom <= Count(); ++atom)
        if (InMarkedRing(atom))
            SetRingMark(atom, TRingMark::None);
}

void TTautUtilMolecule::MarkCrossConjugatedRings()
{
    ClearAtomMarks(CrossConjugationMark);
    for (const TRing* ring : Rings) {
        if (ring->IsAromatic || !IsFiveOrSixRing(*ring))
            continue;
        for (const RingDescriptor& view : RingPositions(*this, *ring))
            if (IsCrossConjugatedPattern(*this, view)) {
                SetAtomMark(view.R[2], CrossConjugationMark, 1);
                SetAtomMark(view.R[5], CrossConjugationMark, 1);
            }
    }
}

} // namespace qor::tautomers
