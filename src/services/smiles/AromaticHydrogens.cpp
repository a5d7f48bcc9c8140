#include "services/smiles/AromaticHydrogens.h"

#include "molecule/Kekule.h"

#include <algorithm>
#include <vector>

namespace qor::smiles {
namespace {

using molecule::TDoubleBondNeed;

/// Atoms that are joined by aromatic bonds.
struct TAromaticSystem
{
    std::vector<int> Atoms;
    std::vector<int> Bonds;
    std::vector<std::pair<int, int>> BondEnds;
    std::vector<TDoubleBondNeed> Needs; ///< By atom number.
};

TDoubleBondNeed NeedOf(const TSmilesMolecule& molecule, const TSmilesAtom& atom)
{
    const int used = molecule.BondOrderSum(atom) + std::max(atom.Hydrogens, 0) + (atom.Radical != TRadical::None);
    return molecule::DoubleBondNeed(ElementSymbol(atom.Element), atom.Charge, used);
}

TAromaticSystem CollectSystem(const TSmilesMolecule& molecule, int start, TPerAtom<bool>& seen)
{
    TAromaticSystem system{.Atoms{start}, .Needs = std::vector(molecule.AtomCount + 1, TDoubleBondNeed::None)};
    seen[start] = true;
    for (std::size_t i = 0; i < system.Atoms.size(); ++i) {
        const int atom = system.Atoms[i];
        system.Needs[atom] = NeedOf(molecule, molecule.Atoms[atom]);
        for (const TNeighbour next : molecule.Atoms[atom].Neighbours()) {
            if (molecule.Bonds[next.Bond].Type != TBondType::Aromatic)
                continue;
            if (!std::exchange(seen[next.Atom], true))
                system.Atoms.push_back(next.Atom);
            if (next.Atom > atom) {
                system.Bonds.push_back(next.Bond);
                system.BondEnds.emplace_back(atom, next.Atom);
            }
        }
    }
    return system;
}

std::vector<TAromaticSystem> AromaticSystems(const TSmilesMolecule& molecule)
{
    std::vector<TAromaticSystem> systems;
    TPerAtom<bool> seen{};
    for (const TSmilesBond& bond : molecule.AllBonds())
        if (bond.Type == TBondType::Aromatic && !seen[bond.First])
            systems.push_back(CollectSystem(molecule, bond.First, seen));
    return systems;
}

} // namespace

void FindAromaticHydrogens(TSmilesMolecule& molecule)
{
    for (TAromaticSystem& system : AromaticSystems(molecule)) {
        const auto isDouble = molecule::ChooseDoubleBonds(system.Needs, system.BondEnds);
        if (!isDouble)
            continue;
        for (std::size_t i = 0; i < system.Bonds.size(); ++i)
            if (const auto [a, b] = system.BondEnds[i]; (*isDouble)[i])
                system.Needs[a] = system.Needs[b] = TDoubleBondNeed::None;
        for (const int number : system.Atoms)
            if (TSmilesAtom& atom = molecule.Atoms[number]; system.Needs[number] == TDoubleBondNeed::Optional &&
                                                            atom.Hydrogens == HydrogensNotGiven &&
                                                            HasAromaticForm(atom.Element))
                atom.Hydrogens = 1;
    }
}

void ResolveRingsWithHydrogens(TSmilesMolecule& molecule)
{
    const auto hidesHydrogen = [&](int number) {
        const TSmilesAtom& atom = molecule.Atoms[number];
        return atom.Hydrogens > 0 && (atom.Element != Element::C || atom.Charge != 0);
    };
    for (const TAromaticSystem& system : AromaticSystems(molecule)) {
        if (std::ranges::none_of(system.Atoms, hidesHydrogen))
            continue;
        // Every hydrogen is known here, so an atom with room for a double bond has one.
        std::vector<TDoubleBondNeed> needs = system.Needs;
        std::ranges::replace(needs, TDoubleBondNeed::Optional, TDoubleBondNeed::Required);
        auto isDouble = molecule::ChooseDoubleBonds(needs, system.BondEnds);
        if (!isDouble)
            isDouble = molecule::ChooseDoubleBonds(system.Needs, system.BondEnds);
        for (std::size_t i = 0; isDouble && i < system.Bonds.size(); ++i)
            molecule.Bonds[system.Bonds[i]].Type = (*isDouble)[i] ? TBondType::Double : TBondType::Single;
    }
}

} // namespace qor::smiles
