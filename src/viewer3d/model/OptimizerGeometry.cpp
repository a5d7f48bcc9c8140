#include "viewer3d/model/OptimizerGeometry.h"

#include "molecule/Hydrogens.h"

#include <algorithm>

namespace qor::viewer3d {

using namespace molecule;

namespace {

bool CanTakeHydrogen(const T3DCoordMolecule& molecule, int carrier)
{
    TAtom trial = molecule.GetAtom(carrier);
    const int slot = FirstFreeNeighbourSlot(trial);
    if (!molecule.HasAtom(carrier) || slot == 0 || molecule.Count() >= T3DCoordMolecule::MaxCoordinates)
        return false;
    trial.Neighbours[slot - 1] = {molecule.Count() + 1, ChainSingle};
    return AtomValenceIsTypical(trial);
}

void AddHydrogen(T3DCoordMolecule& molecule, int carrier, TPosition position)
{
    molecule.AddAtom({.Element = "H"});
    molecule.Coordinates.push_back(position);
    molecule.SetBond(carrier, molecule.Count(), ChainSingle);
    // Or the next run would place it once more.
    molecule.SetHydrogenCount(carrier, std::max(molecule.HydrogenCount(carrier) - 1, 0));
}

} // namespace

T3DCoordMolecule ToOptimizerAxes(T3DCoordMolecule molecule)
{
    for (TPosition& at : molecule.Coordinates)
        at.Y = -at.Y;
    return molecule;
}

bool TakeOverGeometry(T3DCoordMolecule& molecule, const bindings::T3DMolInfo4Vardex& geometry)
{
    const int count = molecule.Count();
    if (std::ssize(geometry.Atoms) < count)
        return false;
    for (int number = 0; const bindings::T3DAtomInfo4Vardex& atom : geometry.Atoms) {
        const TPosition position{atom.X, -atom.Y, atom.Z};
        if (++number <= count)
            molecule.Position(number) = position;
        else if (CanTakeHydrogen(molecule, atom.AttachedTo))
            AddHydrogen(molecule, atom.AttachedTo, position);
    }
    molecule.CountBonds();
    molecule.NumberFragments();
    return true;
}

} // namespace qor::viewer3d
