#pragma once

#include "molecule/CoordMolecule.h"
#include "molecule/molfile/MolFile.h"

namespace qor::molecule {

/// The form in which the editor hands over a structure: coordinates, and what an atom record cannot hold.
class TEdMolecule : public T3DCoordMolecule
{
public:
    using T3DCoordMolecule::T3DCoordMolecule;

    /// Aliases, R groups and atom lists become labels.
    static TEdMolecule CreateFromSDF(const TSDFMolecule& source);
    /// Throws `EFail` when the stream cannot be read. Isotopes follow separately: see `ReadAtomExtras`.
    static TEdMolecule CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    /// The text shown in place of the element symbol; empty for none.
    std::string Label(int atom) const;
    void SetLabel(int atom, std::string label);
    /// A radical ion keeps its charge in the atom record and its radical here.
    TRadicalKind Radical(int atom) const;
    void SetRadical(int atom, TRadicalKind radical);

    void DescribeAtom(int atom, TMolFileAtom& line) const override;

protected:
    void AtomsRenumbered(const TAtomMap& newNumbers) override;

private:
    // In atom order; empty until one is set.
    std::vector<std::string> m_labels;
    std::vector<TRadicalKind> m_radicals;
};

/// A structure to search with. Its labels A, Q, [N,O] and not[N,O] are query atoms, not mere text,
/// and its negative bond codes are query bonds.
class TQueryMolecule : public TEdMolecule
{
public:
    explicit TQueryMolecule(TEdMolecule molecule) : TEdMolecule(std::move(molecule)) {}
    static TQueryMolecule CreateFromSDF(const TSDFMolecule& source);

    bool IsQueryMolecule() const override { return true; }
};

} // namespace qor::molecule
