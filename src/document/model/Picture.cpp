#include "document/model/Picture.h"

#include "document/model/GraphDocument.h"
#include "document/model/ObjectRegistry.h"
#include "document/shapes/DrawBitmap.h"
#include "document/shapes/DrawGroup.h"
#include "graphics/bitmaps/Dib.h"
#include "graphics/geometry/Rects.h"
#include "lib/core/MemStream.h"

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr std::uint8_t HasLinksFlag = 0x01;
constexpr std::uint8_t HasBitmapsFlag = 0x02;

void VisitNested(const TObjectColl& objects, const std::function<void(TGraphObject&)>& visit)
{
    for (TGraphObject* object : objects) {
        visit(*object);
        if (const auto* group = dynamic_cast<const TDrawGroup*>(object))
            VisitNested(group->Members, visit);
    }
}

void RevalidateEach(const TObjectColl& objects)
{
    for (TGraphObject* object : objects)
        object->Revalidate();
}

void DetachAndFree(TObjectColl& objects)
{
    for (const auto& object : objects.RemoveAll())
        object->Detach();
}

bool SamePixels(const TDib& a, const TDib& b)
{
    const auto colour = &gui::RGBQUAD::Color;
    return &a == &b || (a.Width() == b.Width() && a.Height() == b.Height() && std::ranges::equal(a.Bits(), b.Bits()) &&
                        std::ranges::equal(a.Colors(), b.Colors(), {}, colour, colour));
}

} // namespace

TPicture::TPicture(TGraphDocument* document, int resolution) : TBasePicture(resolution), m_document(document) {}

TPicture::TPicture(TGraphDocument* document, const TPicture& source) : TPicture(document, source.Resolution())
{
    AppendCopiesOf(source);
}

TPicture::TPicture(TGraphDocument* document, TBaseStream& stream)
    : TBasePicture(LogicalResolution), m_document(document)
{
    const std::uint8_t storedFlags = stream.ReadByte();
    const std::uint8_t flags = DocumentLacksExtensions ? 0 : storedFlags;
    SetResolution(stream.ReadInt16());
    if (Resolution() <= 0)
        Fail();

    ReadStyles(stream);
    Objects.ReadObjects(stream, *this);
    LinkedObjects.ReadObjects(stream, *this);
    if (flags & HasLinksFlag)
        Objects.ReadLinks(stream);
    if ((flags & HasBitmapsFlag) && !DocumentLacksPictureBitmaps)
        m_storedBitmaps = ReadBitmapList(stream);
    if (!stream.IsOk())
        Fail();

    // Linked objects find their partners by position, and after a gap they would find the wrong ones.
    if (Objects.Contains(nullptr))
        LinkedObjects.FreeAllItems();
    Objects.Pack();
    LinkedObjects.Pack();
    RevalidateAll();
    m_storedBitmaps.clear();
    if (!HoldsForeignObjects())
        ReleaseLoadedStyles();
}

TPicture::~TPicture()
{
    Clear();
}

TGraphObject* TPicture::FindObjectAt(TPoint point, int tolerance) const
{
    return Objects.FindLast([&](const TGraphObject* object) { return object->HitTest(point, tolerance); });
}

void TPicture::ForEachNested(const std::function<void(TGraphObject&)>& visit) const
{
    VisitNested(Objects, visit);
}

bool TPicture::DeleteObject(TGraphObject* object)
{
    for (TObjectColl* list : {&Objects, &LinkedObjects}) {
        if (const auto removed = list->Remove(object)) {
            removed->Detach();
            return true;
        }
    }
    return false;
}

TGraphObject* TPicture::ReplaceObject(TGraphObject* old, std::unique_ptr<TGraphObject> replacement)
{
    TGraphObject* inserted = InsertObjectAt(IndexOf(old), std::move(replacement));
    if (inserted)
        DeleteObject(old);
    return inserted;
}

void TPicture::AppendCopiesOf(const TPicture& source)
{
    // The counts are taken first because the source may be this picture.
    const int firstCopy = Count();
    const int count = source.Count();
    const int linkedCount = source.LinkedObjects.Count();

    for (int index = 0; index < count; ++index)
        if (TGraphObject* copy = AddObject(source.Objects[index]->Clone(this)))
            copy->SetSelected(false);
    if (Count() != firstCopy + count)
        return;

    for (int index = 0; index < linkedCount; ++index) {
        const auto* linked = dynamic_cast<const TLinkedObject*>(source.LinkedObjects[index]);
        if (auto copy = linked ? linked->CloneForCopies(*this, firstCopy) : nullptr)
            LinkedObjects.Add(std::move(copy))->Revalidate();
    }
}

void TPicture::Clear()
{
    DetachAndFree(LinkedObjects);
    DetachAndFree(Objects);
}

TRect TPicture::GetBounds() const
{
    return Objects.GetBounds().United(LinkedObjects.GetBounds());
}

TRRect TPicture::GetExtent() const
{
    return UnionRealRect(Objects.GetExtent(), LinkedObjects.GetExtent());
}

void TPicture::ChangeAll(const std::function<void(TGraphObject&)>& change)
{
    for (const TObjectColl* list : {&Objects, &LinkedObjects})
        for (TGraphObject* object : *list)
            change(*object);
    RevalidateAll();
}

void TPicture::MoveAll(float dx, float dy)
{
    ChangeAll([=](TGraphObject& object) { object.MoveBy(dx, dy); });
}

void TPicture::ZoomAll(const TRMapping& mapping)
{
    ChangeAll([&](TGraphObject& object) { object.Zoom(mapping); });
}

void TPicture::FitToRect(const TRRect& rect)
{
    const TRRect extent = GetExtent();
    if (RealRectIsEmpty(extent))
        return;
    // An axis on which the picture has no size is only moved: any factor would do, and a large one would thicken lines.
    const TRPoint scale(extent.Width() > 0 ? rect.Width() / extent.Width() : 1,
                        extent.Height() > 0 ? rect.Height() / extent.Height() : 1);
    ZoomAll({scale, {rect.Left - extent.Left * scale.X, rect.Top - extent.Top * scale.Y}});
}

void TPicture::RevalidateAll()
{
    RevalidateEach(Objects);
    RevalidateEach(LinkedObjects);
}

void TPicture::DrawAll(TGraphPort& port) const
{
    Objects.Draw(port);
    LinkedObjects.Draw(port);
}

void TPicture::DrawObjectOnPrinter(TGraphPort& port, const TGraphObject& object) const
{
    DrawIfVisible(object, port);
}

void TPicture::WriteTo(TBaseStream& stream) const
{
    m_storedBitmaps.clear();
    if (!DocumentLacksExtensions)
        CollectBitmaps();
    const bool hasLinks = Objects.HasLinks();

    stream.WriteByte((hasLinks ? HasLinksFlag : 0) | (m_storedBitmaps.empty() ? 0 : HasBitmapsFlag));
    stream.WriteInt16(Resolution());
    WriteStyles(stream);
    Objects.WriteObjects(stream);
    LinkedObjects.WriteObjects(stream);
    if (hasLinks)
        Objects.WriteLinks(stream);
    if (!m_storedBitmaps.empty())
        WriteBitmapList(stream, std::exchange(m_storedBitmaps, {}));
}

void TPicture::CollectBitmaps() const
{
    ForEachNested([this](const TGraphObject& object) {
        const auto* bitmap = dynamic_cast<const TDrawBitmap*>(&object);
        if (bitmap && bitmap->Bitmap() && StoredBitmapIndex(bitmap->Bitmap().get()) < 0)
            m_storedBitmaps.push_back(bitmap->Bitmap());
    });
}

int TPicture::StoredBitmapIndex(const TDib* bitmap) const
{
    const auto found = std::ranges::find_if(
        m_storedBitmaps, [bitmap](const auto& stored) { return stored && bitmap && SamePixels(*stored, *bitmap); });
    return found == m_storedBitmaps.end() ? -1 : static_cast<int>(found - m_storedBitmaps.begin());
}

TSharedBitmap TPicture::StoredBitmapAt(int index) const
{
    if (m_storedBitmaps.empty())
        return m_document ? m_document->StoredBitmapAt(index) : nullptr;
    return index >= 0 && index < std::ssize(m_storedBitmaps) ? m_storedBitmaps[index] : nullptr;
}

bool TPicture::HoldsForeignObjects() const
{
    bool found = false;
    const auto test = [&found](const TGraphObject& object) { found = found || object.KeepsForeignType(); };
    VisitNested(Objects, test);
    VisitNested(LinkedObjects, test);
    return found;
}

void WriteBitmapList(TBaseStream& stream, const std::vector<TSharedBitmap>& bitmaps)
{
    stream.WriteLongInt(static_cast<int>(bitmaps.size()));
    for (const TSharedBitmap& bitmap : bitmaps) {
        TMemStream file;
        bitmap->WriteBmp(file);
        if (!file.IsOk())
            stream.ReportError(StreamError::Write, 0);
        stream.WriteLongString(file.Bytes());
    }
}

std::vector<TSharedBitmap> ReadBitmapList(TBaseStream& stream)
{
    std::vector<TSharedBitmap> bitmaps;
    for (int left = stream.ReadLongInt(); left > 0 && stream.IsOk(); --left) {
        TMemStream file(stream.ReadLongString());
        auto bitmap = std::make_shared<TDib>();
        bitmap->ReadBmp(file);
        if (!bitmap->IsValid()) {
            AllObjectsRead = false;
            bitmap.reset();
        }
        bitmaps.push_back(std::move(bitmap));
    }
    return bitmaps;
}

} // namespace qor::document
