#include "document/shapes/RectGraphObject.h"

#include "graphics/geometry/Rects.h"
#include "lib/core/Stream.h"

#include <cmath>

namespace qor::document {

using namespace core;
using namespace graphics;

TRectGraphObject::TRectGraphObject(TObjectType typeCode, TBasePicture* picture, const TRRect& rect)
    : TGraphObject(typeCode, picture), Rect(rect)
{
    NormalizeRealRect(Rect);
}

TRectGraphObject::TRectGraphObject(const TRectGraphObject& source, TBasePicture* picture)
    : TGraphObject(source, picture), Rect(source.Rect)
{}

TRectGraphObject::TRectGraphObject(TObjectType typeCode, TBaseStream& stream, TBasePicture* picture)
    : TGraphObject(typeCode, stream, picture)
{}

void TRectGraphObject::Transform(const TRTransform& transform)
{
    TRPoint centre = Rect.Centre();
    ApplyTransform(centre, transform);
    const TRPoint half(Rect.Width() / 2 * std::hypot(transform.Sx, transform.Kx),
                       Rect.Height() / 2 * std::hypot(transform.Sy, transform.Ky));
    Rect = {centre - half, centre + half};
}

void TRectGraphObject::ReadRect(TBaseStream& stream)
{
    const TRPoint topLeft = ReadFinitePoint(stream);
    Rect = {topLeft, ReadFinitePoint(stream)};
    NormalizeRealRect(Rect);
}

void TRectGraphObject::WriteRect(TBaseStream& stream) const
{
    stream.WriteValue(Rect);
}

} // namespace qor::document
