#pragma once

#include "document/model/Picture.h"

namespace qor::exchange {

/// The structures, texts and figures on the first page of a CDX file; null when the file is damaged.
std::unique_ptr<document::TPicture> ReadCdxPicture(core::TBaseStream& stream, const std::string& fileName,
                                                   bool showErrors);

} // namespace qor::exchange
