#pragma once

#include "document/model/Picture.h"

namespace qor::document {

/// Objects that are moved, styled and stacked as one.
class TDrawGroup : public TGraphObject
{
public:
    explicit TDrawGroup(graphics::TBasePicture* picture) : TGraphObject(TObjectType::Group, picture) {}
    TDrawGroup(const TDrawGroup& source, graphics::TBasePicture* picture);
    /// Throws `EFail`.
    TDrawGroup(core::TBaseStream& stream, graphics::TBasePicture* picture);

    /// Moves those of the objects that are in the picture into a group, which takes the place of the topmost.
    /// `notAdjacent` tells whether others lay between them. Null, and nothing changes, for fewer than two.
    static TDrawGroup* GroupObjects(TPicture& picture, const TObjectList& objects, bool& notAdjacent);
    /// Null for fewer than two objects.
    static TDrawGroup* GroupAll(TPicture& picture);
    /// Puts the members in the group's place in the picture and answers them. The group is freed.
    /// Nothing happens to a group that is not in the picture's list.
    static TObjectList Ungroup(TPicture& picture, TDrawGroup& group);

    /// Call `RecalcBounds` after changing the list or a member.
    TObjectColl Members;

    void RecalcBounds();

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    void Draw(TGraphPort& port) const override { Members.Draw(port); }
    void DrawOutline(TGraphPort& port) const override;
    TRect GetBounds() const override { return m_bounds; }
    TRRect GetExtent() const override { return m_extent; }
    TRRect GetFrame() const override;
    bool HitTest(TPoint point, int tolerance) const override;
    bool InsideRect(const TRect& rect) const override;
    void SetResolution(int resolution) override;
    void MoveBy(float dx, float dy) override;
    void ScaleBy(const graphics::TRMapping& mapping) override;
    void RotateAbout(TRPoint centre, double sine, double cosine) override;
    void Transform(const graphics::TRTransform& transform) override;
    void Zoom(const graphics::TRMapping& mapping) override;
    void SetStyleAttribute(const graphics::TStyleRecord& record) override;
    void GetStyleAttribute(bool& first, graphics::TStyleRecord& record) const override;
    void Revalidate() override;
    void Detach() override;

private:
    template <typename Change, typename... Args>
    void ChangeMembers(Change change, const Args&... args);

    TRect m_bounds;
    TRRect m_extent{0, 0, -1, -1};
};

} // namespace qor::document
