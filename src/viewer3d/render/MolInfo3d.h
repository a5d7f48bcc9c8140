#pragma once

#include "molecule/CoordMolecule.h"
#include "viewer3d/render/ElementTables.h"
#include "viewer3d/render/ZBuffer.h"

#include <optional>

namespace qor::viewer3d {

/// The values are those of the commands, and files hold them.
enum class TDisplayStyle : std::int16_t
{
    Wireframe = 102,
    Sticks = 103,
    BallsAndSticks = 104,
    Spacefill = 105,
    DotsOnly = 108,
    Disks = 109
};

/// An atom of a measurement.
struct TPick
{
    int Atom = 0;
    bool Confirmed = false;
};

/// The first pick of n goes into slot n - 1, and the last into slot 0.
using TPicks = std::array<TPick, 4>;

enum class TAxis
{
    Horizontal,
    Vertical
};

/// A molecule and how it is drawn. There is no view matrix: turning and centring move the atoms.
class TMolInfo3d : public core::TBaseObject
{
public:
    void LoadDefaults() { Elements = DisplayDefaults().Elements; }
    void SaveAsDefaults() const { DisplayDefaults().Elements = Elements; }
    /// Takes style, tables and colours.
    void Assign(const TMolInfo3d& other);
    /// Of all elements, in ångström.
    double MaxRadius() const;

    void CenterModel();
    void Rotate(TAxis axis, int degrees);
    /// Chooses the scale at which the model fits the buffer however it is turned.
    void FitScale();

    /// Draws over what the buffer holds.
    void Draw();
    /// The atom whose surface is nearest at a pixel of the buffer; 0 for none.
    int AtomAt(TPoint point, int neighbourOf = 0) const;
    /// Where and how the atom is drawn; `size` scales its radius.
    TSphere SphereOf(int atom, double size = 1) const;

    /// In ångström: x runs right, y up and z away from the viewer.
    std::optional<molecule::T3DCoordMolecule> Molecule;
    TZ_Buffer Buffer;
    TDisplayStyle Style = TDisplayStyle::Wireframe;
    TElementTables Elements = DisplayDefaults().Elements;
    TPicks Picks;

private:
    double BallSize() const;
    void DrawAtom(const TSphere& atom);
    void DrawBond(const TSphere& from, const TSphere& to);
    void DrawDots();

    double m_scale = 1; ///< pixels for an ångström
    double m_offset = 0;
    double m_radiusScale = 1; ///< less than the scale where a ball would outgrow the tables
    int m_stickRadius = 0;
};

/// The box round the atoms; all zero without any.
struct TBounds
{
    molecule::TPosition Min;
    molecule::TPosition Max;
};

TBounds ComputeBounds(const molecule::T3DCoordMolecule& molecule);

} // namespace qor::viewer3d
