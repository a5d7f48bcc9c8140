#pragma once

#include "editor/structure/modes/picking/HandFrames.h"

namespace qor::editor {

class TModeHandler;

/// The point that the selection turns about and grows from. It follows the selection until the user places it.
/// All but `Reset` and `Update` expect the mark to be on the screen, and keep it up to date there.
class TCenter : public core::TBaseObject
{
public:
    explicit TCenter(TModeHandler& mode) : m_mode(mode) {}

    std::optional<TPoint> Point() const { return m_look.Point; }
    /// The mouse is over the mark.
    bool IsHot() const { return m_look.Hot; }
    bool IsDragged() const { return m_dragged; }

    /// Starts dragging the centre when the press is on it, or puts it there when Ctrl is held. False otherwise.
    bool Press(TPoint point, TFrameHandle handle);
    void Hover(TPoint point, TFrameHandle handle, const TRect& bounds);
    /// Ends a drag of the centre. A click on a placed centre lets it follow the selection again.
    void Release(TPoint point);

    /// Puts a centre that the user has not placed opposite the handle; with Ctrl or without a handle, in the middle.
    void Update(TFrameHandle handle, const TRect& bounds, bool redraw);
    /// Draws nothing.
    void Reset();
    /// In XOR: a second call erases.
    void Draw() const;

private:
    struct TLook
    {
        std::optional<TPoint> Point;
        bool UserPlaced = false;
        bool Hot = false;

        friend bool operator==(const TLook&, const TLook&) = default;
    };

    void Set(const TLook& look);
    void TrackHot(TPoint point);
    TPoint SnapToAtom(TPoint point) const;

    TModeHandler& m_mode;
    TLook m_look;
    bool m_dragged = false;
    bool m_placedBeforeDrag = false;
    TPoint m_pressPoint;
};

} // namespace qor::editor
