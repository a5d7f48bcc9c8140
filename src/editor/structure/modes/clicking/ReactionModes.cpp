#include "editor/structure/modes/clicking/ReactionModes.h"

#include "exchange/builders/ReactionObjects.h"

namespace qor::editor {

using namespace exchange;
using graphics::PointToRealPoint;

namespace {

TReactionArrowKind ArrowKindOf(int command)
{
    return static_cast<TReactionArrowKind>(command - MolCommand::ReactionArrows.First);
}

} // namespace

TBaseGraphObjHandler::TBaseGraphObjHandler(TMolLocalHandler& owner) : TToolHandler(owner)
{
    HitKind = THitKind::Nothing;
}

TGraphObject* TBaseGraphObjHandler::NextObjectAt(TPoint point, const TGraphObject* below) const
{
    for (int index = below ? Picture().IndexOf(below) : Picture().Count(); index-- > 0;)
        if (TGraphObject* object = Picture().ObjectAt(index); object->HitTest(point, EditHandler().HitTolerance()))
            return object;
    return nullptr;
}

void TBaseGraphObjHandler::SetHotObject(TGraphObject* object)
{
    if (object == m_hotObject)
        return;
    EraseMarks();
    m_hotObject = object;
    DrawMarks();
}

void TBaseGraphObjHandler::MouseMove(TPoint point, int /*keys*/)
{
    if (IsTracking()) {
        SnapPointToGrid(point);
        BandCorner = point;
        return RedrawFeedback();
    }
    TGraphObject* object = NextObjectAt(point, nullptr);
    while (object && !Accepts(*object))
        object = NextObjectAt(point, object);
    SetHotObject(object);
}

void TBaseGraphObjHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    SnapPointToGrid(point);
    ResetBand(point);
    EditHandler().BeginTracking();
}

void TBaseGraphObjHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    SnapPointToGrid(point);
    BandCorner = point;
    EndCapture();
}

void TBaseGraphObjHandler::DrawMarks()
{
    if (m_hotObject)
        EditHandler().DrawObjectSelection(*m_hotObject);
}

void TBaseGraphObjHandler::Deactivate()
{
    EndCapture();
    SetHotObject(nullptr);
}

void TBaseGraphObjHandler::DropHotObject(bool erase)
{
    if (erase)
        EraseMarks();
    m_hotObject = nullptr;
    TToolHandler::DropHotObject(erase);
}

TModeCursorState TBaseGraphObjHandler::CursorState() const
{
    TModeCursorState state;
    state.OverObject = m_hotObject != nullptr;
    return state;
}

bool TPlaceGraphObjHandler::Accepts(const TGraphObject& object) const
{
    return PlacesPlus() ? IsPlusSign(&object) : IsReactionArrow(&object, true);
}

void TPlaceGraphObjHandler::DrawFeedback(TGraphPort& port)
{
    if (!PlacesPlus() && BeginFeedback(port))
        Feedback.DrawLine(BandAnchor, BandCorner);
}

void TPlaceGraphObjHandler::LeftButtonUp(TPoint point, int keys)
{
    TBaseGraphObjHandler::LeftButtonUp(point, keys);
    WithMarksHidden([&] {
        if (m_hotObject)
            RemoveHotObject();
        else
            Place(HasLeftAnchor() ? CreateAlongDrag() : CreateAtPoint());
    });
    ResetBand();
}

std::unique_ptr<TGraphObject> TPlaceGraphObjHandler::CreateAtPoint() const
{
    if (PlacesPlus())
        return CreatePlusSign(Picture(), BandCorner);
    return CreateReactionArrow(Picture(), PointToRealPoint(BandCorner), std::nullopt, ArrowKindOf(m_command));
}

std::unique_ptr<TGraphObject> TPlaceGraphObjHandler::CreateAlongDrag() const
{
    if (PlacesPlus())
        return CreateAtPoint();
    return CreateReactionArrow(Picture(), PointToRealPoint(BandAnchor), PointToRealPoint(BandCorner),
                               ArrowKindOf(m_command));
}

void TPlaceGraphObjHandler::Place(std::unique_ptr<TGraphObject> object)
{
    Undo().RecordNewObject(MolAction::CreateObject, Picture().Count());
    InvalidateGrown(Picture().AddObject(std::move(object))->GetBounds());
}

void TPlaceGraphObjHandler::RemoveHotObject()
{
    TGraphObject& object = *std::exchange(m_hotObject, nullptr);
    const TRect bounds = object.GetBounds();
    Undo().RecordDeletedObject(MolAction::DeleteObject, object);
    Owner.RemoveGraphicObject(object);
    InvalidateGrown(bounds);
}

} // namespace qor::editor
