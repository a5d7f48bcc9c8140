#include "naming/fused/Numbering.h"

#include "naming/assembly/PartAtoms.h"
#include "naming/atoms/Valence.h"
#include "naming/fused/InteriorNumbering.h"
#include "naming/fused/Presentation.h"
#include "naming/fused/RingLayout.h"
#include "naming/state/Progress.h"

#include <algorithm>

namespace qor::naming {

namespace {

bool HasSameLocant(const TAtomInfo& a, const TAtomInfo& b)
{
    return a.Locant == b.Locant && a.Letter == b.Letter;
}

/// `makeList` gives the sorted positions by which a numbering is judged.
template <class MakeList>
void KeepLowest(TNumerings& numberings, MakeList makeList)
{
    if (numberings.size() < 2)
        return;
    auto best = makeList(numberings.front());
    TNumerings kept;
    for (TAtomsInfo& numbering : numberings) {
        const auto list = makeList(numbering);
        if (list.IsLowerThan(best)) {
            best = list;
            kept.clear();
        }
        if (list.IsEqualTo(best))
            kept.push_back(std::move(numbering));
    }
    numberings = std::move(kept);
}

/// `cycle` lists the slots of `positions` in their order around the ring.
TNumerings RingNumberings(const TAtomsInfo& positions, const std::vector<int>& cycle)
{
    const int size = static_cast<int>(cycle.size());
    TNumerings numberings;
    for (const int step : {size - 1, 1})
        for (int slot = 0; slot < std::ssize(positions); ++slot) {
            const auto start = std::ranges::find(cycle, slot) - cycle.begin();
            if (start == size)
                continue;
            TAtomsInfo& numbering = numberings.emplace_back(positions);
            for (int place = 0; place < size; ++place)
                numbering[cycle[(start + place * step) % size]].Locant = place + 1;
        }
    return numberings;
}

TNumerings SingleRingNumberings(const TMolecule& molecule)
{
    TAtomsInfo positions(molecule.Count());
    std::vector<int> cycle;
    for (const int atom : molecule.Rings[0].Cycle) {
        FillAtomInfo(molecule, positions[atom - 1], atom, true);
        cycle.push_back(atom - 1);
    }
    return RingNumberings(positions, cycle);
}

/// False when the outline branches or breaks off.
bool NumberPeriphery(const TMolecule& molecule, TRib edge, bool heteroFusionAsCarbon, TAtomsInfo& numbering)
{
    TAtomInfo last;
    while (numbering[edge.First - 1].Locant == 0) {
        const int atom = edge.First;
        const bool lettered =
            !IsSingleRingAtom(molecule, atom) && (heteroFusionAsCarbon || molecule.AtomSymbol(atom) == "C");
        last = lettered ? TAtomInfo{last.Locant, static_cast<char>(last.Letter + 1)} : TAtomInfo{last.Locant + 1};
        numbering[atom - 1] = last;
        FillAtomInfo(molecule, numbering[atom - 1], atom, true);

        const TRibs onward = OnwardPeripheralEdges(molecule, edge);
        if (onward.size() != 1)
            return false;
        edge = onward.front();
    }
    return true;
}

void KeepBestByHeteroatoms(TNumerings& numberings)
{
    numberings.KeepLowestHeteroSet();
    numberings.KeepLowestHeteroLocants(THeteroOrder::Seniority);
}

} // namespace

void TNumerings::KeepLowestFusionLocants()
{
    KeepLowest(*this, [](const TAtomsInfo& numbering) { return TSortAtomsInfo(numbering); });
}

void TNumerings::KeepLowestHeteroLocants(THeteroOrder order)
{
    KeepLowest(*this, [order](const TAtomsInfo& numbering) { return THeterosInfo(numbering, order); });
}

void TNumerings::KeepSeniorHeteroFirst()
{
    if (size() < 2 || std::ranges::none_of(front(), IsHeteroPosition))
        return;
    const auto firstLocant = [](const TAtomsInfo& numbering) {
        return THeterosInfo(numbering, THeteroOrder::Seniority)[0].Locant;
    };
    const int lowest = firstLocant(std::ranges::min(*this, {}, firstLocant));
    std::erase_if(*this, [&](const TAtomsInfo& numbering) { return firstLocant(numbering) != lowest; });
}

void TNumerings::KeepLowestInteriorHeteroLocants(const TMolecule& molecule)
{
    if (!empty() && HasUnflaggedHetero(front()))
        KeepLowest(*this, [&](const TAtomsInfo& numbering) {
            return THeterosInfo(InteriorHeteroPositions(molecule, numbering), THeteroOrder::OniumAndValence);
        });
}

TNumerings NumberRing(std::span<const TAtomInfo> cycle)
{
    std::vector<int> slots;
    while (slots.size() < cycle.size())
        slots.push_back(static_cast<int>(slots.size()));
    TNumerings numberings = RingNumberings({cycle.begin(), cycle.end()}, slots);
    numberings.KeepSeniorHeteroFirst();
    KeepBestByHeteroatoms(numberings);
    return numberings;
}

TNumerings CandidateNumberings(const TMolecule& molecule, bool heteroFusionAsCarbon)
{
    if (molecule.Rings.Count() == 1)
        return SingleRingNumberings(molecule);
    if (molecule.Rings.Count() > MaxPresentedRings)
        return {};

    TRibs starts;
    for (const auto& [layout, quadrant] : BestOrientations(molecule))
        for (const int ring : layout.StartRings(molecule, quadrant))
            if (const TRib start = StartEdge(molecule, ring, layout[ring], IsClockwise(quadrant));
                std::ranges::count(starts, start) == 0)
                starts.push_back(start);

    TNumerings numberings;
    for (const TRib start : starts) {
        if (!WithinTimeLimit()) {
            NamingCancelFlag = true;
            return {};
        }
        TAtomsInfo& numbering = numberings.emplace_back(molecule.Count());
        if (!NumberPeriphery(molecule, start, heteroFusionAsCarbon, numbering))
            return {};
        NumberInterior(molecule, heteroFusionAsCarbon, numbering);
    }
    return numberings;
}

TNumerings NumberFusedSystem(const TMolecule& molecule)
{
    TNumerings numberings = CandidateNumberings(molecule, false);
    if (molecule.Rings.Count() == 1)
        numberings.KeepSeniorHeteroFirst();
    KeepBestByHeteroatoms(numberings);
    numberings.KeepLowestInteriorHeteroLocants(molecule);
    numberings.KeepLowestFusionLocants();
    return numberings;
}

TNumerings NumberFusedSystemHeteroFusionAsCarbon(const TMolecule& molecule)
{
    TNumerings numberings = CandidateNumberings(molecule, true);
    if (molecule.Rings.Count() == 1)
        numberings.KeepSeniorHeteroFirst();
    numberings.KeepLowestFusionLocants();
    numberings.KeepLowestHeteroSet();
    numberings.KeepLowestHeteroLocants(THeteroOrder::OniumAndValence);
    numberings.KeepLowestInteriorHeteroLocants(molecule);
    return numberings;
}

bool IsOniumHetero(const TMolecule& molecule, int atom)
{
    return molecule.AtomCharge(atom) == 1 && molecule.AtomSymbol(atom) != "C";
}

void FillAtomInfo(const TMolecule& molecule, TAtomInfo& position, int atom, bool flag)
{
    position.Element = molecule.AtomSymbol(atom);
    position.Flag = flag;
    if (IsHeteroPosition(position)) {
        position.Valence = LambdaValence(molecule.GetAtom(atom));
        position.Onium = IsOniumHetero(molecule, atom);
    }
}

bool MatchesNumbering(std::span<const TAtomInfo> positions, std::span<const TAtomInfo> numbering, const TAtomMap& map)
{
    for (int slot = 0; slot < std::ssize(numbering); ++slot) {
        if (!IsHeteroPosition(numbering[slot]))
            continue;
        const int atom = NthPositionOf(map, 1, slot + 1);
        if (atom < 1 || atom > std::ssize(positions) || !HasSameLocant(positions[atom - 1], numbering[slot]))
            return false;
    }
    return true;
}

bool AnyNumberingMatches(std::span<const TAtomInfo> positions, const TNumerings& numberings, const TAtomMap& map)
{
    return std::ranges::any_of(
        numberings, [&](const TAtomsInfo& numbering) { return MatchesNumbering(positions, numbering, map); });
}

} // namespace qor::naming
