#pragma once

#include "editor/structure/modes/ToolHandler.h"
#include "editor/structure/modes/picking/Clickers.h"

namespace qor::editor {

/// The pick mode: base of the tools that work on a selection. A press becomes a click, a band or a drag of the
/// selection, and the arrow keys move the selection.
class TPSModeHandler : public TToolHandler
{
public:
    void LeftButtonDown(TPoint point, int keys) override;
    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void KeyDown(int key, std::uint32_t keyData) override;
    void KeyUp(int key, std::uint32_t keyData) override;
    void DrawFeedback(TGraphPort& port) override;
    /// Ends whatever drag or keyboard move is under way.
    void Deactivate() override;

protected:
    using TToolHandler::TToolHandler;

    virtual TClicker& Clicker() = 0;

    /// Once, when a press has moved past the tolerance. The base drags what it is on, and else starts a band.
    virtual void BeginDrag();
    /// Of the undo step that the base records for a drag of the selection; 0 for none.
    virtual int DragActionCode() const { return 0; }
    /// With the marks hidden, just before the selection is lifted.
    virtual void PrepareDrag();
    virtual void DragStarted() {}
    /// The selection is to follow the mouse. The base ends the band there and redraws the outline.
    virtual void DragTo();
    /// Before the selection is put down.
    virtual void DragEnded() { Owner.AfterLabelMove(); }
    virtual void HoverMark();

    bool InKeyMove() const { return KeyMoveDepth > 0; }
    /// By the mouse or the keys. The selection is then off the page, and shown as an outline.
    bool SelectionLifted() const { return m_liftedFrom.has_value(); }
    void BeginSelectionDrag();
    void BeginBand();

private:
    void HideMarksForDrag();
    void LiftSelection();
    void DropSelection();
    void EndBand();
    void BeginKeyMove();
    void KeyMoveStep(int key);
    void EndKeyMove();

    std::optional<TRect> m_liftedFrom;
};

/// A pick mode that acts on clicks alone; every drag is a band.
class TClickPickHandler : public TPSModeHandler
{
protected:
    using TPSModeHandler::TPSModeHandler;

    void BeginDrag() override { BeginBand(); }
};

} // namespace qor::editor
