#pragma once

#include "chemobjects/model/EdMol.h"

namespace qor::molecule {
class TEdMolecule;
class TMolecule;
} // namespace qor::molecule

namespace qor::chemobjects {

/// A structure built from a molecule, at the default bond length. It is not yet in the picture's list.
class TExternEdMol : public TEdMol
{
public:
    /// With `asTemplate`, R atoms are left out and the atom that held one, or else the first, is the marked atom.
    /// Throws `EFail` for a molecule without atoms or with more than 255.
    TExternEdMol(const molecule::TMolecule& source, const TBondStyle& bondStyle, const TAtomStyle& atomStyle,
                 graphics::TBasePicture* picture, bool asTemplate = false);

    static std::unique_ptr<TExternEdMol> CreateFromMolecule(const molecule::TMolecule& source,
                                                            const TBondStyle& bondStyle, const TAtomStyle& atomStyle,
                                                            graphics::TBasePicture* picture, bool asTemplate = false);
    /// With its labels and radicals.
    static std::unique_ptr<TExternEdMol> CreateFromEdMolecule(const molecule::TEdMolecule& source,
                                                              const TBondStyle& bondStyle, const TAtomStyle& atomStyle,
                                                              graphics::TBasePicture* picture);

    /// Replaces all atoms and bonds, then calls `AfterBuild`. Throws like the constructor, changing nothing.
    void Rebuild(const molecule::TMolecule& source, const TBondStyle& bondStyle, const TAtomStyle& atomStyle,
                 bool asTemplate = false);

protected:
    /// For a subclass to drop what it derived from the old atoms.
    virtual void AfterBuild() {}

private:
    void Build(const molecule::TMolecule& source, const TBondStyle& bondStyle, const TAtomStyle& atomStyle,
               bool asTemplate);
};

} // namespace qor::chemobjects
