#pragma once

#include "editor/structure/modes/picking/PSModeHandler.h"

namespace qor::editor {

/// "Select/Move". Ctrl drags a copy, and Shift keeps the drag on one axis.
class TMoveHandler final : public TPSModeHandler
{
public:
    explicit TMoveHandler(TMolLocalHandler& owner) : TPSModeHandler(owner) {}

    void LeftButtonDown(TPoint point, int keys) override;
    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void DoubleClick(TPoint point, int keys) override;
    TModeCursorState CursorState() const override { return {.Copying = m_copying}; }

private:
    TClicker& Clicker() override { return m_clicker; }
    void PrepareDrag() override;
    void DragStarted() override;
    void DragTo() override;
    void HoverMark() override;
    void ShowDisplacement();

    TClicker m_clicker{*this};
    bool m_copying = false;
    /// Tells how far the selection has really gone, snapping included. Null when only drawing objects are dragged.
    const TEdAtom* m_gripAtom = nullptr;
    TRPoint m_gripStart;
    TRPoint m_moved;
};

} // namespace qor::editor
