#pragma once

#include "molecule/Molecule.h"
#include "molecule/molfile/MolFile.h"

namespace qor::molecule {

class T3DCoordMolecule;

struct TSDDataItem
{
    std::string Name;
    std::string Value; ///< Its lines are joined by LF.

    friend bool operator==(const TSDDataItem&, const TSDDataItem&) = default;
};

/// One record of an SDfile: a molfile, the molecule that it describes, and data items.
/// It is written from `MolFile`; to write a molecule that was changed, make a new record of it.
class TSDFMolecule : public TMolecule
{
public:
    /// Counts hydrogens and classifies the bonds; the atoms' `X` and `Y` span 0 to 1000.
    /// Throws `EFail` for an atom with more than `MaxNeighbours` bonds.
    explicit TSDFMolecule(TMolFile molFile);

    /// Reads up to and including "$$$$". Throws `EFail` when there is no valid record.
    static TSDFMolecule CreateFromTextFile(TLineReader& reader);
    /// From the atoms' `X` and `Y`, scaled to the standard bond length.
    static TSDFMolecule CreateFromMolecule(const TMolecule& molecule);
    /// From the real coordinates as they are, y negated.
    static TSDFMolecule CreateFrom3DCoords(const T3DCoordMolecule& molecule);

    /// Appends the record. Throws `EFail` when it does not fit the format.
    void WriteSDRecord(std::string& text, bool withTerminator) const;

    /// The x, negated y and z of the atom lines, for as many atoms as both have.
    void CopyCoordinatesTo(T3DCoordMolecule& molecule) const;
    /// The mass number; 0 when the record names none.
    int AtomIsotope(int atom) const { return GetAtom(atom).Isotope; }
    bool HasAtomAliases() const;

    void DescribeAtom(int atom, TMolFileAtom& line) const override;

    TMolFile MolFile;
    std::vector<TSDDataItem> DataItems;

protected:
    void AtomsRenumbered(const TAtomMap& newNumbers) override;

private:
    TSDFMolecule(const TMolecule& molecule, TMolFile molFile) : TMolecule(molecule), MolFile(std::move(molFile)) {}
};

} // namespace qor::molecule
