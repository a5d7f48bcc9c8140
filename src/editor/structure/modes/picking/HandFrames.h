#pragma once

#include "editor/structure/StructureTypes.h"

#include <optional>

namespace qor::editor {

class TMolLocalHandler;

/// Clockwise.
enum class TFrameHandle
{
    None,
    TopLeft,
    Top,
    TopRight,
    Right,
    BottomRight,
    Bottom,
    BottomLeft,
    Left
};

/// On each axis -1, 0 or 1: the side of the frame that the handle is on.
TPoint HandleSides(TFrameHandle handle);
/// The corner or the middle of an edge; the centre for `None`.
TPoint HandlePoint(const TRect& frame, TFrameHandle handle);
TFrameHandle OppositeHandle(TFrameHandle handle);

struct THandleHit
{
    TFrameHandle Handle = TFrameHandle::None;
    TPoint Point;

    explicit operator bool() const { return Handle != TFrameHandle::None; }
};

/// The resize handles around each connected piece of the selection.
class THandFrames : public core::TBaseObject
{
public:
    explicit THandFrames(TMolLocalHandler& owner) : m_owner(owner) {}

    /// These two draw nothing.
    void Collect();
    void Clear() { m_frames.clear(); }
    /// In XOR: a second call erases.
    void Draw() const;

    /// Also finds the corner marks of selected drawing objects.
    THandleHit HitHandle(TPoint point) const;

private:
    TRect HandleFrame(const TRect& frame) const;

    TMolLocalHandler& m_owner;
    std::vector<TRect> m_frames;
};

} // namespace qor::editor
