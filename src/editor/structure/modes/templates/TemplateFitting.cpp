#include "editor/structure/modes/templates/TemplateFitting.h"

#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Lines.h"

#include <algorithm>

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

constexpr double ThirdTurn = 2 * Pi / 3;

double AngleTo(const TEdAtom& from, const TEdAtom& to)
{
    return AngleOf(to.Point() - from.Point());
}

/// The bisectors of the widest gap and of those that are nearly as wide.
std::vector<double> WidestGapBisectors(std::vector<double> angles)
{
    constexpr double Tolerance = 3 * RadiansPerDegree;
    constexpr std::size_t MaxCount = 3;
    const double widest = WidestGap(angles).Width;
    std::ranges::sort(angles);
    angles.push_back(angles.front() + 2 * Pi);

    std::vector<double> bisectors;
    for (std::size_t i = 1; i < angles.size() && bisectors.size() < MaxCount; ++i)
        if (angles[i] - angles[i - 1] >= widest - Tolerance)
            bisectors.push_back((angles[i] + angles[i - 1]) / 2);
    return bisectors;
}

void AddMirrorImages(std::vector<TPlacement>& placements)
{
    for (TPlacement placement : std::vector(placements)) {
        placement.Mirrored = true;
        placements.push_back(placement);
    }
}

/// How many more of the bond's neighbours come to lie right of the line than left of it.
int SideBalance(const TEdBond& bond, const TPlacement& placement, const TEdBond& line)
{
    int balance = 0;
    for (const TEdAtom* atom : {&bond.Atom1(), &bond.Atom2()})
        for (const TEdBond* other : atom->Bonds())
            if (other != &bond)
                balance += SideOfLine(placement.Apply(other->OtherAtom(*atom).Point()), line.Atom1().Point(),
                                      line.Atom2().Point());
    return balance;
}

} // namespace

TRPoint TPlacement::Apply(TRPoint point) const
{
    const TRPoint from = DirectionAt(FromAngle);
    const TRPoint to = DirectionAt(ToAngle);
    const TRPoint offset = (point - Pivot) * Scale;
    const float across = Cross(from, offset);
    return Target + to * Dot(from, offset) + PerpendicularVector(to) * (Mirrored ? -across : across);
}

std::vector<double> CandidateDirections(const TEdAtom& atom, bool fuse)
{
    constexpr std::size_t MaxNeighbours = 11;
    std::vector<double> angles;
    for (const TEdBond* bond : atom.Bonds())
        angles.push_back(AngleTo(atom, bond->OtherAtom(atom)));

    if (angles.size() > MaxNeighbours)
        return {};
    if (angles.empty())
        return {0, ThirdTurn, 2 * ThirdTurn};
    if (angles.size() > 1)
        return WidestGapBisectors(std::move(angles));
    if (fuse || atom.Bonds().front()->Kind == TBondKind::Triple)
        return {angles.front() + Pi};
    return {angles.front() + ThirdTurn, angles.front() + 2 * ThirdTurn};
}

std::vector<TPlacement> PlacementsAtAtom(TPlacement model, const TEdAtom& atom, bool fuse)
{
    std::vector<TPlacement> placements;
    model.Target = atom.Point();
    for (const double direction : CandidateDirections(atom, fuse)) {
        model.ToAngle = direction;
        placements.push_back(model);
    }
    AddMirrorImages(placements);
    return placements;
}

std::vector<TPlacement> PlacementsOnBond(const TEdBond& own, const TEdBond& target)
{
    if (own.Length2D() < Epsilon || target.Length2D() < Epsilon)
        return {};
    const auto from = [&](const TEdAtom& start) {
        return TPlacement{own.Atom1().Point(), AngleTo(own.Atom1(), own.Atom2()), start.Point(),
                          AngleTo(start, target.OtherAtom(start)), target.Length2D() / own.Length2D()};
    };
    std::vector placements{from(target.Atom1()), from(target.Atom2())};
    AddMirrorImages(placements);
    return placements;
}

bool LandsOnCrowdedSide(const TPlacement& placement, const TEdBond& own, const TEdBond& target)
{
    return SideBalance(own, placement, target) * SideBalance(target, {}, target) > 0;
}

int PlacementScore(const TPlacement& placement, std::span<const TRPoint> points, const TPicture& page)
{
    constexpr float Margin = 3;
    std::vector<TRPoint> placed;
    TRRect area = EmptyRealBounds;
    for (const TRPoint point : points)
        ExtendRealBounds(area, placed.emplace_back(placement.Apply(point)));
    area = Inflated(area, Margin);

    float score = 0;
    for (const TEdMol* structure : StructuresOf(page))
        for (const auto& atom : structure->Atoms())
            if (PointInRealRect(area, atom->Point()))
                for (const TRPoint point : placed)
                    score += RealPointDistance(point, atom->Point());
    return RealToIntClamped(score);
}

} // namespace qor::editor
