#include "graphics/ports/DCPort.h"

#include "graphics/bitmaps/Dib.h"
#include "graphics/geometry/Rects.h"

#include <algorithm>
#include <array>

namespace qor::graphics {

using namespace qor::gui;

namespace {

constexpr int LeastPaletteBits = 8;
constexpr int MostPaletteBits = 15;

/// Beyond this the device draws nothing, and within it the arithmetic on rectangles cannot overflow.
constexpr int DrawableRange = 1 << 29;

TRect Normalized(const TRect& rect)
{
    const auto limited = [](int value) { return std::clamp(value, -DrawableRange, DrawableRange); };
    TRect result{limited(rect.Left), limited(rect.Top), limited(rect.Right), limited(rect.Bottom)};
    NormalizeRect(result);
    return result;
}

TRect BoundsOf(std::span<const TPoint> points)
{
    TRect bounds;
    PointsBounds(points, bounds);
    return bounds;
}

/// Turns a rectangle that includes its right and bottom edges into one that does not.
TRect Exclusive(const TRect& rect)
{
    return {rect.Left, rect.Top, rect.Right + 1, rect.Bottom + 1};
}

} // namespace

TDCPort::TDCPort()
{
    Kind |= PortKindDC;
}

TDCPort::~TDCPort()
{
    Release();
}

void TDCPort::UpdateResolution()
{
    const int resolution = GetDeviceCaps(DC, LOGPIXELSX);
    if (std::exchange(ResolutionValue, resolution) != resolution)
        Font.Changed = true;
}

void TDCPort::CreateInfoDC()
{
    if (!InfoDC)
        InfoDC.Reset(CreateCompatibleDC(DC));
}

void TDCPort::FreeInfoDC()
{
    InfoDC.Reset();
}

void TDCPort::AttachDC(HDC dc)
{
    DC = dc;
    if (!DC)
        return;
    SaveDC(DC);
    m_pen.Reset(CreatePenIndirect(Pen.GetLogPen()));
    m_brush.Reset(CreateBrushIndirect(Brush.GetLogBrush()));
    SavedPen = SelectObject(DC, m_pen.Get());
    SavedBrush = SelectObject(DC, m_brush.Get());
    SelectedFontHandle = SYSTEM_FONT;
    SavedFontHandle = SelectObject(DC, SelectedFontHandle);
    TextColor = Font.Info.Color;
    BkMode = TRANSPARENT;
    Rop = R2_COPYPEN;
    CopyStateTo(DC);

    ClipBox = GetDeviceKind(DC) == TDeviceKind::Metafile ? TRect{} : GetClipBox(DC);
    FontCache.clear();
    UpdateResolution();
    SelectFont();
    CreateInfoDC();
    TextX = TextY = 0;
    TrackChanges = false;
    ChangedRect = {};
    SelectedPalette = {};
}

void TDCPort::DetachDC()
{
    if (!DC)
        return;
    EndFormText();
    Release();
    TextX = TextY = 0;
    FreeInfoDC();
}

void TDCPort::Release()
{
    SelectObject(DC, SavedFontHandle);
    SelectObject(DC, SavedPen);
    SelectObject(DC, SavedBrush);
    RestoreDC(std::exchange(DC, {}));
    m_pen.Reset();
    m_brush.Reset();
    FontCache.clear();
    CurrentFontStyle = nullptr;
    SelectedFontHandle = {};
    SelectedPalette = {};
}

void TDCPort::CopyStateTo(HDC dc) const
{
    SelectObject(dc, m_pen.Get());
    SelectObject(dc, m_brush.Get());
    SelectObject(dc, SelectedFontHandle);
    SetTextAlign(dc, TA_LEFT | TA_TOP);
    SetTextColor(dc, TextColor);
    SetBkMode(dc, BkMode);
    SetROP2(dc, Rop);
}

int TDCPort::SetRop(int rop)
{
    if (!DC)
        return 0;
    return std::exchange(Rop, rop) == rop ? rop : SetROP2(DC, rop);
}

void TDCPort::SetClipRect(const std::optional<TRect>& rect)
{
    if (!DC)
        return;
    SelectClipRect(DC, rect ? std::optional(Exclusive(Normalized(LPtoDP(DC, Exclusive(Normalized(*rect))))))
                            : std::nullopt);
    ClipBox = GetClipBox(DC);
}

void TDCPort::ApplyPen()
{
    if (Pen.Changed)
        RealisePen(Pen.GetLogPen());
}

void TDCPort::ApplyBrush()
{
    if (Brush.Changed)
        RealiseBrush(Brush.GetLogBrush(), TGradientFamily::Device);
}

void TDCPort::RealisePen(const LOGPEN& pen)
{
    Pen.Changed = false;
    if (const TLineRoutine routine = LineRoutineFor(Pen.Info))
        LineRoutine = routine;
    UpdatePlainShapes();
    if (DC) {
        m_pen.Reset(CreatePenIndirect(pen));
        SelectObject(DC, m_pen.Get());
    }
}

void TDCPort::RealiseBrush(const LOGBRUSH& brush, TGradientFamily family)
{
    Brush.Changed = false;
    if (const TFillRoutine routine = FillRoutineFor(Brush.Info, family))
        FillRoutine = routine;
    UpdatePlainShapes();
    if (DC) {
        m_brush.Reset(CreateBrushIndirect(brush));
        SelectObject(DC, m_brush.Get());
    }
}

void TDCPort::UpdatePlainShapes()
{
    PlainShapes =
        (FillRoutine == NoFill || FillRoutine == PlainFill) && (LineRoutine == NoLine || LineRoutine == PlainPolyline);
}

void TDCPort::SelectDefaultPalette()
{
    if (!DC)
        return;
    const int bits = GetDeviceCaps(DC, BITSPIXEL);
    if (std::exchange(PaletteBits, bits) != bits)
        DefaultPalette.Reset(bits >= LeastPaletteBits && bits <= MostPaletteBits ? MakeStandardPalette() : HPALETTE{});
    if (DefaultPalette)
        SelectPalette(DefaultPalette.Get());
}

HPALETTE TDCPort::SelectPalette(HPALETTE palette)
{
    SelectedPalette = DC ? palette : HPALETTE{};
    return SelectedPalette ? gui::SelectPalette(DC, palette) : HPALETTE{};
}

void TDCPort::AddChangedRect(const TRect& rect)
{
    if (DC)
        ChangedRect = ChangedRect.United(Exclusive(Normalized(LPtoDP(DC, rect))));
}

bool TDCPort::Touch(const TRect& area)
{
    if (!DC || ClipBox.IsEmpty())
        return false;
    // Antialiasing reaches a pixel further than the figure, and a repaint beside it has to restore that fringe.
    if (!area.Intersects(ClipBox))
        return LPtoDP(DC, area).Inflated(1, 1).Intersects(LPtoDP(DC, ClipBox));
    if (TrackChanges)
        AddChangedRect(area.Intersected(ClipBox));
    return true;
}

bool TDCPort::BeginStroke(const TRect& bounds)
{
    if (Pen.Changed)
        ApplyPen();
    const int reach = std::abs(Pen.Info.Width / 2) + 1;
    return Touch(Normalized(bounds).Inflated(reach, reach));
}

bool TDCPort::BeginFigure(const TRect& bounds)
{
    if (Brush.Changed)
        ApplyBrush();
    return BeginStroke(bounds);
}

void TDCPort::FillAndStroke(std::span<const TPoint> points)
{
    FillRoutine(DC, Brush.Info, points);
    LineRoutine(DC, Pen.Info, points);
}

/// The device leaves out a figure's right and bottom edges, so they move out by a pixel.
TRect TDCPort::WithFarEdges(const TRect& rect) const
{
    const TRect figure = Normalized(rect);
    const TPoint corner = DPtoLP(DC, LPtoDP(DC, figure.BottomRight()) + TPoint{1, 1});
    return {figure.Left, figure.Top, corner.X, corner.Y};
}

void TDCPort::DrawLine(TPoint from, TPoint to)
{
    if (BeginStroke({from.X, from.Y, to.X, to.Y}))
        LineRoutine(DC, Pen.Info, std::array{from, to});
}

void TDCPort::DrawPolyline(std::span<const TPoint> points)
{
    if (!points.empty() && BeginStroke(BoundsOf(points)))
        LineRoutine(DC, Pen.Info, points);
}

void TDCPort::DrawPolygon(std::span<const TPoint> points)
{
    if (!points.empty() && BeginFigure(BoundsOf(points)))
        FillAndStroke(points);
}

void TDCPort::DrawRectangle(const TRect& rect)
{
    if (!BeginFigure(rect))
        return;
    if (PlainShapes)
        Rectangle(DC, WithFarEdges(rect));
    else
        FillAndStroke(RectanglePoints(Normalized(rect)));
}

void TDCPort::DrawRoundRect(const TRect& rect, int radiusX, int radiusY)
{
    if (!BeginFigure(rect))
        return;
    if (PlainShapes)
        RoundRect(DC, WithFarEdges(rect), {2 * radiusX, 2 * radiusY});
    else
        FillAndStroke(RoundRectPoints(rect, radiusX, radiusY));
}

void TDCPort::DrawEllipse(const TRect& rect)
{
    if (!BeginFigure(rect))
        return;
    if (PlainShapes || Rop == R2_XORPEN)
        Ellipse(DC, WithFarEdges(rect));
    else
        FillAndStroke(EllipsePoints(rect));
}

void TDCPort::DrawArc(const TRect& rect, TPoint start, TPoint end)
{
    if (!BeginStroke(rect))
        return;
    if (LineRoutine == PlainPolyline || Rop == R2_XORPEN)
        Arc(DC, WithFarEdges(rect), start, end);
    else
        LineRoutine(DC, Pen.Info, ArcPoints(rect, start, end));
}

void TDCPort::FillRect(const TRect& rect)
{
    if (Brush.Changed)
        ApplyBrush();
    const TRect area = Exclusive(rect).Intersected(ClipBox);
    if (!area.IsEmpty() && Touch(area))
        PatBlt(DC, area, Rop == R2_XORPEN ? PATINVERT : PATCOPY);
}

void TDCPort::PlotPixel(TPoint point)
{
    if (TrackChanges)
        AddChangedRect(TRect::At(point, {1, 1}));
    SetPixel(DC, point, Pen.Info.Color);
}

void TDCPort::StretchDib(const TRect& rect, const TDib& dib, HPALETTE palette)
{
    if (!dib.IsValid() || !Touch(Normalized(rect)))
        return;
    if (palette)
        SelectPalette(palette);
    StretchDIBits(DC, rect, dib.View());
}

void TDCPort::DrawDibBits(HPALETTE palette, TPoint at, std::span<const std::uint8_t> rows,
                          const BITMAPINFOHEADER& header)
{
    std::vector<RGBQUAD> colors;
    std::ranges::transform(GetPaletteEntries(palette), std::back_inserter(colors), RGBQUAD::From);
    StretchDIBits(DC, TRect::At(at, {header.Width, std::abs(header.Height)}), {header, colors, rows});
}

void TDCPort::DrawBitmapInRect(const TRect& rect, HBITMAP bitmap, std::uint8_t alignment)
{
    const TSize size = GetBitmapSize(bitmap);
    const TPoint at = AlignInRect(rect, size, alignment);
    if (bitmap && Touch(TRect::At(at, size)))
        DrawBitmap(DC, at, bitmap);
}

} // namespace qor::graphics
