#pragma once

// Internal to the platform layer.

#include "platform/gui/drawing/Context.h"

#include <QPainter>

namespace qor::gui {

/// A context that draws with a QPainter: on pixels, or on a printer's page.
class TPainterContext : public TContext
{
public:
    void Polyline(std::span<const TPoint> points) override;
    void Polygon(std::span<const TPoint> points) override;
    void Figure(const TFigureSpec& figure) override;
    void Text(TPoint at, std::string_view text, std::span<const int> advances) override;
    void Fill(const QRect& rect, const LOGBRUSH& brush, TBlitMode mode) override;
    void Image(const QRect& target, const QImage& image, const QRect& from, TBlitMode mode) override;

protected:
    /// The painter, clipped and taking device pixels, for drawing within `area`; null when there is nothing to draw on.
    virtual QPainter* BeginDrawing(const QRect& area) = 0;
    /// The painter's own pixels that show a rectangle of device pixels.
    virtual QRect ToTarget(const QRect& rect) const { return rect; }

    /// Gives a painter the transform and the clip: the state's and, where there is one, `limit`.
    void SetUp(QPainter& painter, const QTransform& transform, const std::optional<QRegion>& limit) const;

private:
    bool IsPrinter() const { return Kind() == TDeviceKind::Printer; }
    /// Device pixels to a pixel of the screen.
    double DotSize() const;
    bool IsSmooth() const;
    double PenWidth() const;
    bool HasDashes() const;
    bool DrawsWholePixels(std::span<const TPoint> points) const;
    QColor ToColor(COLORREF colour) const;
    QPolygonF ToCentres(std::span<const TPoint> points) const;

    QPainter* Begin(const QRectF& area, QPainter::CompositionMode mode, bool smooth);
    QPainter* BeginFigure(const QRectF& area);
    void UsePen(QPainter& painter);
    void StrokePixels(const QPolygonF& centres);
    void FillPath(QPainter& painter, const QPainterPath& path, const LOGBRUSH& brush) const;
    void FillPixels(QPainter& painter, const QRect& rect, const LOGBRUSH& brush) const;
    void DrawRectangle(const QRect& rect);
    QPainterPath CurvedOutline(const TFigureSpec& figure) const;

    QPen m_pen;
};

} // namespace qor::gui
