#pragma once

#include "drawmode/creators/ObjectCreator.h"

#include <optional>

namespace qor::drawmode {

/// Makes an object from one drag. Shift constrains its shape, and Ctrl centres it on the point that was pressed.
class TSimpleShapeCreator : public TObjectCreator
{
public:
    using TObjectCreator::TObjectCreator;

    void LeftButtonDown(TPoint point, int keys) override;
    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    void Deactivate() override;
    int CursorId() override { return ShapeCursor(); }

protected:
    /// Null when the drag gives none.
    virtual TObject CreateObject() = 0;
    /// The base draws the box.
    virtual void DrawOutline(graphics::TGraphPort& port);
    /// Moves the corner for a mouse with Shift held. The base makes a square with the mouse's distance as diagonal.
    virtual void ConstrainShift(TRPoint mouse);
    virtual void CentreOnAnchor();
    virtual int ShapeCursor() const { return 0; }
    /// Whether a click counts as a drag of no size.
    virtual bool TakesClicks() const { return false; }
    /// Runs when the drag has ended. The base places `CreateObject`.
    virtual void Complete();

    bool IsPressed() const { return m_press.has_value(); }
    bool HasSize() const { return Start != Corner; }
    TRRect Box() const;

    /// Where the drag began, on the grid.
    TRPoint Anchor;
    /// The corner at the anchor, or opposite the mouse, and the one that follows the mouse.
    TRPoint Start;
    TRPoint Corner;

private:
    void BeginDrag();
    void DragTo(TPoint point, int keys);
    void EndDrag();

    /// Set from a press until the drag starts.
    std::optional<TPoint> m_press;
    bool m_dragging = false;
};

} // namespace qor::drawmode
