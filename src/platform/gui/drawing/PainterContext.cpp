#include "platform/gui/drawing/PainterContext.h"

#include <QPainterPath>

#include <numeric>

namespace qor::gui {
namespace {

constexpr QPointF PixelCentre{0.5, 0.5};
constexpr int HatchPitch = 8;
/// A printer's single dot is too faint for a hairline.
constexpr double HairlinesPerInch = 300;
/// Qt draws lines of up to one pixel by a shortcut that moves them as the clip changes, leaving kinks after a repaint.
constexpr double LeastSmoothWidth = 1.01;
/// On a narrower line, square ends look no different from round ones and are much quicker.
constexpr double LeastRoundCapWidth = 1.5;

QPainter::CompositionMode CompositionFor(int rop)
{
    switch (rop) {
    case R2_BLACK:
        return QPainter::RasterOp_ClearDestination;
    case R2_WHITE:
        return QPainter::RasterOp_SetDestination;
    case R2_NOT:
        return QPainter::RasterOp_NotDestination;
    case R2_XORPEN:
        return QPainter::RasterOp_SourceXorDestination;
    case R2_NOTXORPEN:
        return QPainter::RasterOp_NotSourceXorDestination;
    case R2_MASKPEN:
        return QPainter::RasterOp_SourceAndDestination;
    case R2_MERGEPEN:
        return QPainter::RasterOp_SourceOrDestination;
    case R2_NOP:
        return QPainter::CompositionMode_Destination;
    default:
        return QPainter::CompositionMode_SourceOver;
    }
}

QPainter::CompositionMode CompositionFor(TBlitMode mode)
{
    switch (mode) {
    case SRCPAINT:
        return QPainter::RasterOp_SourceOrDestination;
    case SRCAND:
        return QPainter::RasterOp_SourceAndDestination;
    case SRCINVERT:
    case PATINVERT:
        return QPainter::RasterOp_SourceXorDestination;
    case NOTSRCCOPY:
        return QPainter::RasterOp_NotSource;
    default:
        return QPainter::CompositionMode_SourceOver;
    }
}

/// Pixels drawn and left out, in turn; empty for a solid line.
std::span<const int> DashPattern(const LOGPEN& pen)
{
    static const std::vector<int> patterns[] = {{}, {18, 6}, {3, 3}, {9, 6, 3, 6}, {9, 3, 3, 3, 3, 3}};
    return patterns[pen.Width <= 1 && pen.Style > PS_SOLID && pen.Style <= PS_DASHDOTDOT ? pen.Style : PS_SOLID];
}

bool IsInked(std::span<const int> pattern, std::int64_t step)
{
    if (pattern.empty())
        return true;
    step %= std::accumulate(pattern.begin(), pattern.end(), 0);
    std::size_t part = 0;
    while ((step -= pattern[part]) >= 0)
        ++part;
    return part % 2 == 0;
}

/// Hands `fill` the runs of pixels of a line without its last pixel, as far as they can lie within `visible`.
/// `phase` counts the pixels along the dash pattern and runs on from line to line.
void WalkLine(QPoint from, QPoint to, const QRect& visible, std::span<const int> pattern, std::int64_t& phase,
              auto fill)
{
    const QPoint delta = to - from;
    const bool flat = std::abs(delta.x()) >= std::abs(delta.y());
    const int length = std::abs(flat ? delta.x() : delta.y());
    const int sign = (flat ? delta.x() : delta.y()) < 0 ? -1 : 1;
    const int nearEdge = sign * (flat ? visible.left() - from.x() : visible.top() - from.y());
    const int farEdge = sign * (flat ? visible.right() - from.x() : visible.bottom() - from.y());
    const int last = std::min(length - 1, std::max(nearEdge, farEdge));

    QRect run;
    for (int step = std::max(0, std::min(nearEdge, farEdge)); step <= last; ++step) {
        if (!IsInked(pattern, phase + step))
            continue;
        const QRect pixel(from + (QPointF(delta) * step / length).toPoint(), QSize(1, 1));
        const QRect longer = run | pixel;
        if (longer.width() * longer.height() == run.width() * run.height() + 1) {
            run = longer;
        } else {
            fill(run);
            run = pixel;
        }
    }
    if (!run.isEmpty())
        fill(run);
    phase += length;
}

bool IsRectilinear(std::span<const TPoint> points)
{
    const auto isSlanted = [](TPoint a, TPoint b) { return a.X != b.X && a.Y != b.Y; };
    return std::ranges::adjacent_find(points, isSlanted) == points.end();
}

/// A line without length keeps a little, so that its round ends make a dot.
QPainterPath PathThrough(QPolygonF points)
{
    constexpr QPointF Speck{0.125, 0};
    if (points.boundingRect().isNull())
        points.back() += Speck;
    QPainterPath path;
    path.addPolygon(points);
    return path;
}

/// Strokes with the painter's pen so that the same pixels are hit wherever the surface begins: the outline is made
/// around the origin, where it always rounds alike, and its corners are put on whole pixels.
void FillStroke(QPainter& painter, const QPainterPath& path)
{
    const QPoint origin = (path.currentPosition() - PixelCentre / 2).toPoint();
    const QPainterPath stroke =
        QPainterPathStroker(painter.pen()).createStroke(path.translated(-origin - PixelCentre / 2));
    QPainterPath outline;
    outline.setFillRule(Qt::WindingFill);
    for (const QPolygonF& part : stroke.toSubpathPolygons())
        outline.addPolygon(part.toPolygon().translated(origin));
    painter.fillPath(outline, painter.pen().color());
}

/// The lines of a hatch that cross `area`.
QList<QLineF> HatchLines(THatch hatch, const QRectF& area, double pitch)
{
    QList<QLineF> lines;
    const auto each = [&](double from, double to, auto line) {
        for (double at = std::floor(from / pitch) * pitch; at <= to; at += pitch)
            lines << line(at);
    };
    const double top = area.top();
    const double bottom = area.bottom();
    if (hatch == HS_HORIZONTAL || hatch == HS_CROSS)
        each(top, bottom, [&](double y) { return QLineF(area.left(), y, area.right(), y); });
    if (hatch == HS_VERTICAL || hatch == HS_CROSS)
        each(area.left(), area.right(), [&](double x) { return QLineF(x, top, x, bottom); });
    if (hatch == HS_FDIAGONAL || hatch == HS_DIAGCROSS)
        each(area.left() - bottom, area.right() - top,
             [&](double x) { return QLineF(x + top, top, x + bottom, bottom); });
    if (hatch == HS_BDIAGONAL || hatch == HS_DIAGCROSS)
        each(area.left() + top, area.right() + bottom,
             [&](double x) { return QLineF(x - top, top, x - bottom, bottom); });
    return lines;
}

QImage HatchTile(THatch hatch, const QColor& colour)
{
    QImage tile(HatchPitch, HatchPitch, QImage::Format_ARGB32_Premultiplied);
    tile.fill(Qt::transparent);
    for (int i = 0; i < HatchPitch; ++i) {
        if (hatch == HS_HORIZONTAL || hatch == HS_CROSS)
            tile.setPixelColor(i, 0, colour);
        if (hatch == HS_VERTICAL || hatch == HS_CROSS)
            tile.setPixelColor(0, i, colour);
        if (hatch == HS_FDIAGONAL || hatch == HS_DIAGCROSS)
            tile.setPixelColor(i, i, colour);
        if (hatch == HS_BDIAGONAL || hatch == HS_DIAGCROSS)
            tile.setPixelColor(i, (HatchPitch - i) % HatchPitch, colour);
    }
    return tile;
}

/// The angle in degrees, on a circle squeezed into `box`, of the ray through `point`.
double AngleOnEllipse(const QRectF& box, QPointF point)
{
    const QPointF ray = point - box.center();
    return qRadiansToDegrees(std::atan2(-ray.y() * box.width(), ray.x() * box.height()));
}

} // namespace

void TPainterContext::SetUp(QPainter& painter, const QTransform& transform, const std::optional<QRegion>& limit) const
{
    painter.resetTransform();
    painter.setClipping(false);
    painter.setRenderHint(QPainter::Antialiasing, false);
    if (State.Clip || limit) {
        QRegion region = Bounds();
        for (const auto& clip : {State.Clip, limit})
            region &= clip.value_or(region);
        QRegion pixels;
        for (const QRect& rect : region)
            pixels += ToTarget(rect);
        // Once clipping has been switched off, Qt switches it on again for a rectangle but not for a region.
        painter.setClipRect(pixels.boundingRect());
        painter.setClipRegion(pixels);
    }
    painter.setTransform(transform);
    for (const QPolygonF& polygon : State.ClipPolygons) {
        QPainterPath path;
        path.addPolygon(polygon);
        painter.setClipPath(path, Qt::IntersectClip);
    }
}

double TPainterContext::DotSize() const
{
    return IsPrinter() ? double(Capability(LOGPIXELSX)) / ScreenPixelsPerInch : 1;
}

bool TPainterContext::IsSmooth() const
{
    return IsPrinter() || (State.Smooth && State.Rop == R2_COPYPEN);
}

double TPainterContext::PenWidth() const
{
    const double width = std::abs(State.Pen.Width * Scale().x());
    if (IsPrinter())
        return std::max({width, 1.0, Capability(LOGPIXELSX) / HairlinesPerInch});
    return std::max(IsSmooth() ? width : std::round(width), 1.0);
}

bool TPainterContext::HasDashes() const
{
    return !DashPattern(State.Pen).empty();
}

// Rules, frames and grids stay sharp. Lines with a real width keep their exact place, so that bonds look alike
// in all directions.
bool TPainterContext::DrawsWholePixels(std::span<const TPoint> points) const
{
    if (IsPrinter() || PenWidth() > 1)
        return false;
    if (!IsSmooth())
        return true;
    return (State.Pen.Width == 0 || State.Mapping.Mode == MM_TEXT) && IsRectilinear(points);
}

QColor TPainterContext::ToColor(COLORREF colour) const
{
    const COLORREF plain = Resolve(colour);
    return {GetRValue(plain), GetGValue(plain), GetBValue(plain)};
}

QPolygonF TPainterContext::ToCentres(std::span<const TPoint> points) const
{
    const bool smooth = IsSmooth();
    QPolygonF centres;
    centres.reserve(std::ssize(points));
    for (const TPoint point : points)
        centres << (smooth ? ToDevice(point) : QPointF(ToPixel(point))) + PixelCentre;
    return centres;
}

QPainter* TPainterContext::Begin(const QRectF& area, QPainter::CompositionMode mode, bool smooth)
{
    const QRectF visible = area & QRectF(Bounds());
    QPainter* painter = visible.isEmpty() ? nullptr : BeginDrawing(visible.toAlignedRect());
    if (!painter || IsPrinter())
        return painter;
    if (painter->compositionMode() != mode)
        painter->setCompositionMode(mode);
    if (painter->testRenderHint(QPainter::Antialiasing) != smooth)
        painter->setRenderHint(QPainter::Antialiasing, smooth);
    return painter;
}

QPainter* TPainterContext::BeginFigure(const QRectF& area)
{
    const double reach = PenWidth() / 2 + 1;
    return Begin(area.adjusted(-reach, -reach, reach, reach), CompositionFor(State.Rop), IsSmooth());
}

void TPainterContext::UsePen(QPainter& painter)
{
    const double width = IsSmooth() ? std::max(PenWidth(), LeastSmoothWidth) : PenWidth();
    const QColor colour = ToColor(State.Pen.Color);
    const Qt::PenCapStyle cap = HasDashes() ? Qt::FlatCap : width < LeastRoundCapWidth ? Qt::SquareCap : Qt::RoundCap;
    if (HasDashes() || m_pen.style() != Qt::SolidLine || m_pen.widthF() != width || m_pen.color() != colour ||
        m_pen.capStyle() != cap) {
        m_pen = QPen(colour, width, Qt::SolidLine, cap, cap == Qt::RoundCap ? Qt::RoundJoin : Qt::BevelJoin);
        QList<qreal> dashes;
        for (const int length : DashPattern(State.Pen))
            dashes << length * DotSize() / width;
        m_pen.setDashPattern(dashes);
    }
    painter.setPen(m_pen);
}

void TPainterContext::Polyline(std::span<const TPoint> points)
{
    const QPolygonF line = ToCentres(points);
    if (DrawsWholePixels(points))
        return StrokePixels(line);
    QPainter* painter = BeginFigure(line.boundingRect());
    if (!painter)
        return;
    UsePen(*painter);
    if (!IsSmooth())
        FillStroke(*painter, PathThrough(line));
    else if (line.size() > 2)
        painter->drawPolyline(line);
    else if (line.front() == line.back())
        painter->drawPoint(line.front());
    else
        painter->drawLine(line.front(), line.back());
}

// Unlike Qt's own thin lines these do not depend on the clip, so what XOR drew in a buffer can be erased on the window.
void TPainterContext::StrokePixels(const QPolygonF& centres)
{
    QPainter* painter = Begin(centres.boundingRect().adjusted(-1, -1, 1, 1), CompositionFor(State.Rop), false);
    if (!painter)
        return;
    const auto pixelAt = [&](qsizetype i) {
        return QPoint(ToCoordinate(centres[i].x() - PixelCentre.x()), ToCoordinate(centres[i].y() - PixelCentre.y()));
    };
    const QColor colour = ToColor(State.Pen.Color);
    std::int64_t phase = 0;
    for (qsizetype i = 1; i < centres.size(); ++i)
        WalkLine(pixelAt(i - 1), pixelAt(i), Bounds(), DashPattern(State.Pen), phase,
                 [&](const QRect& run) { painter->fillRect(run, colour); });
}

void TPainterContext::Polygon(std::span<const TPoint> points)
{
    QPolygonF corners = ToCentres(points);
    // A smooth slanted edge has to lie under its outline, or the background would show between the two.
    if (!IsSmooth() || (State.Mapping.Mode == MM_TEXT && IsRectilinear(points)))
        corners.translate(-PixelCentre);
    if (QPainter* painter = BeginFigure(corners.boundingRect())) {
        QPainterPath path;
        path.addPolygon(corners);
        FillPath(*painter, path, State.Brush);
    }
    if (State.Pen.Style != PS_NULL) {
        std::vector<TPoint> outline(points.begin(), points.end());
        outline.push_back(points.front());
        Polyline(outline);
    }
}

void TPainterContext::FillPath(QPainter& painter, const QPainterPath& path, const LOGBRUSH& brush) const
{
    if (brush.Style == BS_SOLID)
        painter.fillPath(path, ToColor(brush.Color));
    if (brush.Style != BS_HATCHED)
        return;
    if (State.BkMode == OPAQUE)
        painter.fillPath(path, ToColor(State.BkColor));
    if (!IsPrinter())
        return painter.fillPath(path, HatchTile(brush.Hatch, ToColor(brush.Color)));
    painter.save();
    painter.setClipPath(path, Qt::IntersectClip);
    painter.setPen(QPen(ToColor(brush.Color), DotSize() / 2));
    painter.drawLines(HatchLines(brush.Hatch, path.boundingRect() & QRectF(Bounds()), HatchPitch * DotSize()));
    painter.restore();
}

void TPainterContext::FillPixels(QPainter& painter, const QRect& rect, const LOGBRUSH& brush) const
{
    if (rect.isEmpty() || !rect.intersects(Bounds()))
        return;
    if (brush.Style == BS_SOLID)
        return painter.fillRect(rect & Bounds(), ToColor(brush.Color));
    QPainterPath path;
    path.addRect(rect & Bounds());
    FillPath(painter, path, brush);
}

void TPainterContext::Fill(const QRect& rect, const LOGBRUSH& brush, TBlitMode mode)
{
    if (QPainter* painter = Begin(rect, CompositionFor(mode), false))
        FillPixels(*painter, rect, brush);
}

void TPainterContext::DrawRectangle(const QRect& rect)
{
    const int width = ToCoordinate(PenWidth());
    const int before = State.Pen.Style == PS_INSIDEFRAME ? 0 : width / 2;
    const int after = State.Pen.Style == PS_INSIDEFRAME ? 0 : (width - 1) / 2;
    const QRect outer = rect.adjusted(-before, -before, after, after);
    QPainter* painter = Begin(outer, CompositionFor(State.Rop), false);
    if (!painter)
        return;
    if (State.Pen.Style == PS_NULL)
        return FillPixels(*painter, rect.adjusted(0, 0, -1, -1), State.Brush);

    const QRect inner = outer.adjusted(width, width, -width, -width);
    FillPixels(*painter, inner, State.Brush);
    if (HasDashes()) {
        const auto corner = [&](QPoint pixel) { return ToLogical({pixel.x(), pixel.y()}); };
        return Polyline(std::array{corner(rect.topLeft()), corner(rect.topRight()), corner(rect.bottomRight()),
                                   corner(rect.bottomLeft()), corner(rect.topLeft())});
    }
    for (const QRect& side : inner.isEmpty() ? QRegion(outer) : QRegion(outer) - inner)
        FillPixels(*painter, side, {BS_SOLID, State.Pen.Color});
}

QPainterPath TPainterContext::CurvedOutline(const TFigureSpec& figure) const
{
    QRectF box = ToPixels(figure.Rect);
    const double wanted = State.Pen.Style == PS_INSIDEFRAME ? PenWidth() / 2 : PixelCentre.x();
    const double inset = std::min({wanted, box.width() / 2, box.height() / 2});
    box.adjust(inset, inset, -inset, -inset);

    QPainterPath path;
    if (figure.Kind == TFigure::RoundRect) {
        path.addRoundedRect(box, std::abs(figure.Corner.Width * Scale().x()) / 2,
                            std::abs(figure.Corner.Height * Scale().y()) / 2);
    } else if (figure.Kind == TFigure::Ellipse) {
        path.addEllipse(box);
    } else {
        const double start = AngleOnEllipse(box, ToDevice(figure.Start) + PixelCentre);
        const double sweep = AngleOnEllipse(box, ToDevice(figure.End) + PixelCentre) - start;
        path.arcMoveTo(box, start);
        path.arcTo(box, start, sweep > 0 ? sweep : sweep + 360);
    }
    return path;
}

void TPainterContext::Figure(const TFigureSpec& figure)
{
    const QRect pixels = ToPixels(figure.Rect);
    if (pixels.isEmpty())
        return;
    if (figure.Kind == TFigure::Rectangle)
        return DrawRectangle(pixels);
    QPainter* painter = BeginFigure(pixels);
    if (!painter)
        return;
    const QPainterPath outline = CurvedOutline(figure);
    if (figure.Kind != TFigure::Arc)
        FillPath(*painter, outline, State.Brush);
    if (State.Pen.Style == PS_NULL)
        return;
    if (!IsSmooth() && PenWidth() == 1)
        return StrokePixels(outline.toSubpathPolygons().value(0));
    UsePen(*painter);
    if (IsSmooth())
        painter->strokePath(outline, m_pen);
    else
        FillStroke(*painter, outline);
}

void TPainterContext::Image(const QRect& target, const QImage& image, const QRect& from, TBlitMode mode)
{
    QPainter* painter = Begin(target, CompositionFor(mode), false);
    if (!painter || from.isEmpty())
        return;
    const QRect pixels = ToTarget(target);
    const QTransform transform = painter->transform();
    painter->resetTransform();

    // A fractional pixel ratio makes equal rectangles differ by a pixel, which is no reason to resample.
    const QSize excess = pixels.size() - from.size();
    const int slack = transform.m11() == std::round(transform.m11()) ? 0 : 1;
    if (IsPrinter()) {
        painter->drawImage(pixels, image.copy(from));
    } else if (std::abs(excess.width()) <= slack && std::abs(excess.height()) <= slack) {
        painter->drawImage(pixels.topLeft(), image, from);
    } else if (excess.width() < 0 && excess.height() < 0 && State.Smooth) {
        painter->drawImage(pixels.topLeft(), image.copy(from).scaled(pixels.size(), {}, Qt::SmoothTransformation));
    } else {
        painter->setRenderHint(QPainter::SmoothPixmapTransform, image.hasAlphaChannel());
        painter->drawImage(pixels, image, from);
        painter->setRenderHint(QPainter::SmoothPixmapTransform, false);
    }
    painter->setTransform(transform);
}

} // namespace qor::gui
