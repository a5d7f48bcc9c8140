#pragma once

#include "document/editing/ListPort.h"
#include "editor/structure/StructureTypes.h"
#include "graphics/geometry/Rects.h"

namespace qor::editor {

class TMolLocalHandler;
struct TManualNumOptions;

/// What the choice of the cursor depends on in the modes that have more than one.
struct TModeCursorState
{
    /// Select and move: a drag would move a copy.
    bool Copying = false;

    // Rotate and resize.
    TPoint Centre;
    bool CentreHot = false;
    int Handle = 0; ///< From 1 at the top left, clockwise to 8; 0 for none.

    // Change position: Shift is held over something that it changes.
    bool ShiftOnAtom = false;
    bool ShiftOnBond = false;

    /// Reaction objects: a click would delete one.
    bool OverObject = false;
};

struct TNearestStructure
{
    static constexpr int NoDistance = 2147483520;

    TEdMol* Structure = nullptr;
    int Distance = NoDistance;
};

/// A tool of structure mode, which stays current until another is chosen.
/// Changed areas are bounds that start as `graphics::EmptyBounds`.
class TModeHandler : public document::TLocalHandler
{
public:
    explicit TModeHandler(TMolLocalHandler& owner);
    ~TModeHandler() override;

    TMolLocalHandler& Owner;
    /// What a drag has drawn, so that it can be erased.
    document::TListPort Feedback;
    /// Where a drag began and where it is now. They outlast a change of mode.
    TPoint BandAnchor;
    TPoint BandCorner;

    bool HadSelection = false;
    bool Pressed = false;
    /// `FinishEdit` clears the selection.
    bool DeselectOnFinish = false;
    /// The mode itself is causing a paint, in which the owner draws and erases no marks.
    bool OwnInvalidate = false;
    /// A rectangle or lasso is being dragged.
    bool BandActive = false;

    // The owner sets these three before it passes a mouse event on.
    TPoint CurrentPoint{-1073741823, -1073741823};
    /// The mouse has left the canvas since it was at `CurrentPoint`.
    bool PointerAway = false;
    int KeyState = 0;
    bool ButtonDown = false;

    /// What the owner's `HitTest` looks for.
    THitKind HitKind = THitKind::AtomsThenBonds;
    /// While it is positive, as when arrow keys are held, the mode ignores the mouse.
    int KeyMoveDepth = 0;

    TPicture& Picture() const { return *EditHandler().Picture; }
    bool ShiftHeld() const;
    bool CtrlHeld() const;
    bool ShiftOnly() const { return ShiftHeld() && !CtrlHeld(); }
    /// From the anchor to the corner, not normalised.
    TRect Band() const { return {BandAnchor.X, BandAnchor.Y, BandCorner.X, BandCorner.Y}; }
    void ResetBand(TPoint point = {}) { BandAnchor = BandCorner = point; }

    void Activate() override;
    /// Replays `Feedback` while the edit handler is tracking.
    void EraseFeedback(TGraphPort& port) override;

    /// While the edit handler is tracking: empties `Feedback`, lets it draw on the port too, and answers true.
    virtual bool BeginFeedback(TGraphPort& port);
    virtual void EndFeedback() {}
    /// Chooses the hot object at the current point without drawing.
    virtual void PickHotObject();
    /// Moves the highlight to the current point.
    virtual void TrackHotObject();
    virtual void DropHotObject(bool erase);
    /// While it is true nothing becomes hot.
    virtual bool IsDragging() const { return false; }
    virtual void ApplyPick() {}
    /// Repaints what the owner's background work has changed.
    virtual void RepaintMarked();

    // What the owner and the undo records need to know of particular modes.
    virtual TModeCursorState CursorState() const { return {}; }
    /// Continuous drawing: the atom that the next bond starts from.
    virtual const TEdAtom* ChainEnd() const { return nullptr; }
    /// Placing: a template, not a pasted structure.
    virtual bool InTemplateMode() const { return false; }
    /// Manual numbering.
    virtual TManualNumOptions* NumberingOptions() { return nullptr; }

    void ClearHintText();
    void Invalidate(const TRect& rect, bool erase = true);
    /// Does nothing for bounds that are not set.
    void InvalidateGrown(const TRect& rect);
    void InvalidateAll();
    /// Starts buffered tracking. The picture inside the rectangle, if one is given, is first painted anew.
    void StartCapture(const TRect* rect);

    /// The current point is at least the hit tolerance from the anchor.
    bool HasLeftAnchor() const;
    /// These two also set the current point, and answer whether snapping applied.
    bool SnapBondEnd(TPoint anchor, TPoint& point);
    bool SnapPointToGrid(TPoint& point);

    /// Records the lasso or the rectangle in `Feedback`.
    void DrawBand();
    void SelectInBand();

    /// Repaints the parts that have the changed bit, and the rectangle.
    void RepaintChanged(const TRect& rect = graphics::EmptyBounds);
    /// Merges dropped atoms, shows the selection again, and repaints it along with the rectangle.
    void FinishEdit(const TRect& rect = graphics::EmptyBounds);
    void RefreshChangedSurroundings(TRect& changed);
    /// Also places the second lines of double bonds, in the structures with selected or changed parts.
    void RebuildNeighbourLists(TRect& changed);

    void DeleteSelection();
    TNearestStructure NearestStructure(TPoint point) const;
    /// The target may be the current picture. Copies of atoms and bonds are selected, and with `deselect` copies of
    /// drawing objects in the current picture are selected in the place of their sources.
    void CopySelectionTo(TPicture& target, bool deselect);
};

} // namespace qor::editor
