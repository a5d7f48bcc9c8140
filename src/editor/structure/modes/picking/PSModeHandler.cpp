#include "editor/structure/modes/picking/PSModeHandler.h"

#include "platform/gui/Keyboard.h"
#include "platform/gui/Messages.h"

namespace qor::editor {

namespace {

/// Zero for a key that is no arrow.
TRPoint StepOfKey(int key)
{
    constexpr int Step = 5;
    switch (key) {
    case gui::VK_LEFT:
        return {-Step, 0};
    case gui::VK_UP:
        return {0, -Step};
    case gui::VK_RIGHT:
        return {Step, 0};
    case gui::VK_DOWN:
        return {0, Step};
    default:
        return {};
    }
}

bool IsArrowKey(int key)
{
    return StepOfKey(key) != TRPoint{};
}

} // namespace

// The mouse

void TPSModeHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    if (InKeyMove())
        return;
    ClearHintText();
    ResetBand(point);
    DeselectOnFinish = false;
    Pressed = true;
    HadSelection = Owner.HasSelection();
    Clicker().Picked = false;
}

void TPSModeHandler::MouseMove(TPoint point, int /*keys*/)
{
    if (InKeyMove())
        return;
    if (Pressed && HasLeftAnchor()) {
        Pressed = false;
        BeginDrag();
    }
    if (SelectionLifted()) {
        DragTo();
    } else if (BandActive) {
        BandCorner = point;
        SelectInBand();
        RedrawFeedback();
    } else {
        HoverMark();
    }
}

void TPSModeHandler::LeftButtonUp(TPoint /*point*/, int /*keys*/)
{
    if (InKeyMove())
        return;
    if (SelectionLifted()) {
        DropSelection();
    } else {
        EndBand();
        Clicker().ButtonUp();
    }
    ResetBand();
}

void TPSModeHandler::HoverMark()
{
    const THit hit = Owner.SelectFragmentMarks(CurrentPoint);
    TGraphObject* object = hit ? nullptr : Owner.HitTestGraphics(CurrentPoint);
    const bool selected = object && Owner.GraphicSelector.Contains(object);
    Owner.OverSelection |= selected;
    // An atom's highlight would keep a copy of the object's.
    if (!hit)
        Owner.SetHotObject(nullptr);
    Owner.GraphicSelector.SetHotObject(selected || IsDragging() ? nullptr : object);
    Owner.SetHotObject(hit.Atom, hit.Bond);
}

void TPSModeHandler::DrawFeedback(TGraphPort& port)
{
    if (!BeginFeedback(port))
        return;
    if (SelectionLifted()) {
        Owner.RecordDragOutline(Picture(), Feedback);
        EndFeedback();
    } else if (BandActive) {
        DrawBand();
    }
}

void TPSModeHandler::Deactivate()
{
    KeyMoveDepth = 0;
    Pressed = false;
    EndBand();
    if (SelectionLifted())
        DropSelection();
}

// The band

void TPSModeHandler::BeginBand()
{
    Owner.ClearHotObject();
    Owner.EraseMarks();
    if (ShiftHeld())
        Owner.SaveSelection(TSaveSelection::PutAside);
    else
        Owner.ClearSelection();
    BandActive = true;
    Owner.DrawMarks();
    EditHandler().BeginTracking();
}

void TPSModeHandler::EndBand()
{
    if (!BandActive)
        return;
    EndCapture();
    Owner.EraseMarks();
    BandActive = false;
    Owner.SaveSelection(TSaveSelection::BringBack);
    PickHotObject();
    Owner.DrawMarks();
}

// Dragging the selection

void TPSModeHandler::BeginDrag()
{
    Clicker().PressSelect();
    if (Owner.IsOverSelection(BandAnchor))
        BeginSelectionDrag();
    else
        BeginBand();
}

void TPSModeHandler::BeginSelectionDrag()
{
    HideMarksForDrag();
    PrepareDrag();
    LiftSelection();
    DragStarted();
}

void TPSModeHandler::PrepareDrag()
{
    if (const int action = DragActionCode())
        Undo().RecordSelection(action);
}

void TPSModeHandler::DragTo()
{
    BandCorner = CurrentPoint;
    RedrawFeedback();
}

void TPSModeHandler::HideMarksForDrag()
{
    Owner.ClearHotObject();
    Owner.HideMarks();
    Owner.SuppressMarks = true;
}

void TPSModeHandler::LiftSelection()
{
    Owner.SetSelectionVisible(false);
    TRect bounds;
    Owner.ChangedBounds(bounds, true, false);
    Owner.BeforeLabelMove();
    StartCapture(&bounds);
    m_liftedFrom = bounds;
    // The mode's own marks stay in view.
    DrawMarks();
    RedrawFeedback();
}

void TPSModeHandler::DropSelection()
{
    EraseMarks();
    EndCapture();
    DragEnded();
    FinishEdit(*std::exchange(m_liftedFrom, std::nullopt));
    Owner.SuppressMarks = false;
    PickHotObject();
    Owner.DrawMarks();
    StructuresChanged();
}

// The keys

void TPSModeHandler::KeyDown(int key, std::uint32_t keyData)
{
    if (IsArrowKey(key)) {
        if (!IsKeyRepeat(keyData))
            BeginKeyMove();
        KeyMoveStep(key);
    } else if (!InKeyMove() && TrackModifier(key, keyData, true)) {
        ReplayMouseMove();
    }
}

void TPSModeHandler::KeyUp(int key, std::uint32_t keyData)
{
    if (IsArrowKey(key))
        EndKeyMove();
    else if (!InKeyMove() && TrackModifier(key, keyData, false))
        ReplayMouseMove();
}

void TPSModeHandler::BeginKeyMove()
{
    if (InKeyMove()) {
        ++KeyMoveDepth;
        return;
    }
    if (ButtonDown || Owner.IsSelectionEmpty())
        return;
    KeyMoveDepth = 1;
    DeselectOnFinish = false;
    Undo().RecordMove(MolAction::Move);
    HideMarksForDrag();
    LiftSelection();
}

void TPSModeHandler::KeyMoveStep(int key)
{
    if (!InKeyMove())
        return;
    const TRPoint step = StepOfKey(key);
    Owner.MoveSelectionBy(step.X, step.Y);
    RedrawFeedback();
}

void TPSModeHandler::EndKeyMove()
{
    if (InKeyMove() && --KeyMoveDepth == 0)
        DropSelection();
}

} // namespace qor::editor
