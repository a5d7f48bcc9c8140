#pragma once

#include "chemobjects/model/EdBond.h"

namespace qor::document {
class TPicture;
}

namespace qor::chemobjects {

/// The circle in an aromatic ring. It follows its atoms, and goes when one of its atoms or bonds goes.
struct TAromaticCircle
{
    std::vector<TEdAtom*> Atoms; ///< Around the ring.
    /// The ring was edited: `TEdMol::RefreshAromaticRings` will check that it is still aromatic.
    bool Stale = false;

    /// -1 for what is not part of the ring. Bond n joins atom n to the next.
    int PositionOf(const TEdAtom& atom) const;
    int PositionOf(const TEdBond& bond) const;
    /// All its atoms are.
    bool IsSelected() const;
    bool HasSelectedAtom() const;

    /// Closed. An ellipse when the ring is tilted or stretched.
    std::vector<TPoint> Outline() const;
    TRect GetBounds() const;
    /// With the pen of the ring's first bond.
    void Draw(graphics::TGraphPort& port) const;
    /// With the port's pen.
    void DrawOutline(graphics::TGraphPort& port) const;
};

struct TRingPlace
{
    const TAromaticCircle* Circle = nullptr;
    int Position = -1;

    explicit operator bool() const { return Circle != nullptr; }
};

TRingPlace AromaticRingOf(const TEdAtom& atom);
TRingPlace AromaticRingOf(const TEdBond& bond);

/// Before an edit: the circles that hold the part widen `changed` and become stale.
void InvalidateRingsOfAtom(const TEdAtom& atom, TRect& changed);
void InvalidateRingsOfBond(const TEdBond& bond, TRect& changed);

/// The atoms around each aromatic ring.
std::vector<std::vector<TEdAtom*>> FindAromaticRings(const TEdMol& structure);

/// For the rings whose atoms are all selected. Both answer whether anything changed.
bool AddAromaticCircles(document::TPicture& picture, TRect& changed);
bool RemoveAromaticCircles(document::TPicture& picture, TRect& changed);

} // namespace qor::chemobjects
