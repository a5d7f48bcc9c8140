#include "drawmode/modes/SelectModeHandler.h"

#include "drawmode/DrawToolCommands.h"
#include "drawmode/modes/Cursors.h"
#include "drawmode/modes/Monomers.h"
#include "drawmode/modes/ResizeFrame.h"
#include "drawmode/modes/RotateModeHandler.h"
#include "editor/drawing/DrawLocalHandler.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/Messages.h"
#include "platform/system/Time.h"

namespace qor::drawmode {

using namespace document;
using namespace editor;
using namespace graphics;

namespace {

// For this long after a press, a small movement is taken for a trembling hand.
constexpr std::uint32_t GrabMs = 200;
constexpr std::uint32_t ClickMs = 300;

int FlagOfKey(int key)
{
    return key == gui::VK_SHIFT ? gui::MK_SHIFT : key == gui::VK_CONTROL ? gui::MK_CONTROL : 0;
}

} // namespace

void TSelectModeHandler::ResetDragState()
{
    ResetHighlight();
    m_state = TState::Idle;
    m_feedback.Clear();
}

void TSelectModeHandler::Activate()
{
    SetHighlight(nullptr);
    ResetDragState();
    EditHandler().RefreshMouse();
    DrawHandler().UpdateCommandStates();
}

void TSelectModeHandler::Deactivate()
{
    if (m_state == TState::Band)
        EndBand(m_lastPoint);
    else if (m_dragged)
        EndFeedback();
    MouseLeave();
}

void TSelectModeHandler::DeleteSelected()
{
    MouseLeave();
    TObjectHilighter::DeleteSelected();
}

void TSelectModeHandler::IdleUpdate()
{
    // The time limits of a press run out while the mouse rests too.
    if (m_state == TState::Pressed)
        EditHandler().RefreshMouse();
}

TSelectModeHandler::TAlternateMode TSelectModeHandler::CreateAlternateMode() const
{
    return {ToolCommand::Rotate, std::make_unique<TRotateModeHandler>(DrawHandler())};
}

void TSelectModeHandler::SwitchToAlternateMode()
{
    TAlternateMode alternate = CreateAlternateMode();
    DrawHandler().SetMode(alternate.Command, std::move(alternate.Mode));
}

// Input

void TSelectModeHandler::MouseMove(TPoint point, int keys)
{
    m_keys = keys;
    const bool moved = std::exchange(m_lastPoint, point) != point;
    if (m_state == TState::Idle) {
        Hover(point);
    } else if (m_state == TState::Pressed) {
        DecideDrag(point, keys);
    } else if (moved && m_state == TState::Band) {
        m_band.MoveTo(point);
        Selector().SelectInRect(m_band.Rect(), m_bandStartCount, false);
    } else if (moved && m_dragged) {
        DragTo(point, keys);
        EditHandler().FlushTracking();
    }
}

void TSelectModeHandler::LeftButtonDown(TPoint point, int keys)
{
    if (m_state != TState::Idle)
        return;
    // A command may have taken the highlight away since the mouse last moved.
    if (!Highlighted())
        Hover(point);
    m_keys = keys;
    m_pressPoint = point;
    m_pressTime = system::GetTickCount();
    m_state = TState::Pressed;

    m_pressedPart = HandleAt(Highlighted(), point);
    if (m_pressedPart > TObjectHandle::Body) {
        m_press = TPress::Handle;
        TRRect frame = Highlighted()->GetExtent();
        NormalizeRealRect(frame);
        PrepareHandleDrag(frame, point);
    } else {
        m_pressedPart = Highlighted() ? TObjectHandle::Body : TObjectHandle::None;
        m_press = TDrawSelector::IsSelected(Highlighted()) ? TPress::Selected : TPress::Unselected;
    }
}

void TSelectModeHandler::LeftButtonUp(TPoint point, int keys)
{
    if (m_state == TState::Band)
        EndBand(point);
    else if (m_state == TState::Pressed)
        Click(keys);
    else if (m_dragged)
        EndFeedback();
}

void TSelectModeHandler::DoubleClick(TPoint /*point*/, int /*keys*/)
{
    if (!Highlighted())
        return;
    if (Highlighted()->TypeCode() == TObjectType::OleObject) {
        SetHighlight(nullptr);
        DrawHandler().ExecuteObjectVerb(0);
    } else {
        DrawHandler().SendInterfaceCommand(ifcFillObjectsPanel);
    }
}

void TSelectModeHandler::RightButtonDown(TPoint /*point*/, int /*keys*/)
{
    SwitchToAlternateMode();
}

void TSelectModeHandler::MouseLeave()
{
    if (m_state == TState::Pressed)
        m_state = TState::Idle;
    if (m_state == TState::Idle)
        SetHighlight(nullptr);
}

void TSelectModeHandler::KeyDown(int key, std::uint32_t /*keyData*/)
{
    m_keys |= FlagOfKey(key);
    if (FlagOfKey(key) != 0 && (m_state == TState::Idle || m_state == TState::Pressed))
        EditHandler().UpdateCursor();
}

void TSelectModeHandler::KeyUp(int key, std::uint32_t /*keyData*/)
{
    m_keys &= ~FlagOfKey(key);
    if (key == gui::VK_CONTROL && m_state == TState::Idle && Highlighted() && !Highlighted()->IsSelected())
        SetHighlight(NextObjectBelow(m_lastPoint));
    EditHandler().UpdateCursor();
}

// Pointing and clicking

TObjectHandle TSelectModeHandler::HandleAt(const TGraphObject* object, TPoint point) const
{
    return Selector().HitHandle(object, point);
}

void TSelectModeHandler::Hover(TPoint point)
{
    for (TGraphObject* object : Selector().Objects())
        if (Selector().HitHandle(object, point) > TObjectHandle::Body)
            return SetHighlight(object);
    SetHighlight(FindObjectAt(point));
}

void TSelectModeHandler::SelectHighlighted(int keys)
{
    if (!(keys & gui::MK_SHIFT))
        Selector().ClearQuiet();
    Selector().Add(Highlighted());
}

void TSelectModeHandler::Click(int keys)
{
    m_state = TState::Idle;
    if (m_press == TPress::Handle)
        SwitchToAlternateMode();
    else if (m_press == TPress::Unselected)
        SelectHighlighted(keys);
    else if (keys & gui::MK_SHIFT)
        Selector().Remove(Highlighted());
}

void TSelectModeHandler::DecideDrag(TPoint point, int keys)
{
    const bool held = system::GetTickCount() - m_pressTime >= (m_press == TPress::Unselected ? GrabMs : ClickMs);
    const TPoint way = point - m_pressPoint;
    if (Highlighted() && !held && (std::abs(way.X) + std::abs(way.Y)) / 2 < EditHandler().HitTolerance())
        return;
    if (m_press == TPress::Unselected && Highlighted() && held) {
        SelectHighlighted(keys);
        m_press = TPress::Selected;
    }
    if (m_press == TPress::Unselected)
        return BeginBand(point, keys);
    if (Selector().IsEmpty())
        return;

    DrawMarks();
    if (m_press == TPress::Selected) {
        BeginMove(keys);
    } else {
        m_state = TState::DraggingHandle;
        BeginHandleDrag(point);
    }
    // The way that decided counts as the first step.
    if (point != m_pressPoint)
        DragTo(point, keys);
    EditHandler().FlushTracking();
    EditHandler().UpdateCursor();
}

void TSelectModeHandler::DragTo(TPoint point, int keys)
{
    if (m_state == TState::DraggingHandle)
        DragHandle(point, keys);
    else
        Move(point, keys);
}

// The band

void TSelectModeHandler::BeginBand(TPoint point, int keys)
{
    if (!(keys & gui::MK_SHIFT))
        Selector().Clear();
    SetHighlight(nullptr);
    m_state = TState::Band;
    m_bandStartCount = Selector().Count();
    m_band.Begin(m_pressPoint, point);
}

void TSelectModeHandler::EndBand(TPoint point)
{
    m_band.MoveTo(point);
    m_band.End();
    Selector().SelectInRect(m_band.Rect(), m_bandStartCount, true);
    m_state = TState::Idle;
}

// Moving

void TSelectModeHandler::BeginMove(int keys)
{
    if (keys & gui::MK_CONTROL) {
        m_state = TState::Duplicating;
        DrawHandler().Tracer().RecordAction(TDrawAction::Duplicate, TDrawRecordKind::Duplicate);
        ResetHighlight(Selector().Duplicate(Highlighted()));
    } else {
        m_state = TState::Moving;
        DrawHandler().Tracer().RecordAction(TDrawAction::Move, TDrawRecordKind::Move);
    }
    BeginFeedback();
    m_dragStart = PointToRealPoint(m_pressPoint);
    EditHandler().SnapToGrid(m_dragStart);
    m_dragPoint = m_dragStart;
    ShowMoveHint(m_pressPoint);
}

void TSelectModeHandler::Move(TPoint point, int keys)
{
    // With its corner on the grid, and moved by whole steps, the selection stays on the grid.
    TRPoint corner = Dragged().Bounds().TopLeft();
    TRPoint onGrid = corner;
    EditHandler().SnapToGrid(onGrid);
    Dragged().MoveSelection(corner, corner, 0, onGrid);
    m_dragged->AccumulateTransform();

    TRPoint step = PointToRealPoint(point) - m_dragPoint;
    EditHandler().SnapToGrid(step);
    Dragged().MoveSelection(m_dragStart, m_dragPoint, keys, m_dragPoint + step);
    FinishStep();
    ShowMoveHint(point);
}

void TSelectModeHandler::ShowMoveHint(TPoint point)
{
    const TRPoint offset = EditHandler().ToUserUnits(m_dragPoint - m_dragStart);
    ShowHint(EditHandler(), "dx:" + HintNumber(offset.X, 2) + " dy:" + HintNumber(offset.Y, 2), point, HintBelow);
}

// Resizing

void TSelectModeHandler::PrepareHandleDrag(const TRRect& frame, TPoint /*point*/)
{
    m_startFrame = m_frame = frame;
    m_scale = {1, 1};
}

void TSelectModeHandler::BeginHandleDrag(TPoint point)
{
    DrawHandler().Tracer().RecordAction(TDrawAction::Stretch, TDrawRecordKind::Selection);
    BeginFeedback();
    ShowSizeHint(point);
}

void TSelectModeHandler::DragHandle(TPoint point, int keys)
{
    // The handles stand off from the frame.
    TRPoint edge =
        PointToRealPoint(point) - PointToRealPoint(HandleDirection(m_pressedPart)) * (2 * EditHandler().HitTolerance());
    EditHandler().SnapToGrid(edge);
    TRRect target = ComputeResizeFrame(m_startFrame, m_pressedPart, edge, keys);
    Dragged().MapRect(m_frame, target);
    m_scale = {m_scale.X * Dragged().LastTransform().Sx, m_scale.Y * Dragged().LastTransform().Sy};
    FinishStep();
    ShowSizeHint(point);
}

void TSelectModeHandler::ShowSizeHint(TPoint point)
{
    const auto percent = [](float factor) { return HintNumber(100 * factor, 2) + "%"; };
    const std::string width = "w:" + percent(m_scale.X);
    const std::string height = "h:" + percent(m_scale.Y);
    std::string text = HandleDirection(m_pressedPart).X != 0 ? width : height;
    if (IsCornerHandle(m_pressedPart))
        text = m_keys & gui::MK_SHIFT ? width + " " + height : percent(m_scale.X);
    ShowHint(EditHandler(), text, point, HintBelow);
}

// Feedback

void TSelectModeHandler::BeginFeedback()
{
    Selector().HideSelected();
    m_dragged.emplace(DrawHandler(), Highlighted());
    DrawDragFeedback(m_feedback);
    const TRect covered = Selector().SelectionBounds();
    EditHandler().BeginBufferedTracking(&covered);
}

void TSelectModeHandler::DrawDragFeedback(TGraphPort& port)
{
    Dragged().DrawOutlines(port);
}

void TSelectModeHandler::FinishStep()
{
    m_dragged->AccumulateTransform();
    TGraphPort* screen = EditHandler().FeedbackPort;
    if (screen)
        m_feedback.ReplayTo(*screen);
    m_feedback.Clear();
    m_feedback.AttachScreenPort(screen);
    DrawDragFeedback(m_feedback);
    m_feedback.DetachScreenPort();
}

void TSelectModeHandler::EndFeedback()
{
    // Ending a buffered drag repaints all that it has drawn on.
    HideHint();
    m_feedback.Clear();
    EditHandler().EndTracking();
    m_state = TState::Finishing;
    EditHandler().UpdateCursor();

    m_dragged->Finish();
    m_dragged.reset();
    Selector().ShowSelected();
    Selector().KeepInSpace();
    Selector().RevalidateSelected();
    Selector().RepaintSelection(true);
    RefreshMonomers(EditHandler());
    m_state = TState::Idle;
    DrawMarks();
}

void TSelectModeHandler::DrawMarks()
{
    if (m_state == TState::Idle || m_state == TState::Pressed || m_state == TState::Band)
        TObjectHilighter::DrawMarks();
}

void TSelectModeHandler::DrawFeedback(TGraphPort& port)
{
    if (!EditHandler().IsTracking())
        return;
    m_band.Draw(&port);
    m_feedback.ReplayTo(port);
}

// Cursors

int TSelectModeHandler::HandleCursor(TObjectHandle handle, bool /*held*/) const
{
    const TPoint direction = HandleDirection(handle);
    if (IsCornerHandle(handle))
        return direction.X == direction.Y ? EditCursor::SizeFalling : EditCursor::SizeRising;
    return direction.X != 0 ? EditCursor::SizeAcross : EditCursor::SizeUpright;
}

int TSelectModeHandler::PartCursor(TObjectHandle part, bool held) const
{
    if (part == TObjectHandle::None)
        return EditCursor::Arrow;
    if (part == TObjectHandle::Body)
        return m_keys & gui::MK_CONTROL ? EditCursor::Copy : EditCursor::Move;
    return HandleCursor(part, held);
}

int TSelectModeHandler::CursorId()
{
    switch (m_state) {
    case TState::Idle:
        return PartCursor(HandleAt(Highlighted(), m_lastPoint), false);
    case TState::Pressed:
    case TState::DraggingHandle:
        return m_press == TPress::Unselected ? EditCursor::Arrow : PartCursor(m_pressedPart, true);
    case TState::Moving:
        return EditCursor::Move;
    case TState::Duplicating:
        return EditCursor::Copy;
    case TState::Finishing:
        return EditCursor::Busy;
    default:
        return EditCursor::Arrow;
    }
}

} // namespace qor::drawmode
