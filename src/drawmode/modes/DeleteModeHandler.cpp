#include "drawmode/modes/DeleteModeHandler.h"

#include "drawmode/modes/Cursors.h"
#include "editor/drawing/DrawLocalHandler.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/Messages.h"

namespace qor::drawmode {

using namespace document;
using namespace editor;

void TDeleteModeHandler::MouseMove(TPoint point, int keys)
{
    m_lastPoint = point;
    const TPoint way = point - m_pressPoint;
    if (m_state == TState::Idle) {
        SetHighlight(FindObjectAt(point));
    } else if (m_state == TState::Band) {
        m_band.MoveTo(point);
        Selector().SelectInRect(m_band.Rect(), m_bandStartCount, false);
    } else if (std::abs(way.X) + std::abs(way.Y) >= 2 * EditHandler().HitTolerance()) {
        if (!(keys & gui::MK_SHIFT))
            Selector().Clear();
        m_state = TState::Band;
        m_bandStartCount = Selector().Count();
        m_band.Begin(m_pressPoint, point);
    }
}

void TDeleteModeHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    if (m_state != TState::Idle)
        return;
    m_pressPoint = point;
    if (TGraphObject* object = Highlighted() ? Highlighted() : FindObjectAt(point))
        Delete(*object);
    else
        m_state = TState::Pressed;
}

void TDeleteModeHandler::Delete(TGraphObject& object)
{
    TPicture& picture = *EditHandler().Picture;
    SetHighlight(nullptr);
    if (object.IsSelected()) {
        DeleteSelected();
    } else {
        DrawHandler().Tracer().RecordObjectAction(TDrawAction::Delete, TDrawRecordKind::Delete, &object, 0);
        const TRect covered = object.GetBounds().United(picture.LinkedObjects.GetBounds());
        picture.DeleteObject(&object);
        EditHandler().InvalidateRect(covered);
    }
    if (picture.IsEmpty())
        DrawHandler().EnterSelectMode();
}

void TDeleteModeHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (m_state == TState::Band) {
        m_band.MoveTo(point);
        EndBand();
    } else if (std::exchange(m_state, TState::Idle) == TState::Pressed) {
        DrawHandler().EnterSelectMode();
    }
}

void TDeleteModeHandler::EndBand()
{
    m_band.End();
    Selector().SelectInRect(m_band.Rect(), m_bandStartCount, true);
    m_state = TState::Idle;
}

void TDeleteModeHandler::RightButtonDown(TPoint /*point*/, int /*keys*/)
{
    DrawHandler().EnterSelectMode();
}

void TDeleteModeHandler::MouseLeave()
{
    if (m_state == TState::Pressed)
        m_state = TState::Idle;
    SetHighlight(nullptr);
}

void TDeleteModeHandler::KeyUp(int key, std::uint32_t /*keyData*/)
{
    if (key == gui::VK_CONTROL && m_state == TState::Idle && Highlighted())
        SetHighlight(NextObjectBelow(m_lastPoint));
}

int TDeleteModeHandler::CursorId()
{
    return EditCursor::Delete;
}

void TDeleteModeHandler::Deactivate()
{
    if (m_state == TState::Band)
        EndBand();
    MouseLeave();
}

void TDeleteModeHandler::ToggleHighlight()
{
    if (!TDrawSelector::IsSelected(Highlighted()))
        return TObjectHilighter::ToggleHighlight();
    const TMarksDrawing marks(EditHandler());
    for (const TGraphObject* object : Selector().Objects())
        EditHandler().DrawObjectSelection(*object);
}

void TDeleteModeHandler::SelectNone()
{
    SetHighlight(nullptr);
    TObjectHilighter::SelectNone();
}

void TDeleteModeHandler::SelectRange(int first, int count)
{
    SetHighlight(nullptr);
    TObjectHilighter::SelectRange(first, count);
}

void TDeleteModeHandler::TakeOverSelection(const TObjectList& objects)
{
    SetHighlight(nullptr);
    TObjectHilighter::TakeOverSelection(objects);
}

} // namespace qor::drawmode
