#pragma once

#include "document/model/Picture.h"
#include "platform/gui/drawing/Metafiles.h"

// Between pictures and metafiles.
namespace qor::exchange {

class TMetafilePort;

/// An object for each drawing record; null when the metafile cannot be read. A resolution of 0 is that of a page.
std::unique_ptr<document::TPicture> MetafileToPicture(const gui::METAFILEPICT& metafile, int resolution = 0);

/// From the bytes of a placeable metafile or of a plain one, which does not know its size and gets `plainSize`.
/// Several objects arrive as one group.
std::unique_ptr<document::TPicture> ReadMetafile(std::string_view bytes, TSize plainSize);

/// Moves the picture so that its bounds start at (0, 0), records it on the port and answers its size.
TSize RecordMetafile(document::TPicture& picture, TMetafilePort& port);

} // namespace qor::exchange
