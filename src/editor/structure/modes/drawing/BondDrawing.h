#pragma once

#include "editor/structure/modes/ToolHandler.h"

namespace qor::editor {

/// Base of the tools that draw one bond with each drag, from the start atom along a rubber band.
class TBondDragHandler : public TToolHandler
{
public:
    void MouseMove(TPoint point, int keys) override;
    void DrawFeedback(TGraphPort& port) override;
    void Deactivate() override;

protected:
    TBondDragHandler(TMolLocalHandler& owner, chemobjects::TBondKind kind) : TToolHandler(owner), m_kind(kind) {}

    /// Null between presses.
    TEdAtom* m_startAtom = nullptr;
    /// Under the mouse; may be null.
    TEdAtom* m_targetAtom = nullptr;

    chemobjects::TBondKind Kind() const { return m_kind; }
    void StartDrag(TEdAtom& atom);
    /// Commits what the press and the release have drawn as one undo step.
    void FinishDrag();
    /// Runs the edits below with the marks hidden, and repaints.
    void Edit(const std::function<void()>& edits);

    // Each edit notes what it changes in the collecting undo record.
    TEdAtom& AddLoneAtom(TPoint point);
    /// The bond runs from the new atom to the neighbour, unless it is to point outwards.
    TEdAtom& AddBondedAtom(TEdAtom& neighbour, TPoint point, bool outwards);
    /// Does nothing for atoms that are the same or bonded already.
    void Connect(TEdAtom& from, TEdAtom& to);
    /// Connects the atoms or, when they are bonded, steps that bond's kind.
    void DrawBetween(TEdAtom& from, TEdAtom& to);
    void GrowBond(TEdAtom& atom);

private:
    void BeforeChanging(TEdAtom& atom);
    void FinishBond(TEdBond& bond);

    chemobjects::TBondKind m_kind;
    TRect m_changed = graphics::EmptyBounds;
};

/// "Draw Normal" and the tools for stereo, coordinating and undefined bonds.
class TDrawNormHandler final : public TBondDragHandler
{
public:
    TDrawNormHandler(TMolLocalHandler& owner, int command);

    void LeftButtonDown(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;

private:
    bool m_startedOnAtom = false;
};

/// "Draw Continuous": each click bonds an atom to the one before.
class TDrawContHandler final : public TBondDragHandler
{
public:
    explicit TDrawContHandler(TMolLocalHandler& owner) : TBondDragHandler(owner, chemobjects::TBondKind::Single) {}

    void LeftButtonDown(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void DrawMarks() override { DrawChainEndMark(); }
    void Deactivate() override;
    void PictureChanging() override { EndChain(false); }
    void DropHotObject(bool erase) override;
    void RepaintMarked() override;
    const TEdAtom* ChainEnd() const override { return m_chainEnd; }

    void EndChain(bool eraseMark);

private:
    void DrawChainEndMark();
    void ExtendChain(TEdAtom* atom);
    void SetChainEnd(TEdAtom* atom);

    TEdAtom* m_chainEnd = nullptr;
    /// Kept, so that the mark is erased where it was drawn even when the label has changed since.
    TRect m_chainEndBox;
    bool m_pressedOnChainEnd = false;
};

} // namespace qor::editor
