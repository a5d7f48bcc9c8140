#include "document/model/ObjectList.h"

#include "document/model/Hyperlinks.h"
#include "document/model/ObjectRegistry.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Stream.h"

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr int GrowthStep = 64;
/// A type code and a length.
constexpr int SmallestStoredObject = 2;

int ReadCount(TBaseStream& stream, int itemSize)
{
    const int count = stream.ReadLongInt();
    if (count < 0)
        stream.ReportError(StreamError::Read, count);
    return stream.IsOk() && stream.CanRead(count, itemSize) ? count : 0;
}

} // namespace

TObjectColl::TObjectColl() : TColl(0, GrowthStep) {}

TRect TObjectColl::GetBounds() const
{
    TRect bounds;
    for (const TGraphObject* object : *this)
        bounds = bounds.United(object->GetBounds());
    return bounds;
}

TRRect TObjectColl::GetExtent() const
{
    TRRect extent = EmptyRealRect;
    for (const TGraphObject* object : *this)
        extent = UnionRealRect(extent, object->GetExtent());
    return extent;
}

void TObjectColl::Draw(TGraphPort& port) const
{
    for (const TGraphObject* object : *this)
        DrawIfVisible(*object, port);
}

bool TObjectColl::HasLinks() const
{
    return FindFirst([](const TGraphObject* object) { return THTLink::Of(*object) != nullptr; }) != nullptr;
}

void TObjectColl::WriteObjects(TBaseStream& stream) const
{
    stream.WriteLongInt(Count());
    for (const TGraphObject* object : *this)
        WriteGraphObject(stream, *object);
}

void TObjectColl::WriteLinks(TBaseStream& stream) const
{
    std::vector<int> linked;
    for (int index = 0; index < Count(); ++index)
        if (THTLink::Of(*ItemAt(index)))
            linked.push_back(index);

    stream.WriteLongInt(static_cast<int>(linked.size()));
    for (const int index : linked) {
        stream.WriteLongInt(index);
        THTLink::Of(*ItemAt(index))->WriteTo(stream);
    }
}

void TObjectColl::ReadObjects(TBaseStream& stream, TBasePicture& picture)
{
    for (int left = ReadCount(stream, SmallestStoredObject); left > 0 && stream.IsOk(); --left)
        Add(ReadGraphObject(stream, dynamic_cast<TPicture*>(&picture)));
}

void TObjectColl::ReadLinks(TBaseStream& stream)
{
    for (int left = ReadCount(stream, sizeof(std::int32_t)); left > 0 && stream.IsOk(); --left) {
        const int index = stream.ReadLongInt();
        const THTLink link(stream);
        if (index >= 0 && index < Count() && ItemAt(index))
            ItemAt(index)->SetLink(&link);
    }
}

void DrawIfVisible(const TGraphObject& object, TGraphPort& port)
{
    if (object.Hidden)
        return;
    // Edges count, since an upright line may have no width. A port that only measures has no clip rectangle.
    const TRect clip = port.GetClipRect();
    const TRect bounds = object.GetBounds();
    const bool meets = bounds.Left <= clip.Right && bounds.Right >= clip.Left && bounds.Top <= clip.Bottom &&
                       bounds.Bottom >= clip.Top;
    if (meets || (clip == TRect{} && !port.IsDCPort()))
        object.Draw(port);
}

} // namespace qor::document
