#include "chemobjects/editing/Selection.h"

#include "chemobjects/model/Monomer.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "document/editing/GraphObjSelector.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Lines.h"

#include <algorithm>

namespace qor::chemobjects {

using namespace graphics;
using document::TGraphObjSelector;
using document::TPicture;

namespace {

std::vector<bool> SelectionOf(const auto& parts)
{
    std::vector<bool> selected;
    for (const auto& part : parts)
        selected.push_back(part->IsSelected());
    return selected;
}

void Select(const auto& parts, const std::vector<bool>& selected)
{
    for (std::size_t i = 0; i < std::min(parts.size(), selected.size()); ++i) {
        if (selected[i])
            parts[i]->SetStateBits(StateBit::Selected);
        else
            parts[i]->ClearStateBits(StateBit::Selected);
    }
}

TRRect ExtentOf(const std::vector<TEdAtom*>& atoms)
{
    TRRect extent = EmptyRealRect;
    for (const TEdAtom* atom : atoms)
        extent = UnionRealRect(extent, {atom->Point(), atom->Point()});
    return extent;
}

void RelayOut(const TPicture& picture, const TEdBond* bond)
{
    for (TEdMol* structure : StructuresOf(picture))
        if (structure->HasSelectedParts() || (bond && &bond->Structure() == structure))
            structure->RecomputeLayout();
}

/// The smaller turn that lays the bond along the axis; a half turn when it lies so already.
void TurnBondTo(double axis, const TEdBond& bond, const std::vector<TEdAtom*>& atoms, TGraphObjSelector* graphics)
{
    const TRPoint centre = bond.Middle();
    const TRPoint arm = bond.Atom1().Point() - centre;
    const bool aligned = std::abs(Cross(DirectionAt(axis), arm)) < 1;
    const TRPoint turn = DirectionAt(aligned ? Pi : std::remainder(axis - AngleOf(arm), Pi));
    for (TEdAtom* atom : atoms) {
        const TRPoint offset = atom->Point() - centre;
        atom->MoveTo(centre + offset * turn.X + PerpendicularVector(offset) * turn.Y);
    }
    if (graphics)
        graphics->RotateAbout(centre, -turn.Y, turn.X);
}

void MirrorIn(TRPoint a, TRPoint b, const std::vector<TEdAtom*>& atoms, TGraphObjSelector* graphics)
{
    for (TEdAtom* atom : atoms) {
        TRPoint point = atom->Point();
        ReflectPointInLine(point, a, b);
        atom->MoveTo(point);
        atom->Z *= MolPref.KeepStereoOnFlips ? -1.0F : 1.0F;
    }
    if (graphics)
        graphics->Flip(a, b);
}

void TurnOver(const TEdBond& bond, const std::vector<TEdAtom*>& atoms, TGraphObjSelector* graphics)
{
    for (TEdAtom* atom : atoms) {
        TRPoint3D point = atom->Point3D();
        if (!bond.Touches(*atom))
            HalfTurnAboutAxis(bond.Atom1().Point3D(), bond.Atom2().Point3D(), point);
        atom->MoveTo({point.X, point.Y});
        atom->Z = point.Z;
    }
    if (graphics)
        graphics->Flip(bond.Atom1().Point(), bond.Atom2().Point());
}

} // namespace

void TSelectionColl::Save(const TEdMol& structure)
{
    m_atoms = SelectionOf(structure.Atoms());
    m_bonds = SelectionOf(structure.Bonds());
}

void TSelectionColl::Restore(TEdMol& structure) const
{
    Select(structure.Atoms(), m_atoms);
    Select(structure.Bonds(), m_bonds);
}

void TTotalSelectionColl::Save()
{
    m_structures.clear();
    for (const TEdMol* structure : StructuresOf(*m_picture))
        m_structures.emplace_back().Save(*structure);
}

void TTotalSelectionColl::Restore() const
{
    const std::vector<TEdMol*> structures = StructuresOf(*m_picture);
    for (std::size_t i = 0; i < std::min(structures.size(), m_structures.size()); ++i)
        m_structures[i].Restore(*structures[i]);
}

void SelectAllMolecules(TPicture& picture)
{
    for (TEdMol* structure : StructuresOf(picture))
        structure->SetStateBits(StateBit::Selected);
}

std::vector<TEdAtom*> SelectedAtoms(const TPicture& picture)
{
    std::vector<TEdAtom*> atoms;
    for (const TEdMol* structure : StructuresOf(picture))
        for (const auto& atom : structure->Atoms())
            if (atom->IsSelected())
                atoms.push_back(atom.get());
    return atoms;
}

std::vector<TEdBond*> SelectedBonds(const TPicture& picture)
{
    std::vector<TEdBond*> bonds;
    for (const TEdMol* structure : StructuresOf(picture))
        for (const auto& bond : structure->Bonds())
            if (bond->IsSelected())
                bonds.push_back(bond.get());
    return bonds;
}

TEdBond* TypicalSelectedBond(const TPicture& picture)
{
    return TypicalBondAmong(SelectedBonds(picture));
}

TRect SelectedStructureBounds(const TPicture& picture)
{
    TRect bounds = EmptyBounds;
    const auto addSelected = [&](const auto& parts) {
        for (const auto& part : parts)
            if (part->IsSelectedOrSaved())
                Widen(&bounds, part->GetBounds());
    };
    for (const TEdMol* structure : StructuresOf(picture)) {
        addSelected(structure->Atoms());
        addSelected(structure->Bonds());
    }
    for (const TMonomer* monomer : MonomersOf(picture))
        if (monomer->HasSelectedAtom())
            Widen(&bounds, monomer->GetBounds());
    return bounds;
}

std::vector<TSelectionFrame> SelectionFrames(const TPicture& picture)
{
    std::vector<TSelectionFrame> frames;
    for (TEdMol* structure : StructuresOf(picture)) {
        const std::size_t before = frames.size();
        frames.resize(before + structure->NumberFragments(true), {{}, EmptyRealRect});
        for (const auto& atom : structure->Atoms()) {
            if (atom->Fragment == 0)
                continue;
            auto& [frame, extent] = frames[before + atom->Fragment - 1];
            frame = frame.United(atom->GetBounds());
            extent = UnionRealRect(extent, {atom->Point(), atom->Point()});
        }
    }
    return frames;
}

void RescaleToStandardLength(TPicture& picture)
{
    const TEdBond* typical = TypicalSelectedBond(picture);
    if (!typical || typical->Length3D() < Epsilon)
        return;
    const float factor = DefaultBondLength() / typical->Length3D();
    const std::vector<TEdAtom*> atoms = SelectedAtoms(picture);
    const TRPoint centre = ExtentOf(atoms).Centre();
    for (TEdAtom* atom : atoms) {
        atom->MoveTo(centre + (atom->Point() - centre) * factor);
        atom->Z *= factor;
    }
    RelayOut(picture, nullptr);
}

void FlipSelectionInPicture(TPicture& picture, TGraphObjSelector* graphics, TFlip flip, TEdBond* bond)
{
    std::vector<TEdAtom*> atoms = SelectedAtoms(picture);
    if (flip == TFlip::TopToBottom || flip == TFlip::LeftToRight) {
        TRRect extent = ExtentOf(atoms);
        if (graphics && !graphics->IsEmpty())
            extent = UnionRealRect(extent, RectToRealRect(graphics->GetBounds()));
        const TRPoint along =
            flip == TFlip::TopToBottom ? TRPoint{StandardBondLength, 0} : TRPoint{0, StandardBondLength};
        MirrorIn(extent.Centre(), extent.Centre() + along, atoms, graphics);
    } else if (!bond) {
        return;
    } else if (flip == TFlip::AcrossBond) {
        TurnOver(*bond, atoms, graphics);
    } else {
        for (TEdAtom* atom : {&bond->Atom1(), &bond->Atom2()})
            if (!atom->IsSelected())
                atoms.push_back(atom);
        TurnBondTo(flip == TFlip::BondHorizontal ? 0 : Pi / 2, *bond, atoms, graphics);
    }

    if (flip != TFlip::BondHorizontal && flip != TFlip::BondVertical)
        for (TEdBond* mirrored : SelectedBonds(picture))
            mirrored->Mirror(MolPref.KeepStereoOnFlips && mirrored != bond);
    RelayOut(picture, bond);
}

} // namespace qor::chemobjects
