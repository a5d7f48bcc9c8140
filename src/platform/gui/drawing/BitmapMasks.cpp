#include "platform/gui/drawing/BitmapMasks.h"

#include "platform/gui/drawing/QtDrawing.h"

#include <QImage>

namespace qor::gui {
namespace {

/// Clears the pixels of the bitmap at which the pattern, stretched over it, has the key colour.
HBITMAP WithHoles(HBITMAP bitmap, HBITMAP pattern, QRgb key)
{
    QImage image = ToQImage(bitmap).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    if (image.isNull())
        return {};
    const QImage holes = ToQImage(pattern).scaled(image.size());
    for (int y = 0; y < holes.height(); ++y)
        for (int x = 0; x < holes.width(); ++x)
            if (holes.pixel(x, y) == key)
                image.setPixel(x, y, 0);
    return CreateBitmapFromQImage(image);
}

} // namespace

HBITMAP CreateMaskedBitmap(HBITMAP bitmap, COLORREF transparent)
{
    return WithHoles(bitmap, bitmap, qRgb(GetRValue(transparent), GetGValue(transparent), GetBValue(transparent)));
}

HBITMAP CreateMaskedBitmap(HBITMAP bitmap, HBITMAP mask)
{
    return WithHoles(bitmap, mask, qRgb(255, 255, 255));
}

} // namespace qor::gui
