#pragma once

#include "drawmode/undo/BaseDrawActionInfo.h"

// The undo records of drawing mode. Each is named after the change that it takes back.
namespace qor::drawmode {

/// Keeps copies of the objects at the given places.
class TDrawSelectionModifyAct final : public TBaseDrawActionInfo
{
public:
    TDrawSelectionModifyAct(const TDrawStep& step, TIndexList indexes);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    TIndexList m_indexes;
};

/// Keeps a copy of the whole picture.
class TDrawPictureModifyAct final : public TBaseDrawActionInfo
{
public:
    explicit TDrawPictureModifyAct(const TDrawStep& step);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    TIndexList m_selection;
};

/// Removes a new object.
class TDrawCreateObjectAct final : public TBaseDrawActionInfo
{
public:
    TDrawCreateObjectAct(const TDrawStep& step, int index);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    int m_index;
};

/// Brings a new object back, selected.
class TDrawDecreateObjectAct final : public TBaseDrawActionInfo
{
public:
    TDrawDecreateObjectAct(const TDrawStep& step, int index);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    int m_index;
};

/// Brings a deleted object back, and the selection of that time.
class TDrawDeleteObjectAct final : public TBaseDrawActionInfo
{
public:
    TDrawDeleteObjectAct(const TDrawStep& step, int index, TIndexList selection);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    int m_index;
    TIndexList m_selection;
};

/// Deletes the object again.
class TDrawUndeleteObjectAct final : public TBaseDrawActionInfo
{
public:
    TDrawUndeleteObjectAct(const TDrawStep& step, int index, TIndexList selection);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    int m_index;
    TIndexList m_selection;
};

/// Removes the last objects of the picture and brings back the selection from before they came.
class TAppendAct : public TBaseDrawActionInfo
{
protected:
    TAppendAct(const TDrawStep& step, int count, TIndexList selection);
    bool Apply() override;

    int m_count;
    TIndexList m_selection;
};

/// Keeps the last objects of the picture and the present selection, to append them again.
class TUnappendAct : public TBaseDrawActionInfo
{
protected:
    TUnappendAct(const TDrawStep& step, int count, TIndexList selectionBefore);
    bool Apply() override;

    int m_count;
    TIndexList m_selectionBefore;
    TIndexList m_selectionAfter;
};

/// Removes one copy for each source.
class TDrawDuplicateAct final : public TAppendAct
{
public:
    TDrawDuplicateAct(const TDrawStep& step, const TIndexList& sources);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
};

/// Brings the copies back.
class TDrawUnduplicateAct final : public TUnappendAct
{
public:
    TDrawUnduplicateAct(const TDrawStep& step, const TIndexList& sources);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
};

/// Removes the pasted objects.
class TDrawPasteAct final : public TAppendAct
{
public:
    TDrawPasteAct(const TDrawStep& step, int count, TIndexList selection);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
};

/// Brings the pasted objects back.
class TDrawUnpasteAct final : public TUnappendAct
{
public:
    TDrawUnpasteAct(const TDrawStep& step, int count, TIndexList selectionBefore);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
};

/// Keeps the top left corner of each object's frame.
class TDrawMoveAct final : public TBaseDrawActionInfo
{
public:
    TDrawMoveAct(const TDrawStep& step, TIndexList indexes);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    TIndexList m_indexes;
    std::vector<TRPoint> m_corners;
};

/// The places that the members of the one selected group take when it is dissolved. Throws `EFail` for any other
/// selection.
TIndexList MemberPlacesOf(const document::TPicture& picture, const TIndexList& selection);

/// Dissolves a group, and puts each member back in its own place.
class TDrawGroupAct final : public TBaseDrawActionInfo
{
public:
    TDrawGroupAct(const TDrawStep& step, TIndexList members);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    /// Ascending.
    TIndexList m_members;
    int m_groupIndex = 0;
};

/// Groups the objects at the given places again.
class TDrawUngroupAct final : public TBaseDrawActionInfo
{
public:
    TDrawUngroupAct(const TDrawStep& step, TIndexList members);

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;

    TIndexList m_members;
};

} // namespace qor::drawmode
