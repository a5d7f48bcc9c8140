#pragma once

#include "platform/gui/drawing/Handles.h"

// Copies of a bitmap with transparent parts. The caller deletes them; no bitmap gives none.
namespace qor::gui {

/// Transparent where the bitmap has exactly that colour.
HBITMAP CreateMaskedBitmap(HBITMAP bitmap, COLORREF transparent);
/// Transparent where the mask is white.
HBITMAP CreateMaskedBitmap(HBITMAP bitmap, HBITMAP mask);

} // namespace qor::gui
