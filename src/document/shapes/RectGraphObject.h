#pragma once

#include "graphics/objects/GraphObject.h"

namespace qor::document {

/// Base of the objects that fill an upright rectangle.
class TRectGraphObject : public graphics::TGraphObject
{
public:
    TRRect Rect;

    TRRect GetExtent() const override { return Rect; }
    /// The centre follows the transform and the sides are scaled, but nothing is turned or mirrored.
    void Transform(const graphics::TRTransform& transform) override;

protected:
    TRectGraphObject(graphics::TObjectType typeCode, graphics::TBasePicture* picture, const TRRect& rect = {});
    TRectGraphObject(const TRectGraphObject& source, graphics::TBasePicture* picture);
    /// Reads only the flags; the subclass says where the rectangle is stored.
    TRectGraphObject(graphics::TObjectType typeCode, core::TBaseStream& stream, graphics::TBasePicture* picture);

    /// Four singles.
    void ReadRect(core::TBaseStream& stream);
    void WriteRect(core::TBaseStream& stream) const;
};

} // namespace qor::document
