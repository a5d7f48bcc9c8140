#include "controls/drawing/Frames.h"

#include "controls/drawing/Look.h"
#include "controls/drawing/SharedObjects.h"
#include "graphics/ports/GraphPort.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;

namespace {

using TCorner = std::array<TPoint, 3>;

struct TFrameSides
{
    explicit TFrameSides(const TRect& rect)
    {
        const auto [left, right] = std::minmax(rect.Left, rect.Right);
        const auto [top, bottom] = std::minmax(rect.Top, rect.Bottom);
        TopLeft = {{{left, bottom}, {left, top}, {right, top}}};
        BottomRight = {{{right, top}, {right, bottom}, {left, bottom}}};
    }

    TCorner TopLeft;
    TCorner BottomRight;
};

void DrawSides(graphics::TGraphPort& port, const TRect& rect, COLORREF topLeft, COLORREF bottomRight)
{
    const TFrameSides sides(rect);
    port.Pen.SetSolid(1, topLeft);
    port.DrawPolyline(sides.TopLeft);
    port.Pen.SetSolid(1, bottomRight);
    port.DrawPolyline(sides.BottomRight);
}

void DrawSides(HDC dc, const TRect& rect, COLORREF topLeft, COLORREF bottomRight)
{
    const TFrameSides sides(rect);
    const TSavedDC saved(dc);
    SelectObject(dc, SolidPenFor(topLeft));
    Polyline(dc, sides.TopLeft);
    SelectObject(dc, SolidPenFor(bottomRight));
    Polyline(dc, sides.BottomRight);
}

void Stroke(HDC dc, int width, COLORREF colour, std::initializer_list<TPoint> points)
{
    const TOwned pen{CreatePen(PS_SOLID, width, colour)};
    SelectObject(dc, pen.Get());
    Polyline(dc, points);
}

} // namespace

void DrawRaisedFrame(graphics::TGraphPort& port, const TRect& rect)
{
    DrawSides(port, rect, Look().Edge, Look().StrongEdge);
}

void DrawSunkenFrame(graphics::TGraphPort& port, const TRect& rect)
{
    DrawSides(port, rect, Look().StrongEdge, Look().Edge);
}

void DrawRaisedFrame(HDC dc, const TRect& rect)
{
    DrawSides(dc, rect, Look().Edge, Look().StrongEdge);
}

void DrawSunkenFrame(HDC dc, const TRect& rect)
{
    DrawSides(dc, rect, Look().StrongEdge, Look().Edge);
}

void DrawControlFrame(graphics::TGraphPort& port, TRect& rect)
{
    DrawSunkenFrame(port, {rect.Left + 1, rect.Top + 1, rect.Right - 2, rect.Bottom - 2});
    rect = rect.Inflated(-2, -2);
}

void DrawBevelFrame(HDC dc, const TRect& rect, int thickness, COLORREF topLeft, COLORREF bottomRight, COLORREF corner)
{
    const auto [left, top, right, bottom] = rect;
    const int half = thickness / 2;
    const TSavedDC saved(dc);
    SetSmoothing(dc, false);
    Stroke(dc, thickness, topLeft, {{right, top}, {left, top}, {left, bottom}});
    Stroke(dc, thickness, bottomRight, {{left + thickness, bottom}, {right, bottom}, {right, top + thickness}});
    for (int i = 1; i <= thickness; ++i) {
        Stroke(dc, 1, bottomRight, {{right + half - i, top + thickness}, {right + half - i, top + i - half}});
        Stroke(dc, 1, bottomRight, {{left + thickness, bottom + half - i}, {left + i - half, bottom + half - i}});
    }
    Stroke(dc, 1, corner, {{right + half, top - half}, {right - half, top + half}});
    Stroke(dc, 1, corner, {{left - half, bottom + half}, {left + half, bottom - half}});
}

} // namespace qor::controls
