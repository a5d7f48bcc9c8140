#include "chemobjects/model/AromaticCircle.h"

#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Scaling.h"
#include "graphics/geometry/Angles.h"
#include "graphics/ports/GraphPort.h"
#include "molecule/Molecule.h"

#include <algorithm>

namespace qor::chemobjects {

using graphics::Pi;

namespace {

template <typename Part>
TRingPlace PlaceOf(const Part& part)
{
    for (const TAromaticCircle& circle : part.Structure().Circles())
        if (const int position = circle.PositionOf(part); position >= 0)
            return {&circle, position};
    return {};
}

void InvalidateRingsOf(const auto& part, TRect& changed)
{
    for (TAromaticCircle& circle : part.Structure().Circles())
        if (circle.PositionOf(part) >= 0) {
            Widen(&changed, circle.GetBounds());
            circle.Stale = true;
        }
}

/// With the bonds, which are drawn differently under a circle.
void WidenByRing(TRect& changed, const TAromaticCircle& circle)
{
    for (const TEdAtom* atom : circle.Atoms)
        for (const TEdBond* bond : atom->Bonds())
            Widen(&changed, bond->GetBounds());
}

/// Just what the perception of aromaticity looks at.
molecule::TMolecule SkeletonOf(const TEdMol& structure)
{
    molecule::TMolecule skeleton;
    for (const auto& atom : structure.Atoms())
        skeleton.AddAtom({.Charge = atom->Radical == TRadicalKind::None ? atom->Charge : molecule::RadicalCharge,
                          .HCount = atom->HCount,
                          .Element = atom->IsRealAtom() ? atom->Element->Code() : "R"});
    for (const auto& bond : structure.Bonds())
        if (bond->Order() > 0)
            skeleton.SetBond(bond->Atom1().Index() + 1, bond->Atom2().Index() + 1,
                             molecule::ChainSingle + bond->Order() - 1);
    return skeleton;
}

/// Not the outline around fused rings.
bool HasChord(const molecule::TMolecule& skeleton, const molecule::TRing& ring)
{
    return std::ranges::any_of(ring.Cycle, [&](int atom) {
        return std::ranges::count_if(ring.Cycle, [&](int other) { return skeleton.IsBonded(atom, other); }) > 2;
    });
}

} // namespace

int TAromaticCircle::PositionOf(const TEdAtom& atom) const
{
    const auto found = std::ranges::find(Atoms, &atom);
    return found == Atoms.end() ? -1 : static_cast<int>(found - Atoms.begin());
}

int TAromaticCircle::PositionOf(const TEdBond& bond) const
{
    for (std::size_t i = 0; i < Atoms.size(); ++i)
        if (bond.Touches(*Atoms[i]) && bond.Touches(*Atoms[(i + 1) % Atoms.size()]))
            return static_cast<int>(i);
    return -1;
}

bool TAromaticCircle::IsSelected() const
{
    return std::ranges::all_of(Atoms, &TEdAtom::IsSelected);
}

bool TAromaticCircle::HasSelectedAtom() const
{
    return std::ranges::any_of(Atoms, &TEdAtom::IsSelected);
}

std::vector<TPoint> TAromaticCircle::Outline() const
{
    // The ring is taken as the image of a regular polygon: centre + u cos(a) + v sin(a).
    constexpr int Segments = 36;
    constexpr double ShareOfInnerRadius = 0.72;
    const auto size = static_cast<double>(Atoms.size());
    TRPoint centre;
    for (const TEdAtom* atom : Atoms)
        centre += atom->Point() / size;
    TRPoint u;
    TRPoint v;
    for (double i = 0; const TEdAtom* atom : Atoms) {
        const TRPoint weight = DirectionAt(2 * Pi * i++ / size) * (2 / size * std::cos(Pi / size) * ShareOfInnerRadius);
        u += (atom->Point() - centre) * weight.X;
        v += (atom->Point() - centre) * weight.Y;
    }

    std::vector<TPoint> outline;
    for (int i = 0; i <= Segments; ++i) {
        const TRPoint direction = DirectionAt(2 * Pi * (i % Segments) / Segments);
        outline.push_back(Rounded(centre + u * direction.X + v * direction.Y));
    }
    return outline;
}

TRect TAromaticCircle::GetBounds() const
{
    TRect bounds;
    for (const TEdAtom* atom : Atoms)
        bounds = bounds.United(TRect::At(Rounded(atom->Point()), {1, 1}));
    return bounds;
}

void TAromaticCircle::Draw(graphics::TGraphPort& port) const
{
    const TEdBond& bond = *FindEdBond(*Atoms[0], *Atoms[1]);
    const graphics::TGrPenInfo& pen = bond.Style().Pen(TBondKind::Double);
    port.Pen.Define(pen.Style, ScaledSize(pen.Width, bond.Scale * bond.Structure().LineWidthFactor), pen.Color);
    DrawOutline(port);
}

void TAromaticCircle::DrawOutline(graphics::TGraphPort& port) const
{
    // A true circle is smoother than a polygon through whole units.
    const std::vector<TPoint> outline = Outline();
    TRect box;
    graphics::PointsBounds(outline, box);
    const TRPoint centre = graphics::RectToRealRect(box).Centre();
    const bool round = std::ranges::all_of(outline, [&](TPoint point) {
        const float radius = graphics::RealPointDistance(centre, graphics::PointToRealPoint(point));
        return std::abs(2 * radius - static_cast<float>(box.Width())) < 3;
    });
    port.Brush.SetInvisible();
    if (round)
        port.DrawEllipse(box);
    else
        port.DrawPolyline(outline);
}

TRingPlace AromaticRingOf(const TEdAtom& atom)
{
    return PlaceOf(atom);
}

TRingPlace AromaticRingOf(const TEdBond& bond)
{
    return PlaceOf(bond);
}

void InvalidateRingsOfAtom(const TEdAtom& atom, TRect& changed)
{
    InvalidateRingsOf(atom, changed);
}

void InvalidateRingsOfBond(const TEdBond& bond, TRect& changed)
{
    InvalidateRingsOf(bond, changed);
}

std::vector<std::vector<TEdAtom*>> FindAromaticRings(const TEdMol& structure)
{
    std::vector<std::vector<TEdAtom*>> rings;
    molecule::TMolecule skeleton = SkeletonOf(structure);
    if (structure.IsEmpty() || !skeleton.ClassifyRingBonds() || !skeleton.PerceiveStructure())
        return rings;
    for (const molecule::TRing* ring : skeleton.Rings)
        if (ring->IsAromatic && !HasChord(skeleton, *ring))
            std::ranges::transform(ring->Cycle, std::back_inserter(rings.emplace_back()),
                                   [&](int atom) { return structure.AtomAt(atom - 1); });
    return rings;
}

bool AddAromaticCircles(document::TPicture& picture, TRect& changed)
{
    bool any = RemoveAromaticCircles(picture, changed);
    for (TEdMol* structure : StructuresOf(picture)) {
        if (!structure->HasSelectedParts())
            continue;
        for (std::vector<TEdAtom*>& ring : FindAromaticRings(*structure))
            if (std::ranges::all_of(ring, &TEdAtom::IsSelected) && structure->AddCircle(std::move(ring))) {
                WidenByRing(changed, structure->Circles().back());
                any = true;
            }
    }
    return any;
}

bool RemoveAromaticCircles(document::TPicture& picture, TRect& changed)
{
    bool any = false;
    for (TEdMol* structure : StructuresOf(picture))
        structure->RemoveCirclesIf([&](const TAromaticCircle& circle) {
            if (!circle.IsSelected())
                return false;
            WidenByRing(changed, circle);
            return any = true;
        });
    return any;
}

} // namespace qor::chemobjects
