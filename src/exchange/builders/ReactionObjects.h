#pragma once

#include "document/shapes/Shapes.h"
#include "graphics/text/DrawText.h"

#include <optional>

// The arrows and plus signs of reaction schemes, made as the reaction preferences say. New objects are made for the
// picture and not added to it.
namespace qor::exchange {

/// In the order of the arrow tools.
enum class TReactionArrowKind
{
    Forward,
    ForwardFilled,
    Retrosynthetic,
    RetrosyntheticFilled,
    Resonance,
    ResonanceFilled,
    TwoWayBlock,
    TwoWayBlockFilled,
    Reversible,
    ReversibleFilled,
    Equilibrium,
    EquilibriumFilled
};

/// A line, polyline or arc with a head at exactly one end or, with `anyHead`, at either.
bool IsReactionArrow(const graphics::TGraphObject* object, bool anyHead);
bool IsPlusSign(const graphics::TGraphObject* object);

/// The arrow record of the preferences, with the heads and the body of that kind.
graphics::TGrArrowInfo ReactionArrowInfo(TReactionArrowKind kind);

/// Without an end it points to the right and has the preferred length.
std::unique_ptr<document::TDrawLine> CreateReactionArrow(graphics::TBasePicture& picture, TRPoint start,
                                                         std::optional<TRPoint> end, TReactionArrowKind kind);
std::unique_ptr<graphics::TDrawText> CreatePlusSign(graphics::TBasePicture& picture, TPoint centre);

} // namespace qor::exchange
