// Grows the drawing outwards from the largest ring assembly, and moves the other assemblies to where it meets them.

#include "services/cleaning/OptimizeMolecule.h"

#include <algorithm>
#include <cmath>

namespace qor::cleaning {

void TOptimizeMolecule::LayOutChains(int assemblyCount)
{
    if (const int largest = LargestAssembly(assemblyCount))
        return PlaceAssembly(largest, 0, {});
    const int start = ChooseStartAtom();
    MoveTo(start, {});
    GrowFrom(start);
}

/// 0 when there are no rings.
int TOptimizeMolecule::LargestAssembly(int assemblyCount) const
{
    int largest = 0;
    std::ptrdiff_t most = 0;
    for (int assembly = 1; assembly <= assemblyCount; ++assembly)
        if (const auto atoms = std::ranges::count(m_assemblies, assembly); atoms > most) {
            most = atoms;
            largest = assembly;
        }
    return largest;
}

int TOptimizeMolecule::ChooseStartAtom() const
{
    for (int atom = 1; atom <= Count(); ++atom)
        if (NeighbourCount(atom) == 1)
            return atom;
    return MostConnectedAtom();
}

int TOptimizeMolecule::MostConnectedAtom() const
{
    const auto merits = [this](const auto& atom) {
        return std::pair(NeighbourCount(atom.Number), Eccentricity(atom.Number));
    };
    return std::ranges::max_element(Atoms(), {}, merits)->Number;
}

/// The number of atoms on the way to the farthest one.
int TOptimizeMolecule::Eccentricity(int atom) const
{
    const int farthest = Branch(0, atom).back();
    return farthest == atom ? 1 : static_cast<int>(RingPathText(atom, farthest, 1).size());
}

/// Without an anchor the assembly stays where it was drawn.
void TOptimizeMolecule::PlaceAssembly(int assembly, int anchor, TPlanePoint target)
{
    TAtomPath atoms;
    for (int atom = 1; atom <= Count(); ++atom)
        if (m_assemblies[atom] == assembly) {
            atoms.push_back(atom);
            m_assemblies[atom] = -assembly;
            m_placed[atom] = true;
        }
    if (anchor != 0)
        MoveAssembly(atoms, anchor, target);
    for (const int atom : GrowthOrder(atoms))
        GrowFrom(atom);
}

/// The atoms that carry something still to be placed, the lightest load first.
TAtomPath TOptimizeMolecule::GrowthOrder(const TAtomPath& atoms) const
{
    constexpr int RingAtomWeight = 10;
    const auto weightOf = [this](int atom) { return 1 + (IsRingAtom(atom) ? RingAtomWeight : 0); };
    TAtomMap weights(Count() + 1);
    TAtomPath order;
    for (const int atom : atoms) {
        for (const TNeighbourEntry& bond : BondsOf(atom)) {
            if (m_placed[bond.Atom])
                continue;
            weights[atom] += weightOf(atom);
            for (const int member : Branch(atom, bond.Atom))
                weights[atom] += weightOf(member);
        }
        if (weights[atom] > 0)
            order.push_back(atom);
    }
    std::ranges::stable_sort(order, {}, [&](int atom) { return weights[atom]; });
    return order;
}

void TOptimizeMolecule::MoveAssembly(const TAtomPath& atoms, int anchor, TPlanePoint target)
{
    const auto joint = std::ranges::find_if(atoms, [&](int atom) { return IsBonded(atom, anchor); });
    if (joint == atoms.end())
        return;

    // The anchor must come to lie where the joint would put it: straight out, or beside its other substituents.
    const TNeighbours neighbours = SplitNeighbours(*joint, 0);
    const int reference = neighbours.Kept.empty() ? 0 : neighbours.Kept.back();
    const TAtomPath order = OrderNeighboursByDrawing(*joint, reference, neighbours.New);
    const TFan fan = ChooseFan(*joint, 0, reference, neighbours);
    const auto positions = OrderPositionsByAngle(*joint, reference, FanPositions(*joint, fan, order.size()));
    const TPlanePoint slot = positions.at(std::ranges::find(order, anchor) - order.begin());

    const TPlanePoint pivot = At(*joint);
    const double turn = DirectionAngle(target, At(anchor)) - DirectionAngle(pivot, slot);
    const TPlanePoint newX = PointTowards({}, turn, 1);
    const TPlanePoint newY{-newX.Y, newX.X};
    for (const int atom : atoms) {
        const TPlanePoint offset = At(atom) - pivot;
        MoveTo(atom, target + newX * offset.X + newY * offset.Y);
    }
}

void TOptimizeMolecule::GrowFrom(int start)
{
    m_placed[start] = true;
    PlaceNeighbours(start, 0);
    TAtomPath queue{start};
    for (std::size_t i = 0; i < queue.size(); ++i)
        for (const TNeighbourEntry& bond : BondsOf(queue[i])) {
            if (m_placed[bond.Atom])
                continue;
            if (PlaceNeighbours(bond.Atom, queue[i]) > 0)
                queue.push_back(bond.Atom);
            m_placed[bond.Atom] = true;
        }
}

/// The growth may mirror a ring or turn a zigzag on one side of a double bond only, which would make it another
/// compound. The smaller side is then flipped over the bond.
void TOptimizeMolecule::KeepDoubleBondIsomers()
{
    for (int atom = 1; atom <= Count(); ++atom)
        for (const TNeighbourEntry& bond : BondsOf(atom)) {
            if (bond.Atom < atom || molecule::BondKind(bond.Bond) != molecule::ChainDouble ||
                !IsomerChanged(atom, bond.Atom))
                continue;
            const TLine axis(At(atom), At(bond.Atom));
            const TAtomPath near = Branch(bond.Atom, atom);
            const TAtomPath far = Branch(atom, bond.Atom);
            for (const int member : near.size() < far.size() ? near : far)
                MoveTo(member, axis.MirrorImage(At(member)));
        }
}

bool TOptimizeMolecule::IsomerChanged(int a, int b) const
{
    // 1 when the end's substituents are on the sides where they were drawn, -1 when swapped, 0 when it cannot be told.
    const auto agreement = [&](int end) {
        int sum = 0;
        for (const TNeighbourEntry& bond : BondsOf(end))
            sum += SideOf(Drawn(a), Drawn(b), Drawn(bond.Atom)) * SideOf(At(a), At(b), At(bond.Atom));
        return IsLinear(end) || NeighbourCount(end) > 3 ? 0 : SignOf(sum);
    };
    return agreement(a) * agreement(b) < 0;
}

} // namespace qor::cleaning
