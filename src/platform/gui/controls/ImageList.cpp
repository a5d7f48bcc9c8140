#include "platform/gui/ImageList.h"

#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/QtDrawing.h"

namespace qor::gui {

int TImageList::Add(HBITMAP bitmap)
{
    const QImage strip = ToQImage(bitmap);
    if (strip.isNull() || m_size.Width <= 0)
        return -1;
    const int first = Count();
    const double ratio = strip.devicePixelRatio();
    const int pictures = std::max(GetBitmapSize(bitmap).Width / m_size.Width, 1);
    for (int i = 0; i < pictures; ++i) {
        const QRect part(QPoint(i * m_size.Width, 0) * ratio, QSize(m_size.Width, m_size.Height) * ratio);
        m_images.emplace_back(CreateBitmapFromQImage(strip.copy(part)));
    }
    return first;
}

HBITMAP TImageList::Image(int index) const
{
    return index >= 0 && index < Count() ? m_images[index].Get() : HBITMAP{};
}

void TImageList::Draw(HDC dc, TPoint at, int index, bool enabled) const
{
    DrawBitmap(dc, at, Image(index), enabled ? TBitmapLook::Normal : TBitmapLook::Disabled);
}

} // namespace qor::gui
