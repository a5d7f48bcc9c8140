#include "viewer3d/render/MolInfo3d.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace qor::viewer3d {

using namespace molecule;

namespace {

constexpr double StickRadiusInAngstrom = 0.125;
constexpr int LeastPickRadius = 4;

} // namespace

TBounds ComputeBounds(const T3DCoordMolecule& molecule)
{
    if (molecule.Coordinates.empty())
        return {};
    TPosition low = molecule.Coordinates.front(), high = low;
    for (const TPosition& at : molecule.Coordinates) {
        low = {std::min(low.X, at.X), std::min(low.Y, at.Y), std::min(low.Z, at.Z)};
        high = {std::max(high.X, at.X), std::max(high.Y, at.Y), std::max(high.Z, at.Z)};
    }
    return {low, high};
}

void TMolInfo3d::Assign(const TMolInfo3d& other)
{
    Style = other.Style;
    Elements = other.Elements;
    Buffer.AssignColours(other.Buffer);
}

double TMolInfo3d::MaxRadius() const
{
    const int largest = *std::max_element(Elements.Radii.begin() + 1, Elements.Radii.end());
    return std::max(largest, SmallestRadiusEntry) / RadiusEntriesPerAngstrom;
}

void TMolInfo3d::CenterModel()
{
    if (!Molecule)
        return;
    const auto [low, high] = ComputeBounds(*Molecule);
    for (TPosition& at : Molecule->Coordinates)
        at = {at.X - (low.X + high.X) / 2, at.Y - (low.Y + high.Y) / 2, at.Z - (low.Z + high.Z) / 2};
}

void TMolInfo3d::Rotate(TAxis axis, int degrees)
{
    if (!Molecule)
        return;
    // In singles the rounding of sine and cosine would make a model that turns for hours grow or shrink.
    const double angle = degrees * std::numbers::pi / 180;
    const double cosine = std::cos(angle), sine = std::sin(angle);
    for (TPosition& at : Molecule->Coordinates) {
        float& across = axis == TAxis::Vertical ? at.X : at.Y;
        const double before = across;
        across = static_cast<float>(cosine * before - sine * at.Z);
        at.Z = static_cast<float>(sine * before + cosine * at.Z);
    }
}

void TMolInfo3d::FitScale()
{
    if (!Molecule)
        return;
    CenterModel();
    const auto [low, high] = ComputeBounds(*Molecule);
    const double largestRadius = MaxRadius();
    const double diagonal = std::hypot(high.X - low.X, high.Y - low.Y, high.Z - low.Z) + 2 * largestRadius;

    m_scale = Buffer.Side() / diagonal;
    m_offset = diagonal / 2;
    m_stickRadius = std::min(static_cast<int>(std::lround(StickRadiusInAngstrom * m_scale)), MaxStickRadius);
    m_radiusScale = std::min(m_scale, MaxBallRadius / (largestRadius * BallSize()));
}

double TMolInfo3d::BallSize() const
{
    return Style == TDisplayStyle::BallsAndSticks ? DisplayDefaults().BallFactor : 1;
}

TSphere TMolInfo3d::SphereOf(int atom, double size) const
{
    const TPosition at = Molecule->Position(atom);
    const int entry = EntryOf(Molecule->AtomSymbol(atom));
    const double radius = Elements.Radii[entry] / RadiusEntriesPerAngstrom * m_radiusScale * size;

    TSphere sphere{.X = static_cast<int>((at.X + m_offset) * m_scale),
                   .Y = static_cast<int>((at.Y + m_offset) * m_scale),
                   .Depth = static_cast<int>((at.Z + m_offset) * m_scale * DepthUnitsPerPixel),
                   .Radius = std::min(static_cast<int>(radius), MaxBallRadius),
                   .Colour = RampBase(Elements.Colours[entry])};
    if (const auto pick = std::ranges::find(Picks, atom, &TPick::Atom); pick != Picks.end()) {
        sphere.Colour = pick->Confirmed ? Buffer.PickedColour : Buffer.PickColour;
        sphere.Normal = pick->Confirmed;
    }
    return sphere;
}

void TMolInfo3d::Draw()
{
    if (!Molecule)
        return;
    if (Buffer.DotsOn || Style == TDisplayStyle::DotsOnly)
        DrawDots();
    for (int atom = 1; atom <= Molecule->Count(); ++atom) {
        const TSphere sphere = SphereOf(atom, BallSize());
        DrawAtom(sphere);
        for (const TNeighbourEntry& bond : Molecule->Atom(atom).Bonds())
            if (bond.Atom > atom)
                DrawBond(sphere, SphereOf(bond.Atom));
    }
}

void TMolInfo3d::DrawAtom(const TSphere& atom)
{
    const bool isBall = Style == TDisplayStyle::BallsAndSticks || Style == TDisplayStyle::Spacefill;
    if (isBall && atom.Normal)
        Buffer.DrawBall(atom);
    else if (isBall)
        Buffer.DrawFlatBall(atom);
    else if (Style == TDisplayStyle::Disks)
        Buffer.DrawDisk(atom);
}

void TMolInfo3d::DrawBond(const TSphere& from, const TSphere& to)
{
    const bool isStick = Style == TDisplayStyle::Sticks || Style == TDisplayStyle::BallsAndSticks;
    if (isStick && m_stickRadius > 0)
        Buffer.DrawStick(from, to, m_stickRadius);
    else if (isStick || Style == TDisplayStyle::Wireframe)
        Buffer.DrawLine(from, to);
}

void TMolInfo3d::DrawDots()
{
    std::vector<TSphere> neighbours;
    for (int atom = 1; atom <= Molecule->Count(); ++atom) {
        neighbours.clear();
        for (const TNeighbourEntry& bond : Molecule->Atom(atom).Bonds())
            neighbours.push_back(SphereOf(bond.Atom));
        Buffer.DrawDotSurface(SphereOf(atom), neighbours);
    }
}

int TMolInfo3d::AtomAt(TPoint point, int neighbourOf) const
{
    if (!Molecule)
        return 0;
    const bool isFullSize =
        Style == TDisplayStyle::Spacefill || Style == TDisplayStyle::DotsOnly || Style == TDisplayStyle::Disks;

    int found = 0;
    double nearest = std::numeric_limits<double>::infinity();
    for (int atom = 1; atom <= Molecule->Count(); ++atom) {
        if (neighbourOf != 0 && !Molecule->IsBonded(neighbourOf, atom))
            continue;
        const TSphere sphere = SphereOf(atom, isFullSize ? 1 : DisplayDefaults().BallFactor);
        const int radius = std::max(sphere.Radius, LeastPickRadius), dx = point.X - sphere.X, dy = point.Y - sphere.Y;
        const int heightSquared = radius * radius - dx * dx - dy * dy;
        if (heightSquared <= 0)
            continue;
        if (const double depth = sphere.Depth - std::sqrt(heightSquared) * DepthUnitsPerPixel; depth < nearest) {
            nearest = depth;
            found = atom;
        }
    }
    return found;
}

} // namespace qor::viewer3d
