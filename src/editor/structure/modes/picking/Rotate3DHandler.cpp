#include "editor/structure/modes/picking/Rotate3DHandler.h"

#include "chemobjects/model/Plane.h"
#include "graphics/geometry/Angles.h"
#include "lib/core/Numbers.h"

namespace qor::editor {

using namespace graphics;
using chemobjects::Rounded;

namespace {

constexpr float UnitsPerRadian = 150;
constexpr float FineUnitsPerRadian = 450;
constexpr COLORREF AxisColor = gui::RGB(0, 127, 0);
constexpr int AxisExtraPixels = 5;

} // namespace

void T3DRotateHandler::LeftButtonUp(TPoint point, int keys)
{
    const TEdBond* bond = Pressed && CtrlHeld() ? Owner.HitTest(BandAnchor).Bond : nullptr;
    if (!bond)
        return TPSModeHandler::LeftButtonUp(point, keys);
    Pressed = false;
    ChooseAxis(*bond);
}

void T3DRotateHandler::PrepareDrag()
{
    TPSModeHandler::PrepareDrag();
    FollowAxis();
    ComputeCentre();
    m_axisDegrees = 0;
}

void T3DRotateHandler::ComputeCentre()
{
    m_centre = Bounds3DCentre(Owner.SelectionCentre3D());
}

void T3DRotateHandler::DragTo()
{
    constexpr TPoint HintOffset{15, 6};
    const float sensitivity = ShiftHeld() ? FineUnitsPerRadian : UnitsPerRadian;
    const TRPoint from = PointToRealPoint(BandCorner);
    const TRPoint to = PointToRealPoint(CurrentPoint);
    if (m_axis) {
        const TRPoint middle = m_axis->Bond->Middle();
        const float angle = (RealPointDistance(to, middle) - RealPointDistance(from, middle)) / sensitivity;
        Owner.RotateSelection3D(m_centre, m_axis->Bond, 0, -angle);
        m_axisDegrees += static_cast<float>(angle / RadiansPerDegree);
        NormalizeDegrees(m_axisDegrees);
        ShowHint(core::RealToStrFmt(3, 1, m_axisDegrees) + "\xB0", HintOffset);
    } else {
        const TRPoint angles = (to - from) / sensitivity;
        Owner.RotateSelection3D(m_centre, nullptr, angles.Y, angles.X);
    }
    TPSModeHandler::DragTo();
}

// The axis

void T3DRotateHandler::ChooseAxis(const TEdBond& bond)
{
    const bool again = m_axis && m_axis->Bond == &bond;
    WithMarksHidden([&] {
        m_axis.reset();
        if (!again)
            SetAxis(bond);
    });
}

void T3DRotateHandler::SetAxis(const TEdBond& bond)
{
    m_axis = TAxis{&bond, Rounded(bond.Atom1().Point()), Rounded(bond.Atom2().Point()), bond.KindPen().Width};
}

/// The bond may have been moved or deleted.
void T3DRotateHandler::FollowAxis()
{
    if (!m_axis)
        return;
    const TEdBond* axis = std::exchange(m_axis, std::nullopt)->Bond;
    for (const TEdMol* structure : Owner.Structures())
        for (const auto& bond : structure->Bonds())
            if (bond.get() == axis)
                return SetAxis(*bond);
}

void T3DRotateHandler::ClearAxis(bool erase)
{
    if (erase && m_axis) {
        Owner.ClearHotObject();
        DrawAxisMark();
    }
    m_axis.reset();
}

void T3DRotateHandler::DrawAxisMark()
{
    if (!m_axis)
        return;
    TGrBaseHandler& editor = EditHandler();
    const document::TMarksDrawing marks(editor);
    if (TGraphPort* port = marks.Port()) {
        TGrBaseHandler::PrepareForXor(*port);
        port->Pen.SetSolid(editor.ToDevice({m_axis->PenWidth, 0}).X + AxisExtraPixels, AxisColor ^ WhiteColor);
        port->DrawLine(editor.ToDevice(m_axis->From), editor.ToDevice(m_axis->To));
        TGrBaseHandler::PrepareForXor(*port);
    }
}

void T3DRotateHandler::PickHotObject()
{
    FollowAxis();
    TPSModeHandler::PickHotObject();
}

void T3DRotateHandler::DropHotObject(bool erase)
{
    ClearAxis(erase);
    TPSModeHandler::DropHotObject(erase);
}

void T3DRotateHandler::Deactivate()
{
    TPSModeHandler::Deactivate();
    ClearAxis(true);
}

} // namespace qor::editor
