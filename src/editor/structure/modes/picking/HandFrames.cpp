#include "editor/structure/modes/picking/HandFrames.h"

#include "chemobjects/editing/Selection.h"
#include "editor/structure/handler/MolLocalHandler.h"

namespace qor::editor {

using enum TFrameHandle;

namespace {

/// The corners come first, so that they win on a small frame.
constexpr std::array Handles{TopLeft, BottomLeft, TopRight, BottomRight, Top, Bottom, Left, Right};
constexpr std::span Corners = std::span(Handles).first<4>();

THandleHit HitAmong(std::span<const TFrameHandle> handles, const TRect& frame, TPoint point, int tolerance)
{
    for (const TFrameHandle handle : handles) {
        const TPoint centre = HandlePoint(frame, handle);
        if (std::abs(point.X - centre.X) <= tolerance && std::abs(point.Y - centre.Y) <= tolerance)
            return {handle, centre};
    }
    return {};
}

} // namespace

TPoint HandleSides(TFrameHandle handle)
{
    static constexpr TPoint Sides[]{{0, 0}, {-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}};
    return Sides[static_cast<int>(handle)];
}

TPoint HandlePoint(const TRect& frame, TFrameHandle handle)
{
    const TPoint sides = HandleSides(handle);
    return {frame.Left + frame.Width() * (sides.X + 1) / 2, frame.Top + frame.Height() * (sides.Y + 1) / 2};
}

TFrameHandle OppositeHandle(TFrameHandle handle)
{
    constexpr int Count = Handles.size();
    return handle == None ? None : static_cast<TFrameHandle>((static_cast<int>(handle) + Count / 2 - 1) % Count + 1);
}

void THandFrames::Collect()
{
    m_frames.clear();
    if (const TPicture* picture = m_owner.EditHandler().Picture)
        for (const chemobjects::TSelectionFrame& piece : chemobjects::SelectionFrames(*picture))
            m_frames.push_back(piece.Frame);
}

TRect THandFrames::HandleFrame(const TRect& frame) const
{
    const int margin = 2 * m_owner.EditHandler().HitTolerance();
    return frame.Inflated(margin, margin);
}

void THandFrames::Draw() const
{
    if (m_frames.empty())
        return;
    TGrBaseHandler& editor = m_owner.EditHandler();
    const document::TMarksDrawing marks(editor);
    for (const TRect& frame : m_frames) {
        for (const TFrameHandle handle : Handles) {
            // The filled mark fits inside the hollow one, and the two make a large filled one.
            const TPoint centre = HandlePoint(HandleFrame(frame), handle);
            editor.DrawHandleMark(centre, false);
            editor.DrawHandleMark(centre, true);
        }
    }
}

THandleHit THandFrames::HitHandle(TPoint point) const
{
    const int tolerance = m_owner.EditHandler().HitTolerance();
    for (const TRect& frame : m_frames)
        if (const THandleHit hit = HitAmong(Handles, HandleFrame(frame), point, tolerance))
            return hit;
    for (const TGraphObject* object : m_owner.GraphicSelector.Objects()) {
        const TRect frame = graphics::RealRectToRect(object->GetExtent()).Inflated(tolerance, tolerance);
        if (const THandleHit hit = HitAmong(Corners, frame, point, tolerance))
            return hit;
    }
    return {};
}

} // namespace qor::editor
