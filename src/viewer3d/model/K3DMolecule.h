#pragma once

#include "molecule/CoordMolecule.h"

namespace qor::viewer3d {

/// The ways in which a molecule reaches the viewer, whose x runs right, y up and z away from the user.
/// No source has these axes, and a single one that is not turned over gives the mirror image.
class TK3DMolecule : public molecule::T3DCoordMolecule
{
public:
    explicit TK3DMolecule(T3DCoordMolecule molecule = {}) : T3DCoordMolecule(std::move(molecule)) {}

    /// Throws `EFail` with a text for the user, which names the file.
    static TK3DMolecule CreateFromMolfile(std::string_view text, std::string_view fileName);
    /// Throws `EFail`.
    static TK3DMolecule CreateFromStream(core::TBaseStream& stream);
    /// Scales a structure of the editor to ångström.
    static TK3DMolecule ScaleFrom2D(T3DCoordMolecule drawn);

    static void Write(const T3DCoordMolecule& molecule, core::TBaseStream& stream);
};

/// Whether there are atoms, all at one depth.
bool IsFlat(const molecule::T3DCoordMolecule& molecule);

} // namespace qor::viewer3d
