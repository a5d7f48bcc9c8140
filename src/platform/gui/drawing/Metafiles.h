#pragma once

#include "platform/gui/drawing/DeviceContext.h"

#include <span>
#include <vector>

// Windows metafiles in memory, without the placeable header of their files.
namespace qor::gui {

/// A metafile with the size at which it wants to be shown (`MM_ANISOTROPIC`: hundredths of a millimetre).
struct METAFILEPICT
{
    std::int32_t MapMode = MM_ANISOTROPIC;
    std::int32_t XExt = 0;
    std::int32_t YExt = 0;
    HMETAFILE Metafile;
};

/// A context that records what is drawn on it. Coordinates are limited to 16 bits.
HDC CreateMetaFile();
/// Deletes the context and returns its recording.
HMETAFILE CloseMetaFile(HDC dc);

/// Null when the bytes do not begin with a metafile header.
HMETAFILE SetMetaFileBits(std::span<const std::uint8_t> bytes);
std::vector<std::uint8_t> GetMetaFileBits(HMETAFILE metafile);

/// Draws the metafile with its window stretched over `target`. Records that a recording context never writes are
/// skipped.
void PlayMetaFile(HDC dc, HMETAFILE metafile, const TRect& target);

} // namespace qor::gui
