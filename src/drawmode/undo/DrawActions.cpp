#include "drawmode/undo/DrawActions.h"

#include "document/shapes/DrawGroup.h"
#include "drawmode/modes/Monomers.h"
#include "lib/core/Exceptions.h"

#include <algorithm>
#include <numeric>

namespace qor::drawmode {

using namespace document;
using namespace editor;

// Changed objects

TDrawSelectionModifyAct::TDrawSelectionModifyAct(const TDrawStep& step, TIndexList indexes)
    : TBaseDrawActionInfo(step), m_indexes(std::move(indexes))
{
    for (const int index : m_indexes)
        Keep(Picture().ObjectAt(index));
}

std::unique_ptr<TBaseActionInfo> TDrawSelectionModifyAct::MakeInverse() const
{
    return Inverse<TDrawSelectionModifyAct>(m_indexes);
}

bool TDrawSelectionModifyAct::Apply()
{
    int kept = 0;
    for (const int index : m_indexes)
        if (!RemoveAt(index) || !InsertKept(kept++, index))
            return false;
    SelectByIndexes(m_indexes);
    return true;
}

TDrawPictureModifyAct::TDrawPictureModifyAct(const TDrawStep& step)
    : TBaseDrawActionInfo(step), m_selection(StoreSelection(step.Handler))
{
    EnsureSnapshot().AppendCopiesOf(Picture());
}

std::unique_ptr<TBaseActionInfo> TDrawPictureModifyAct::MakeInverse() const
{
    return Inverse<TDrawPictureModifyAct>();
}

bool TDrawPictureModifyAct::Apply()
{
    Picture().Clear();
    Picture().AppendCopiesOf(*Snapshot());
    Picture().RevalidateAll();
    SelectByIndexes(m_selection);
    EditHandler().InvalidateAll();
    return true;
}

// One object more or less

TDrawCreateObjectAct::TDrawCreateObjectAct(const TDrawStep& step, int index) : TBaseDrawActionInfo(step), m_index(index)
{}

std::unique_ptr<TBaseActionInfo> TDrawCreateObjectAct::MakeInverse() const
{
    return Inverse<TDrawDecreateObjectAct>(m_index);
}

bool TDrawCreateObjectAct::Apply()
{
    return RemoveAt(m_index);
}

TDrawDecreateObjectAct::TDrawDecreateObjectAct(const TDrawStep& step, int index)
    : TBaseDrawActionInfo(step), m_index(index)
{
    Keep(Picture().ObjectAt(index));
}

std::unique_ptr<TBaseActionInfo> TDrawDecreateObjectAct::MakeInverse() const
{
    return Inverse<TDrawCreateObjectAct>(m_index);
}

bool TDrawDecreateObjectAct::Apply()
{
    if (!InsertKept(0, m_index))
        return false;
    SelectByIndexes({m_index});
    return true;
}

TDrawDeleteObjectAct::TDrawDeleteObjectAct(const TDrawStep& step, int index, TIndexList selection)
    : TBaseDrawActionInfo(step), m_index(index), m_selection(std::move(selection))
{
    Keep(Picture().ObjectAt(index));
}

std::unique_ptr<TBaseActionInfo> TDrawDeleteObjectAct::MakeInverse() const
{
    return Inverse<TDrawUndeleteObjectAct>(m_index, m_selection);
}

bool TDrawDeleteObjectAct::Apply()
{
    if (!InsertKept(0, m_index))
        return false;
    SelectByIndexes(m_selection);
    return true;
}

TDrawUndeleteObjectAct::TDrawUndeleteObjectAct(const TDrawStep& step, int index, TIndexList selection)
    : TBaseDrawActionInfo(step), m_index(index), m_selection(std::move(selection))
{}

std::unique_ptr<TBaseActionInfo> TDrawUndeleteObjectAct::MakeInverse() const
{
    return Inverse<TDrawDeleteObjectAct>(m_index, m_selection);
}

bool TDrawUndeleteObjectAct::Apply()
{
    if (!RemoveAt(m_index))
        return false;
    TIndexList others;
    for (const int index : m_selection)
        if (index != m_index)
            others.push_back(index > m_index ? index - 1 : index);
    SelectByIndexes(others);
    return true;
}

// Objects at the end of the list

TAppendAct::TAppendAct(const TDrawStep& step, int count, TIndexList selection)
    : TBaseDrawActionInfo(step), m_count(count), m_selection(std::move(selection))
{}

bool TAppendAct::Apply()
{
    for (int removed = 0; removed < m_count; ++removed)
        if (!RemoveAt(Picture().Count() - 1))
            return false;
    SelectByIndexes(m_selection);
    return true;
}

TUnappendAct::TUnappendAct(const TDrawStep& step, int count, TIndexList selectionBefore)
    : TBaseDrawActionInfo(step), m_count(count), m_selectionBefore(std::move(selectionBefore)),
      m_selectionAfter(StoreSelection(step.Handler))
{
    for (int index = Picture().Count() - count; index < Picture().Count(); ++index)
        Keep(Picture().ObjectAt(index));
}

bool TUnappendAct::Apply()
{
    for (int kept = 0; kept < m_count; ++kept)
        if (!InsertKept(kept, Picture().Count()))
            return false;
    SelectByIndexes(m_selectionAfter);
    return true;
}

TDrawDuplicateAct::TDrawDuplicateAct(const TDrawStep& step, const TIndexList& sources)
    : TAppendAct(step, static_cast<int>(sources.size()), sources)
{}

std::unique_ptr<TBaseActionInfo> TDrawDuplicateAct::MakeInverse() const
{
    return Inverse<TDrawUnduplicateAct>(m_selection);
}

TDrawUnduplicateAct::TDrawUnduplicateAct(const TDrawStep& step, const TIndexList& sources)
    : TUnappendAct(step, static_cast<int>(sources.size()), sources)
{}

std::unique_ptr<TBaseActionInfo> TDrawUnduplicateAct::MakeInverse() const
{
    return Inverse<TDrawDuplicateAct>(m_selectionBefore);
}

TDrawPasteAct::TDrawPasteAct(const TDrawStep& step, int count, TIndexList selection)
    : TAppendAct(step, count, std::move(selection))
{}

std::unique_ptr<TBaseActionInfo> TDrawPasteAct::MakeInverse() const
{
    return Inverse<TDrawUnpasteAct>(m_count, m_selection);
}

TDrawUnpasteAct::TDrawUnpasteAct(const TDrawStep& step, int count, TIndexList selectionBefore)
    : TUnappendAct(step, count, std::move(selectionBefore))
{}

std::unique_ptr<TBaseActionInfo> TDrawUnpasteAct::MakeInverse() const
{
    return Inverse<TDrawPasteAct>(m_count, m_selectionBefore);
}

// Moves

TDrawMoveAct::TDrawMoveAct(const TDrawStep& step, TIndexList indexes)
    : TBaseDrawActionInfo(step), m_indexes(std::move(indexes))
{
    for (const int index : m_indexes) {
        const TGraphObject* object = Picture().ObjectAt(index);
        if (!object)
            throw core::EFail::CreateForObject(this);
        m_corners.push_back(object->GetFrame().TopLeft());
    }
}

std::unique_ptr<TBaseActionInfo> TDrawMoveAct::MakeInverse() const
{
    return Inverse<TDrawMoveAct>(m_indexes);
}

bool TDrawMoveAct::Apply()
{
    for (std::size_t entry = 0; entry < m_indexes.size(); ++entry) {
        TGraphObject* object = Picture().ObjectAt(m_indexes[entry]);
        if (!object)
            return false;
        const TRect before = object->GetBounds();
        const TRPoint offset = m_corners[entry] - object->GetFrame().TopLeft();
        object->MoveBy(offset.X, offset.Y);
        object->Revalidate();
        EditHandler().InvalidateRect(before.United(object->GetBounds()));
    }
    RefreshMonomers(EditHandler());
    SelectByIndexes(m_indexes);
    return true;
}

// Groups

TIndexList MemberPlacesOf(const TPicture& picture, const TIndexList& selection)
{
    const auto* group = selection.size() == 1 ? dynamic_cast<TDrawGroup*>(picture.ObjectAt(selection[0])) : nullptr;
    if (!group)
        throw core::EFail("The selection is not one group");
    TIndexList places(static_cast<std::size_t>(group->Members.Count()));
    std::iota(places.begin(), places.end(), selection[0]);
    return places;
}

TDrawGroupAct::TDrawGroupAct(const TDrawStep& step, TIndexList members)
    : TBaseDrawActionInfo(step), m_members(std::move(members))
{
    std::ranges::sort(m_members);
    if (m_members.empty() || m_members.front() < 0)
        throw core::EFail::CreateForObject(this);
    m_groupIndex = m_members.back() - static_cast<int>(m_members.size()) + 1;
}

std::unique_ptr<TBaseActionInfo> TDrawGroupAct::MakeInverse() const
{
    return Inverse<TDrawUngroupAct>(m_members);
}

bool TDrawGroupAct::Apply()
{
    auto* group = dynamic_cast<TDrawGroup*>(Picture().ObjectAt(m_groupIndex));
    if (!group || group->Members.Count() != std::ssize(m_members))
        return false;
    auto members = group->Members.RemoveAll();
    RemoveAt(m_groupIndex);
    auto place = m_members.begin();
    for (auto& member : members) {
        TGraphObject* object = Picture().InsertObjectAt(*place++, std::move(member));
        if (!object)
            return false;
        object->Revalidate();
    }
    SelectByIndexes(m_members);
    return true;
}

TDrawUngroupAct::TDrawUngroupAct(const TDrawStep& step, TIndexList members)
    : TBaseDrawActionInfo(step), m_members(std::move(members))
{}

std::unique_ptr<TBaseActionInfo> TDrawUngroupAct::MakeInverse() const
{
    return Inverse<TDrawGroupAct>(m_members);
}

bool TDrawUngroupAct::Apply()
{
    TObjectList members;
    for (const int index : m_members)
        members.push_back(Picture().ObjectAt(index));
    bool notAdjacent = false;
    TDrawGroup* group = TDrawGroup::GroupObjects(Picture(), members, notAdjacent);
    if (!group)
        return false;
    DrawHandler().TakeOverSelection({group});
    if (notAdjacent)
        EditHandler().InvalidateRect(group->GetBounds());
    return true;
}

} // namespace qor::drawmode
