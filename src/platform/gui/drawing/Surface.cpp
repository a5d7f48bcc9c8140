#include "platform/gui/drawing/Surface.h"

#include <cmath>
#include <cstring>

namespace qor::gui {
namespace {

/// Edges are rounded one by one, so rectangles that abut still do at a fractional ratio.
QRect Scaled(const QRect& rect, double ratio)
{
    const auto edge = [ratio](int position) { return static_cast<int>(std::floor(position * ratio + 0.5)); };
    return {QPoint(edge(rect.x()), edge(rect.y())),
            QPoint(edge(rect.x() + rect.width()) - 1, edge(rect.y() + rect.height()) - 1)};
}

void CopyPixels(QImage& target, QPoint to, const QImage& source, QRect from)
{
    const QPoint shift = to - from.topLeft();
    from &= source.rect() & target.rect().translated(-shift);
    for (int y = from.top(); y <= from.bottom() && !from.isEmpty(); ++y) {
        std::memcpy(target.scanLine(y + shift.y()) + (from.x() + shift.x()) * sizeof(QRgb),
                    source.constScanLine(y) + from.x() * sizeof(QRgb), from.width() * sizeof(QRgb));
    }
}

} // namespace

TSurface::TSurface(QImage image, TSize size, double pixelRatio)
    : m_area(0, 0, size.Width, size.Height), m_ratio(pixelRatio), m_image(std::move(image))
{
    m_image.setDevicePixelRatio(1);
}

QRegion TSurface::Cover(const QRect& area, double pixelRatio, const QColor& background)
{
    if (area == m_area && pixelRatio == m_ratio)
        return {};
    StopPainting();
    const QRect kept = pixelRatio == m_ratio ? area & m_area : QRect();
    const QRect keptBefore = ToImage(kept);
    const QImage old = std::exchange(m_image, QImage(Scaled(area, pixelRatio).size(), QImage::Format_RGB32));
    m_area = area;
    m_ratio = pixelRatio;
    m_image.fill(background);
    CopyPixels(m_image, ToImage(kept).topLeft(), old, keptBefore);
    return QRegion(area) - kept;
}

QRegion TSurface::Scroll(const QRect& rect, QPoint by)
{
    const QRect visible = rect & m_area;
    const QRect target = visible & visible.translated(by);
    if (!target.isEmpty()) {
        StopPainting();
        const QImage moved = m_image.copy({ToImage(target.translated(-by)).topLeft(), ToImage(target).size()});
        CopyPixels(m_image, ToImage(target).topLeft(), moved, moved.rect());
        NoteChanged(target);
    }
    return QRegion(visible) - target;
}

void TSurface::CopyTo(QPainter& painter, const QRect& rect) const
{
    const QRect pixels = ToImage(rect.adjusted(-1, -1, 1, 1) & m_area);
    if (!pixels.isEmpty())
        painter.drawImage(Transform().inverted().mapRect(QRectF(pixels)), m_image, pixels);
}

QRect TSurface::TakeChanged()
{
    return std::exchange(m_changed, {});
}

QRect TSurface::ToImage(const QRect& rect) const
{
    if (m_ratio == 1)
        return rect.translated(-m_area.topLeft());
    return Scaled(rect, m_ratio).translated(-Scaled(m_area, m_ratio).topLeft());
}

QTransform TSurface::Transform() const
{
    const QPoint origin = Scaled(m_area, m_ratio).topLeft();
    return QTransform::fromTranslate(-origin.x(), -origin.y()).scale(m_ratio, m_ratio);
}

void TSurface::NoteChanged(const QRect& rect)
{
    const QRect visible = rect & m_area;
    if (visible.isEmpty())
        return;
    const bool first = m_changed.isEmpty();
    m_changed |= visible;
    if (first && OnChanged)
        OnChanged();
}

QPainter* TSurface::Painter()
{
    if (!m_painter && !m_image.isNull())
        m_painter.emplace(&m_image);
    return m_painter ? &*m_painter : nullptr;
}

void TSurface::StopPainting()
{
    m_painter.reset();
    PainterStamp = 0;
}

} // namespace qor::gui
