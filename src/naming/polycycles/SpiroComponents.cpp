#include "naming/polycycles/SpiroComponents.h"

#include "naming/fused/IndicatedHydrogen.h"
#include "naming/ringnames/VonBaeyer.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Progress.h"

#include <map>

namespace qor::naming {

namespace {

/// The pieces into which a ring system falls without one of its atoms.
struct TSpiroAtom
{
    TAtomMap SideOfAtom; ///< From 1; 0 for the atom itself.
    int SideCount = 0;
};

void ReachFrom(const TMolecule& system, int atom, int excluded, TSpiroAtom& sides)
{
    sides.SideOfAtom[atom] = sides.SideCount;
    for (const TNeighbourEntry& bond : system.Atom(atom).Bonds())
        if (bond.Atom != excluded && sides.SideOfAtom[bond.Atom] == 0)
            ReachFrom(system, bond.Atom, excluded, sides);
}

TSpiroAtom SidesOf(const TMolecule& system, int atom)
{
    TSpiroAtom sides{system.NewAtomMap()};
    for (const TNeighbourEntry& bond : system.Atom(atom).Bonds()) {
        if (sides.SideOfAtom[bond.Atom] == 0) {
            ++sides.SideCount;
            ReachFrom(system, bond.Atom, atom, sides);
        }
    }
    return sides;
}

/// The ends of a bond, and with them all atoms of a component, lie on one side of every spiro atom.
void CutIntoComponents(const TPolyCycleMolecule& system, std::span<const TSpiroAtom> spiroAtoms,
                       TSpiroSystemsList& components)
{
    std::map<std::vector<int>, TAtomMap> membersBySides;
    for (int atom = 1; atom <= system.Count(); ++atom) {
        for (const TNeighbourEntry& bond : system.Atom(atom).Bonds()) {
            std::vector<int> sides;
            for (const TSpiroAtom& spiro : spiroAtoms)
                sides.push_back(std::max(spiro.SideOfAtom[atom], spiro.SideOfAtom[bond.Atom]));
            TAtomMap& members = membersBySides[sides];
            members.resize(system.Count() + 1);
            members[atom] = 1;
        }
    }
    for (const auto& entry : membersBySides) {
        components.push_back(std::make_unique<TPolyCycleMolecule>(system, 1, entry.second));
        components.back()->PerceiveStructure();
    }
}

PolycycleKind KindOfUnion(const TPolyCycleMolecule& system, const TSpiroSystemsList& components)
{
    if (!AllComponentsMonocyclic(components))
        return PolycycleKind::PolycyclicSpiro;
    if (IsAlternatingHeterocycle(system))
        return PolycycleKind::AlternatingSpiro;
    return IsHomogeneousHeterocycle(system) ? PolycycleKind::HomogeneousSpiro : PolycycleKind::Spiro;
}

} // namespace

bool FindSpiroComponents(TPolyCycleMolecule& system, TSpiroSystemsList& components)
{
    std::vector<TSpiroAtom> spiroAtoms;
    system.ClearAtomMarks(SpiroAtomMark);
    for (int atom = 1; atom <= system.Count(); ++atom) {
        system.SetAtomMark(atom, SystemAtomMark, atom);
        if (system.NeighbourCount(atom) < 4)
            continue;
        if (!ContinueSearch(Msg::SearchingSpiroAtoms, atom, system.Count()))
            return false;
        TSpiroAtom sides = SidesOf(system, atom);
        if (sides.SideCount > 2)
            return Refuse(Msg::BranchingSpiroAtom);
        if (sides.SideCount == 2) {
            system.SetAtomMark(atom, SpiroAtomMark, 1);
            spiroAtoms.push_back(std::move(sides));
        }
    }
    if (!spiroAtoms.empty()) {
        CutIntoComponents(system, spiroAtoms, components);
        system.SetKind(KindOfUnion(system, components));
    }
    return true;
}

int IndexOfOriginalAtom(const TMolecule& component, int systemAtom)
{
    for (int atom = 1; atom <= component.Count(); ++atom)
        if (SystemAtomOf(component, atom) == systemAtom)
            return atom;
    return 0;
}

bool HasOriginalAtoms(const TMolecule& component, int a, int b)
{
    return IndexOfOriginalAtom(component, a) != 0 && IndexOfOriginalAtom(component, b) != 0;
}

TPolyCycleMolecule* FindComponentWithAtoms(const TSpiroSystemsList& components, int a, int b)
{
    const auto found = std::ranges::find_if(components, [&](const auto& own) { return HasOriginalAtoms(*own, a, b); });
    return found == components.end() ? nullptr : found->get();
}

TPolyCycleMolecule* ComponentBeyond(const TSpiroSystemsList& components, const TPolyCycleMolecule& from, int spiroAtom)
{
    const auto found = std::ranges::find_if(
        components, [&](const auto& own) { return own.get() != &from && IndexOfOriginalAtom(*own, spiroAtom) != 0; });
    return found == components.end() ? nullptr : found->get();
}

std::vector<int> SpiroAtomsOf(const TMolecule& component)
{
    std::vector<int> atoms;
    for (int atom = 1; atom <= component.Count(); ++atom)
        if (component.AtomMark(atom, SpiroAtomMark) == 1)
            atoms.push_back(atom);
    return atoms;
}

bool AllComponentsMonocyclic(const TSpiroSystemsList& components)
{
    return !components.empty() &&
           std::ranges::all_of(components, [](const auto& component) { return component->RingCount() == 1; });
}

TMarkedLocants SpiroAtomLocants(const TMolecule& component, const TIUPACItem& name)
{
    TMarkedLocants locants;
    for (const int atom : SpiroAtomsOf(component))
        locants.Add(name.MarkedLocantOfAtom(atom));
    return locants;
}

} // namespace qor::naming
