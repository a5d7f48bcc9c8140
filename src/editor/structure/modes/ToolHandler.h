#pragma once

#include "editor/structure/handler/MolLocalHandler.h"

namespace qor::editor {

/// The steps that the modes share.
///
/// Marks are drawn in XOR and a mode's own repaints leave them out, so whatever changes the picture or the selection
/// happens inside `WithMarksHidden`.
class TToolHandler : public TModeHandler
{
public:
    using TModeHandler::TModeHandler;

    void EraseMarks() override { DrawMarks(); }

protected:
    TMolUndoHandler& Undo() const { return Owner.UndoHandler; }
    bool IsTracking() const { return EditHandler().IsTracking(); }
    /// False until the mouse has been over the canvas.
    bool HasCurrentPoint() const;

    /// Nothing is hot during the change, so it may free any part.
    void WithMarksHidden(const std::function<void()>& change);
    /// Has rings, crossings and the formula worked out anew.
    void StructuresChanged();

    void RedrawFeedback();
    /// Removes the hint and the feedback, and lets go of the mouse.
    void EndCapture();
    /// Beside the current point; the offset is in pixels.
    void ShowHint(std::string text, TPoint offset);

    /// Follows Shift and Ctrl in `KeyState`. True when the key is one of the two and did not merely repeat.
    bool TrackModifier(int key, std::uint32_t keyData, bool down);
    /// Repeats the last mouse move with the present key state.
    void ReplayMouseMove();

    /// Tests the point and, when nothing is there, the grid point that it snaps to. The band starts on what is found.
    THit HitAtPress(TPoint point);

    /// These two record the part, or its whole structure when the change may cost a ring its circle.
    void RecordAtomChange(const TEdAtom& atom, int action);
    void RecordBondChange(const TEdBond& bond, int actionInRing);
    /// These two make a change that has been recorded, and repaint.
    void ChangeAtom(TEdAtom& atom, const std::function<void()>& change);
    void ChangeBond(TEdBond& bond, const std::function<void()>& change);
    /// A click of a drawing tool, as one undo step. Shift lets the order break valences.
    void ClickBond(TEdBond& bond, chemobjects::TBondKind kind);
};

/// Widens `changed` by all whose look depends on the atom. Call it before and after changing the atom or its bonds.
void AddSurroundings(TRect& changed, const TEdAtom& atom);

bool IsKeyRepeat(std::uint32_t keyData);

} // namespace qor::editor
