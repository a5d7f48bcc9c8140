#include "drawmode/modes/RotateModeHandler.h"

#include "drawmode/modes/Cursors.h"
#include "drawmode/modes/ResizeFrame.h"
#include "editor/drawing/DrawLocalHandler.h"
#include "graphics/geometry/Angles.h"

#include <cmath>

namespace qor::drawmode {

using namespace document;
using namespace editor;
using namespace graphics;

namespace {

constexpr int Tenths = 10;

int DirectionCursor(TRPoint direction)
{
    using namespace EditCursor;
    constexpr float Octant = 45;
    static constexpr std::array Cursors{TurnRight, TurnTopRight,   TurnTop,    TurnTopLeft,
                                        TurnLeft,  TurnBottomLeft, TurnBottom, TurnBottomRight};
    const long octant = std::lround(AngleBetweenVectors({1, 0}, UnitDirection({}, direction)) / Octant);
    return Cursors[static_cast<std::size_t>(octant + std::ssize(Cursors)) % Cursors.size()];
}

} // namespace

TSelectModeHandler::TAlternateMode TRotateModeHandler::CreateAlternateMode() const
{
    return {DrawCommand::Select, std::make_unique<TSelectModeHandler>(DrawHandler())};
}

TObjectHandle TRotateModeHandler::HandleAt(const TGraphObject* object, TPoint point) const
{
    const TObjectHandle part = TSelectModeHandler::HandleAt(object, point);
    return part > TObjectHandle::Body && !IsRotatableObject(*object) ? TObjectHandle::Body : part;
}

int TRotateModeHandler::HandleCursor(TObjectHandle handle, bool held) const
{
    return DirectionCursor(held ? m_current - m_centre : PointToRealPoint(HandleDirection(handle)));
}

void TRotateModeHandler::PrepareHandleDrag(const TRRect& frame, TPoint point)
{
    m_centre = HandlePoint(frame, TObjectHandle::Body);
    m_start = HandlePoint(frame, PressedPart());
    if (m_start == m_centre)
        m_start = PointToRealPoint(point);
    m_current = m_start;
    m_tenthsOfDegree = 0;
}

void TRotateModeHandler::BeginHandleDrag(TPoint point)
{
    DrawHandler().Tracer().RecordAction(TDrawAction::Rotate, TDrawRecordKind::Selection);
    BeginFeedback();
    ShowAngleHint(point);
}

void TRotateModeHandler::DragHandle(TPoint point, int keys)
{
    constexpr int FullTurn = 360 * Tenths;
    const float step = Dragged().RotateSelection(m_centre, m_start, keys, PointToRealPoint(point), m_current);
    if (step != 0)
        FinishStep();
    m_tenthsOfDegree = (m_tenthsOfDegree + RealToIntClamped(step * Tenths)) % FullTurn;
    ShowAngleHint(point);
}

void TRotateModeHandler::DrawDragFeedback(TGraphPort& port)
{
    TSelectModeHandler::DrawDragFeedback(port);
    const TPoint centre = RealPointToPoint(m_centre);
    const TPoint start = RealPointToPoint(m_start);
    port.Pen.SetColor(GuideColour);
    port.DrawLine(centre, start);
    if (const TPoint current = RealPointToPoint(m_current); current != start)
        port.DrawLine(centre, current);
    port.Pen.SetColor(WhiteColor);
}

void TRotateModeHandler::ShowAngleHint(TPoint point) const
{
    ShowHint(EditHandler(), HintNumber(static_cast<float>(m_tenthsOfDegree) / Tenths, 1) + "\xB0", point, HintBeside);
}

} // namespace qor::drawmode
