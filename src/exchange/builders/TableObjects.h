#pragma once

#include "spectra/table/GraphTable.h"

namespace qor::exchange {

/// A table of tab-separated text, whose first line has the titles; null for an empty text. It stands in the top left
/// corner of `target`, in as many blocks as it needs to stay within that height.
std::unique_ptr<spectra::TGraphTable> CreateTableObject(graphics::TBasePicture* picture, std::string_view text,
                                                        const TRect& target);

} // namespace qor::exchange
