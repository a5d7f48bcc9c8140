#include "editor/structure/modes/drawing/DrawChainHandler.h"

#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Preferences.h"
#include "lib/core/Numbers.h"
#include "platform/gui/Keyboard.h"

#include <numbers>

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

void TDrawChainHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    const THit hit = HitAtPress(point);
    if (hit.Bond)
        return ClickBond(*hit.Bond, TBondKind::Single);

    Owner.ClearHotObject();
    Owner.HideMarks();
    Owner.SuppressMarks = true;
    Pressed = true;
    m_pressPoint = point;
    m_startedOnAtom = hit.Atom != nullptr;
    if (hit.Atom) {
        m_startAtom = hit.Atom;
        Undo().NoteObjectChanged(m_startAtom->Structure(), MolAction::Draw);
    } else {
        const TRPoint at = PointToRealPoint(BandAnchor);
        m_startAtom = CreateEdAtom(Picture(), *CurrentElement, nullptr, 1, at.X, at.Y);
        Undo().NoteObjectAdded(m_startAtom->Structure(), MolAction::Draw);
    }
    AddSurroundings(m_changed, *m_startAtom);
    InvalidateRingsOfAtom(*m_startAtom, m_changed);
    StartCapture(nullptr);
    m_startAtom->Structure().SelectionHidden = true;
}

void TDrawChainHandler::MouseMove(TPoint point, int /*keys*/)
{
    if (!m_startAtom)
        return Owner.TrackHotObjectAtPoint();
    if (Pressed && IntPointDistance(point, m_pressPoint) < IntToReal(EditHandler().HitTolerance()))
        return;
    Pressed = false;

    // The chain's own atoms are selected, and no place to end it.
    const TEdAtom* target = Owner.HitTestBySelection(point, false).Atom;
    if (!target && SnapBondEnd(BandAnchor, point))
        target = Owner.HitTestBySelection(point, false).Atom;
    BandCorner = target && target != m_startAtom ? Rounded(target->Point()) : point;
    BuildChain();
    Owner.FindMergeTargets(Picture(), Picture(), m_startAtom, false);
    ShowCount();
    RedrawFeedback();
}

void TDrawChainHandler::BuildChain()
{
    if (BandCorner == BandAnchor)
        return;
    const float length = DefaultBondLength(InheritedAtomScale(*m_startAtom));
    const double step = length * std::numbers::sqrt3 / 2;
    ResizeChain(static_cast<int>(IntPointDistance(BandAnchor, BandCorner) / step) + 1);

    const TRPoint along = PointDirection(BandAnchor, BandCorner);
    const TRPoint aside = PerpendicularVector(along) * (m_side == TTurn::Clockwise ? length / 2 : -length / 2);
    for (int k = 1; TEdAtom * atom : m_chain) {
        atom->MoveTo(m_startAtom->Point() + along * (k * step) + aside * (k % 2));
        ++k;
    }
    for (TEdAtom* atom : m_chain)
        atom->Refresh();
}

void TDrawChainHandler::ResizeChain(int count)
{
    TEdMol& structure = m_startAtom->Structure();
    const float scale = InheritedAtomScale(*m_startAtom);
    while (std::ssize(m_chain) < count) {
        TEdAtom& previous = m_chain.empty() ? *m_startAtom : *m_chain.back();
        TEdAtom* atom = CreateEdAtom(Picture(), *CurrentElement, &structure, scale, previous.X, previous.Y, previous.Z);
        atom->SetStateBits(StateBit::Selected);
        CreateEdBond(previous, *atom, scale)->SetStateBits(StateBit::Selected);
        m_chain.push_back(atom);
    }
    for (; std::ssize(m_chain) > count; m_chain.pop_back())
        structure.RemoveAtom(*m_chain.back());
}

void TDrawChainHandler::ShowCount()
{
    constexpr TPoint HintOffset{10, -18};
    constexpr int SymbolWidth = 2;
    constexpr int NumberWidth = 3;
    std::string symbol(CurrentElement->Symbol);
    symbol.resize(SymbolWidth, ' ');
    const auto count = std::ssize(m_chain) + (m_startedOnAtom ? 0 : 1);
    ShowHint(symbol + core::RealToStrFmt(NumberWidth, 0, static_cast<double>(count)), HintOffset);
}

void TDrawChainHandler::LeftButtonUp(TPoint /*point*/, int /*keys*/)
{
    FinishChain();
}

void TDrawChainHandler::FinishChain()
{
    if (!m_startAtom)
        return;
    EndCapture();
    TEdAtom& start = *std::exchange(m_startAtom, nullptr);
    start.Structure().SelectionHidden = false;
    if (std::exchange(Pressed, false) && m_startedOnAtom) {
        if (TEdBond* bond = Owner.AddBondAtAtom(start, m_changed, Undo().Notes(MolAction::Draw)))
            bond->MarkChanged();
        else
            Undo().DiscardCollect();
    }
    start.Refresh();
    start.MarkChanged();
    start.Structure().RefreshAromaticRings();
    AddSurroundings(m_changed, start);
    m_chain.clear();
    DeselectOnFinish = true;
    FinishEdit(std::exchange(m_changed, EmptyBounds));
    Undo().CommitCollect();

    ResetBand();
    Owner.SuppressMarks = false;
    Owner.ShowMarks();
    StructuresChanged();
}

void TDrawChainHandler::KeyDown(int key, std::uint32_t keyData)
{
    if (key != gui::VK_TAB || IsKeyRepeat(keyData))
        return;
    m_side = m_side == TTurn::Clockwise ? TTurn::CounterClockwise : TTurn::Clockwise;
    if (!Pressed)
        ReplayMouseMove();
}

void TDrawChainHandler::DrawFeedback(TGraphPort& port)
{
    if (BeginFeedback(port) && m_startAtom)
        Owner.RecordDragOutline(Picture(), Feedback);
}

} // namespace qor::editor
