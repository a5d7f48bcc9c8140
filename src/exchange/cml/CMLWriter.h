#pragma once

#include "document/model/Picture.h"

namespace qor::exchange {

/// Writes all structures of the picture as one molecule in Chemical Markup Language, with bent bonds straightened.
/// False when there are none or the stream fails.
bool WriteCmlMolecule(const document::TPicture& picture, core::TBaseStream& stream);

} // namespace qor::exchange
