#pragma once

// Internal to the platform layer: what stands behind an HDC.

#include "platform/gui/drawing/DeviceContext.h"

#include <QImage>
#include <QPolygonF>
#include <QRegion>

#include <algorithm>
#include <cmath>
#include <memory>
#include <string_view>
#include <vector>

namespace qor::gui {

struct TDeviceFont;

/// Coordinates stay within this, so that no sum or difference of two overflows.
constexpr int CoordinateRange = 1 << 29;

inline int ToCoordinate(double value)
{
    return static_cast<int>(std::floor(std::clamp<double>(value, -CoordinateRange, CoordinateRange) + 0.5));
}

/// All that `SaveDC` saves.
struct TDrawState
{
    HPEN PenHandle = BLACK_PEN;
    HBRUSH BrushHandle = WHITE_BRUSH;
    HFONT FontHandle = SYSTEM_FONT;
    HPALETTE Palette;
    LOGPEN Pen;
    LOGBRUSH Brush = GetObject(WHITE_BRUSH);
    std::shared_ptr<const TDeviceFont> Font; ///< Null stands for the interface font.
    COLORREF TextColor = 0;
    COLORREF BkColor = RGB(255, 255, 255);
    int BkMode = OPAQUE;
    int Rop = R2_COPYPEN;
    int TextAlign = 0;
    bool Smooth = true;
    TPoint Position;
    TMapping Mapping;
    /// A metafile is being played, whose mapping even a recording context has to apply.
    bool Playing = false;

    // In device pixels.
    std::optional<QRegion> Clip;
    std::vector<QPolygonF> ClipPolygons;
    /// Changes with the clip and is never 0.
    std::uint64_t ClipStamp = 0;
};

enum class TFigure
{
    Rectangle,
    RoundRect,
    Ellipse,
    Arc
};

struct TFigureSpec
{
    TFigure Kind = TFigure::Rectangle;
    TRect Rect;
    TSize Corner;
    TPoint Start;
    TPoint End;
};

class TContext
{
public:
    TContext() { ClipChanged(); }
    virtual ~TContext() = default;

    virtual TDeviceKind Kind() const = 0;
    /// The device pixels that exist.
    virtual QRect Bounds() const = 0;
    virtual int Capability(TDeviceCap cap) const;

    // These take logical coordinates.
    virtual void Polyline(std::span<const TPoint> points) = 0;
    virtual void Polygon(std::span<const TPoint> points) = 0;
    virtual void Figure(const TFigureSpec& figure) = 0;
    virtual void Text(TPoint at, std::string_view text, std::span<const int> advances) = 0;

    // These take device pixels.
    virtual void Fill(const QRect& rect, const LOGBRUSH& brush, TBlitMode mode) = 0;
    virtual void Image(const QRect& target, const QImage& image, const QRect& from, TBlitMode mode) = 0;

    const TDeviceFont& Font();
    COLORREF Resolve(COLORREF colour) const;

    QPointF Scale() const;
    QPointF ToDevice(TPoint point) const;
    QPoint ToPixel(TPoint point) const;
    QRect ToPixels(const TRect& rect) const;
    TPoint ToLogical(TPoint pixel) const;

    QRect ClipBox() const;
    void IntersectClip(const QRegion& region);
    void ClipChanged();

    TDrawState State;
    std::vector<TDrawState> SavedStates;

protected:
    bool AppliesMapping() const { return State.Playing || Kind() != TDeviceKind::Metafile; }
};

HDC AddContext(std::unique_ptr<TContext> context);
TContext* FindContext(HDC dc);

template <typename Context>
Context* FindContextOf(HDC dc)
{
    return dynamic_cast<Context*>(FindContext(dc));
}

/// The plain colour for one that may be a palette index.
COLORREF ResolveColor(HPALETTE palette, COLORREF colour);
int NearestColorIndex(std::span<const COLORREF> entries, COLORREF colour);

} // namespace qor::gui
