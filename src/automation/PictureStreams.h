#pragma once

#include "automation/Values.h"
#include "document/model/Picture.h"
#include "platform/com/Variant.h"

namespace qor::automation {

com::TBytes PictureToStream(const document::TPicture& picture);
/// With each fragment a structure of its own. Null when the bytes are no picture stream.
std::unique_ptr<document::TPicture> ReadPictureStream(const com::TBytes& stream);

/// Writes the picture as it looks on the screen, as `qft_BMP` or `qft_GIF`. A failure leaves an old file as it was.
QorAutoResult PictureToBitmapFile(const std::string& fileName, const document::TPicture& picture,
                                  QorVardexFileType type, gui::COLORREF background);

} // namespace qor::automation
