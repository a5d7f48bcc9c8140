#pragma once

#include "platform/gui/drawing/Metafiles.h"

#include <optional>
#include <string>
#include <string_view>

// Metafiles as files and the clipboard hold them: behind a header that tells their size.
namespace qor::gui {

struct TPlaceableMetafile
{
    TOwned<HMETAFILE> Metafile;
    TSize Size;
    int UnitsPerInch = 0;
};

/// The sides are limited to 16 bits.
std::string MakePlaceableMetafile(HMETAFILE metafile, TSize size, int unitsPerInch);

/// Nothing when the key or the checksum is wrong, or no metafile follows.
std::optional<TPlaceableMetafile> ReadPlaceableMetafile(std::string_view bytes);

/// `SetMetaFileBits` for the bytes of a file.
TOwned<HMETAFILE> ReadPlainMetafile(std::string_view bytes);

} // namespace qor::gui
