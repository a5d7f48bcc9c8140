#include "editor/structure/modes/drawing/BondDrawing.h"

#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Preferences.h"

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

/// Inverts white paper to cyan, as in the highlight of the chain's end.
constexpr COLORREF ChainEndColor = gui::RGB(255, 0, 0);

TBondKind KindOfTool(int command)
{
    switch (command) {
    case MolCommand::DrawUpStereo:
        return TBondKind::Wedge;
    case MolCommand::DrawDownStereo:
        return TBondKind::Hashed;
    case MolCommand::DrawCoordinating:
        return TBondKind::Coordinating;
    case MolCommand::DrawUndefined:
        return TBondKind::Undefined;
    default:
        return TBondKind::Single;
    }
}

} // namespace

// The drag

void TBondDragHandler::StartDrag(TEdAtom& atom)
{
    m_startAtom = m_targetAtom = &atom;
    EditHandler().BeginTracking();
}

void TBondDragHandler::MouseMove(TPoint point, int /*keys*/)
{
    const THit hit = Owner.HitTest(point);
    if (!m_startAtom)
        return Owner.SetHotObject(hit.Atom, hit.Bond);

    m_targetAtom = hit.Atom;
    if (!m_targetAtom && (SnapPointToGrid(point) || SnapBondEnd(BandAnchor, point)))
        m_targetAtom = Owner.HitTest(point).Atom;
    Owner.SetHotObject(m_targetAtom);
    BandCorner = m_targetAtom ? Rounded(m_targetAtom->Point()) : point;
    RedrawFeedback();
}

void TBondDragHandler::DrawFeedback(TGraphPort& port)
{
    if (BeginFeedback(port))
        Feedback.DrawLine(BandAnchor, BandCorner);
}

void TBondDragHandler::FinishDrag()
{
    Undo().CommitCollect();
    ResetBand();
    m_startAtom = m_targetAtom = nullptr;
}

void TBondDragHandler::Deactivate()
{
    if (!m_startAtom)
        return;
    EndCapture();
    FinishDrag();
}

// The edits

void TBondDragHandler::Edit(const std::function<void()>& edits)
{
    WithMarksHidden([&] {
        edits();
        RepaintChanged(std::exchange(m_changed, EmptyBounds));
    });
    StructuresChanged();
}

void TBondDragHandler::BeforeChanging(TEdAtom& atom)
{
    Undo().NoteObjectChanged(atom.Structure(), MolAction::Draw);
    AddSurroundings(m_changed, atom);
    InvalidateRingsOfAtom(atom, m_changed);
}

void TBondDragHandler::FinishBond(TEdBond& bond)
{
    bond.MarkChanged();
    bond.Structure().RefreshAromaticRings();
    for (TEdAtom* atom : {&bond.Atom1(), &bond.Atom2()}) {
        atom->MarkChanged();
        AddSurroundings(m_changed, *atom);
    }
}

TEdAtom& TBondDragHandler::AddLoneAtom(TPoint point)
{
    const TRPoint at = PointToRealPoint(point);
    TEdAtom& atom = *CreateEdAtom(Picture(), *CurrentElement, nullptr, 1, at.X, at.Y);
    Undo().NoteObjectAdded(atom.Structure(), MolAction::Draw);
    atom.MarkChanged();
    return atom;
}

TEdAtom& TBondDragHandler::AddBondedAtom(TEdAtom& neighbour, TPoint point, bool outwards)
{
    BeforeChanging(neighbour);
    const TRPoint at = PointToRealPoint(point);
    const float scale = InheritedAtomScale(neighbour);
    TEdAtom& atom = *CreateEdAtom(Picture(), *CurrentElement, &neighbour.Structure(), scale, at.X, at.Y, neighbour.Z);
    TEdBond& bond = outwards ? *CreateEdBond(neighbour, atom, scale) : *CreateEdBond(atom, neighbour, scale);
    bond.SetKind(m_kind);
    FinishBond(bond);
    return atom;
}

void TBondDragHandler::Connect(TEdAtom& from, TEdAtom& to)
{
    if (&from == &to || FindEdBond(from, to))
        return;
    BeforeChanging(from);
    BeforeChanging(to);
    TEdBond& bond = *ConnectAtoms(from, to, Undo().Notes(MolAction::Draw));
    bond.SetKind(m_kind);
    FinishBond(bond);
}

void TBondDragHandler::DrawBetween(TEdAtom& from, TEdAtom& to)
{
    TEdBond* bond = FindEdBond(from, to);
    if (!bond)
        return Connect(from, to);
    BeforeChanging(from);
    BeforeChanging(to);
    bond->ChangeKind({}, m_kind, true);
    FinishBond(*bond);
}

void TBondDragHandler::GrowBond(TEdAtom& atom)
{
    const TAtomProperties before = atom;
    BeforeChanging(atom);
    if (TEdBond* bond = Owner.AddBondAtAtom(atom, m_changed, Undo().Notes(MolAction::Draw))) {
        bond->SetKind(m_kind);
        return FinishBond(*bond);
    }
    // Without a new bond the atom took the current element, or it had no valence left and there is nothing to undo.
    if (before == atom)
        Undo().DiscardCollect();
    atom.Structure().RefreshAromaticRings();
    AddSurroundings(m_changed, atom);
}

// Draw Normal

TDrawNormHandler::TDrawNormHandler(TMolLocalHandler& owner, int command) : TBondDragHandler(owner, KindOfTool(command))
{}

void TDrawNormHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    THit hit = HitAtPress(point);
    if (hit.Bond)
        return ClickBond(*hit.Bond, Kind());
    m_startedOnAtom = hit.Atom != nullptr;
    if (!m_startedOnAtom)
        Edit([&] { hit.Atom = &AddLoneAtom(BandAnchor); });
    StartDrag(*hit.Atom);
}

void TDrawNormHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (!m_startAtom)
        return;
    EndCapture();
    Edit([&] {
        if (!m_targetAtom) {
            if (!SnapPointToGrid(point))
                SnapBondEnd(BandAnchor, point);
            AddBondedAtom(*m_startAtom, point, Kind() == TBondKind::Wedge);
        } else if (m_targetAtom != m_startAtom) {
            DrawBetween(*m_startAtom, *m_targetAtom);
        } else if (m_startedOnAtom) {
            GrowBond(*m_startAtom);
        }
    });
    FinishDrag();
}

// Draw Continuous

void TDrawContHandler::LeftButtonDown(TPoint point, int /*keys*/)
{
    const THit hit = HitAtPress(point);
    if (hit.Bond) {
        EndChain(true);
        return ClickBond(*hit.Bond, Kind());
    }
    m_pressedOnChainEnd = hit.Atom && hit.Atom == m_chainEnd;
    if (!m_pressedOnChainEnd)
        Edit([&] { ExtendChain(hit.Atom); });
    StartDrag(*m_chainEnd);
}

/// To the atom, or for null to a new one at the press.
void TDrawContHandler::ExtendChain(TEdAtom* atom)
{
    if (!m_chainEnd)
        return SetChainEnd(atom ? atom : &AddLoneAtom(BandAnchor));
    if (atom)
        Connect(*m_chainEnd, *atom);
    else
        atom = &AddBondedAtom(*m_chainEnd, BandAnchor, true);
    // A drag that goes on from here is a step of its own.
    Undo().CommitCollect();
    SetChainEnd(atom);
}

void TDrawContHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (!m_startAtom)
        return;
    EndCapture();
    Edit([&] {
        if (!m_targetAtom) {
            SetChainEnd(&AddBondedAtom(*m_startAtom, point, false));
        } else if (m_targetAtom != m_startAtom) {
            DrawBetween(*m_startAtom, *m_targetAtom);
            SetChainEnd(m_targetAtom);
        } else if (m_pressedOnChainEnd) {
            GrowBond(*m_startAtom);
            SetChainEnd(nullptr);
        }
    });
    FinishDrag();
}

void TDrawContHandler::SetChainEnd(TEdAtom* atom)
{
    m_chainEnd = atom;
    const int margin = EditHandler().HitTolerance() / 2;
    m_chainEndBox = atom ? atom->LabelRect().Inflated(margin, margin) : TRect{};
}

void TDrawContHandler::DrawChainEndMark()
{
    if (!m_chainEnd)
        return;
    TGrBaseHandler& editor = EditHandler();
    const document::TMarksDrawing marks(editor);
    if (TGraphPort* port = marks.Port()) {
        TGrBaseHandler::PrepareForXor(*port);
        port->Pen.SetInvisible();
        port->Brush.SetSolid(ChainEndColor);
        const TPoint topLeft = editor.ToDevice(m_chainEndBox.TopLeft());
        const TPoint bottomRight = editor.ToDevice(m_chainEndBox.BottomRight());
        port->DrawRectangle({topLeft.X, topLeft.Y, bottomRight.X + 1, bottomRight.Y + 1});
        TGrBaseHandler::PrepareForXor(*port);
    }
}

void TDrawContHandler::EndChain(bool eraseMark)
{
    if (eraseMark && m_chainEnd) {
        Owner.ClearHotObject();
        DrawChainEndMark();
    }
    m_chainEnd = nullptr;
}

void TDrawContHandler::Deactivate()
{
    TBondDragHandler::Deactivate();
    EndChain(true);
}

void TDrawContHandler::DropHotObject(bool erase)
{
    EndChain(erase);
    TBondDragHandler::DropHotObject(erase);
}

void TDrawContHandler::RepaintMarked()
{
    Owner.ClearHotObject();
    TBondDragHandler::RepaintMarked();
}

} // namespace qor::editor
