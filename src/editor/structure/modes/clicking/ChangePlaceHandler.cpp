#include "editor/structure/modes/clicking/ChangePlaceHandler.h"

#include "chemobjects/styles/Preferences.h"

namespace qor::editor {

using namespace chemobjects;

namespace {

/// The value after this one, going round from `last` to the first after `Auto`.
template <typename Position>
Position NextPosition(Position position, Position last)
{
    return static_cast<Position>(static_cast<int>(position) % static_cast<int>(last) + 1);
}

bool HasMovableHydrogens(const TEdAtom& atom)
{
    return atom.HCount > 0 && !atom.IsHydrogen() && atom.IsLabelShown() && atom.ShowsHydrogens();
}

bool HasMovableLine(const TEdBond& bond)
{
    return bond.Kind == TBondKind::Double && !bond.UnknownGeometry && !bond.InCircle();
}

} // namespace

THit TChangePlaceHandler::HitTestForPlace() const
{
    const THit hit = Owner.HitTest(CurrentPoint);
    if (hit.Atom && (hit.Atom->HasLabelText() || (!ShiftHeld() && HasMovableHydrogens(*hit.Atom))))
        return hit;
    if (hit.Bond && (ShiftHeld() ? MolPref.CrossingsEnabled && hit.Bond->Crosses : HasMovableLine(*hit.Bond)))
        return hit;
    return {};
}

void TChangePlaceHandler::PickHotObject()
{
    const THit hit = HitTestForPlace();
    Owner.ChooseHotObject(hit.Atom, hit.Bond);
}

void TChangePlaceHandler::TrackHotObject()
{
    const THit hit = HitTestForPlace();
    Owner.SetHotObject(hit.Atom, hit.Bond);
    EditHandler().UpdateCursor();
}

TModeCursorState TChangePlaceHandler::CursorState() const
{
    const THit hit = ShiftHeld() ? HitTestForPlace() : THit{};
    TModeCursorState state;
    state.ShiftOnAtom = hit.Atom != nullptr;
    state.ShiftOnBond = hit.Bond != nullptr;
    return state;
}

void TChangePlaceHandler::KeyDown(int key, std::uint32_t keyData)
{
    if (TrackModifier(key, keyData, true))
        ReplayMouseMove();
}

void TChangePlaceHandler::KeyUp(int key, std::uint32_t keyData)
{
    if (TrackModifier(key, keyData, false))
        ReplayMouseMove();
}

void TChangePlaceHandler::LeftButtonDown(TPoint /*point*/, int /*keys*/)
{
    const THit hit = HitTestForPlace();
    if (hit.Atom)
        ChangePlace(*hit.Atom);
    else if (hit.Bond)
        ChangePlace(*hit.Bond);
}

void TChangePlaceHandler::ChangePlace(TEdAtom& atom)
{
    Undo().RecordAtom(atom, MolAction::ChangePosition);
    ChangeAtom(atom, [&] {
        if (!atom.HasLabelText())
            atom.HydrogenPosition = NextPosition(atom.HydrogenSide(), THydrogenPosition::Top);
        else if (ShiftHeld())
            atom.NextAttachGroup();
        else
            atom.FlipLabel();
    });
}

void TChangePlaceHandler::ChangePlace(TEdBond& bond)
{
    Undo().RecordBond(bond, ShiftHeld() ? MolAction::BondsToFront : MolAction::ChangeDoubleBondPosition);
    ChangeBond(bond, [&] {
        if (ShiftHeld())
            SetCrossingLevel(bond, true);
        else
            SetDoubleBondPosition(bond, NextPosition(bond.DrawnPosition(), TDoubleBondPosition::Left));
    });
}

} // namespace qor::editor
