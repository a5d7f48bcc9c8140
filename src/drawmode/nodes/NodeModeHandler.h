#pragma once

#include "drawmode/modes/DragFeedback.h"
#include "drawmode/modes/ObjectHilighter.h"
#include "drawmode/nodes/NodeObjHandler.h"

namespace qor::drawmode {

/// The node tool. It edits one shape at a time, which stands for the selection while the selector stays empty.
class TNodeModeHandler final : public TObjectHilighter
{
public:
    explicit TNodeModeHandler(editor::TDrawLocalHandler& drawHandler) : TObjectHilighter(drawHandler) {}

    /// Null when nothing is edited.
    graphics::TGraphObject* EditedObject() const { return m_handler ? m_handler->Object() : nullptr; }

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    void MouseLeave() override;

    void DrawMarks() override;
    void DrawFeedback(graphics::TGraphPort& port) override;
    int CursorId() override;

    /// Edits the first selected object that has nodes.
    void Activate() override;
    /// Selects the edited object.
    void Deactivate() override;
    bool HandleCommand(int command) override;
    bool UpdateModeCommandStates() override;

    bool GetSelectionBounds(TRect& bounds) override;
    bool IsSelectionEmpty() override { return !EditedObject(); }
    void CopySelection(document::TPicture& target) override;
    void SelectNone() override { SetObjectHandler(nullptr); }
    void SelectRange(int first, int count) override;
    void DeleteSelected() override;
    void HandOverSelection(document::TObjectList& objects) override;
    void TakeOverSelection(const document::TObjectList& objects) override;
    void ApplyStyleRecord(const graphics::TStyleRecord& record) override { ApplyStyleRecords({&record, 1}); }
    void ApplyStyleRecords(std::span<const editor::TDrStyleInfo> records) override;

private:
    enum class TState : std::uint8_t
    {
        Idle,
        Pressed,
        Dragging,
        Band
    };

    /// Null for an object without nodes.
    std::unique_ptr<TNodeObjHandler> CreateObjectHandler(graphics::TGraphObject* object) const;
    void SetObjectHandler(std::unique_ptr<TNodeObjHandler> handler);
    void EditFirstOf(const std::vector<int>& indexes);
    void DisableNodeCommands() const;
    void DrawNodeMarks() const;
    TNodePart PartAt(TPoint point) const { return m_handler ? m_handler->PartAt(point) : TNodePart::None; }

    void Hover(TPoint point);
    void DecideDrag(TPoint point);
    void Click();
    void BeginDrag();
    void EndDrag();
    void EndBand();

    TState m_state = TState::Idle;
    std::unique_ptr<TNodeObjHandler> m_handler;
    TPoint m_lastPoint;
    TPoint m_pressPoint;
    int m_pressKeys = 0;
    /// Chosen while idle, and kept during a drag.
    int m_cursor = 0;
    TRubberBand m_band{EditHandler()};
};

} // namespace qor::drawmode
