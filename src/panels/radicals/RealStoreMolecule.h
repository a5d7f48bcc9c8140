#pragma once

#include "molecule/CoordMolecule.h"

namespace qor::panels {

/// A molecule with a compact stream form: two bytes for an atom and four for a bond. That holds at most 255 atoms,
/// each with up to 15 hydrogens and a charge from -5 to 10.
class TRealStoreMolecule : public molecule::T2DCoordMolecule
{
public:
    explicit TRealStoreMolecule(T2DCoordMolecule source) : T2DCoordMolecule(std::move(source)) {}
    /// Throws `EFail` when the stream is damaged. Every atom lies at the origin.
    explicit TRealStoreMolecule(core::TBaseStream& stream);

    void WriteTo(core::TBaseStream& stream) const;

private:
    void ReadBond(core::TBaseStream& stream);
    void WriteBonds(core::TBaseStream& stream) const;
};

/// The same form, followed by the coordinates.
class TStoreMoleculeWithRealXY : public TRealStoreMolecule
{
public:
    explicit TStoreMoleculeWithRealXY(T2DCoordMolecule source) : TRealStoreMolecule(std::move(source)) {}
    explicit TStoreMoleculeWithRealXY(core::TBaseStream& stream);

    void WriteTo(core::TBaseStream& stream) const;
};

} // namespace qor::panels
