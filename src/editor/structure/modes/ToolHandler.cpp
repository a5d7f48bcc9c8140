#include "editor/structure/modes/ToolHandler.h"

#include "chemobjects/model/Plane.h"
#include "graphics/units/Units.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/Messages.h"

namespace qor::editor {

using namespace chemobjects;

void AddSurroundings(TRect& changed, const TEdAtom& atom)
{
    Widen(&changed, atom.GetBounds());
    for (const TEdBond* bond : atom.Bonds())
        Widen(&changed, bond->GetBounds());
    // A ring that loses its circle shows its double bonds again.
    for (const TAromaticCircle& circle : atom.Structure().Circles())
        if (circle.PositionOf(atom) >= 0)
            for (const TEdAtom* member : circle.Atoms)
                for (const TEdBond* bond : member->Bonds())
                    Widen(&changed, bond->GetBounds());
}

bool IsKeyRepeat(std::uint32_t keyData)
{
    return (keyData & gui::KeyRepeatBit) != 0;
}

bool TToolHandler::HasCurrentPoint() const
{
    return CurrentPoint.X > -graphics::LogicalSpaceSize;
}

void TToolHandler::WithMarksHidden(const std::function<void()>& change)
{
    Owner.ClearHotObject();
    Owner.HideMarks();
    change();
    Owner.ShowMarks();
}

void TToolHandler::StructuresChanged()
{
    Owner.RequestRingRecompute();
    Owner.StatusRefreshDue = true;
    CrossingsDue = true;
}

void TToolHandler::RedrawFeedback()
{
    if (TGraphPort* port = EditHandler().FeedbackPort) {
        EraseFeedback(*port);
        DrawFeedback(*port);
        EditHandler().FlushTracking();
    }
}

void TToolHandler::EndCapture()
{
    EditHandler().TextMarker.Hide();
    if (TGraphPort* port = EditHandler().FeedbackPort)
        EraseFeedback(*port);
    EditHandler().FlushTracking();
    EditHandler().EndTracking();
    Feedback.Clear();
}

void TToolHandler::ShowHint(std::string text, TPoint offset)
{
    TGrBaseHandler& editor = EditHandler();
    editor.TextMarker.Hide();
    editor.TextMarker.SetText(std::move(text));
    editor.TextMarker.ShowAt(editor.ToLogical(editor.ToDevice(CurrentPoint) + offset));
}

bool TToolHandler::TrackModifier(int key, std::uint32_t keyData, bool down)
{
    const int bit = key == gui::VK_SHIFT ? gui::MK_SHIFT : key == gui::VK_CONTROL ? gui::MK_CONTROL : 0;
    if (bit == 0 || (down && IsKeyRepeat(keyData)))
        return false;
    KeyState = down ? KeyState | bit : KeyState & ~bit;
    return true;
}

void TToolHandler::ReplayMouseMove()
{
    if (HasCurrentPoint() && !PointerAway)
        EditHandler().MouseMove(CurrentPoint, KeyState);
}

THit TToolHandler::HitAtPress(TPoint point)
{
    THit hit = Owner.HitTest(point);
    if (!hit && SnapPointToGrid(point))
        hit = Owner.HitTest(point);
    ResetBand(hit.Atom ? Rounded(hit.Atom->Point()) : point);
    return hit;
}

void TToolHandler::RecordAtomChange(const TEdAtom& atom, int action)
{
    if (!AromaticRingOf(atom))
        return Undo().RecordAtom(atom, action);
    Undo().NoteObjectChanged(atom.Structure(), action);
    Undo().CommitCollect();
}

void TToolHandler::RecordBondChange(const TEdBond& bond, int actionInRing)
{
    if (!AromaticRingOf(bond.Atom1()) && !AromaticRingOf(bond.Atom2()))
        return Undo().RecordBond(bond, MolAction::ChangeBond);
    Undo().NoteObjectChanged(bond.Structure(), actionInRing);
    Undo().CommitCollect();
}

void TToolHandler::ChangeAtom(TEdAtom& atom, const std::function<void()>& change)
{
    WithMarksHidden([&] {
        TRect changed = graphics::EmptyBounds;
        AddSurroundings(changed, atom);
        InvalidateRingsOfAtom(atom, changed);
        change();
        atom.Refresh();
        atom.MarkChanged();
        atom.Structure().RefreshAromaticRings();
        AddSurroundings(changed, atom);
        RepaintChanged(changed);
    });
    Owner.StatusRefreshDue = CrossingsDue = true;
}

void TToolHandler::ChangeBond(TEdBond& bond, const std::function<void()>& change)
{
    WithMarksHidden([&] {
        TRect changed = graphics::EmptyBounds;
        for (const TEdAtom* atom : {&bond.Atom1(), &bond.Atom2()}) {
            AddSurroundings(changed, *atom);
            InvalidateRingsOfAtom(*atom, changed);
        }
        change();
        bond.MarkChanged();
        bond.Structure().RefreshAromaticRings();
        for (TEdAtom* atom : {&bond.Atom1(), &bond.Atom2()}) {
            atom->MarkChanged();
            AddSurroundings(changed, *atom);
        }
        RepaintChanged(changed);
    });
    StructuresChanged();
}

void TToolHandler::ClickBond(TEdBond& bond, TBondKind kind)
{
    if (!ShiftHeld() && !WouldChangeKind(bond, {}, kind))
        return;
    RecordBondChange(bond, MolAction::Draw);
    ChangeBond(bond, [&] { bond.ChangeKind({}, kind, ShiftHeld()); });
}

} // namespace qor::editor
