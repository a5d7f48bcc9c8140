#pragma once

#include "molecule/Molecule.h"

namespace qor::molecule {

/// A molecule with the compact stream form of the data files: two bytes an atom and four a bond.
/// Isotopes, marks, texts and all that is perceived are not stored.
class TStoreMolecule : public TMolecule
{
public:
    TStoreMolecule() = default;
    explicit TStoreMolecule(TMolecule molecule) : TMolecule(std::move(molecule)) {}

    /// Throws `EFail` when the data is cut short or names an element, atom or bond that cannot be.
    static TStoreMolecule Load(core::TBaseStream& stream);
    /// Throws `EFail`, before writing, for what the form cannot hold: more than `MaxAtoms` atoms, a radical,
    /// a charge outside -5 to 10, more than 15 hydrogens.
    static void Store(const TMolecule& molecule, core::TBaseStream& stream);
};

/// The compact form followed by the atoms' `X` and `Y`, which must fit 16 bits.
class TStoreMoleculeWithXY : public TStoreMolecule
{
public:
    using TStoreMolecule::TStoreMolecule;

    static TStoreMoleculeWithXY Load(core::TBaseStream& stream);
    static void Store(const TMolecule& molecule, core::TBaseStream& stream);
};

} // namespace qor::molecule
