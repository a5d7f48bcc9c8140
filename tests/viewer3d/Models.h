#pragma once

#include "molecule/Sketch.h"
#include "viewer3d/model/K3DMolecule.h"
#include "viewer3d/model/MolHolder.h"

namespace qor::viewer3d::test {

/// Imported as a molfile would be, so z points at the user. See `SketchFile` for atoms and bonds.
inline TMolHolder Model(const std::string& atoms, const std::string& bonds,
                        const std::vector<molecule::TPosition>& positions,
                        TDisplayStyle style = TDisplayStyle::Spacefill)
{
    molecule::TMolFile file = molecule::test::SketchFile(atoms, bonds);
    for (std::size_t i = 0; i < positions.size(); ++i)
        file.Atoms[i].SetPagePosition(positions[i].X, -positions[i].Y, positions[i].Z);
    TMolHolder model;
    model.Molecule = TK3DMolecule::CreateFromMolfile(file.Text(), "test.mol");
    model.Style = style;
    model.Resize({400, 400});
    return model;
}

inline TPoint CentreOf(const TMolHolder& model, int atom)
{
    return {model.SphereOf(atom).X, model.SphereOf(atom).Y};
}

} // namespace qor::viewer3d::test
