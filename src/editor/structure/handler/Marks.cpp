// Hit tests, the hot object and the handle marks of `TMolLocalHandler`.

#include "chemobjects/styles/Preferences.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/AtomHighlight.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "graphics/geometry/Points.h"

namespace qor::editor {

using namespace chemobjects;
using document::TMarksDrawing;
using graphics::RealPointToPoint;

namespace {

constexpr std::uint8_t MarkBits = SelectedOrSaved | StateBit::Marked;

TPoint MarkPoint(const TEdAtom& atom)
{
    return RealPointToPoint(atom.MergeTarget ? atom.MergeTarget->Point() : atom.Point());
}

TPoint MarkPoint(const TEdBond& bond)
{
    return RealPointToPoint(bond.Middle());
}

/// The state that the marks on the screen show.
std::uint8_t DrawnState(const TEdObject& part)
{
    return (part.State ^ (part.State >> 4)) & MarkBits;
}

void SetMarked(TEdObject& part, bool marked)
{
    if (marked)
        part.SetStateBits(StateBit::Marked);
    else
        part.ClearStateBits(StateBit::Marked);
}

} // namespace

// Hit tests

THit TMolLocalHandler::HitTest(TPoint point) const
{
    const THitKind kind = Mode ? Mode->HitKind : THitKind::AtomsThenBonds;
    return EditHandler().Picture ? PictureHitTest(Picture(), point, kind, EditHandler().HitTolerance()) : THit();
}

THit TMolLocalHandler::HitTestBySelection(TPoint point, bool selected) const
{
    const THitKind kind = Mode ? Mode->HitKind : THitKind::AtomsThenBonds;
    return PictureHitTest(Picture(), point, kind, EditHandler().HitTolerance(),
                          [selected](const TEdObject& part) { return part.IsSelectedOrSaved() == selected; });
}

TGraphObject* TMolLocalHandler::HitTestGraphics(TPoint point) const
{
    if (!MolPref.SelectGraphics || !EditHandler().Picture)
        return nullptr;
    const int tolerance = EditHandler().HitTolerance();
    for (int index = Picture().Count() - 1; index >= 0; --index)
        if (TGraphObject* object = Picture().ObjectAt(index); !AsStructure(object) && object->HitTest(point, tolerance))
            return object;
    return nullptr;
}

bool TMolLocalHandler::IsOverSelection(TPoint point) const
{
    if (const THit hit = HitTest(point))
        return hit.Atom ? hit.Atom->IsSelected() : hit.Bond->IsSelected();
    return HitTestGraphics(point) != nullptr;
}

// The hot object

void TMolLocalHandler::ChooseHotObject(TEdAtom* atom, TEdBond* bond)
{
    TEdObject* candidate = atom ? static_cast<TEdObject*>(atom) : bond;
    const bool accepted = candidate && !candidate->IsSelectedOrSaved() && !(Mode && Mode->IsDragging());
    HotObject = accepted ? candidate : nullptr;
}

void TMolLocalHandler::SetHotObject(TEdAtom* atom, TEdBond* bond)
{
    TEdObject* const old = HotObject;
    ChooseHotObject(atom, bond);
    if (HotObject == old)
        return;
    TEdObject* const chosen = std::exchange(HotObject, old);
    EraseHotObject();
    HotObject = chosen;
    DrawHotObject();
}

void TMolLocalHandler::TrackHotObjectAtPoint()
{
    const THit hit = Mode ? HitTest(Mode->CurrentPoint) : THit();
    SetHotObject(hit.Atom, hit.Bond);
}

void TMolLocalHandler::PickHotObjectAtPoint()
{
    const THit hit = Mode ? HitTest(Mode->CurrentPoint) : THit();
    ChooseHotObject(hit.Atom, hit.Bond);
}

void TMolLocalHandler::ClearHotObject()
{
    EraseHotObject();
    HotObject = nullptr;
    GraphicSelector.DropHotObject(true);
}

void TMolLocalHandler::ForgetHotObject()
{
    HotObject = nullptr;
    GraphicSelector.DropHotObject(false);
}

void TMolLocalHandler::UpdateHotObject(bool track)
{
    if (Mode && track)
        Mode->TrackHotObject();
    else if (Mode)
        Mode->PickHotObject();
}

void TMolLocalHandler::DropModeHotObject(bool erase)
{
    if (Mode)
        Mode->DropHotObject(erase);
}

/// The saved screen must not hold feedback, which would come back with it.
void TMolLocalHandler::AroundFeedback(const std::function<void()>& draw)
{
    TGraphPort* const port = EditHandler().FeedbackPort;
    if (port)
        EraseFeedback(*port);
    draw();
    if (port)
        DrawFeedback(*port);
}

void TMolLocalHandler::DrawHotObject()
{
    if (!HotObject || !OwnsMarks())
        return;
    if (const auto* bond = dynamic_cast<TEdBond*>(HotObject)) {
        EditHandler().DrawBondHighlight(BondHighlightOutline(*bond, EditHandler().HitTolerance()));
    } else if (m_highlight && m_highlight->CanDraw()) {
        auto& atom = static_cast<TEdAtom&>(*HotObject);
        AroundFeedback([&] { m_highlight->Draw(atom, Mode->ChainEnd() == &atom); });
    }
}

void TMolLocalHandler::EraseAtomHighlight()
{
    if (m_highlight && m_highlight->IsShown())
        AroundFeedback([this] { m_highlight->Erase(); });
}

void TMolLocalHandler::EraseHotObject()
{
    EraseAtomHighlight();
    if (dynamic_cast<TEdBond*>(HotObject))
        DrawHotObject();
}

// Marks

bool TMolLocalHandler::OwnsMarks() const
{
    return Mode && !Mode->OwnInvalidate && (IsActiveHandler() || !EditHandler().ActiveHandler());
}

void TMolLocalHandler::DrawMarks()
{
    if (!OwnsMarks())
        return;
    EraseAtomHighlight();
    Mode->DrawMarks();
    if (!SuppressMarks) {
        DrawSelectionMarks();
        GraphicSelector.ToggleHotObject();
        DrawHotObject();
    }
}

void TMolLocalHandler::EraseMarks()
{
    if (!OwnsMarks())
        return;
    if (!SuppressMarks) {
        EraseHotObject();
        GraphicSelector.ToggleHotObject();
        DrawSelectionMarks();
    }
    Mode->DrawMarks();
}

void TMolLocalHandler::BeforePaint()
{
    // Even while marks are suppressed: the saved screen would not outlast the paint.
    EraseAtomHighlight();
}

void TMolLocalHandler::AfterPaint()
{
    if (!SuppressMarks && dynamic_cast<TEdAtom*>(HotObject))
        DrawHotObject();
}

void TMolLocalHandler::HideMarks()
{
    EraseMarks();
    if (TGraphPort* port = EditHandler().FeedbackPort)
        EraseFeedback(*port);
}

void TMolLocalHandler::ShowMarks()
{
    if (!Mode)
        return;
    OverSelection = IsOverSelection(Mode->CurrentPoint);
    if (TGraphPort* port = EditHandler().FeedbackPort)
        DrawFeedback(*port);
    DrawMarks();
    Mode->TrackHotObject();
}

// The hollow handle of a selected part and the filling of a marked one are drawn apart, so either can change alone.

bool TMolLocalHandler::ShowsHandle(std::uint8_t state) const
{
    if (ShowAtomMarks)
        return (state & SelectedOrSaved) != 0;
    return Mode && Mode->BandActive && (state & StateBit::Selected);
}

void TMolLocalHandler::DrawSelectionMarks()
{
    const TMarksDrawing marks(EditHandler());
    const auto draw = [this](auto& part) {
        if (ShowsHandle(part.State))
            EditHandler().DrawHandleMark(MarkPoint(part), false);
        if (part.HasState(StateBit::Marked))
            EditHandler().DrawHandleMark(MarkPoint(part), true);
        part.State &= StateBit::All;
    };
    const TStructureList structures = Structures();
    ForEachAtom(structures, draw);
    ForEachBond(structures, draw);
    GraphicSelector.DrawSelectionMarks();
}

void TMolLocalHandler::RedrawChangedMarks()
{
    const bool hadHighlight = m_highlight && m_highlight->IsShown();
    std::optional<TMarksDrawing> marks;
    const auto toggle = [&](TPoint point, bool filled) {
        if (!marks) {
            EraseAtomHighlight();
            marks.emplace(EditHandler());
        }
        EditHandler().DrawHandleMark(point, filled);
    };
    const auto redraw = [&](auto& part) {
        if (!part.HasState(StateBit::Toggled(MarkBits)))
            return;
        if (ShowsHandle(DrawnState(part)) != ShowsHandle(part.State))
            toggle(MarkPoint(part), false);
        if (part.HasState(StateBit::Toggled(StateBit::Marked)))
            toggle(MarkPoint(part), true);
        part.State &= StateBit::All;
    };
    const TStructureList structures = Structures();
    ForEachAtom(structures, redraw);
    ForEachBond(structures, redraw);
    marks.reset();
    GraphicSelector.RedrawChangedMarks();

    if (hadHighlight && !m_highlight->IsShown())
        AfterPaint();
}

void TMolLocalHandler::ClearChangeBits()
{
    ForEachPart(Structures(), [](TEdObject& part) { part.State &= StateBit::All; });
    GraphicSelector.StartCandidates();
}

THit TMolLocalHandler::SelectFragmentMarks(TPoint point)
{
    const THit hit = HitTest(point);
    TEdAtom* const start = hit.Bond ? &hit.Bond->Atom1() : hit.Atom;
    OverSelection = hit && (!hit.Bond || hit.Bond->IsSelected()) && start->Structure().NumberFragments(true, start) > 0;

    const auto inFragment = [&](const TEdAtom& atom) {
        return OverSelection && &atom.Structure() == &start->Structure() && atom.Fragment != 0;
    };
    bool anyChange = false;
    const auto mark = [&](TEdObject& part, bool marked) {
        part.State &= StateBit::All;
        anyChange |= marked != part.HasState(StateBit::Marked);
        SetMarked(part, marked);
    };
    const TStructureList structures = Structures();
    ForEachAtom(structures, [&](TEdAtom& atom) { mark(atom, inFragment(atom)); });
    ForEachBond(structures, [&](TEdBond& bond) { mark(bond, inFragment(bond.Atom1()) && inFragment(bond.Atom2())); });
    if (anyChange && !SuppressMarks) {
        GraphicSelector.StartCandidates();
        RedrawChangedMarks();
    }
    return hit;
}

} // namespace qor::editor
