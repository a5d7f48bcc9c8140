#include "document/shapes/DrawBitmap.h"

#include "graphics/bitmaps/Dib.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/FileStream.h"

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

/// A rectangle thinner than this comes from a click rather than a drag.
constexpr float SmallestSide = 0.1F;

TSharedBitmap ReadBitmapFile(const std::string& fileName)
{
    TBufStream file(fileName, TFileMode::Read);
    auto bitmap = std::make_shared<TDib>();
    bitmap->ReadBmp(file);
    if (!bitmap->IsValid())
        throw EFail("The file is not a bitmap that can be read");
    return bitmap;
}

void DrawPlaceholder(TGraphPort& port, const TRect& rect)
{
    port.Pen.SetSolid(0, gui::RGB(128, 128, 128));
    port.DrawFrame(rect);
    port.DrawLine(rect.TopLeft(), rect.BottomRight());
    port.DrawLine({rect.Left, rect.Bottom}, {rect.Right, rect.Top});
}

} // namespace

TDrawBitmap::TDrawBitmap(TBasePicture* picture, int sizeFactor, const std::string& fileName, const TRRect& rect)
    : TDrawBitmap(picture, ReadBitmapFile(fileName), rect)
{
    if (Rect.Width() >= SmallestSide && Rect.Height() >= SmallestSide)
        return;
    const double pixel = sizeFactor > 0 ? double{UnitSizeFactor} / sizeFactor : 1;
    Rect = {Rect.TopLeft(), Rect.TopLeft() + TRPoint(m_bitmap->Width(), m_bitmap->Height()) * pixel};
}

TDrawBitmap::TDrawBitmap(TBasePicture* picture, TSharedBitmap bitmap, const TRRect& rect)
    : TRectGraphObject(TObjectType::Bitmap, picture, rect), m_bitmap(std::move(bitmap))
{}

TDrawBitmap::TDrawBitmap(const TDrawBitmap& source, TBasePicture* picture)
    : TRectGraphObject(source, picture), m_bitmap(source.m_bitmap)
{}

TDrawBitmap::TDrawBitmap(TBaseStream& stream, TBasePicture* picture)
    : TRectGraphObject(TObjectType::Bitmap, stream, picture)
{
    ReadRect(stream);
    m_storedIndex = stream.ReadLongInt();
}

void TDrawBitmap::WriteTo(TBaseStream& stream) const
{
    const TPicture* picture = TPicture::Of(*this);
    TGraphObject::WriteTo(stream);
    WriteRect(stream);
    stream.WriteLongInt(picture ? picture->StoredBitmapIndex(m_bitmap.get()) : -1);
}

std::unique_ptr<TGraphObject> TDrawBitmap::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawBitmap>(*this, picture);
}

void TDrawBitmap::Draw(TGraphPort& port) const
{
    if (m_bitmap)
        port.StretchDib(RealRectToRect(Rect), *m_bitmap, {});
    else
        DrawPlaceholder(port, RealRectToRect(Rect));
}

TRect TDrawBitmap::GetBounds() const
{
    TRRect bounds = Rect;
    InflateRealRect(bounds, 1, 1);
    return RealRectToRect(bounds);
}

void TDrawBitmap::Revalidate()
{
    const TPicture* picture = TPicture::Of(*this);
    if (const int index = std::exchange(m_storedIndex, -1); index >= 0 && picture)
        m_bitmap = picture->StoredBitmapAt(index);
}

} // namespace qor::document
