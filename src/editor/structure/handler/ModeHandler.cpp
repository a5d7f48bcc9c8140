#include "editor/structure/handler/ModeHandler.h"

#include "chemobjects/model/Monomer.h"
#include "chemobjects/styles/Preferences.h"
#include "document/editing/ViewPref.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Lines.h"
#include "graphics/geometry/Points.h"
#include "platform/gui/Messages.h"

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;
using document::ViewPref;

namespace {

constexpr double AngleStep = 15 * RadiansPerDegree;

/// Halves go away from zero.
double NearestMultiple(double value, double step)
{
    return step > 0 ? std::round(value / step) * step : value;
}

/// To the foot of the perpendicular; nothing when that lies beyond an end.
std::optional<float> DistanceToBond(TRPoint point, const TEdBond& bond)
{
    TRPoint foot = point;
    ProjectPointToLine(foot, bond.Atom1().Point(), bond.Atom2().Point());
    if (bond.Length2D() == 0 || !PointBetweenLoose(bond.Atom1().Point(), foot, bond.Atom2().Point()))
        return std::nullopt;
    return RealPointDistance(point, foot);
}

void DropCirclesOfInvalidAtoms(TEdMol& structure, TRect& changed)
{
    if (structure.Circles().empty())
        return;
    for (const auto& atom : structure.Atoms())
        if (!atom->ValenceOk)
            InvalidateRingsOfAtom(*atom, changed);
    structure.RefreshAromaticRings();
}

} // namespace

TModeHandler::TModeHandler(TMolLocalHandler& owner)
    : TLocalHandler(owner.EditHandler()), Owner(owner), BandAnchor(owner.SavedBand.TopLeft()),
      BandCorner(owner.SavedBand.BottomRight())
{
    owner.SuppressMarks = false;
}

TModeHandler::~TModeHandler()
{
    Owner.SavedBand = Band();
}

bool TModeHandler::ShiftHeld() const
{
    return (KeyState & gui::MK_SHIFT) != 0;
}

bool TModeHandler::CtrlHeld() const
{
    return (KeyState & gui::MK_CONTROL) != 0;
}

void TModeHandler::Activate()
{
    const bool showAtomMarks = Owner.CurrentCommand != MolCommand::RotateResize;
    if (Owner.IsSelectionlessMode() || showAtomMarks != Owner.ShowAtomMarks) {
        Owner.EraseMarks();
        if (Owner.IsSelectionlessMode())
            Owner.ClearStateBits(SelectedOrSaved);
        Owner.ShowAtomMarks = showAtomMarks;
        Owner.DrawMarks();
    }
    Owner.StatusRefreshDue = true;
}

// Feedback and the hot object

bool TModeHandler::BeginFeedback(TGraphPort& port)
{
    if (!EditHandler().IsTracking())
        return false;
    Feedback.Clear();
    Feedback.AttachScreenPort(&port);
    return true;
}

void TModeHandler::EraseFeedback(TGraphPort& port)
{
    if (EditHandler().IsTracking())
        Feedback.ReplayTo(port);
}

void TModeHandler::PickHotObject()
{
    Owner.PickHotObjectAtPoint();
    EditHandler().UpdateCursor();
}

void TModeHandler::TrackHotObject()
{
    Owner.TrackHotObjectAtPoint();
    EditHandler().UpdateCursor();
}

void TModeHandler::DropHotObject(bool erase)
{
    if (erase)
        Owner.ClearHotObject();
    else
        Owner.ForgetHotObject();
    EditHandler().UpdateCursor();
}

void TModeHandler::ClearHintText()
{
    EditHandler().TextMarker.SetText({});
}

// Repainting

void TModeHandler::RepaintMarked()
{
    Owner.HideMarks();
    {
        const TFlagScope noMarks(Owner.SuppressMarks);
        Invalidate(Owner.ChangedRect);
    }
    Owner.ShowMarks();
}

void TModeHandler::Invalidate(const TRect& rect, bool erase)
{
    if (!BoundsSet(rect))
        return;
    const TFlagScope own(OwnInvalidate);
    EditHandler().InvalidateRect(rect, erase);
}

void TModeHandler::InvalidateGrown(const TRect& rect)
{
    if (BoundsSet(rect)) {
        const int margin = 2 * EditHandler().HitTolerance();
        Invalidate(rect.Inflated(margin, margin));
    }
}

void TModeHandler::InvalidateAll()
{
    const TFlagScope own(OwnInvalidate);
    if (!EditHandler().SendInterfaceCommand(document::ifcInvalidateCanvas, 0, true))
        EditHandler().InvalidateAll();
}

void TModeHandler::StartCapture(const TRect* rect)
{
    const TFlagScope own(OwnInvalidate);
    EditHandler().BeginBufferedTracking(rect && BoundsSet(*rect) ? rect : nullptr);
}

void TModeHandler::RepaintChanged(const TRect& rect)
{
    TRect changed;
    Owner.ChangedBounds(changed, false, true);
    UnionBounds(changed, rect);
    RefreshChangedSurroundings(changed);
    InvalidateGrown(changed);
    CrossingsDue = true;
}

void TModeHandler::FinishEdit(const TRect& rect)
{
    const TWaitCursorScope busy(Owner);
    TRect changed = rect;
    // Before the merging, which may leave a hidden structure without a selected atom.
    for (const TEdMol* structure : Owner.Structures())
        if (structure->Hidden)
            Widen(&changed, structure->GetBounds());
    Owner.SetSelectionVisible(true);
    Owner.MergeDroppedAtoms(changed);

    TRect parts;
    Owner.ChangedBounds(parts, true, true);
    UnionBounds(changed, parts);
    RebuildNeighbourLists(changed);
    RefreshChangedSurroundings(changed);
    if (DeselectOnFinish)
        Owner.ClearSelection();
    InvalidateGrown(changed);
    CrossingsDue = true;
}

void TModeHandler::RefreshChangedSurroundings(TRect& changed)
{
    const TStructureList structures = Owner.Structures();
    ForEachBond(structures, [&](const TEdBond& bond) {
        for (TEdAtom* atom : EndsOf(bond)) {
            if (IsChanged(bond))
                atom->Refresh(&changed);
            else if (HasSelectedEnd(bond))
                atom->ShiftLabelRects(&changed);
        }
    });
    for (TEdMol* structure : structures)
        DropCirclesOfInvalidAtoms(*structure, changed);
    Owner.InvalidateCrossingsOfChanged(changed);
}

void TModeHandler::RebuildNeighbourLists(TRect& changed)
{
    for (TEdMol* structure : Owner.Structures()) {
        if (structure->HasSelectedParts() || HasChangedParts(*structure)) {
            structure->RebuildNeighbourLists();
            PlaceSecondLines(*structure, changed);
        }
    }
}

// Snapping

bool TModeHandler::HasLeftAnchor() const
{
    const TPoint moved = CurrentPoint - BandAnchor;
    return std::max(std::abs(moved.X), std::abs(moved.Y)) >= EditHandler().HitTolerance();
}

bool TModeHandler::SnapBondEnd(TPoint anchor, TPoint& point)
{
    const bool forced = ShiftOnly();
    const bool preferred = (MolPref.FixedBondAngle || MolPref.FixedBondLength) && !ViewPref().SnapToGrid;
    const bool fixAngle = MolPref.FixedBondAngle || forced;
    const bool fixLength = (MolPref.FixedBondLength || forced) && Owner.CurrentCommand != MolCommand::DrawChains;
    if (preferred == forced || (!fixAngle && !fixLength))
        return false;

    const double angle = AngleOf(PointToRealPoint(point - anchor));
    const double length = IntPointDistance(anchor, point);
    const TRPoint direction = DirectionAt(fixAngle ? NearestMultiple(angle, AngleStep) : angle);
    const TRPoint arm = direction * (fixLength ? NearestMultiple(length, MolPref.BondLength) : length);
    CurrentPoint = point = anchor + RealPointToPoint(arm);
    return true;
}

bool TModeHandler::SnapPointToGrid(TPoint& point)
{
    if (ShiftOnly())
        return false;
    const bool inverted = ShiftHeld();
    if (ViewPref().SnapToGrid == inverted)
        return inverted;

    const TFlagScope snapping(ViewPref().SnapToGrid);
    EditHandler().SnapToGrid(point);
    CurrentPoint = point;
    return true;
}

// The selection

void TModeHandler::DrawBand()
{
    const TGrPenInfo pen = Feedback.Pen.Info;
    Feedback.Pen.SetSolid(0, WhiteColor);
    if (!Owner.Lasso)
        Feedback.DrawRectangle(Band());
    else if (Owner.Lasso->IsActive())
        Feedback.DrawPolyline(Owner.Lasso->Points());
    Feedback.Pen.SetInfo(pen);
}

void TModeHandler::SelectInBand()
{
    TRect band = Band();
    NormalizeRect(band);
    Owner.ClearChangeBits();
    Owner.SelectInRect(band);
    Owner.RedrawChangedMarks();
}

void TModeHandler::DeleteSelection()
{
    const TWaitCursorScope busy(Owner);
    TRect changed;
    Owner.DeleteSelectedParts(changed, true);
    SplitPictureMolecules(Picture());
    ResetMonomers(Picture());
    RebuildNeighbourLists(changed);
    Owner.InvalidateCrossingsOfChanged(changed);
    InvalidateGrown(changed);
    Owner.LostRingBondsPossible = CrossingsDue = true;
}

TNearestStructure TModeHandler::NearestStructure(TPoint point) const
{
    const TRPoint from = PointToRealPoint(point);
    TEdMol* nearest = nullptr;
    float least = TNearestStructure::NoDistance;
    const auto consider = [&](const TEdObject& part, std::optional<float> distance) {
        if (distance && *distance < least) {
            least = *distance;
            nearest = &part.Structure();
        }
    };
    const TStructureList structures = Owner.Structures();
    ForEachAtom(structures, [&](const TEdAtom& atom) { consider(atom, RealPointDistance(from, atom.Point())); });
    ForEachBond(structures, [&](const TEdBond& bond) { consider(bond, DistanceToBond(from, bond)); });
    return {nearest, static_cast<int>(std::lround(least))};
}

void TModeHandler::CopySelectionTo(TPicture& target, bool deselect)
{
    document::TGraphObjSelector& selector = Owner.GraphicSelector;
    for (int index = 0, count = Picture().Count(); index < count; ++index) {
        TGraphObject* object = Picture().ObjectAt(index);
        if (TEdMol* structure = AsStructure(object); structure && structure->HasSelectedParts()) {
            target.AddObject(TEdMol::CreateFragmentCopy(*structure, &target, true));
            if (deselect)
                structure->ClearStateBits(SelectedOrSaved | StateBit::Marked | StateBit::Toggled(SelectedOrSaved));
        } else if (selector.Contains(object)) {
            TGraphObject* copy = target.AddObject(object->Clone(&target));
            if (deselect)
                selector.Remove(object);
            if (deselect && &target == &Picture())
                selector.Add(copy);
        }
    }
    SplitPictureMolecules(target);
    ResetMonomers(target);
}

} // namespace qor::editor
