#pragma once

#include "chemobjects/model/EdMol.h"

namespace qor::exchange {

/// Structures of a picture, in its order.
struct TReactionSides
{
    std::vector<const chemobjects::TEdMol*> Reactants;
    std::vector<const chemobjects::TEdMol*> Products;
};

/// Tells the sides of a reaction by where the picture's structures lie to its one arrow. A picture that was taken
/// from the page without the arrow goes by that of the page. Nothing unless every structure is on exactly one side.
std::optional<TReactionSides> SplitReaction(const document::TPicture& picture, const document::TPicture& page);

} // namespace qor::exchange
