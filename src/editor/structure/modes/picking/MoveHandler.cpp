#include "editor/structure/modes/picking/MoveHandler.h"

#include "lib/core/Numbers.h"

#include <cmath>

namespace qor::editor {

using namespace graphics;

void TMoveHandler::LeftButtonDown(TPoint point, int keys)
{
    SnapPointToGrid(point);
    TPSModeHandler::LeftButtonDown(point, keys);
}

void TMoveHandler::MouseMove(TPoint point, int keys)
{
    SnapPointToGrid(point);
    TPSModeHandler::MouseMove(point, keys);
}

void TMoveHandler::LeftButtonUp(TPoint point, int keys)
{
    SnapPointToGrid(point);
    TPSModeHandler::LeftButtonUp(point, keys);
}

void TMoveHandler::DoubleClick(TPoint /*point*/, int /*keys*/)
{
    Owner.SendInterfaceCommand(micOpenPanel);
}

void TMoveHandler::HoverMark()
{
    m_copying = CtrlHeld() && !ShiftHeld();
    TPSModeHandler::HoverMark();
}

void TMoveHandler::PrepareDrag()
{
    Undo().RecordAllSelectable(MolAction::Move);
    m_copying = CtrlHeld() && !ShiftHeld();
    if (m_copying)
        CopySelectionTo(Picture(), true);
}

void TMoveHandler::DragStarted()
{
    m_gripAtom = Owner.FirstSelectedAtom();
    m_gripStart = m_gripAtom ? m_gripAtom->Point() : TRPoint{};
    m_moved = {};
}

void TMoveHandler::DragTo()
{
    ShowDisplacement();
    TRPoint wanted = PointToRealPoint(CurrentPoint - BandAnchor);
    if (ShiftOnly())
        (std::abs(wanted.Y) < std::abs(wanted.X) ? wanted.Y : wanted.X) = 0;

    const TRPoint step = wanted - m_moved;
    if (std::abs(step.X) >= Epsilon || std::abs(step.Y) >= Epsilon) {
        Owner.MoveSelectionBy(step.X, step.Y);
        Owner.SnapToMergeTargets(false);
        m_moved = m_gripAtom ? m_gripAtom->Point() - m_gripStart : wanted;
    }
    TPSModeHandler::DragTo();
}

void TMoveHandler::ShowDisplacement()
{
    constexpr TPoint HintOffset{0, 30};
    const auto text = [](float length) { return core::RealToStrFmt(4, 2, length); };
    const TRPoint lengths = EditHandler().ToUserUnits(PointToRealPoint(CurrentPoint - BandAnchor));
    ShowHint("dx:" + text(lengths.X) + " dy:" + text(lengths.Y), HintOffset);
}

} // namespace qor::editor
