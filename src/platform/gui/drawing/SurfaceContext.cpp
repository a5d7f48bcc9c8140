#include "platform/gui/drawing/SurfaceContext.h"

namespace qor::gui {

TSurfaceContext::TSurfaceContext(TDeviceKind kind, std::shared_ptr<TSurface> surface,
                                 const std::optional<QRegion>& limit, QPoint origin)
    : m_kind(kind), m_surface(std::move(surface)), m_origin(origin)
{
    if (limit)
        m_limit = limit->translated(-origin);
}

QRect TSurfaceContext::ReadableArea() const
{
    return m_surface ? m_surface->Area().translated(-m_origin) : QRect();
}

QRect TSurfaceContext::Bounds() const
{
    return m_limit ? ReadableArea() & m_limit->boundingRect() : ReadableArea();
}

QRect TSurfaceContext::ToTarget(const QRect& rect) const
{
    return m_surface->ToImage(rect.translated(m_origin));
}

HBITMAP TSurfaceContext::Select(HBITMAP bitmap, std::shared_ptr<TSurface> surface)
{
    m_surface = std::move(surface);
    return std::exchange(m_bitmap, bitmap);
}

QPainter* TSurfaceContext::BeginDrawing(const QRect& area)
{
    QPainter* painter = m_surface ? m_surface->Painter() : nullptr;
    if (!painter)
        return nullptr;
    if (std::exchange(m_surface->PainterStamp, State.ClipStamp) != State.ClipStamp)
        SetUp(*painter, m_surface->Transform().translate(m_origin.x(), m_origin.y()), m_limit);
    m_surface->NoteChanged(area.translated(m_origin));
    return painter;
}

HDC CreateSurfaceDC(std::shared_ptr<TSurface> surface, const std::optional<QRegion>& limit, QPoint origin)
{
    return AddContext(std::make_unique<TSurfaceContext>(TDeviceKind::Window, std::move(surface), limit, origin));
}

HDC CreateCompatibleDC(HDC)
{
    return AddContext(std::make_unique<TSurfaceContext>(TDeviceKind::Memory, nullptr));
}

COLORREF GetPixel(HDC dc, TPoint point)
{
    const auto* context = FindContextOf<TSurfaceContext>(dc);
    if (!context || !context->ReadableArea().contains(context->ToPixel(point)))
        return CLR_INVALID;
    const QRgb pixel =
        context->Surface()->Image().pixel(context->ToTarget({context->ToPixel(point), QSize(1, 1)}).topLeft());
    return RGB(qRed(pixel), qGreen(pixel), qBlue(pixel));
}

namespace {

void Blit(TContext& target, const QRect& to, const TSurfaceContext& source, const QRect& from, TBlitMode mode)
{
    const QRect readable = from & source.ReadableArea();
    if (readable.isEmpty() || from.isEmpty() || to.isEmpty())
        return;
    const QTransform stretch = QTransform::fromTranslate(to.x(), to.y())
                                   .scale(double(to.width()) / from.width(), double(to.height()) / from.height())
                                   .translate(-from.x(), -from.y());
    const QImage& image = source.Surface()->Image();
    const QRect pixels = source.ToTarget(readable);

    const auto* onSurface = dynamic_cast<const TSurfaceContext*>(&target);
    if (onSurface && onSurface->Surface() == source.Surface())
        target.Image(stretch.mapRect(readable), image.copy(pixels), {QPoint(), pixels.size()}, mode);
    else
        target.Image(stretch.mapRect(readable), image, pixels, mode);
}

bool NeedsSource(TBlitMode mode)
{
    return mode == SRCCOPY || mode == SRCPAINT || mode == SRCAND || mode == SRCINVERT || mode == NOTSRCCOPY;
}

} // namespace

void StretchBlt(HDC dc, const TRect& target, HDC source, const TRect& from, TBlitMode mode)
{
    if (!NeedsSource(mode))
        return PatBlt(dc, target, mode);
    TContext* targetContext = FindContext(dc);
    const auto* sourceContext = FindContextOf<TSurfaceContext>(source);
    if (targetContext && sourceContext)
        Blit(*targetContext, targetContext->ToPixels(target), *sourceContext, sourceContext->ToPixels(from), mode);
}

void BitBlt(HDC dc, const TRect& target, HDC source, TPoint from, TBlitMode mode)
{
    StretchBlt(dc, target, source, TRect::At(from, target.Size()), mode);
}

} // namespace qor::gui
