#include "controls/drawing/Look.h"

#include "controls/drawing/SharedObjects.h"
#include "platform/gui/Screen.h"
#include "platform/gui/drawing/DeviceContext.h"

namespace qor::controls {

using namespace gui;

namespace {

constexpr TSize PlateCorner{6, 6};

TLook MakeLook()
{
    TLook look;
    look.Face = GetSysColor(COLOR_BTNFACE);
    look.Paper = GetSysColor(COLOR_WINDOW);
    look.Text = GetSysColor(COLOR_BTNTEXT);
    look.Accent = GetSysColor(COLOR_HIGHLIGHT);
    look.Edge = BlendColors(look.Face, look.Text, 14);
    look.StrongEdge = BlendColors(look.Face, look.Text, 30);
    look.DisabledText = BlendColors(look.Face, look.Text, 38);
    look.QuietText = BlendColors(look.Face, look.Text, 66);
    look.AccentText = BlendColors(look.Accent, look.Text, 40);
    look.Hot = BlendColors(look.Face, look.Text, 9);
    look.Checked = BlendColors(look.Paper, look.Accent, 22);
    look.Pressed = BlendColors(look.Paper, look.Accent, 38);
    return look;
}

} // namespace

COLORREF BlendColors(COLORREF from, COLORREF to, int percent)
{
    const auto blend = [=](int (*part)(COLORREF)) { return part(from) + (part(to) - part(from)) * percent / 100; };
    return RGB(blend(GetRValue), blend(GetGValue), blend(GetBValue));
}

const TLook& Look()
{
    static const TLook look = MakeLook();
    return look;
}

void DrawPlate(HDC dc, const TRect& rect, COLORREF fill, COLORREF outline)
{
    const TSavedDC saved(dc);
    SelectObject(dc, SolidPenFor(outline));
    SelectObject(dc, SolidBrushFor(fill));
    RoundRect(dc, rect, PlateCorner);
}

void DrawButtonFace(HDC dc, const TRect& rect, TButtonState state)
{
    const TLook& look = Look();
    if (!state.Enabled) {
        if (state.Checked)
            DrawPlate(dc, rect, look.Hot, look.Edge);
    } else if (state.Pressed) {
        DrawPlate(dc, rect, look.Pressed, look.Accent);
    } else if (state.Checked) {
        DrawPlate(dc, rect, look.Checked, state.Hot ? look.Accent : BlendColors(look.Paper, look.Accent, 65));
    } else if (state.Hot) {
        DrawPlate(dc, rect, look.Hot, look.Edge);
    }
}

void DrawSwatch(HDC dc, const TRect& rect, COLORREF colour)
{
    FillRect(dc, rect, colour);
    FrameRect(dc, rect, BlendColors(colour, Look().Text, 22));
}

} // namespace qor::controls
