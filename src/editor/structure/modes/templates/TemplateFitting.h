#pragma once

#include "editor/structure/StructureTypes.h"

// Where a template goes when it is held over an atom or a bond. Angles are radians, from the x axis towards the y axis.
namespace qor::editor {

/// Lays the ray from `Pivot` at `FromAngle` on the ray from `Target` at `ToAngle`.
struct TPlacement
{
    TRPoint Pivot;
    double FromAngle = 0;
    TRPoint Target;
    double ToAngle = 0;
    double Scale = 1;
    /// Across the ray.
    bool Mirrored = false;

    TRPoint Apply(TRPoint point) const;
};

/// The directions in which a template can hang on the atom; none when it is too crowded. With `fuse` a chain's end
/// continues straight on.
std::vector<double> CandidateDirections(const TEdAtom& atom, bool fuse);

/// One for each direction, and then their mirror images. The pivot and its angle are those of `model`.
std::vector<TPlacement> PlacementsAtAtom(TPlacement model, const TEdAtom& atom, bool fuse);
/// The bond `own` along and against the target, and then their mirror images. None for a bond without length.
std::vector<TPlacement> PlacementsOnBond(const TEdBond& own, const TEdBond& target);

/// The placement puts most neighbours of `own` on the side where most neighbours of the target are.
bool LandsOnCrowdedSide(const TPlacement& placement, const TEdBond& own, const TEdBond& target);
/// Grows with the atoms of the page that get among the points; 0 over empty space.
int PlacementScore(const TPlacement& placement, std::span<const TRPoint> points, const TPicture& page);

} // namespace qor::editor
