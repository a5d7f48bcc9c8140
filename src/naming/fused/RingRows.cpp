#include "naming/fused/RingRows.h"

#include <algorithm>

namespace qor::naming {

using molecule::TRing;
using molecule::TRings;

namespace {

constexpr int Triangle = 3;
constexpr int Pentagon = 5;

bool HasRing(const TStraightChain& row, int ring)
{
    return std::ranges::find(row, ring, &TRowRing::Ring) != row.end();
}

/// 0 when the edge is peripheral.
int NeighbourSize(const TRings& rings, const TRing& ring, TRib edge)
{
    const auto other = std::ranges::find_if(rings, [&](const TRing* r) { return r != &ring && edge.InRing(*r); });
    return other == rings.end() ? 0 : (*other)->Size();
}

/// Every edge is fused, and no neighbour is smaller than the one on `edge`.
bool FiveRingFullyFused(const TRings& rings, const TRing& ring, TRib edge)
{
    const int reference = NeighbourSize(rings, ring, edge);
    return std::ranges::all_of(edge.RingEdges(ring),
                               [&](TRib other) { return NeighbourSize(rings, ring, other) >= reference; });
}

/// A pentagon lies in a row only when the single edge between its entry and its exit is free.
bool CanPassFiveRing(const TRings& rings, const TStraightChain& row, TRib exit)
{
    if (row.size() <= 1 || rings[row.back().Ring].Size() != Pentagon)
        return true;
    const TRing& ring = rings[row.back().Ring];
    const TRib between = (row.back().Bend ? exit : exit.Reversed()).Next(ring);
    return between.IsPeripheral(rings) || FiveRingFullyFused(rings, ring, between);
}

int NextRing(const TRings& rings, const TStraightChain& row, TRib edge)
{
    for (int index = 0; index < rings.Count(); ++index)
        if (edge.InRing(rings[index]) && !HasRing(row, index))
            return index;
    return -1;
}

/// Each odd ring may point up or down whatever the others do: both pentagons of indeno[1,2-a]indene point one way.
void ExtendRow(const TRings& rings, const TStraightChain& row, TRib edge, TStraightChains& rows)
{
    const int next = NextRing(rings, row, edge);
    if (next < 0 || !CanPassFiveRing(rings, row, edge) ||
        (row.size() > 1 && rings[row.back().Ring].Size() == Triangle)) {
        rows.push_back(row);
        return;
    }
    for (const bool shift : {false, true}) {
        if (shift && rings[next].Size() % 2 == 0)
            return;
        TStraightChain longer = row;
        longer.push_back({next, edge, !shift});
        ExtendRow(rings, longer, edge.OppositeEdge(rings[next], shift).Reversed(), rows);
    }
}

bool HasSameRings(const TStraightChain& a, const TStraightChain& b)
{
    return std::ranges::all_of(a, [&](const TRowRing& member) { return HasRing(b, member.Ring); });
}

/// They begin with the same ring and pass the same edges.
bool IsSameWalk(const TStraightChain& a, const TStraightChain& b)
{
    return a.front().Ring == b.front().Ring &&
           std::ranges::equal(std::span(a).subspan(1), std::span(b).subspan(1), {}, &TRowRing::Entry, &TRowRing::Entry);
}

bool IsPeriFused(const TMolecule& molecule)
{
    return std::ranges::any_of(molecule.Atoms(),
                               [&](const TAtom& atom) { return RingCountOfAtom(molecule, atom.Number) > 2; });
}

} // namespace

bool TRib::IsPeripheral(const TRings& rings) const
{
    return std::ranges::count_if(rings, [this](const TRing* ring) { return InRing(*ring); }) == 1;
}

TRib TRib::Next(const TRing& ring) const
{
    const int following = ring.NextInCycle(Second);
    return {Second, following != First ? following : ring.PreviousInCycle(Second)};
}

TRib TRib::OppositeEdge(const TRing& ring, bool shift) const
{
    return RingEdges(ring)[(ring.Size() + (shift ? 1 : 0)) / 2];
}

TRibs TRib::RingEdges(const TRing& ring) const
{
    TRibs edges{*this};
    while (std::ssize(edges) < ring.Size())
        edges.push_back(edges.back().Next(ring));
    return edges;
}

int RingCountOfAtom(const TMolecule& molecule, int atom)
{
    const auto holdsAtom = [atom](const TRing* ring) { return ring->Contains(atom); };
    return static_cast<int>(std::ranges::count_if(molecule.Rings, holdsAtom));
}

bool HasSingleRingAtom(const TMolecule& molecule, const TRing& ring)
{
    return std::ranges::any_of(ring.Atoms, [&](int atom) { return IsSingleRingAtom(molecule, atom); });
}

TRibs PeripheralEdges(const TMolecule& molecule)
{
    TRibs edges;
    for (const TRing* ring : molecule.Rings)
        for (const int atom : ring->Cycle)
            if (const TRib edge{atom, ring->NextInCycle(atom)}; edge.IsPeripheral(molecule.Rings))
                edges.push_back(edge);
    return edges;
}

TRibs OnwardPeripheralEdges(const TMolecule& molecule, TRib edge)
{
    TRibs edges;
    for (const TNeighbourEntry& bond : molecule.Atom(edge.Second).Bonds())
        if (const TRib next{edge.Second, bond.Atom}; bond.Atom != edge.First && next.IsPeripheral(molecule.Rings))
            edges.push_back(next);
    return edges;
}

TStraightChains BuildStraightChains(const TMolecule& molecule, TRib start)
{
    TStraightChains rows;
    ExtendRow(molecule.Rings, {}, start, rows);
    return rows;
}

TStraightChains LongestStraightChains(const TMolecule& molecule)
{
    // In a peri-fused system a ring can be reached from two sides, so its place depends on how the row is walked.
    // Keeping every walk makes the numbering independent of the order of the atoms.
    const bool everyWalk = IsPeriFused(molecule);
    TRibs starts = PeripheralEdges(molecule);
    if (everyWalk)
        for (const TRib edge : TRibs(starts))
            starts.push_back(edge.Reversed());

    TStraightChains rows;
    for (const TRib start : starts)
        for (TStraightChain& row : BuildStraightChains(molecule, start)) {
            if (!rows.empty() && row.size() < rows.front().size())
                continue;
            if (!rows.empty() && row.size() > rows.front().size())
                rows.clear();
            const auto repeats = [&](const TStraightChain& kept) {
                return everyWalk ? IsSameWalk(kept, row) : HasSameRings(kept, row);
            };
            if (std::ranges::none_of(rows, repeats))
                rows.push_back(std::move(row));
        }
    return rows;
}

} // namespace qor::naming
