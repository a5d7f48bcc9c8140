#include "chemobjects/editing/Editing.h"

#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Preferences.h"
#include "document/model/Picture.h"
#include "molecule/Kekule.h"

#include <algorithm>

namespace qor::chemobjects {
namespace {

bool IsPlainCarbon(const TEdAtom& atom)
{
    return atom.IsCarbon() && atom.Charge == 0 && atom.Radical == TRadicalKind::None && atom.Isotope == NoIsotope &&
           !atom.ValenceExplicit;
}

bool IsStereoBond(const TEdBond* bond)
{
    return bond->IsWedge() || bond->Kind == TBondKind::Undefined;
}

bool AnyHydrogen(const TEdMol& structure, bool selectedOnly, bool (*test)(const TEdAtom&))
{
    return std::ranges::any_of(structure.Atoms(), [&](const auto& atom) {
        return atom->IsHydrogen() && (!selectedOnly || atom->IsSelected()) && test(*atom);
    });
}

/// One that can be told as a count at its neighbour.
bool IsPlainHydrogen(const TEdAtom& atom)
{
    if (!atom.IsHydrogen() || atom.Bonds().size() != 1 || atom.Charge != 0 || atom.Isotope != NoIsotope)
        return false;
    const TEdAtom& holder = atom.Bonds()[0]->OtherAtom(atom);
    return atom.Bonds()[0]->Order() == 1 && holder.IsRealAtom() && !holder.IsHydrogen();
}

/// With the second lines of its double bonds, which depend on what else is there.
void RefreshSurroundings(TEdAtom& atom)
{
    atom.Refresh();
    atom.MarkChanged();
    for (TEdBond* bond : atom.Bonds())
        bond->PlaceSecondLine();
}

} // namespace

TEdAtom* CreateEdAtom(document::TPicture& picture, const TElement& element, TEdMol* structure, float scale, float x,
                      float y, float z)
{
    TEdMol& home = structure ? *structure : picture.Emplace<TEdMol>();
    TEdAtom& atom = home.AddAtom(std::make_unique<TEdAtom>(element, scale, CurrentAtomStyle, home));
    atom.MoveTo({x, y});
    atom.Z = z;
    atom.Refresh();
    return &atom;
}

TEdBond* CreateEdBond(TEdAtom& a, TEdAtom& b, float scale)
{
    if (&a == &b || &a.Structure() != &b.Structure() || FindEdBond(a, b))
        return nullptr;
    TEdBond& bond = a.Structure().AddBond(std::make_unique<TEdBond>(a, b, scale, CurrentBondStyle));
    RefreshSurroundings(a);
    RefreshSurroundings(b);
    return &bond;
}

void JoinStructures(TEdMol& kept, TEdMol& dropped, TUndoNotes undo)
{
    if (&kept == &dropped)
        return;
    document::TPicture* picture = kept.OwnerPicture();
    if (picture && undo.Handler) {
        undo.Handler->NoteObjectChanged(picture->IndexOf(&kept), undo.Action);
        undo.Handler->NoteObjectRemoved(picture->IndexOf(&dropped), undo.Action);
    }
    kept.Absorb(dropped);
    if (picture)
        picture->DeleteObject(&dropped);
}

TEdBond* ConnectAtoms(TEdAtom& a, TEdAtom& b, TUndoNotes undo)
{
    JoinStructures(a.Structure(), b.Structure(), undo);
    return CreateEdBond(a, b, InheritedAtomScale(a));
}

void MergeAtoms(TEdAtom& kept, TEdAtom& dropped, TUndoNotes undo)
{
    if (&kept == &dropped)
        return;
    TEdMol& structure = kept.Structure();
    JoinStructures(structure, dropped.Structure(), undo);
    std::vector<TAromaticCircle> circles;
    std::ranges::copy_if(structure.Circles(), std::back_inserter(circles),
                         [&](const TAromaticCircle& circle) { return circle.PositionOf(dropped) >= 0; });

    for (TEdBond* bond : std::vector(dropped.Bonds().begin(), dropped.Bonds().end()))
        if (!bond->Touches(kept))
            structure.MoveBondEnd(*bond, dropped, kept);
    if (!IsPlainCarbon(dropped))
        CopyAtomProperties(dropped, kept, TAtomCopyMode::Everything);
    if (structure.MarkedAtom == &dropped)
        structure.MarkedAtom = &kept;
    for (TAromaticCircle& circle : circles)
        std::ranges::replace(circle.Atoms, &dropped, &kept);
    structure.RemoveAtom(dropped);

    // Moving the bonds took the circles away.
    for (TAromaticCircle& circle : circles)
        structure.AddCircle(std::move(circle.Atoms));
    RefreshSurroundings(kept);
}

bool HasBridgingHydrogen(const TEdMol& structure, bool selectedOnly)
{
    return AnyHydrogen(structure, selectedOnly, [](const TEdAtom& atom) { return atom.Bonds().size() > 1; });
}

bool HasStereoHydrogen(const TEdMol& structure, bool selectedOnly)
{
    return AnyHydrogen(structure, selectedOnly,
                       [](const TEdAtom& atom) { return std::ranges::any_of(atom.Bonds(), IsStereoBond); });
}

int RemoveExplicitHydrogens(TEdMol& structure, bool selectedOnly, TRect& changed, bool withStereoHydrogens)
{
    const auto goes = [&](const TEdAtom& atom) {
        return IsPlainHydrogen(atom) && (!selectedOnly || atom.IsSelected()) &&
               (withStereoHydrogens || !IsStereoBond(atom.Bonds()[0]));
    };
    struct THolder
    {
        TEdAtom* Atom;
        int Charge;
        int Hydrogens;
    };
    std::vector<THolder> holders;
    for (const auto& atom : structure.Atoms()) {
        const auto folded =
            std::ranges::count_if(atom->Bonds(), [&](const TEdBond* bond) { return goes(bond->OtherAtom(*atom)); });
        if (folded > 0)
            holders.push_back({atom.get(), atom->Charge, atom->HCount + static_cast<int>(folded)});
    }
    if (holders.empty())
        return 0;

    const int countBefore = structure.AtomCount();
    Widen(&changed, structure.GetBounds());
    structure.RemoveAtomsIf(goes);
    for (const auto& [atom, charge, hydrogens] : holders) {
        atom->Impose(charge, hydrogens);
        atom->MarkChanged();
    }
    structure.RecomputeLayout();
    Widen(&changed, structure.GetBounds());
    return countBefore - structure.AtomCount();
}

void ParseAtomLabels(TEdMol& structure)
{
    for (const auto& atom : structure.Atoms())
        atom->ParseLabel();
}

bool ResolveMolAbbreviations(TEdMol& structure, TRect* changed)
{
    bool any = false;
    for (int index = 0, count = structure.AtomCount(); index < count; ++index)
        any |= structure.AtomAt(index)->ExpandLabel(false, changed);
    return any;
}

bool ResolveAromaticBonds(TEdMol& structure)
{
    std::vector<TEdBond*> aromatic;
    std::vector<std::pair<int, int>> ends;
    std::vector needs(structure.AtomCount(), molecule::TDoubleBondNeed::None);
    for (const auto& bond : structure.Bonds()) {
        if (bond->Kind != TBondKind::Aromatic)
            continue;
        aromatic.push_back(bond.get());
        ends.emplace_back(bond->Atom1().Index(), bond->Atom2().Index());
        for (const TEdAtom* atom : {&bond->Atom1(), &bond->Atom2()})
            needs[atom->Index()] =
                molecule::DoubleBondNeed(atom->Element->Code(), atom->ChargeExplicit ? atom->Charge : 0,
                                         atom->BondCounts().OrderSum + molecule::RadicalValence(atom->Radical));
    }
    if (aromatic.empty())
        return true;

    const auto doubled = molecule::ChooseDoubleBonds(needs, ends);
    for (std::size_t i = 0; i < aromatic.size(); ++i)
        aromatic[i]->Kind = doubled && (*doubled)[i] ? TBondKind::Double : TBondKind::Single;
    structure.RecomputeLayout();
    return doubled.has_value();
}

} // namespace qor::chemobjects
