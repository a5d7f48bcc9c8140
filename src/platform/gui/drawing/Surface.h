#pragma once

// Internal to the platform layer: this header includes Qt.

#include "platform/gui/drawing/Handles.h"

#include <QImage>
#include <QPainter>
#include <QRegion>

#include <functional>
#include <memory>
#include <optional>

namespace qor::gui {

/// The pixels behind a self-painted window or a bitmap. It covers `Area()` only, which for a window is the part that
/// can be seen. All coordinates are the window's own logical pixels.
class TSurface
{
public:
    TSurface() = default;
    /// A bitmap's surface, over all of the image.
    TSurface(QImage image, TSize size, double pixelRatio);

    const QRect& Area() const { return m_area; }
    double PixelRatio() const { return m_ratio; }

    /// Moves or resizes the covered area. Pixels that stay covered are kept; the rest is filled with `background` and
    /// returned, since it needs painting.
    QRegion Cover(const QRect& area, double pixelRatio, const QColor& background);

    /// Shifts the pixels within `rect` and returns the part of it that needs painting.
    QRegion Scroll(const QRect& rect, QPoint by);

    /// For the widget's paint event.
    void CopyTo(QPainter& painter, const QRect& rect) const;

    /// Called when something is drawn and no earlier change is waiting to be taken. It runs in the middle of a
    /// drawing call, so it should only schedule a call of `TakeChanged`.
    std::function<void()> OnChanged;

    /// The area drawn on since the last call.
    QRect TakeChanged();

    // The rest is for the device contexts.

    const QImage& Image() const { return m_image; }
    /// The pixels of the image that show a rectangle.
    QRect ToImage(const QRect& rect) const;
    /// Takes the window's coordinates to the image's.
    QTransform Transform() const;
    void NoteChanged(const QRect& rect);

    /// The one painter that all contexts on this surface share; null while there are no pixels.
    QPainter* Painter();
    /// Identifies the context state that the painter was last set up for; 0 when it is fresh.
    std::uint64_t PainterStamp = 0;

private:
    void StopPainting();

    QRect m_area;
    double m_ratio = 1;
    QRect m_changed;
    QImage m_image;
    std::optional<QPainter> m_painter;
};

/// A context that draws on a window's surface, with its device origin at `origin`. Nothing is drawn outside `limit`
/// (in the surface's coordinates), whatever clip the caller selects. Without a surface it is the screen's context,
/// which only measures. `DeleteDC` releases it.
HDC CreateSurfaceDC(std::shared_ptr<TSurface> surface, const std::optional<QRegion>& limit = {}, QPoint origin = {});

} // namespace qor::gui
