#include "drawmode/creators/SimpleShapeCreator.h"

#include "platform/gui/Messages.h"

#include <cmath>
#include <numbers>

namespace qor::drawmode {

using namespace graphics;

TRRect TSimpleShapeCreator::Box() const
{
    TRRect box{Start, Corner};
    NormalizeRealRect(box);
    return box;
}

void TSimpleShapeCreator::LeftButtonDown(TPoint point, int /*keys*/)
{
    m_press = EditHandler().IsTracking() ? std::nullopt : std::optional(point);
}

void TSimpleShapeCreator::MouseMove(TPoint point, int keys)
{
    if (m_press && (keys & gui::MK_LBUTTON)) {
        const TPoint moved = point - *m_press;
        if (std::max(std::abs(moved.X), std::abs(moved.Y)) >= EditHandler().HitTolerance())
            BeginDrag();
    }
    if (m_dragging)
        DragTo(point, keys);
}

void TSimpleShapeCreator::BeginDrag()
{
    Anchor = Snapped(*m_press);
    m_press.reset();
    Selector().Clear();
    EditHandler().BeginTracking();
    m_dragging = true;
}

void TSimpleShapeCreator::DragTo(TPoint point, int keys)
{
    Start = Anchor;
    if (keys & gui::MK_SHIFT)
        ConstrainShift(PointToRealPoint(point));
    else
        Corner = Snapped(point);
    if (keys & gui::MK_CONTROL)
        CentreOnAnchor();
    Preview.Show([this](TGraphPort& port) { DrawOutline(port); });
}

void TSimpleShapeCreator::EndDrag()
{
    m_press.reset();
    Preview.Hide();
    if (std::exchange(m_dragging, false))
        EditHandler().EndTracking();
}

void TSimpleShapeCreator::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (!m_dragging && !m_press)
        return;
    const bool clicked = !m_dragging;
    EndDrag();
    if (clicked && !TakesClicks())
        return DrawHandler().EnterSelectMode();
    if (clicked) {
        Selector().Clear();
        Start = Corner = PointToRealPoint(point);
    }
    Complete();
}

void TSimpleShapeCreator::RightButtonDown(TPoint /*point*/, int keys)
{
    if (!(keys & gui::MK_LBUTTON))
        DrawHandler().EnterSelectMode();
}

void TSimpleShapeCreator::Deactivate()
{
    EndDrag();
}

void TSimpleShapeCreator::Complete()
{
    EndUse(PlaceObject(CreateObject()));
}

void TSimpleShapeCreator::DrawOutline(TGraphPort& port)
{
    port.DrawRectangle(RealRectToRect(Box()));
}

void TSimpleShapeCreator::ConstrainShift(TRPoint mouse)
{
    const float side = std::round(RealPointDistance(Anchor, mouse) / std::numbers::sqrt2_v<float>);
    Corner = Anchor + TRPoint(mouse.X >= Anchor.X ? side : -side, mouse.Y >= Anchor.Y ? side : -side);
}

void TSimpleShapeCreator::CentreOnAnchor()
{
    Start = Anchor * 2 - Corner;
}

} // namespace qor::drawmode
