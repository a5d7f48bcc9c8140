#pragma once

#include "document/model/Picture.h"
#include "document/shapes/RectGraphObject.h"

namespace qor::document {

/// A bitmap stretched over a rectangle. Copies share the pixels.
class TDrawBitmap : public TRectGraphObject
{
public:
    /// The size factor that makes one pixel one logical unit.
    static constexpr int UnitSizeFactor = 10000;

    /// Reads a BMP file, or throws `EFail`. When the rectangle has no width or height, the bitmap starts at its corner
    /// and has its natural size, with `sizeFactor` pixels to 10,000 logical units.
    TDrawBitmap(graphics::TBasePicture* picture, int sizeFactor, const std::string& fileName, const TRRect& rect);
    TDrawBitmap(graphics::TBasePicture* picture, TSharedBitmap bitmap, const TRRect& rect);
    TDrawBitmap(const TDrawBitmap& source, graphics::TBasePicture* picture);
    /// Has its pixels after `Revalidate`.
    TDrawBitmap(core::TBaseStream& stream, graphics::TBasePicture* picture);

    /// Null when the document did not hold them; a crossed frame is then drawn.
    const TSharedBitmap& Bitmap() const { return m_bitmap; }

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    void Draw(TGraphPort& port) const override;
    TRect GetBounds() const override;
    void Revalidate() override;

private:
    TSharedBitmap m_bitmap;
    int m_storedIndex = -1;
};

} // namespace qor::document
