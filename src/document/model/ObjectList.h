#pragma once

#include "graphics/objects/GraphObject.h"
#include "lib/core/Coll.h"

#include <vector>

namespace qor::document {

using graphics::TGraphObject;
using graphics::TGraphPort;
using graphics::TObjectType;

/// Objects that something else owns.
using TObjectList = std::vector<TGraphObject*>;

/// Owned objects in stacking order, the lowest first.
class TObjectColl : public core::TColl<TGraphObject>
{
public:
    TObjectColl();

    /// All zero when there is nothing to see.
    TRect GetBounds() const;
    /// `EmptyRealRect` when there is nothing to see.
    TRRect GetExtent() const;

    /// Draws those that are not hidden and meet the port's clip rectangle.
    void Draw(TGraphPort& port) const;

    bool HasLinks() const;
    /// An int32 count and the framed objects.
    void WriteObjects(core::TBaseStream& stream) const;
    /// An int32 count, then index and hyperlink of each object that has one.
    void WriteLinks(core::TBaseStream& stream) const;
    /// An object that cannot be read leaves a null entry, so that stored indexes stay right until `Pack`.
    void ReadObjects(core::TBaseStream& stream, graphics::TBasePicture& picture);
    void ReadLinks(core::TBaseStream& stream);
};

/// Draws the object unless it is hidden or lies outside the port's clip rectangle.
void DrawIfVisible(const TGraphObject& object, TGraphPort& port);

} // namespace qor::document
