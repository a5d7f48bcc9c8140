#include "molecule/MoleculesCollection.h"

#include <algorithm>

namespace qor::molecule {

int TMoleculesCollection::PlaceOf(const std::string& code) const
{
    const auto before = [&](const auto& molecule) { return molecule->CodeText < code; };
    return static_cast<int>(std::ranges::partition_point(m_molecules, before) - m_molecules.begin());
}

TMolecule& TMoleculesCollection::Add(std::unique_ptr<TMolecule> molecule)
{
    const int place = PlaceOf(molecule->CodeText);
    return **m_molecules.insert(m_molecules.begin() + place, std::move(molecule));
}

std::unique_ptr<TMolecule> TMoleculesCollection::Extract(int index)
{
    std::unique_ptr<TMolecule> molecule = std::move(m_molecules.at(index));
    m_molecules.erase(m_molecules.begin() + index);
    return molecule;
}

bool TMoleculesCollection::FindMolecule(TMolecule& molecule, int& index) const
{
    if (molecule.CodeText.empty() || !molecule.RingsPerceived()) {
        molecule.PerceiveStructure();
        molecule.BuildMoleculeCode();
    }
    index = PlaceOf(molecule.CodeText);
    for (int i = index; i < Count() && m_molecules[i]->CodeText == molecule.CodeText; ++i)
        if (MoleculesEqual(*m_molecules[i], molecule)) {
            index = i;
            return true;
        }
    return false;
}

bool TMoleculesCollection::MoleculesEqual(TMolecule& a, TMolecule& b) const
{
    try {
        return a.SameStructure(b);
    } catch (const std::exception&) {
        return false;
    }
}

} // namespace qor::molecule
