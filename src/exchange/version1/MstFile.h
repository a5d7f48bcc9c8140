#pragma once

#include "chemobjects/model/EdMol.h"

// The files in which version 1 kept a single structure.

namespace qor::exchange {

/// Moves behind the signature; false when it is neither the short one nor the long one.
bool ReadMstSignature(core::TBaseStream& stream);
/// What follows the signature; null when that is damaged. The structure is not yet in the picture's list.
std::unique_ptr<chemobjects::TEdMol> ReadMstStructure(core::TBaseStream& stream, graphics::TBasePicture& picture);

} // namespace qor::exchange
