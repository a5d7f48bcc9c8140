#pragma once

#include "editor/structure/modes/picking/Center.h"
#include "editor/structure/modes/picking/PSModeHandler.h"

namespace qor::editor {

/// "Select/Rotate/Resize": a drag of the selection turns it about the centre, and a drag of a handle resizes it.
class TRotSizeHandler final : public TPSModeHandler
{
public:
    explicit TRotSizeHandler(TMolLocalHandler& owner) : TPSModeHandler(owner) {}

    void LeftButtonDown(TPoint point, int keys) override;
    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void DrawMarks() override;
    void Activate() override;
    void Deactivate() override;
    void PictureChanging() override;
    void EndFeedback() override;
    void PickHotObject() override;
    void TrackHotObject() override;
    bool IsDragging() const override { return m_grabbed || m_centre.IsHot(); }
    TModeCursorState CursorState() const override;

private:
    TClicker& Clicker() override { return m_clicker; }
    void BeginDrag() override;
    int DragActionCode() const override { return m_grabbed ? MolAction::Resize : MolAction::Rotate; }
    void DragStarted() override;
    void DragTo() override;
    void DragEnded() override;

    void FollowSelection();
    TRPoint Centre() const;
    void RotateStep();
    void ResizeStep();
    TRPoint ResizeFactors() const;

    TClicker m_clicker{*this, TClicker::TWholeStructure::OnDrag};
    TCenter m_centre{*this};
    THandFrames m_frames{Owner};
    THandleHit m_grabbed;
    TRect m_bounds = graphics::EmptyBounds;
    /// What the present drag has done so far. There is an angle only during a rotation.
    std::optional<float> m_angle;
    graphics::TRMapping m_resized;
};

} // namespace qor::editor
