#include "platform/gui/drawing/DeviceContext.h"

#include "platform/gui/drawing/Context.h"
#include "platform/gui/drawing/Typeface.h"

#include <array>

namespace qor::gui {
namespace {

template <typename Field>
Field Get(HDC dc, Field TDrawState::*field)
{
    const TContext* context = FindContext(dc);
    return context ? context->State.*field : Field{};
}

template <typename Field>
Field Exchange(HDC dc, Field TDrawState::*field, Field value)
{
    TContext* context = FindContext(dc);
    return context ? std::exchange(context->State.*field, std::move(value)) : Field{};
}

template <typename Field>
void ChangeMapping(HDC dc, Field TMapping::*field, Field value)
{
    TMapping mapping = GetMapping(dc);
    mapping.*field = value;
    SetMapping(dc, mapping);
}

TSize NonZero(TSize extent)
{
    return {extent.Width ? extent.Width : 1, extent.Height ? extent.Height : 1};
}

TRect Between(TPoint a, TPoint b)
{
    return {a.X, a.Y, b.X, b.Y};
}

void DrawFigure(HDC dc, const TFigureSpec& figure)
{
    if (TContext* context = FindContext(dc))
        context->Figure(figure);
}

void Fill(HDC dc, const TRect& rect, const LOGBRUSH& brush, TBlitMode mode)
{
    if (TContext* context = FindContext(dc))
        context->Fill(context->ToPixels(rect), brush, mode);
}

} // namespace

TDeviceKind GetDeviceKind(HDC dc)
{
    const TContext* context = FindContext(dc);
    return context ? context->Kind() : TDeviceKind::None;
}

void SaveDC(HDC dc)
{
    if (TContext* context = FindContext(dc))
        context->SavedStates.push_back(context->State);
}

void RestoreDC(HDC dc)
{
    TContext* context = FindContext(dc);
    if (!context || context->SavedStates.empty())
        return;
    context->State = std::move(context->SavedStates.back());
    context->SavedStates.pop_back();
}

HPEN SelectObject(HDC dc, HPEN pen)
{
    Exchange(dc, &TDrawState::Pen, GetObject(pen));
    return Exchange(dc, &TDrawState::PenHandle, pen);
}

HBRUSH SelectObject(HDC dc, HBRUSH brush)
{
    Exchange(dc, &TDrawState::Brush, GetObject(brush));
    return Exchange(dc, &TDrawState::BrushHandle, brush);
}

HFONT SelectObject(HDC dc, HFONT font)
{
    Exchange(dc, &TDrawState::Font, font == SYSTEM_FONT ? nullptr : FindFont(font));
    return Exchange(dc, &TDrawState::FontHandle, font);
}

HPALETTE SelectPalette(HDC dc, HPALETTE palette)
{
    return Exchange(dc, &TDrawState::Palette, palette);
}

int SetROP2(HDC dc, int rop)
{
    return Exchange(dc, &TDrawState::Rop, rop);
}

int GetROP2(HDC dc)
{
    return Get(dc, &TDrawState::Rop);
}

int SetBkMode(HDC dc, int mode)
{
    return Exchange(dc, &TDrawState::BkMode, mode);
}

int GetBkMode(HDC dc)
{
    return Get(dc, &TDrawState::BkMode);
}

COLORREF SetBkColor(HDC dc, COLORREF colour)
{
    return Exchange(dc, &TDrawState::BkColor, colour);
}

COLORREF GetBkColor(HDC dc)
{
    return Get(dc, &TDrawState::BkColor);
}

COLORREF SetTextColor(HDC dc, COLORREF colour)
{
    return Exchange(dc, &TDrawState::TextColor, colour);
}

COLORREF GetTextColor(HDC dc)
{
    return Get(dc, &TDrawState::TextColor);
}

int SetTextAlign(HDC dc, int alignment)
{
    return Exchange(dc, &TDrawState::TextAlign, alignment);
}

bool SetSmoothing(HDC dc, bool smooth)
{
    return Exchange(dc, &TDrawState::Smooth, smooth);
}

TMapping GetMapping(HDC dc)
{
    return Get(dc, &TDrawState::Mapping);
}

void SetMapping(HDC dc, const TMapping& mapping)
{
    Exchange(dc, &TDrawState::Mapping,
             {mapping.Mode, mapping.WindowOrg, NonZero(mapping.WindowExt), mapping.ViewportOrg,
              NonZero(mapping.ViewportExt)});
}

void SetMapMode(HDC dc, int mode)
{
    ChangeMapping(dc, &TMapping::Mode, mode);
}

void SetWindowOrg(HDC dc, TPoint origin)
{
    ChangeMapping(dc, &TMapping::WindowOrg, origin);
}

void SetWindowExt(HDC dc, TSize extent)
{
    ChangeMapping(dc, &TMapping::WindowExt, extent);
}

void SetViewportOrg(HDC dc, TPoint origin)
{
    ChangeMapping(dc, &TMapping::ViewportOrg, origin);
}

void SetViewportExt(HDC dc, TSize extent)
{
    ChangeMapping(dc, &TMapping::ViewportExt, extent);
}

TPoint LPtoDP(HDC dc, TPoint point)
{
    const TContext* context = FindContext(dc);
    if (!context)
        return point;
    const QPoint pixel = context->ToPixel(point);
    return {pixel.x(), pixel.y()};
}

TPoint DPtoLP(HDC dc, TPoint point)
{
    const TContext* context = FindContext(dc);
    return context ? context->ToLogical(point) : point;
}

TRect LPtoDP(HDC dc, const TRect& rect)
{
    return Between(LPtoDP(dc, rect.TopLeft()), LPtoDP(dc, rect.BottomRight()));
}

void LPtoDP(HDC dc, std::span<TPoint> points)
{
    for (TPoint& point : points)
        point = LPtoDP(dc, point);
}

TRect DPtoLP(HDC dc, const TRect& rect)
{
    return Between(DPtoLP(dc, rect.TopLeft()), DPtoLP(dc, rect.BottomRight()));
}

void DPtoLP(HDC dc, std::span<TPoint> points)
{
    for (TPoint& point : points)
        point = DPtoLP(dc, point);
}

TRect GetDeviceClipBox(HDC dc)
{
    const TContext* context = FindContext(dc);
    const QRect box = context ? context->ClipBox() : QRect();
    return box.isEmpty() ? TRect{} : TRect::At({box.x(), box.y()}, {box.width(), box.height()});
}

TRect GetClipBox(HDC dc)
{
    const TRect pixels = GetDeviceClipBox(dc);
    if (pixels.IsEmpty())
        return {};
    const TRect box = DPtoLP(dc, pixels);
    const auto [left, right] = std::minmax(box.Left, box.Right);
    const auto [top, bottom] = std::minmax(box.Top, box.Bottom);
    // At a high zoom a few pixels are less than a logical unit, but there is still something to draw.
    const int slackX = left == right ? 1 : 0;
    const int slackY = top == bottom ? 1 : 0;
    return TRect{left, top, right, bottom}.Inflated(slackX, slackY);
}

void SelectClipRect(HDC dc, const std::optional<TRect>& deviceRect)
{
    TContext* context = FindContext(dc);
    if (!context)
        return;
    context->State.Clip.reset();
    context->State.ClipPolygons.clear();
    if (deviceRect)
        context->State.Clip = QRegion(deviceRect->Left, deviceRect->Top, deviceRect->Width(), deviceRect->Height());
    context->ClipChanged();
}

void IntersectClipRect(HDC dc, const TRect& rect)
{
    if (TContext* context = FindContext(dc))
        context->IntersectClip(context->ToPixels(rect));
}

void ExcludeClipRect(HDC dc, const TRect& rect)
{
    if (TContext* context = FindContext(dc))
        context->IntersectClip(QRegion(context->Bounds()) - context->ToPixels(rect));
}

bool IntersectClipPolygon(HDC dc, std::span<const TPoint> points)
{
    TContext* context = FindContext(dc);
    if (!context || context->Kind() == TDeviceKind::Metafile)
        return false;
    QPolygonF polygon;
    for (const TPoint point : points)
        polygon << context->ToPixel(point);
    context->State.ClipPolygons.push_back(polygon);
    context->IntersectClip(polygon.boundingRect().toAlignedRect());
    return true;
}

void MoveTo(HDC dc, TPoint point)
{
    Exchange(dc, &TDrawState::Position, point);
}

void LineTo(HDC dc, TPoint point)
{
    Polyline(dc, std::array{Exchange(dc, &TDrawState::Position, point), point});
}

void Polyline(HDC dc, std::span<const TPoint> points)
{
    TContext* context = FindContext(dc);
    if (context && points.size() >= 2 && context->State.Pen.Style != PS_NULL)
        context->Polyline(points);
}

void Polygon(HDC dc, std::span<const TPoint> points)
{
    TContext* context = FindContext(dc);
    if (context && points.size() >= 2)
        context->Polygon(points);
}

void Rectangle(HDC dc, const TRect& rect)
{
    DrawFigure(dc, {TFigure::Rectangle, rect});
}

void RoundRect(HDC dc, const TRect& rect, TSize corner)
{
    DrawFigure(dc, {TFigure::RoundRect, rect, corner});
}

void Ellipse(HDC dc, const TRect& rect)
{
    DrawFigure(dc, {TFigure::Ellipse, rect});
}

void Arc(HDC dc, const TRect& rect, TPoint start, TPoint end)
{
    DrawFigure(dc, {TFigure::Arc, rect, {}, start, end});
}

void FillRect(HDC dc, const TRect& rect, HBRUSH brush)
{
    Fill(dc, rect, GetObject(brush), PATCOPY);
}

void FillRect(HDC dc, const TRect& rect, COLORREF colour)
{
    Fill(dc, rect, {BS_SOLID, colour}, PATCOPY);
}

void InvertRect(HDC dc, const TRect& rect)
{
    PatBlt(dc, rect, DSTINVERT);
}

void FrameRect(HDC dc, const TRect& rect, COLORREF colour)
{
    if (rect.IsEmpty())
        return;
    FillRect(dc, {rect.Left, rect.Top, rect.Right, rect.Top + 1}, colour);
    FillRect(dc, {rect.Left, rect.Bottom - 1, rect.Right, rect.Bottom}, colour);
    FillRect(dc, {rect.Left, rect.Top, rect.Left + 1, rect.Bottom}, colour);
    FillRect(dc, {rect.Right - 1, rect.Top, rect.Right, rect.Bottom}, colour);
}

void DrawFocusRect(HDC dc, const TRect& rect)
{
    TContext* context = FindContext(dc);
    if (!context || rect.IsEmpty())
        return;
    const QRect frame = context->ToPixels(rect);
    const auto dot = [&](int x, int y) {
        if ((x + y) % 2 == 0)
            context->Fill({x, y, 1, 1}, GetObject(WHITE_BRUSH), PATINVERT);
    };
    for (int x = frame.left(); x < frame.right(); ++x) {
        dot(x, frame.top());
        dot(x + 1, frame.bottom());
    }
    for (int y = frame.top(); y < frame.bottom(); ++y) {
        dot(frame.right(), y);
        dot(frame.left(), y + 1);
    }
}

void SetPixel(HDC dc, TPoint point, COLORREF colour)
{
    TContext* context = FindContext(dc);
    if (!context)
        return;
    const TBlitMode mode = context->State.Rop == R2_XORPEN ? PATINVERT : PATCOPY;
    context->Fill({context->ToPixel(point), QSize(1, 1)}, {BS_SOLID, colour}, mode);
}

void PatBlt(HDC dc, const TRect& rect, TBlitMode mode)
{
    switch (mode) {
    case BLACKNESS:
        return Fill(dc, rect, GetObject(BLACK_BRUSH), PATCOPY);
    case WHITENESS:
        return Fill(dc, rect, GetObject(WHITE_BRUSH), PATCOPY);
    case DSTINVERT:
        return Fill(dc, rect, GetObject(WHITE_BRUSH), PATINVERT);
    default:
        return Fill(dc, rect, Get(dc, &TDrawState::Brush), mode);
    }
}

} // namespace qor::gui
