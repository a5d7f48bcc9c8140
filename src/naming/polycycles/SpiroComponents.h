#pragma once

#include "naming/polycycles/SpiroSystem.h"
#include "naming/ringnames/PolyCycleMolecule.h"

namespace qor::naming {

/// The scratch mark in which each atom of a component has its number in the whole system.
inline constexpr int SystemAtomMark = 4;

/// Marks the spiro atoms, cuts the system at them and sets its kind. Without spiro atoms the list stays empty.
/// False when the search was stopped or an atom joins three rings, which leaves a message.
bool FindSpiroComponents(TPolyCycleMolecule& system, TSpiroSystemsList& components);

inline int SystemAtomOf(const TMolecule& component, int atom)
{
    return component.AtomMark(atom, SystemAtomMark);
}

/// The component's number for an atom of the system; 0 when it does not have it.
int IndexOfOriginalAtom(const TMolecule& component, int systemAtom);
bool HasOriginalAtoms(const TMolecule& component, int a, int b);
/// Null when no component has both atoms of the system.
TPolyCycleMolecule* FindComponentWithAtoms(const TSpiroSystemsList& components, int a, int b);
/// The other component of a spiro atom, which is given by its number in the system.
TPolyCycleMolecule* ComponentBeyond(const TSpiroSystemsList& components, const TPolyCycleMolecule& from, int spiroAtom);

/// By the component's own numbers, ascending.
std::vector<int> SpiroAtomsOf(const TMolecule& component);
inline bool IsTerminalComponent(const TPolyCycleMolecule& component)
{
    return component.CountSpiroAtoms() == 1;
}
bool AllComponentsMonocyclic(const TSpiroSystemsList& components);
/// Each remembers its atom.
TMarkedLocants SpiroAtomLocants(const TMolecule& component, const TIUPACItem& name);

} // namespace qor::naming
