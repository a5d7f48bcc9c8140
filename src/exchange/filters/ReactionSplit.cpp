#include "exchange/filters/ReactionSplit.h"

#include "chemobjects/model/Structures.h"
#include "document/model/Picture.h"
#include "exchange/builders/ReactionObjects.h"
#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Vector.h"

#include <algorithm>
#include <numbers>

namespace qor::exchange {

using namespace chemobjects;
using document::TPicture;
using graphics::TBaseDrawObject;
using graphics::TVector;

namespace {

struct TArrowEnd
{
    TRPoint Point;
    TRPoint Outward;

    bool Faces(TRPoint point) const { return TVector::Between(Point, point).Dot({Outward.X, Outward.Y}) >= 0; }
};

struct TPlacedStructure
{
    const TEdMol* Structure = nullptr;
    TRPoint Centroid;
};

using TPlacedStructures = std::vector<TPlacedStructure>;

/// Null when there is none, or more than one.
const TBaseDrawObject* FindOnlyArrow(const TPicture& picture)
{
    const TBaseDrawObject* arrow = nullptr;
    for (const graphics::TGraphObject* object : picture.Objects) {
        if (!IsReactionArrow(object, false))
            continue;
        if (arrow)
            return nullptr;
        arrow = static_cast<const TBaseDrawObject*>(object);
    }
    return arrow;
}

TArrowEnd EndOf(const TBaseDrawObject& arrow, bool last)
{
    return {(last ? arrow.Chain.Last() : arrow.Chain.First())->Position,
            arrow.Arrow->HeadDirection(arrow.Chain, last, arrow.PenWidth())};
}

TPlacedStructures PlacedStructuresOf(const TPicture& picture)
{
    TPlacedStructures placed;
    for (const TEdMol* structure : AllStructuresOf(picture))
        if (const auto centroid = StructureCentroid(*structure))
            placed.push_back({structure, *centroid});
    return placed;
}

/// From a little above the right to just short of straight down: where an arrow at the end of a row may point.
bool MayLeadToNextRow(TRPoint direction)
{
    const double angle = std::atan2(-direction.Y, direction.X);
    return direction.X > 0 && angle < std::numbers::pi / 8;
}

/// The first level from `level` downwards that runs through no structure.
float FreeLevelBelow(float level, const TPlacedStructures& structures)
{
    for (bool moved = true; moved;) {
        moved = false;
        for (const TPlacedStructure& each : structures) {
            const TRRect bounds = graphics::RectToRealRect(each.Structure->GetBounds());
            if (bounds.Top <= level && level < bounds.Bottom) {
                level = bounds.Bottom;
                moved = true;
            }
        }
    }
    return level;
}

TReactionSides SplitTwoRows(const TPlacedStructures& structures, TRPoint tail)
{
    const float rowBottom = FreeLevelBelow(tail.Y, structures);
    TReactionSides sides;
    for (const auto& [structure, centroid] : structures) {
        const bool isReactant = centroid.Y < tail.Y || (centroid.X < tail.X && centroid.Y < rowBottom);
        (isReactant ? sides.Reactants : sides.Products).push_back(structure);
    }
    return sides;
}

std::optional<TReactionSides> SplitAtEnds(const TPlacedStructures& structures, TArrowEnd tail, TArrowEnd head)
{
    TReactionSides sides;
    for (const auto& [structure, centroid] : structures) {
        if (tail.Faces(centroid) == head.Faces(centroid))
            return std::nullopt;
        (tail.Faces(centroid) ? sides.Reactants : sides.Products).push_back(structure);
    }
    return sides;
}

} // namespace

std::optional<TReactionSides> SplitReaction(const TPicture& picture, const TPicture& page)
{
    const TBaseDrawObject* arrow = FindOnlyArrow(picture);
    if (!arrow)
        arrow = FindOnlyArrow(page);
    const TPlacedStructures structures = PlacedStructuresOf(picture);
    if (!arrow || structures.empty())
        return std::nullopt;

    const bool headIsLast = arrow->Arrow->Info.HasEndHead();
    const TArrowEnd head = EndOf(*arrow, headIsLast);
    const TArrowEnd tail = EndOf(*arrow, !headIsLast);
    const auto isBeyondHead = [&head](const TPlacedStructure& each) { return head.Faces(each.Centroid); };
    if (std::ranges::none_of(structures, isBeyondHead) && MayLeadToNextRow(head.Outward))
        return SplitTwoRows(structures, tail.Point);
    return SplitAtEnds(structures, tail, head);
}

} // namespace qor::exchange
