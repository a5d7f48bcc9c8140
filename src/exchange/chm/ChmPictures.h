#pragma once

#include "document/model/Picture.h"

// Between pictures and CHM files.

namespace qor::exchange {

/// Null when the bytes are no sound CHM file of a known version.
std::unique_ptr<document::TPicture> ReadChmPicture(std::string_view bytes);
/// Writes the structures alone, with bent bonds straightened. False when they are too large or the stream fails.
bool WriteChmPicture(const document::TPicture& picture, core::TBaseStream& stream);

} // namespace qor::exchange
