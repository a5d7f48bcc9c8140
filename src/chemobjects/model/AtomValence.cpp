#include "chemobjects/model/EdAtom.h"
#include "molecule/Hydrogens.h"

#include <algorithm>

// An atom's hydrogens, and the charge and valence that its bonds call for.
namespace qor::chemobjects {

using namespace molecule;

namespace {

/// A record whose bonds add up to `used`; which neighbours they lead to does not matter here.
TAtom RecordFor(const TEdAtom& atom, int neighbours, int used)
{
    constexpr int MaxOrder = 3;
    TAtom record{.Number = 1, .Charge = atom.Charge, .Element = atom.Element->Code()};
    const int needed = (used + MaxOrder - 1) / MaxOrder;
    const int entries = std::min(std::max(std::min(neighbours, used), needed), MaxNeighbours);
    for (int i = 0; i < entries; ++i) {
        const int order = std::min(used - (entries - 1 - i), MaxOrder);
        record.Neighbours[i] = {i + 2, ChainSingle + order - 1};
        used -= order;
    }
    return record;
}

/// The lowest that the bonds do not exceed; a metal with more bonds than any is taken as neutral.
int OxidationStateFor(const TElement& element, int bonds)
{
    for (const int state : element.OxidationStateList())
        if (state > 0 && state >= bonds)
            return state;
    return bonds;
}

bool SettleMetal(TEdAtom& atom, int used)
{
    if (!atom.ValenceExplicit)
        atom.Valence = atom.ChargeExplicit ? used + std::max(atom.Charge, 0) : OxidationStateFor(*atom.Element, used);
    if (!atom.ChargeExplicit)
        atom.Charge = atom.Valence == 0 ? 0 : atom.Valence - used;
    else if (atom.ValenceExplicit)
        atom.HCount = std::max(atom.Valence - used - std::max(atom.Charge, 0), 0);
    constexpr int MaxLigands = 12;
    return atom.BondCounts().Neighbours <= MaxLigands;
}

bool SettleByRules(TEdAtom& atom, int used)
{
    TAtom record = RecordFor(atom, atom.BondCounts().Neighbours, used);
    int unused = 0;
    bool fits = AssignHydrogens(record, unused, atom.ChargeExplicit);
    // A charge that may not change leaves the higher valences to try, as for the P of a phosphite.
    if (!fits && atom.ChargeExplicit && atom.Charge == 0 && record.Element != "N")
        fits = ComputeImplicitHydrogens(record);
    if (!atom.ChargeExplicit)
        atom.Charge = fits ? record.Charge : 0;
    // Perchlorate and the like, written with separated charges.
    const bool chargeSeparated = atom.Charge > 1 && used > 0;
    atom.HCount = fits && !chargeSeparated ? record.HCount : 0;
    atom.Valence = used + atom.HCount;
    return fits;
}

void StepValence(TEdAtom& atom, bool up)
{
    std::vector<int> states = atom.Element->OxidationStateList();
    states.push_back(0);
    std::ranges::sort(states, [up](int a, int b) { return up ? a < b : a > b; });
    const auto next =
        std::ranges::find_if(states, [&](int state) { return up ? state > atom.Valence : state < atom.Valence; });
    atom.Valence = next == states.end() ? states.front() : *next;
    atom.ValenceExplicit = true;
    atom.ChargeExplicit = false;
    atom.Refresh();
}

} // namespace

bool TEdAtom::ComputeHydrogens()
{
    const int used = BondCounts().OrderSum + RadicalValence(Radical);
    HCount = 0;
    if (IsRealAtom() && TreatAsMetal(*Element, used))
        return ValenceOk = SettleMetal(*this, used);
    if (IsRealAtom() && !ValenceExplicit)
        return ValenceOk = SettleByRules(*this, used);

    if (!ChargeExplicit)
        Charge = 0;
    if (IsRealAtom())
        HCount = std::max(Valence - used, 0);
    else
        Valence = used;
    return ValenceOk = Valence >= used;
}

void TEdAtom::Impose(int charge, std::optional<int> hydrogens)
{
    ChargeExplicit = Radical != TRadicalKind::None;
    ValenceExplicit = false;
    Charge = charge;
    Refresh();
    if (Charge != charge || !ValenceOk)
        SetCharge(charge);
    if (!hydrogens || !IsRealAtom() || *hydrogens == HCount)
        return;

    const int used = BondCounts().OrderSum + RadicalValence(Radical);
    Valence = used + *hydrogens + (TreatAsMetal(*Element, used) ? std::max(charge, 0) : 0);
    ValenceExplicit = true;
    SetCharge(charge);
}

bool UsesValenceStates(const TElement& element)
{
    return IsMetalElement(element);
}

void StepValenceUp(TEdAtom& atom)
{
    StepValence(atom, true);
}

void StepValenceDown(TEdAtom& atom)
{
    StepValence(atom, false);
}

} // namespace qor::chemobjects
