// How a `TMolLocalHandler` moves, turns and scales its selection, and refreshes it afterwards.

#include "chemobjects/editing/Selection.h"
#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/model/Monomer.h"
#include "chemobjects/styles/Preferences.h"
#include "document/editing/ViewPref.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Points.h"

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

constexpr int PageInset = 20;

float MeanScale(const TRMapping& mapping)
{
    return std::sqrt(std::abs(mapping.Scale.X * mapping.Scale.Y));
}

/// A positive angle moves what is nearest to the viewer towards greater coordinates.
void TurnInDepth(float& across, float& depth, TRPoint centre, float angle)
{
    constexpr double Negligible = 1e-6;
    if (std::abs(angle) < Negligible || std::abs(angle - Pi) < Negligible)
        return;
    TRPoint point{across, depth};
    RotatePointAbout(point, centre, std::cos(angle), std::sin(angle));
    across = point.X;
    depth = point.Y;
}

void DrawLoneAtom(const TEdAtom& atom, TGraphPort& port)
{
    const int radius = RealToIntClamped(atom.LabelHeight() / 8);
    const TPoint centre = RealPointToPoint(atom.MergeTarget ? atom.MergeTarget->Point() : atom.Point());
    port.DrawEllipse(TRect::At(centre, {}).Inflated(radius, radius));
}

void DrawCirclesAndBrackets(const TPicture& picture, TGraphPort& port)
{
    for (const TEdMol* structure : StructuresOf(picture))
        for (const TAromaticCircle& circle : structure->Circles())
            if (circle.HasSelectedAtom())
                circle.DrawOutline(port);
    for (const TMonomer* monomer : MonomersOf(picture))
        if (monomer->HasSelectedAtom())
            monomer->DrawOutline(port);
}

} // namespace

void TMolLocalHandler::MoveSelectionBy(float dx, float dy)
{
    ForEachSelectedAtom(Structures(), [&](TEdAtom& atom) { atom.MoveTo(atom.Point() + TRPoint{dx, dy}); });
    GraphicSelector.MoveBy(dx, dy);
}

bool TMolLocalHandler::KeepSelectionOnPage(TRect& changed)
{
    TRect bounds;
    ChangedBounds(bounds, true, false);
    if (bounds.Left >= 0 && bounds.Top >= 0)
        return false;

    const TPoint offset{bounds.Left < 0 ? PageInset - bounds.Left : 0, bounds.Top < 0 ? PageInset - bounds.Top : 0};
    MoveSelectionBy(static_cast<float>(offset.X), static_cast<float>(offset.Y));
    UnionBounds(changed, bounds.Moved(offset));
    return true;
}

void TMolLocalHandler::RotateSelection(float angle, TRPoint centre)
{
    const double sine = std::sin(angle);
    const double cosine = std::cos(angle);
    ForEachSelectedAtom(Structures(), [&](TEdAtom& atom) {
        TRPoint point = atom.Point();
        RotatePointAbout(point, centre, cosine, sine);
        atom.MoveTo(point);
    });
    GraphicSelector.RotateAbout(centre, sine, cosine);
}

void TMolLocalHandler::ScaleSelectedAtomPositions(const TRMapping& mapping)
{
    const bool mirrored = mapping.Scale.X < 0 || mapping.Scale.Y < 0;
    const float depthScale = mirrored ? -MeanScale(mapping) : MeanScale(mapping);
    ForEachSelectedAtom(Structures(), [&](TEdAtom& atom) {
        TRPoint point = atom.Point();
        MapRealPoint(point, mapping);
        atom.MoveTo(point);
        atom.Z *= depthScale;
    });
}

void TMolLocalHandler::ScaleSelection(const TRMapping& mapping)
{
    ScaleSelectedAtomPositions(mapping);
    if (MolPref.ProportionalResize) {
        ForEachPart(Structures(), [factor = MeanScale(mapping)](TEdObject& part) {
            if (part.IsSelected())
                part.Scale *= factor;
        });
    }
    GraphicSelector.ScaleBy(mapping);
}

void TMolLocalHandler::RotateSelection3D(const TRPoint3D& centre, const TEdBond* axis, float angleX, float angleY)
{
    ForEachSelectedAtom(Structures(), [&](TEdAtom& atom) {
        if (!axis) {
            TurnInDepth(atom.X, atom.Z, {centre.X, centre.Z}, angleY);
            TurnInDepth(atom.Y, atom.Z, {centre.Y, centre.Z}, angleX);
        } else if (!axis->Touches(atom)) {
            TRPoint3D point = atom.Point3D();
            RotateAboutAxis(axis->Atom1().Point3D(), axis->Atom2().Point3D(), point, angleY);
            atom.MoveTo({point.X, point.Y});
            atom.Z = point.Z;
        }
    });
}

TRBox3D TMolLocalHandler::SelectionCentre3D() const
{
    TRBox3D box;
    ForEachSelectedAtom(Structures(), [&](const TEdAtom& atom) { ExtendBounds3D(box, atom.Point3D()); });
    return box;
}

void TMolLocalHandler::FlipSelection(int command, TEdBond* bond, bool snap)
{
    FlipSelectionInPicture(Picture(), &GraphicSelector, static_cast<TFlip>(command), bond);
    if (snap)
        SnapToMergeTargets(true);
}

void TMolLocalHandler::SetSelectionVisible(bool visible)
{
    for (TEdMol* structure : Structures()) {
        if (std::ranges::any_of(structure->Atoms(), &TEdAtom::IsSelected)) {
            structure->SelectionHidden = !visible;
            structure->Hidden = !visible && IsWhollySelected(*structure);
        }
    }
    GraphicSelector.SetVisible(visible);
}

void TMolLocalHandler::RecordDragOutline(const TPicture& picture, TGraphPort& port)
{
    const bool placing = CurrentCommand == MolCommand::PasteTemplate;
    const bool wireframe = CurrentCommand == MolCommand::Rotate3D && MolPref.WireframeRotation;
    const TFlagScope preview(PreviewDrawing);
    port.Pen.SetSolid(0, placing ? document::ViewPref().HighlightColor ^ WhiteColor : WhiteColor);
    port.Brush.SetInvisible();

    const TStructureList structures = StructuresOf(picture);
    ForEachBond(structures, [&](const TEdBond& bond) {
        if (HasSelectedEnd(bond))
            bond.DrawOutline(port, wireframe);
    });
    ForEachSelectedAtom(structures, [&](const TEdAtom& atom) {
        if (atom.Bonds().empty())
            DrawLoneAtom(atom, port);
    });
    if (!wireframe)
        DrawCirclesAndBrackets(picture, port);
    GraphicSelector.DrawOutlines(port);
}

// Refreshing

void TMolLocalHandler::RelayoutSelection()
{
    const TWaitCursorScope busy(*this);
    RelayoutSelectedLabels();
    ForEachSelectedBond(Structures(), [](TEdBond& bond) { bond.UpdateWidth(); });
}

void TMolLocalHandler::RelayoutSelectedStructures()
{
    const TStructureList structures = Structures();
    ForEachSelectedAtom(structures, [](TEdAtom& atom) { atom.Refresh(); });
    for (TEdMol* structure : structures)
        structure->RebuildNeighbourLists();
    ForEachSelectedBond(structures, [](TEdBond& bond) { bond.PlaceSecondLine(); });
}

void TMolLocalHandler::RelayoutSelectedLabels()
{
    ForEachSelectedAtom(Structures(), [](TEdAtom& atom) { atom.LayoutLabel(); });
}

void TMolLocalHandler::RelayoutAllLabels(TRect& changed)
{
    ForEachAtom(Structures(), [&](TEdAtom& atom) { atom.Refresh(&changed); });
}

void TMolLocalHandler::BeforeLabelMove()
{
    // A label is laid out when it is first needed; after the move there has to be a layout to compare with.
    ForEachSelectedAtom(Structures(), [](const TEdAtom& atom) { atom.Layout(); });
}

void TMolLocalHandler::AfterLabelMove()
{
    ForEachSelectedAtom(Structures(), [](TEdAtom& atom) { atom.ShiftLabelRects(); });
}

void TMolLocalHandler::RefreshAromaticRings()
{
    for (TEdMol* structure : Structures())
        structure->RefreshAromaticRings();
}

void TMolLocalHandler::InvalidateCrossingsOfChanged(TRect& changed)
{
    const auto isTouched = [](const TEdObject* part) { return IsChanged(*part) || part->IsSelectedOrSaved(); };
    ForEachBond(Structures(), [&](TEdBond& bond) {
        if (isTouched(&bond) || std::ranges::any_of(EndsOf(bond), isTouched))
            RemoveBondCrossings(bond, changed);
    });
    CrossingsDue = true;
}

void TMolLocalHandler::RefreshAllCrossings()
{
    UpdateCrossings(Picture(), ChangedRect);
    // The background work repaints what has changed.
    CrossingsDue = true;
}

void TMolLocalHandler::SetCrossingLevels(const TObjectList& objects, bool onTop)
{
    for (TGraphObject* object : objects)
        ForEachBond(StructuresIn(*object), [onTop](TEdBond& bond) { SetCrossingLevel(bond, onTop); });
    CrossingsDue = true;
}

} // namespace qor::editor
