#pragma once

#include "editor/structure/modes/ToolHandler.h"

namespace qor::editor {

/// "Draw Chains": a zigzag grows along the drag. Until the release its atoms are selected and shown as feedback.
class TDrawChainHandler final : public TToolHandler
{
public:
    using TToolHandler::TToolHandler;

    void LeftButtonDown(TPoint point, int keys) override;
    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void KeyDown(int key, std::uint32_t keyData) override;
    void DrawFeedback(TGraphPort& port) override;
    void Deactivate() override { FinishChain(); }

private:
    void BuildChain();
    void ResizeChain(int count);
    void ShowCount();
    void FinishChain();

    /// Null between presses.
    TEdAtom* m_startAtom = nullptr;
    bool m_startedOnAtom = false;
    TPoint m_pressPoint;
    /// From the start atom's neighbour to the end.
    std::vector<TEdAtom*> m_chain;
    /// Of the drag's axis, for the odd atoms.
    graphics::TTurn m_side = graphics::TTurn::CounterClockwise;
    TRect m_changed = graphics::EmptyBounds;
};

} // namespace qor::editor
