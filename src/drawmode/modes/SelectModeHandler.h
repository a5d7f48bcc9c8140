#pragma once

#include "document/editing/ListPort.h"
#include "drawmode/modes/DragFeedback.h"
#include "drawmode/modes/DraggedSelection.h"
#include "drawmode/modes/ObjectHilighter.h"

#include <optional>

namespace qor::drawmode {

/// The select tool: clicks and bands select, dragging an object moves the selection (with Ctrl a copy of it), and
/// dragging a handle resizes it.
class TSelectModeHandler : public TObjectHilighter
{
public:
    explicit TSelectModeHandler(editor::TDrawLocalHandler& drawHandler) : TObjectHilighter(drawHandler) {}

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void DoubleClick(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    void MouseLeave() override;
    void KeyDown(int key, std::uint32_t keyData) override;
    void KeyUp(int key, std::uint32_t keyData) override;

    void DrawMarks() override;
    void DrawFeedback(graphics::TGraphPort& port) override;
    int CursorId() override;

    void Activate() override;
    /// A drag ends where it has got to.
    void Deactivate() override;
    void Restart() override { ResetDragState(); }
    void DeleteSelected() override;
    void IdleUpdate() override;
    bool HasPendingIdleWork() override { return m_state == TState::Pressed; }

protected:
    using TObjectHandle = document::TObjectHandle;

    struct TAlternateMode
    {
        int Command = 0;
        std::unique_ptr<TDrawModeHandler> Mode;
    };

    /// What a right click, or a click on a handle, switches to.
    virtual TAlternateMode CreateAlternateMode() const;
    /// `None` unless the object is selected.
    virtual TObjectHandle HandleAt(const graphics::TGraphObject* object, TPoint point) const;
    virtual int HandleCursor(TObjectHandle handle, bool held) const;

    // Dragging a handle, which here resizes. `frame` is the extent of the handle's object.
    virtual void PrepareHandleDrag(const TRRect& frame, TPoint point);
    virtual void BeginHandleDrag(TPoint point);
    virtual void DragHandle(TPoint point, int keys);
    /// Draws what follows the mouse.
    virtual void DrawDragFeedback(graphics::TGraphPort& port);

    TObjectHandle PressedPart() const { return m_pressedPart; }
    /// Takes the selection out of the picture on the screen, and shows its outlines.
    void BeginFeedback();
    /// Only between `BeginFeedback` and the release.
    editor::TDrawSelector& Dragged() { return m_dragged->Objects(); }
    /// Follows each change of `Dragged`.
    void FinishStep();

private:
    enum class TState : std::uint8_t
    {
        Idle,
        Pressed,
        Band,
        Moving,
        Duplicating,
        DraggingHandle,
        Finishing
    };

    enum class TPress : std::uint8_t
    {
        Unselected,
        Selected,
        Handle
    };

    void ResetDragState();
    void SwitchToAlternateMode();
    void Hover(TPoint point);
    void DecideDrag(TPoint point, int keys);
    void DragTo(TPoint point, int keys);
    void Click(int keys);
    void SelectHighlighted(int keys);
    void BeginBand(TPoint point, int keys);
    void EndBand(TPoint point);
    void BeginMove(int keys);
    void Move(TPoint point, int keys);
    void ShowMoveHint(TPoint point);
    void ShowSizeHint(TPoint point);
    void EndFeedback();
    int PartCursor(TObjectHandle part, bool held) const;

    TState m_state = TState::Idle;
    TPoint m_lastPoint;
    /// MK_ flags, from the last mouse or key event.
    int m_keys = 0;

    TPress m_press = TPress::Unselected;
    TObjectHandle m_pressedPart = TObjectHandle::None;
    TPoint m_pressPoint;
    std::uint32_t m_pressTime = 0;

    TRubberBand m_band{EditHandler()};
    int m_bandStartCount = 0;

    std::optional<TDraggedSelection> m_dragged;
    /// What the drag has on the screen.
    document::TListPort m_feedback;
    TRPoint m_dragStart;
    TRPoint m_dragPoint;
    TRRect m_startFrame;
    TRRect m_frame;
    TRPoint m_scale{1, 1};
};

} // namespace qor::drawmode
