#pragma once

#include "platform/gui/Types.h"

// The flat look that the self-drawn controls share. Its colours follow from the system's.

namespace qor::controls {

/// From `from` at 0 percent to `to` at 100.
gui::COLORREF BlendColors(gui::COLORREF from, gui::COLORREF to, int percent);

struct TLook
{
    gui::COLORREF Face = 0;  ///< behind bars and lines
    gui::COLORREF Paper = 0; ///< behind lists and scales
    gui::COLORREF Edge = 0;  ///< hairlines between bands and round fields
    gui::COLORREF StrongEdge = 0;
    gui::COLORREF Text = 0;
    gui::COLORREF QuietText = 0;
    gui::COLORREF DisabledText = 0;
    gui::COLORREF Accent = 0;
    gui::COLORREF AccentText = 0; ///< on `Checked`
    gui::COLORREF Hot = 0;
    gui::COLORREF Checked = 0;
    gui::COLORREF Pressed = 0;
};

const TLook& Look();

struct TButtonState
{
    bool Enabled = true;
    bool Hot = false; ///< under the mouse
    bool Checked = false;
    bool Pressed = false; ///< held by the mouse
};

/// The plate behind a button's image or text. A button at rest has none.
void DrawButtonFace(gui::HDC dc, const TRect& rect, TButtonState state);
/// A filled rectangle with slightly rounded corners.
void DrawPlate(gui::HDC dc, const TRect& rect, gui::COLORREF fill, gui::COLORREF outline);
/// A colour sample with an outline that shows on any background.
void DrawSwatch(gui::HDC dc, const TRect& rect, gui::COLORREF colour);

} // namespace qor::controls
