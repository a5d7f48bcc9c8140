#pragma once

#include "platform/gui/Types.h"

namespace qor::graphics {
class TGraphPort;
}

namespace qor::controls {

// Hairline frames, darker on the shaded side. The rectangle includes all four edges; its corners may come in any order.

void DrawRaisedFrame(graphics::TGraphPort& port, const TRect& rect);
void DrawSunkenFrame(graphics::TGraphPort& port, const TRect& rect);
void DrawRaisedFrame(gui::HDC dc, const TRect& rect);
void DrawSunkenFrame(gui::HDC dc, const TRect& rect);

/// Frames a field that fills `rect`, and shrinks `rect` to the inside.
void DrawControlFrame(graphics::TGraphPort& port, TRect& rect);

/// A frame with thick edges centred on those of `rect`, mitred where the two colours meet.
void DrawBevelFrame(gui::HDC dc, const TRect& rect, int thickness, gui::COLORREF topLeft, gui::COLORREF bottomRight,
                    gui::COLORREF corner);

} // namespace qor::controls
