#pragma once

#include "platform/gui/drawing/Handles.h"

namespace qor::controls {

gui::COLORREF LighterShade(gui::COLORREF colour);
/// The system's button shadow for its button face.
gui::COLORREF DarkerShade(gui::COLORREF colour);
/// Shifts a colour that was chosen for silver buttons with grey shadows as the system's buttons differ from those.
gui::COLORREF MapToSystemColors(gui::COLORREF colour);

/// A raised block: light on the top and left, dark on the bottom and right.
void Draw3DBlock(gui::HDC dc, const TRect& rect, gui::COLORREF face, gui::COLORREF dark, gui::COLORREF light,
                 int edgeWidth = 1);

} // namespace qor::controls
