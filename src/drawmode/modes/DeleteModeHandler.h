#pragma once

#include "drawmode/modes/DragFeedback.h"
#include "drawmode/modes/ObjectHilighter.h"

namespace qor::drawmode {

/// The eraser: a click deletes an object, or the whole selection when it is part of that. A band only selects.
class TDeleteModeHandler final : public TObjectHilighter
{
public:
    explicit TDeleteModeHandler(editor::TDrawLocalHandler& drawHandler) : TObjectHilighter(drawHandler) {}

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    void MouseLeave() override;
    void KeyUp(int key, std::uint32_t keyData) override;
    void DrawFeedback(graphics::TGraphPort& port) override { m_band.Draw(&port); }
    int CursorId() override;
    void Deactivate() override;
    /// Frames all that a click would delete.
    void ToggleHighlight() override;

    // The highlight depends on the selection, so it goes before that changes.
    void SelectNone() override;
    void SelectRange(int first, int count) override;
    void TakeOverSelection(const document::TObjectList& objects) override;

private:
    enum class TState : std::uint8_t
    {
        Idle,
        Pressed,
        Band
    };

    void Delete(graphics::TGraphObject& object);
    void EndBand();

    TState m_state = TState::Idle;
    TPoint m_lastPoint;
    TPoint m_pressPoint;
    TRubberBand m_band{EditHandler()};
    int m_bandStartCount = 0;
};

} // namespace qor::drawmode
