// What is selected in a `TMolLocalHandler`, and where it lies.

#include "chemobjects/editing/Selection.h"

#include "chemobjects/model/Monomer.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "graphics/geometry/Points.h"

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

/// What was put aside stays as it is.
void SelectByBand(TEdObject& part, bool inside)
{
    if (!inside)
        part.ClearStateBits(StateBit::Selected);
    else if (!part.IsSelectedOrSaved())
        part.SetStateBits(StateBit::Selected);
}

void MoveStateBit(TEdObject& part, std::uint8_t from, std::uint8_t to)
{
    for (const auto& [source, target] : {std::pair(from, to), {StateBit::Toggled(from), StateBit::Toggled(to)}})
        if (part.HasState(source))
            part.State = (part.State & ~source) | target;
}

/// The shape of a wedge depends on the bonds that it meets.
void AddWedgesAtEnds(const TEdBond& bond, TRect& bounds)
{
    for (const TEdAtom* atom : EndsOf(bond))
        for (const TEdBond* other : atom->Bonds())
            if (other->IsWedge())
                Widen(&bounds, other->GetBounds());
}

} // namespace

bool TMolLocalHandler::HasSelection() const
{
    return std::ranges::any_of(Structures(), [](const TEdMol* structure) {
        return std::ranges::any_of(structure->Atoms(), &TEdAtom::IsSelectedOrSaved);
    });
}

int TMolLocalHandler::CountSelected(TPartKind kind) const
{
    int count = 0;
    if (kind != TPartKind::Bonds)
        ForEachSelectedAtom(Structures(), [&](const TEdAtom&) { ++count; });
    if (kind != TPartKind::Atoms)
        ForEachSelectedBond(Structures(), [&](const TEdBond&) { ++count; });
    return count;
}

TEdAtom* TMolLocalHandler::FirstSelectedAtom(const TElement* element) const
{
    for (const TEdMol* structure : Structures())
        for (const auto& atom : structure->Atoms())
            if (atom->IsSelected() && (!element || atom->Element == element))
                return atom.get();
    return nullptr;
}

TEdBond* TMolLocalHandler::FirstSelectedBondOfPicture() const
{
    for (const TEdMol* structure : Structures())
        for (const auto& bond : structure->Bonds())
            if (bond->IsSelected())
                return bond.get();
    return nullptr;
}

TEdBond* TMolLocalHandler::TypicalSelectedBond() const
{
    return chemobjects::TypicalSelectedBond(Picture());
}

TEdAtom* TMolLocalHandler::NextShorthandAtom(const TEdAtom* after, bool selectedOnly) const
{
    bool searching = after == nullptr;
    for (const TEdMol* structure : Structures()) {
        for (const auto& atom : structure->Atoms()) {
            if (searching && (!selectedOnly || atom->IsSelected()) && atom->CanExpandLabel())
                return atom.get();
            searching |= atom.get() == after;
        }
    }
    return nullptr;
}

void TMolLocalHandler::Select(TGraphObject& object)
{
    if (TEdMol* structure = AsStructure(&object))
        structure->SetStateBits(StateBit::Selected);
    else
        GraphicSelector.Add(&object);
}

void TMolLocalHandler::SelectObjects(int first, int count)
{
    for (int index = std::max(first, 0); index < Picture().Count() && index - first < count; ++index)
        Select(*Picture().ObjectAt(index));
}

void TMolLocalHandler::ClearStateBits(std::uint8_t bits)
{
    if (bits & StateBit::Saved)
        GraphicSelector.RestoreIndexes(document::TGraphObjSelector::TSet::Saved, {});
    if (bits & StateBit::Selected) {
        bits |= StateBit::Marked;
        GraphicSelector.Clear();
    }
    for (TEdMol* structure : Structures())
        structure->ClearStateBits(bits);
}

void TMolLocalHandler::ClearSelection()
{
    ClearStateBits(StateBit::Selected | StateBit::Toggled(StateBit::Selected));
}

void TMolLocalHandler::SaveSelection(TSaveSelection mode)
{
    if (mode == TSaveSelection::PutAside) {
        ForEachPart(Structures(), [](TEdObject& part) { MoveStateBit(part, StateBit::Selected, StateBit::Saved); });
        GraphicSelector.PutAside();
    } else {
        ForEachPart(Structures(), [](TEdObject& part) { MoveStateBit(part, StateBit::Saved, StateBit::Selected); });
        GraphicSelector.BringBack();
    }
}

void TMolLocalHandler::SelectInRect(const TRect& band)
{
    // A lasso that has not been restarted yet still holds the loop of the last drag.
    const document::TLasso noLoop;
    const document::TLasso* lasso = !Lasso || Lasso->IsActive() ? Lasso.get() : &noLoop;

    GraphicSelector.StartCandidates();
    for (TGraphObject* object : Picture().Objects)
        if (!AsStructure(object))
            GraphicSelector.SelectIfInside(*object, band, lasso);

    const TStructureList structures = Structures();
    ForEachAtom(structures, [&](TEdAtom& atom) {
        const TPoint centre = RealPointToPoint(atom.Point());
        SelectByBand(atom, lasso ? lasso->Contains(centre) : band.Contains(centre));
    });
    ForEachBond(structures, [](TEdBond& bond) {
        SelectByBand(bond, bond.Atom1().IsSelectedOrSaved() && bond.Atom2().IsSelectedOrSaved());
    });
}

// Bounds

TRect TMolLocalHandler::SelectionBounds() const
{
    TRect bounds = EditHandler().Picture ? SelectedStructureBounds(Picture()) : EmptyBounds;
    Widen(&bounds, GraphicSelector.GetBounds());
    return bounds;
}

void TMolLocalHandler::ChangedBounds(TRect& bounds, bool includeSelected, bool includeChanged)
{
    ResetBounds(bounds);
    const std::uint8_t bits = (includeSelected ? StateBit::Selected : 0) | (includeChanged ? StateBit::Changed : 0);
    const auto counts = [bits](const TEdObject* part) { return part->HasState(bits); };

    const TStructureList structures = Structures();
    ForEachAtom(structures, [&](const TEdAtom& atom) {
        if (counts(&atom))
            Widen(&bounds, atom.GetBounds());
    });
    ForEachBond(structures, [&](const TEdBond& bond) {
        if (counts(&bond) || std::ranges::any_of(EndsOf(bond), counts)) {
            Widen(&bounds, bond.GetBounds());
            AddWedgesAtEnds(bond, bounds);
        }
    });
    for (const TEdMol* structure : structures)
        for (const TAromaticCircle& circle : structure->Circles())
            if (circle.Stale || std::ranges::any_of(circle.Atoms, counts))
                Widen(&bounds, circle.GetBounds());
    for (const TMonomer* monomer : MonomersOf(Picture()))
        if (std::ranges::any_of(monomer->Atoms(), [bits](auto* atom) { return atom->Structure().HasStateBits(bits); }))
            Widen(&bounds, monomer->GetBounds());
    if (includeSelected)
        Widen(&bounds, GraphicSelector.GetBounds());

    if (includeChanged) {
        ForEachPart(structures, [](TEdObject& part) {
            part.Modified = IsChanged(part);
            part.State &= ~(StateBit::Changed | StateBit::Toggled(StateBit::Changed));
        });
    }
    if (BoundsSet(bounds)) {
        const int margin = 2 * EditHandler().HitTolerance();
        bounds = bounds.Inflated(margin, margin);
    }
}

} // namespace qor::editor
