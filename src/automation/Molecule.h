#pragma once

#include "automation/GraphObject.h"
#include "chemobjects/model/EdMol.h"

namespace qor::automation {

class TQorVardexMolecule : public TQorGraphObject, public IQorVardexMolecule
{
public:
    using TQorGraphObject::TQorGraphObject;

    /// Null until it gets its first atom.
    chemobjects::TEdMol* Structure() const { return chemobjects::AsStructure(Object()); }

    int get_AtomsCount() override { return Structure() ? Structure()->AtomCount() : 0; }
    TRef<IQorVardexAtom> Atoms(int index) override;
    int get_BondsCount() override { return Structure() ? Structure()->BondCount() : 0; }
    TRef<IQorVardexBond> Bonds(int index) override;
    TRef<IQorVardexAtom> AddAtom(const std::string& name, double x, double y, double z) override;
    TRef<IQorVardexBond> SetBond(int atom1, int atom2, QorVardexBondType type) override;
    double get_MolWeight() override;
    std::string get_BruttoFormula() override;
};

/// Held to -4 to 4.
void SetAtomCharge(chemobjects::TEdAtom& atom, int charge);

} // namespace qor::automation
