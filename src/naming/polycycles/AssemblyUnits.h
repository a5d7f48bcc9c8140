#pragma once

#include "naming/polycycles/AssemblyParent.h"
#include "naming/ringnames/PolyCycleMolecule.h"

namespace qor::naming {

/// One ring system of an assembly.
struct TAssemblyUnit
{
    TPolyCycleMolecule* System = nullptr;
    /// The junction atoms, by the system's own numbers; 0 at the ends of the assembly.
    int Entry = 0;
    int Exit = 0;
    /// For each atom of the system, its number in the assembly.
    TAtomMap AssemblyAtom;

    /// The junctions take all hydrogen that the atom has in the saturated system, so it cannot have a double bond.
    bool IsFullJunction(int atom) const;
};

/// In the order of a `TAnsParent`.
using TAssemblyUnits = std::span<const TAssemblyUnit>;

enum class TAssemblyVerdict
{
    Named,
    Separate, ///< The units are named as substituents of one another.
    Refused
};

/// Sets the path's kind, its junction locants and the numberings of its units.
TAssemblyVerdict ClassifyAssembly(TAnsParent& path, TAssemblyUnits units);

/// CAS mode: keeps the numberings with an indicated hydrogen that all units can have. False when there is none.
bool UnifyIndicatedHydrogen(TAnsParent& path, TAssemblyUnits units);

/// One name for each combination of the units' numberings. The junction locants must have their primes.
TIUPACItemCollection AssemblyNames(const TAnsParent& path, TAssemblyUnits units);

} // namespace qor::naming
