#pragma once

#include "molecule/Molecule.h"

#include <memory>
#include <vector>

namespace qor::molecule {

/// Owns molecules in the order of their `CodeText`. A new one goes before those with the same code.
class TMoleculesCollection
{
public:
    virtual ~TMoleculesCollection() = default;

    int Count() const { return static_cast<int>(m_molecules.size()); }
    /// The index is 0-based.
    TMolecule& operator[](int index) const { return *m_molecules.at(index); }
    auto begin() const { return m_molecules.begin(); }
    auto end() const { return m_molecules.end(); }

    /// Files the molecule under the `CodeText` it has; `FindMolecule` gives it one.
    TMolecule& Add(std::unique_ptr<TMolecule> molecule);
    std::unique_ptr<TMolecule> Extract(int index);
    void Clear() { m_molecules.clear(); }

    /// Whether an equal molecule is here. `index` receives its place, or else the place `Add` would choose.
    /// A molecule without code or rings is perceived and gets its code first.
    bool FindMolecule(TMolecule& molecule, int& index) const;
    virtual bool MoleculesEqual(TMolecule& a, TMolecule& b) const;

private:
    int PlaceOf(const std::string& code) const;

    std::vector<std::unique_ptr<TMolecule>> m_molecules;
};

} // namespace qor::molecule
