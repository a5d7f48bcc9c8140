#include "chemobjects/model/Structures.h"

#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/Monomer.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Preferences.h"
#include "document/shapes/DrawGroup.h"

#include <algorithm>

namespace qor::chemobjects {

using document::TDrawGroup;
using document::TPicture;
using graphics::TGraphObject;

namespace {

void CollectStructures(TGraphObject* object, std::vector<TEdMol*>& structures)
{
    if (TEdMol* structure = AsStructure(object))
        structures.push_back(structure);
    else if (const auto* group = dynamic_cast<TDrawGroup*>(object))
        for (TGraphObject* member : group->Members)
            CollectStructures(member, structures);
}

bool AnyStructure(const TPicture& picture, const std::function<bool(const TEdMol&)>& test)
{
    return std::ranges::any_of(AllStructuresOf(picture), [&](const TEdMol* structure) { return test(*structure); });
}

} // namespace

std::vector<TEdMol*> StructuresOf(const TPicture& picture)
{
    std::vector<TEdMol*> structures;
    for (TGraphObject* object : picture.Objects)
        if (TEdMol* structure = AsStructure(object))
            structures.push_back(structure);
    return structures;
}

std::vector<TEdMol*> StructuresIn(TGraphObject& object)
{
    std::vector<TEdMol*> structures;
    CollectStructures(&object, structures);
    return structures;
}

std::vector<TEdMol*> AllStructuresOf(const TPicture& picture)
{
    std::vector<TEdMol*> structures;
    for (TGraphObject* object : picture.Objects)
        CollectStructures(object, structures);
    return structures;
}

int CountStructures(const TPicture& picture)
{
    return static_cast<int>(StructuresOf(picture).size());
}

bool PictureHasMolecule(const TPicture& picture)
{
    return CountStructures(picture) > 0;
}

TRect StructureBounds(const TPicture& picture)
{
    TRect bounds = graphics::EmptyBounds;
    for (const TEdMol* structure : StructuresOf(picture))
        Widen(&bounds, structure->GetBounds());
    return bounds;
}

TEdMol* AddToPicture(std::unique_ptr<TEdMol> structure)
{
    TPicture* picture = structure ? structure->OwnerPicture() : nullptr;
    return picture ? picture->AddObject(std::move(structure)) : nullptr;
}

void CopyStructures(const TPicture& source, TPicture& target)
{
    for (const TEdMol* structure : StructuresOf(source))
        target.AddObject(TEdMol::CreateCopy(*structure, &target));
    ResetMonomers(target);
}

void SplitPictureMolecules(TPicture& picture)
{
    for (int index = 0; index < picture.Count(); ++index) {
        TEdMol* structure = AsStructure(picture.ObjectAt(index));
        if (structure && structure->IsEmpty()) {
            picture.DeleteObject(structure);
            --index;
        } else if (structure) {
            for (auto& fragment : structure->SplitOffFragments())
                picture.InsertObjectAt(++index, std::move(fragment));
        }
    }
}

void RefreshPictureMolecules(TPicture& picture)
{
    SplitPictureMolecules(picture);
    for (TGraphObject* object : picture.Objects)
        RefreshGroupStructures(*object);
    ResetMonomers(picture);
}

void PrepareStructuresForEditing(TPicture& picture)
{
    for (TEdMol* structure : AllStructuresOf(picture))
        structure->ClearStateBits(StateBit::All | StateBit::Toggled(StateBit::All));
    RefreshPictureMolecules(picture);
}

void RefreshGroupStructures(TGraphObject& object)
{
    if (!StructuresIn(object).empty())
        object.Revalidate();
}

int NumberPictureAtoms(const TPicture& picture, int tag)
{
    int number = 0;
    for (const TEdMol* structure : AllStructuresOf(picture))
        for (const auto& atom : structure->Atoms())
            atom->Tag(tag) = ++number;
    return number;
}

void ClearPictureAtomNumbers(const TPicture& picture, int tag)
{
    for (TEdMol* structure : AllStructuresOf(picture))
        structure->ClearAtomTags(tag);
}

TEdAtom* FindPictureAtomByTag(const TPicture& picture, int tag, int value)
{
    for (const TEdMol* structure : AllStructuresOf(picture))
        if (TEdAtom* atom = structure->FindAtomByTag(tag, value))
            return atom;
    return nullptr;
}

TEdBond* FindPictureBondByTag(const TPicture& picture, int tag, int value)
{
    for (const TEdMol* structure : AllStructuresOf(picture))
        if (TEdBond* bond = structure->FindBondByTag(tag, value))
            return bond;
    return nullptr;
}

bool PictureHasBendPoints(const TPicture& picture)
{
    return AnyStructure(picture, HasBendPoints);
}

bool PictureHasCoordinatingBonds(const TPicture& picture)
{
    return AnyStructure(picture, [](const TEdMol& structure) {
        return std::ranges::any_of(structure.Bonds(),
                                   [](const auto& bond) { return bond->Kind == TBondKind::Coordinating; });
    });
}

bool HasUnwritableAttachment(const TPicture& picture, bool selectedOnly)
{
    return AnyStructure(picture,
                        [&](const TEdMol& structure) { return HasUnwritableAttachment(structure, selectedOnly); });
}

bool HasUnwritableAttachment(const TEdMol& structure, bool selectedOnly)
{
    return std::ranges::any_of(structure.Atoms(), [&](const auto& atom) {
        const auto isSingle = [](const TEdBond* bond) { return bond->Kind == TBondKind::Single; };
        return atom->IsBendPoint() && (!selectedOnly || atom->IsSelected()) &&
               (atom->Bonds().size() != 2 || !std::ranges::all_of(atom->Bonds(), isSingle));
    });
}

bool HasBendPoints(const TEdMol& structure)
{
    return std::ranges::any_of(structure.Atoms(), &TEdAtom::IsBendPoint);
}

void RemoveBendPoints(TEdMol& structure)
{
    for (int index = structure.AtomCount() - 1; index >= 0; --index) {
        TEdAtom& bend = *structure.AtomAt(index);
        if (!bend.IsBendPoint() || bend.Bonds().size() != 2)
            continue;
        TEdBond& kept = *bend.Bonds()[0];
        TEdAtom& beyond = bend.Bonds()[1]->OtherAtom(bend);
        if (&kept.OtherAtom(bend) != &beyond && !FindEdBond(kept.OtherAtom(bend), beyond))
            structure.MoveBondEnd(kept, bend, beyond);
        structure.RemoveAtom(bend);
    }
    structure.ComputeAllHydrogens();
}

bool HasQueryFeatures(const TEdMol& structure)
{
    const auto isQuery = [](const auto& atom) { return IsQueryLabel(atom->LabelText); };
    return std::ranges::any_of(structure.Bonds(), &TEdBond::IsQuery) ||
           (MolPref.QueryFeaturesEnabled() && std::ranges::any_of(structure.Atoms(), isQuery));
}

} // namespace qor::chemobjects
