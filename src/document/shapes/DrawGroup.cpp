#include "document/shapes/DrawGroup.h"

#include "document/model/ObjectRegistry.h"
#include "graphics/geometry/Rects.h"
#include "lib/core/Stream.h"

#include <unordered_set>

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr std::uint8_t HasLinksFlag = 0x01;

} // namespace

TDrawGroup::TDrawGroup(const TDrawGroup& source, TBasePicture* picture) : TGraphObject(source, picture)
{
    for (const TGraphObject* member : source.Members)
        if (auto copy = member->Clone(picture))
            Members.Add(std::move(copy));
    RecalcBounds();
}

TDrawGroup::TDrawGroup(TBaseStream& stream, TBasePicture* picture) : TGraphObject(TObjectType::Group, stream, picture)
{
    const std::uint8_t flags = stream.ReadByte();
    Members.ReadObjects(stream, *picture);
    if ((flags & HasLinksFlag) && !DocumentLacksExtensions)
        Members.ReadLinks(stream);
    Members.Pack();
    if (!stream.IsOk() || Members.IsEmpty())
        Fail();
}

TDrawGroup* TDrawGroup::GroupObjects(TPicture& picture, const TObjectList& objects, bool& notAdjacent)
{
    const std::unordered_set<const TGraphObject*> chosen(objects.begin(), objects.end());
    std::vector<int> indexes;
    for (int index = 0; index < picture.Count(); ++index)
        if (chosen.contains(picture.ObjectAt(index)))
            indexes.push_back(index);
    notAdjacent = false;
    if (indexes.size() < 2)
        return nullptr;
    notAdjacent = indexes.back() - indexes.front() >= std::ssize(indexes);

    // The members leave gaps that are closed in one pass; the group fills the topmost.
    auto group = std::make_unique<TDrawGroup>(&picture);
    for (const int index : indexes)
        group->Members.Add(picture.Objects.PutAt(index, nullptr))->SetSelected(false);
    TDrawGroup* added = picture.InsertObjectAt(indexes.back(), std::move(group));
    picture.Objects.Pack();
    added->Revalidate();
    return added;
}

TDrawGroup* TDrawGroup::GroupAll(TPicture& picture)
{
    bool notAdjacent = false;
    return GroupObjects(picture, {picture.Objects.begin(), picture.Objects.end()}, notAdjacent);
}

TObjectList TDrawGroup::Ungroup(TPicture& picture, TDrawGroup& group)
{
    TObjectList members;
    int index = picture.IndexOf(&group);
    if (index < 0)
        return members;
    for (auto& member : group.Members.RemoveAll())
        members.push_back(picture.InsertObjectAt(index++, std::move(member)));
    picture.DeleteObject(&group);
    for (TGraphObject* member : members)
        member->Revalidate();
    return members;
}

void TDrawGroup::RecalcBounds()
{
    m_bounds = Members.GetBounds();
    m_extent = Members.GetExtent();
}

void TDrawGroup::WriteTo(TBaseStream& stream) const
{
    const bool hasLinks = Members.HasLinks();
    TGraphObject::WriteTo(stream);
    stream.WriteByte(hasLinks ? HasLinksFlag : 0);
    Members.WriteObjects(stream);
    if (hasLinks)
        Members.WriteLinks(stream);
}

std::unique_ptr<TGraphObject> TDrawGroup::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawGroup>(*this, picture);
}

void TDrawGroup::DrawOutline(TGraphPort& port) const
{
    for (const TGraphObject* member : Members)
        member->DrawOutline(port);
}

TRRect TDrawGroup::GetFrame() const
{
    TRRect frame = EmptyRealRect;
    for (const TGraphObject* member : Members)
        frame = UnionRealRect(frame, member->GetFrame());
    return frame;
}

bool TDrawGroup::HitTest(TPoint point, int tolerance) const
{
    return std::ranges::any_of(Members, [&](const TGraphObject* member) { return member->HitTest(point, tolerance); });
}

bool TDrawGroup::InsideRect(const TRect& rect) const
{
    return !m_bounds.IsEmpty() && std::ranges::all_of(Members, [&rect](const TGraphObject* member) {
        return member->KeepsForeignType() || member->InsideRect(rect);
    });
}

template <typename Change, typename... Args>
void TDrawGroup::ChangeMembers(Change change, const Args&... args)
{
    for (TGraphObject* member : Members)
        (member->*change)(args...);
    RecalcBounds();
}

void TDrawGroup::SetResolution(int resolution)
{
    ChangeMembers(&TGraphObject::SetResolution, resolution);
}

void TDrawGroup::MoveBy(float dx, float dy)
{
    ChangeMembers(&TGraphObject::MoveBy, dx, dy);
}

void TDrawGroup::ScaleBy(const TRMapping& mapping)
{
    ChangeMembers(&TGraphObject::ScaleBy, mapping);
}

void TDrawGroup::RotateAbout(TRPoint centre, double sine, double cosine)
{
    ChangeMembers(&TGraphObject::RotateAbout, centre, sine, cosine);
}

void TDrawGroup::Transform(const TRTransform& transform)
{
    ChangeMembers(&TGraphObject::Transform, transform);
}

void TDrawGroup::Zoom(const TRMapping& mapping)
{
    ChangeMembers(&TGraphObject::Zoom, mapping);
}

void TDrawGroup::SetStyleAttribute(const TStyleRecord& record)
{
    ChangeMembers(&TGraphObject::SetStyleAttribute, record);
}

void TDrawGroup::GetStyleAttribute(bool& first, TStyleRecord& record) const
{
    for (const TGraphObject* member : Members)
        member->GetStyleAttribute(first, record);
}

void TDrawGroup::Revalidate()
{
    ChangeMembers(&TGraphObject::Revalidate);
}

void TDrawGroup::Detach()
{
    for (TGraphObject* member : Members)
        member->Detach();
}

} // namespace qor::document
