#pragma once

// Internal to the platform layer.

#include "platform/gui/drawing/PainterContext.h"
#include "platform/gui/drawing/Surface.h"

namespace qor::gui {

/// The context of a window or of a bitmap.
class TSurfaceContext : public TPainterContext
{
public:
    TSurfaceContext(TDeviceKind kind, std::shared_ptr<TSurface> surface, const std::optional<QRegion>& limit = {},
                    QPoint origin = {});

    TDeviceKind Kind() const override { return m_kind; }
    QRect Bounds() const override;

    const TSurface* Surface() const { return m_surface.get(); }
    /// The device pixels that can be read, which the paint area does not limit.
    QRect ReadableArea() const;
    QRect ToTarget(const QRect& rect) const override;

    /// Returns the bitmap that was selected before.
    HBITMAP Select(HBITMAP bitmap, std::shared_ptr<TSurface> surface);

protected:
    QPainter* BeginDrawing(const QRect& area) override;

private:
    TDeviceKind m_kind;
    std::shared_ptr<TSurface> m_surface;
    std::optional<QRegion> m_limit;
    QPoint m_origin;
    HBITMAP m_bitmap;
};

} // namespace qor::gui
