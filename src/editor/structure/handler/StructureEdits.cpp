// How a `TMolLocalHandler` adds bonds and deletes parts.

#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/styles/Preferences.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Lines.h"
#include "graphics/geometry/Points.h"
#include "lib/window/messages/MessageBoxes.h"

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

constexpr int MaxNeighbours = 12;
constexpr float ChainAngle = 2 * Pi / 3;
constexpr int WarningCaption = 8045;

/// The point of a chain that continues from the atom's only neighbour.
TRPoint ContinueChain(const TEdAtom& atom, float length, bool straight, bool zigzag)
{
    const TEdBond& bond = *atom.Bonds().front();
    const TEdAtom& neighbour = bond.OtherAtom(atom);
    const auto at = [&](float angle) { return RotatedPointTowards(neighbour.Point(), atom.Point(), angle, length); };
    if (straight || bond.Kind == TBondKind::Triple)
        return at(Pi);
    if (!zigzag || neighbour.Bonds().size() != 2)
        return at(ChainAngle);

    const TEdAtom& before = neighbour.Bonds()[neighbour.Bonds()[0] == &bond ? 1 : 0]->OtherAtom(neighbour);
    const bool opposite = OppositeSides(at(ChainAngle), before.Point(), atom.Point(), neighbour.Point());
    return at(opposite ? ChainAngle : 2 * ChainAngle);
}

TRPoint BisectWidestGap(const TEdAtom& atom, float length)
{
    // Gaps that differ only by the rounding of positions count as equal, and the first of them wins.
    constexpr float SameAngle = 0.5 * RadiansPerDegree;
    const TRPoint first = atom.Bonds().front()->OtherAtom(atom).Point();
    std::vector<float> angles{0, 2 * Pi};
    for (const TEdBond* bond : atom.Bonds().subspan(1))
        angles.push_back(AngleAtVertex(first, atom.Point(), bond->OtherAtom(atom).Point()));
    std::ranges::sort(angles);

    std::size_t widest = 1;
    for (std::size_t i = 2; i < angles.size(); ++i)
        if (angles[i] - angles[i - 1] > angles[widest] - angles[widest - 1] + SameAngle)
            widest = i;
    return RotatedPointTowards(first, atom.Point(), (angles[widest - 1] + angles[widest]) / 2, length);
}

bool CanTakeBond(TEdAtom& atom)
{
    TEdMol& structure = atom.Structure();
    const TElement& carbon = molecule::TElementCollection::Carbon();
    TEdAtom& trial = structure.AddAtom(std::make_unique<TEdAtom>(carbon, 1, atom.Style(), structure));
    structure.AddBond(std::make_unique<TEdBond>(atom, trial, 1, CurrentBondStyle));
    const bool fits = atom.ComputeHydrogens();
    structure.RemoveAtom(trial);
    atom.ComputeHydrogens();
    return fits;
}

/// Leaves it to the atom whether it shows its label. True when that makes a difference.
bool ReleaseLabel(TEdAtom& atom, TRect& changed)
{
    if (atom.LabelMode == TLabelMode::Automatic)
        return false;
    const bool wasShown = atom.IsLabelShown();
    Widen(&changed, atom.GetBounds());
    atom.LabelMode = TLabelMode::Automatic;
    atom.Refresh(&changed);
    atom.MarkChanged();
    return atom.IsLabelShown() != wasShown;
}

void PrepareBondForRemoval(TEdBond& bond, TRect& changed)
{
    InvalidateRingsOfBond(bond, changed);
    RemoveBondCrossings(bond, changed);
    for (TEdAtom* atom : EndsOf(bond)) {
        atom->LostBond = true;
        Widen(&changed, atom->GetBounds());
        for (const TEdBond* attached : atom->Bonds())
            Widen(&changed, attached->GetBounds());
    }
}

bool AskToRemoveStereoHydrogens()
{
    using namespace window;
    return MessageDialogWithKey("Do you want to remove hydrogens connected by stereo bonds?",
                                core::LoadStringRes(WarningCaption), {Box::YesNo, Box::Question},
                                "Vardex_RemoveStereoLinkedHydrogens") == Box::Yes;
}

} // namespace

std::optional<TRPoint3D> TMolLocalHandler::FreeBondDirection(const TEdAtom& atom, bool straight) const
{
    const auto neighbours = std::ssize(atom.Bonds());
    if (neighbours >= MaxNeighbours)
        return std::nullopt;

    const float length = DefaultBondLength(atom.Scale);
    TRPoint end = atom.Point() + TRPoint{length, 0};
    if (neighbours == 1)
        end = ContinueChain(atom, length, straight, CurrentCommand != MolCommand::DrawContinuous);
    else if (neighbours > 1)
        end = BisectWidestGap(atom, length);
    return TRPoint3D{end.X, end.Y, atom.Z};
}

TEdBond* TMolLocalHandler::AddBondAtAtom(TEdAtom& atom, TRect& changed, TUndoNotes undo)
{
    if (atom.Element != CurrentElement && MolCommand::BondTools.Contains(CurrentCommand)) {
        InvalidateRingsOfAtom(atom, changed);
        atom.ChangeElement(*CurrentElement, &changed);
        ReleaseLabel(atom, changed);
        atom.MarkChanged();
        NewRingBondsPossible = LostRingBondsPossible = true;
        return nullptr;
    }
    if ((atom.Element == CurrentElement && ReleaseLabel(atom, changed)) || !CanTakeBond(atom))
        return nullptr;
    const auto end = FreeBondDirection(atom, false);
    if (!end)
        return nullptr;

    atom.Refresh(&changed);
    const THit hit = PictureHitTest(Picture(), RealPointToPoint({end->X, end->Y}), THitKind::Atoms, 0,
                                    [&atom](const TEdObject& part) { return &part != &atom; });
    if (hit.Atom) {
        hit.Atom->Refresh(&changed);
        return ConnectAtoms(atom, *hit.Atom, undo);
    }

    const float scale = InheritedAtomScale(atom);
    TEdAtom& added = *CreateEdAtom(Picture(), *CurrentElement, &atom.Structure(), scale, end->X, end->Y, end->Z);
    return CurrentCommand == MolCommand::DrawUpStereo ? CreateEdBond(atom, added, scale)
                                                      : CreateEdBond(added, atom, scale);
}

void TMolLocalHandler::ForgetPart(const TEdObject& part)
{
    if (HotObject == &part)
        HotObject = nullptr;
    if (AnchorAtom == &part)
        AnchorAtom = nullptr;
    if (AnchorObject == &part)
        AnchorObject = nullptr;
}

void TMolLocalHandler::DeleteSelectedParts(TRect& changed, bool removeLoneAtoms)
{
    ResetBounds(changed);
    Widen(&changed, Picture().LinkedObjects.GetBounds());
    const bool loneAtomsGo = removeLoneAtoms && MolPref.RemoveLoneAtoms;
    for (TEdMol* structure : Structures()) {
        if (!structure->HasSelectedParts())
            continue;
        structure->RemoveBondsIf([&](const TEdBond& bond) {
            if (!bond.IsSelected() && !HasSelectedEnd(bond))
                return false;
            PrepareBondForRemoval(*structure->BondAt(bond.Index()), changed);
            ForgetPart(bond);
            return true;
        });
        structure->RemoveAtomsIf([&](const TEdAtom& atom) {
            if (!atom.IsSelected() && !(loneAtomsGo && atom.LostBond && atom.Bonds().empty()))
                return false;
            Widen(&changed, atom.GetBounds());
            ForgetPart(atom);
            return true;
        });
        for (const auto& atom : structure->Atoms()) {
            if (std::exchange(atom->LostBond, false)) {
                atom->Refresh(&changed);
                atom->MarkChanged();
            }
        }
        structure->RefreshAromaticRings();
    }
    Widen(&changed, GraphicSelector.DeleteSelected());
    Widen(&changed, Picture().LinkedObjects.GetBounds());
}

void TMolLocalHandler::RemoveGraphicObject(TGraphObject& object)
{
    GraphicSelector.Remove(&object);
    Picture().DeleteObject(&object);
}

bool TMolLocalHandler::RemoveHydrogens(bool selectedOnly, TRect& changed)
{
    const TStructureList structures = Structures();
    const auto anyStructure = [&](bool (*test)(const TEdMol&, bool)) {
        return std::ranges::any_of(structures, [&](const TEdMol* structure) { return test(*structure, selectedOnly); });
    };
    if (anyStructure(HasBridgingHydrogen))
        return false;

    const bool withStereo = !anyStructure(HasStereoHydrogen) || AskToRemoveStereoHydrogens();
    ClearHotObject();
    for (TEdMol* structure : structures)
        RemoveExplicitHydrogens(*structure, selectedOnly, changed, withStereo);
    return true;
}

} // namespace qor::editor
