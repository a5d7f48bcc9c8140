#include "services/cleaning/OptimizeMolecule.h"

#include "lib/core/Numbers.h"

#include <algorithm>

namespace qor::cleaning {
namespace {

constexpr int FragmentGap = 10;

int MiddleHeight(const TRect& bounds)
{
    return (bounds.Top + bounds.Bottom) / 2;
}

} // namespace

TOptimizeMolecule::TOptimizeMolecule(molecule::T3DCoordMolecule source) : T3DCoordMolecule(std::move(source))
{
    if (Count() > molecule::MaxAtoms)
        Fail();
}

void TOptimizeMolecule::Clean()
{
    NumberFragments();
    if (FragmentCount == 1)
        return CleanFragment();

    TAtomMap fragments;
    FragmentArray(fragments);
    for (int fragment = 1; fragment <= FragmentCount; ++fragment) {
        TOptimizeMolecule part(CreateFragment(*this, fragment, fragments));
        part.LoadDrawnCoordinates();
        part.CleanFragment();
        for (int atom = 1, copied = 0; atom <= Count(); ++atom)
            if (fragments[atom] == fragment)
                MoveTo(atom, part.At(++copied));

        if (fragment > 1) {
            const TRect before = FragmentBounds(fragment - 1);
            const TRect bounds = FragmentBounds(fragment);
            ShiftFragment(fragment, before.Right - bounds.Left + FragmentGap,
                          MiddleHeight(before) - MiddleHeight(bounds));
        }
    }
}

void TOptimizeMolecule::CleanFragment()
{
    if (!RingsPerceived()) {
        ClassifyRingBonds();
        PerceiveStructure();
    }
    PrepareBridgedSystems();

    m_placed = NewAtomSet();
    m_assemblies = NewAtomMap();
    const int assemblyCount = LayOutRingAssemblies();
    PlaceBridges();
    RepairRingSystems();
    KeepRingDoubleBondIsomers();

    m_placed = NewAtomSet();
    LayOutChains(assemblyCount);
    KeepDoubleBondIsomers();
    UntangleBranches();
    m_bridges.clear();
}

void TOptimizeMolecule::LoadDrawnCoordinates()
{
    for (int atom = 1; atom <= Count(); ++atom)
        MoveTo(atom, Drawn(atom));
}

TRect TOptimizeMolecule::FragmentBounds(int fragment) const
{
    constexpr int Far = 32767;
    TRect bounds{Far, Far, -Far, -Far};
    for (int atom = 1; atom <= Count(); ++atom)
        if (AtomFragment(atom) == fragment) {
            const int x = core::TrueRound(At(atom).X);
            const int y = core::TrueRound(At(atom).Y);
            bounds = {std::min(bounds.Left, x), std::min(bounds.Top, y), std::max(bounds.Right, x),
                      std::max(bounds.Bottom, y)};
        }
    return bounds;
}

void TOptimizeMolecule::ShiftFragment(int fragment, int dx, int dy)
{
    for (int atom = 1; atom <= Count(); ++atom)
        if (AtomFragment(atom) == fragment)
            MoveTo(atom, At(atom) + TPlanePoint{static_cast<float>(dx), static_cast<float>(dy)});
}

TPlanePoint TOptimizeMolecule::Drawn(int atom) const
{
    return {static_cast<float>(Atom(atom).X), static_cast<float>(Atom(atom).Y)};
}

void TOptimizeMolecule::Place(int atom, TPlanePoint point)
{
    if (!m_placed[atom])
        MoveTo(atom, point);
    m_placed[atom] = true;
}

TAtomPath TOptimizeMolecule::Branch(int barrier, int start) const
{
    TAtomSet seen = NewAtomSet();
    seen[barrier] = seen[start] = true;
    TAtomPath branch{start};
    for (std::size_t i = 0; i < branch.size(); ++i)
        for (const TNeighbourEntry& bond : BondsOf(branch[i]))
            if (!std::exchange(seen[bond.Atom], true))
                branch.push_back(bond.Atom);
    return branch;
}

} // namespace qor::cleaning
