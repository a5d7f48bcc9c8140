#include "chemobjects/editing/Imports.h"

#include "chemobjects/Messages.h"
#include "chemobjects/editing/Cleaning.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "document/model/Picture.h"

namespace qor::chemobjects {

using document::TPicture;

namespace {

constexpr float FeasibleRatio = 3;

/// The default when there is no bond, or no length to go by.
float TypicalLength(const TPicture& picture)
{
    std::vector<TEdBond*> bonds;
    for (const TEdMol* structure : AllStructuresOf(picture))
        for (const auto& bond : structure->Bonds())
            bonds.push_back(bond.get());
    const TEdBond* typical = TypicalBondAmong(bonds);
    return typical && typical->Length3D() > 0 ? typical->Length3D() : DefaultBondLength();
}

} // namespace

bool ImportedSizesFeasible(const TPicture& picture)
{
    const float ratio = TypicalLength(picture) / DefaultBondLength();
    return ratio >= 1 / FeasibleRatio && ratio <= FeasibleRatio;
}

bool CheckImportedSizes(TPicture& picture, bool ask)
{
    if (ImportedSizesFeasible(picture) || (ask && !AskToRescaleImport()))
        return false;
    const float factor = DefaultBondLength() / TypicalLength(picture);
    const graphics::TRTransform transform{.Sx = factor, .Sy = factor};
    const TRPoint corner = picture.GetExtent().TopLeft();
    for (graphics::TGraphObject* object : picture.Objects)
        object->Transform(transform);
    picture.RevalidateAll();
    const TRPoint back = corner - picture.GetExtent().TopLeft();
    picture.MoveAll(back.X, back.Y);
    return true;
}

bool NormalizeImportedSizes(TPicture& picture, bool ask)
{
    if (!CheckImportedSizes(picture, ask))
        return false;
    for (const TEdMol* structure : AllStructuresOf(picture)) {
        for (const auto& atom : structure->Atoms()) {
            TAtomStyle style = atom->Style();
            style.Offsets = CurrentAtomStyle.Offsets;
            for (int i = 0; i < LabelPartCount; ++i)
                style.Fonts[i].Size = CurrentAtomStyle.Fonts[i].Size;
            atom->Scale = 1;
            atom->SetStyle(style);
        }
        for (const auto& bond : structure->Bonds()) {
            TBondStyle style = CurrentBondStyle;
            style.SetColor(bond->KindPen().Color);
            bond->Scale = 1;
            bond->SetStyle(style);
        }
    }
    picture.RevalidateAll();
    return true;
}

void PrepareImportedStructures(TPicture& picture)
{
    for (TEdMol* structure : StructuresOf(picture)) {
        CleanStructure2D(*structure);
        structure->ShiftIntoView();
    }
    RefreshPictureMolecules(picture);
}

} // namespace qor::chemobjects
