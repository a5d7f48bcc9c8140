#pragma once

#include "molecule/Molecule.h"
#include "molecule/Position.h"

namespace qor::molecule {

class TSDFMolecule;

/// A molecule with a real x and y for each atom.
class T2DCoordMolecule : public TMolecule
{
public:
    T2DCoordMolecule() = default;
    /// Every atom lies at the origin.
    explicit T2DCoordMolecule(TMolecule molecule) : TMolecule(std::move(molecule)), Coordinates(Count()) {}

    TPosition2D& Position(int atom) { return Coordinates.at(atom - 1); }
    TPosition2D Position(int atom) const { return Coordinates.at(atom - 1); }

    std::vector<TPosition2D> Coordinates; ///< In atom order. `PackAtoms` keeps it in step; `AddAtom` does not.

protected:
    void AtomsRenumbered(const TAtomMap& newNumbers) override;
};

/// A molecule with a real x, y and z for each atom.
class T3DCoordMolecule : public TMolecule
{
public:
    static constexpr int MaxCoordinates = 5460;

    T3DCoordMolecule() = default;
    /// Every atom lies at the origin.
    explicit T3DCoordMolecule(TMolecule molecule) : TMolecule(std::move(molecule)), Coordinates(Count()) {}

    /// With the x, negated y and z of the record's atom lines.
    static T3DCoordMolecule CreateFromSDF(const TSDFMolecule& source);
    static T3DCoordMolecule CreateFragment(const T3DCoordMolecule& source, int fragment, const TAtomMap& fragments);
    /// Throws `EFail` when the stream cannot be read.
    static T3DCoordMolecule CreateFromStream(core::TBaseStream& stream);
    void WriteWithCoords(core::TBaseStream& stream, bool withAtomExtras = false) const;
    /// Three singles for each atom and nothing else.
    void ReadCoordinates(core::TBaseStream& stream);
    void WriteCoordinates(core::TBaseStream& stream) const;

    TPosition& Position(int atom) { return Coordinates.at(atom - 1); }
    TPosition Position(int atom) const { return Coordinates.at(atom - 1); }
    /// Keeps the coordinates that remain; does nothing outside 0 to `MaxCoordinates`.
    void ResizeCoordinates(int count);
    /// Scales so that a bond of the given length gets the length that is standard in molfiles.
    void ScaleDown(double bondLength);

    std::vector<TPosition> Coordinates; ///< In atom order. `PackAtoms` keeps it in step; `AddAtom` does not.

protected:
    void AtomsRenumbered(const TAtomMap& newNumbers) override;
};

/// Drops from a list in atom order the items of the atoms that `PackAtoms` is about to remove.
template <typename Item>
void DropRemovedAtoms(std::vector<Item>& items, const TAtomMap& newNumbers)
{
    std::vector<Item> kept;
    for (std::size_t i = 0; i < items.size() && i + 1 < newNumbers.size(); ++i)
        if (newNumbers[i + 1] != 0)
            kept.push_back(std::move(items[i]));
    items = std::move(kept);
}

} // namespace qor::molecule
