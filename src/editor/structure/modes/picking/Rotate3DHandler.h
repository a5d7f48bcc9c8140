#pragma once

#include "editor/structure/modes/picking/PSModeHandler.h"

namespace qor::editor {

/// "3D Rotation": a drag turns the selection in space, about its centre or about a bond chosen with Ctrl.
class T3DRotateHandler final : public TPSModeHandler
{
public:
    explicit T3DRotateHandler(TMolLocalHandler& owner) : TPSModeHandler(owner) {}

    void LeftButtonUp(TPoint point, int keys) override;
    void DrawMarks() override { DrawAxisMark(); }
    void Deactivate() override;
    void PictureChanging() override { ClearAxis(false); }
    void PickHotObject() override;
    void DropHotObject(bool erase) override;

private:
    /// The mark keeps its own geometry, so it can be erased after the bond has moved or gone.
    struct TAxis
    {
        const TEdBond* Bond = nullptr;
        TPoint From;
        TPoint To;
        int PenWidth = 0;
    };

    TClicker& Clicker() override { return m_clicker; }
    int DragActionCode() const override { return MolAction::Rotate3D; }
    void PrepareDrag() override;
    void DragTo() override;

    void ChooseAxis(const TEdBond& bond);
    void SetAxis(const TEdBond& bond);
    void FollowAxis();
    void ClearAxis(bool erase);
    void DrawAxisMark();
    void ComputeCentre();

    TClicker m_clicker{*this, TClicker::TWholeStructure::OnDrag};
    std::optional<TAxis> m_axis;
    graphics::TRPoint3D m_centre;
    /// Since the drag began.
    float m_axisDegrees = 0;
};

} // namespace qor::editor
