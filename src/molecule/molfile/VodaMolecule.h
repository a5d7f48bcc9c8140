#pragma once

#include "molecule/Molecule.h"
#include "molecule/molfile/Descriptors.h"
#include "molecule/molfile/LineReader.h"

namespace qor::molecule {

struct TAtomAlias
{
    int Atom = 0; ///< As the file gave it, so not always an atom of the molecule.
    std::string Text;
};

using TAtomAliasList = std::vector<TAtomAlias>;

/// A molecule with the aliases and data items of its SD record, as the calculating libraries read it.
/// The reader takes any header, and hydrogens are counted from the element table.
class TVodaMolecule : public TMolecule
{
public:
    TVodaMolecule() = default;
    /// Throws `EFail` for a malformed atom or bond line, a query bond or a seventh neighbour.
    /// Without a counts line, or with more than `MaxAtoms` atoms, the molecule is empty.
    explicit TVodaMolecule(TLineReader& reader);
    /// A copy without aliases and data items.
    explicit TVodaMolecule(const TMolecule& molecule) : TMolecule(molecule) {}

    /// Whether some alias says more than its atom's symbol and hydrogens.
    bool HasUnknownAlias() const;

    void DescribeAtom(int atom, TMolFileAtom& line) const override;

    AllDes DataItems;
    TAtomAliasList Aliases;

protected:
    void AtomsRenumbered(const TAtomMap& newNumbers) override;
};

/// The molecule that naming starts from.
class TVodaAromaMolecule : public TVodaMolecule
{
public:
    using TVodaMolecule::TVodaMolecule;

    /// A copy that keeps the aliases of a molecule read from a molfile, so that `HasUnknownAlias` sees them.
    static TVodaAromaMolecule CreateFromMolecule(const TMolecule& molecule);

    /// See the function of the same name.
    bool ResolveAromaticBonds();
};

} // namespace qor::molecule
