#pragma once

#include "platform/gui/drawing/Handles.h"

#include <string_view>

// Dialog templates measure in quarters of a character's width and eighths of its height, so that they grow with
// the font. The base units are that width and height in pixels.
namespace qor::window {

TSize MeasureBaseUnits(gui::HFONT font);
/// Those of the interface font.
TSize DefaultBaseUnits();
/// Those of the window's font; the default ones when it has none.
TSize WindowBaseUnits(gui::HWND window);
TSize FontBaseUnits(std::string_view face, int pointSize);

/// Converts the size apart from the position, so that equal controls stay equal wherever they stand.
TRect DialogUnitsToPixels(const TRect& rect, TSize baseUnits);

} // namespace qor::window
