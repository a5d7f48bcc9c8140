#include "chemobjects/editing/Imports.h"

#include "chemobjects/Messages.h"
#include "chemobjects/editing/Cleaning.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "document/model/Picture.h"

#include <algorithm>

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

/// 1 or -1 for the side of the bond on which the end's first substituent lies; 0 when the drawing leaves that open.
int SubstituentSide(const TEdBond& bond, const TEdAtom& end)
{
    constexpr double LeastSine = 0.07;
    const TRPoint axis = bond.Atom2().Point() - bond.Atom1().Point();
    std::vector<int> sides;
    for (const TEdBond* other : end.Bonds())
        if (other != &bond) {
            const double sine = std::sin(AngleOf(other->OtherAtom(end).Point() - end.Point()) - AngleOf(axis));
            sides.push_back(sine > LeastSine ? 1 : sine < -LeastSine ? -1 : 0);
        }
    return sides.size() == 1 || (sides.size() == 2 && sides[0] == -sides[1]) ? sides[0] : 0;
}

/// 1 for cis, -1 for trans, 0 when the drawing shows neither.
int DrawnIsomer(const TEdBond& bond)
{
    return SubstituentSide(bond, bond.Atom1()) * SubstituentSide(bond, bond.Atom2());
}

/// The only double bonds whose geometry cleaning may fail to keep.
bool IsLargeRingDoubleBond(const TEdBond& bond)
{
    constexpr int LargestCisOnlyRing = 7;
    return bond.Kind == TBondKind::Double && !bond.UnknownGeometry && IsRingBond(bond) &&
           SmallestRingOf(bond, LargestCisOnlyRing).empty();
}

bool CleaningChangesIsomer(const TEdMol& structure)
{
    std::vector<int> atRisk;
    for (int index = 0; index < structure.BondCount(); ++index)
        if (const TEdBond& bond = *structure.BondAt(index); IsLargeRingDoubleBond(bond) && DrawnIsomer(bond) != 0)
            atRisk.push_back(index);
    if (atRisk.empty())
        return false;
    TEdMol trial(structure, structure.Picture());
    return CleanStructure2D(trial) && std::ranges::any_of(atRisk, [&](int index) {
               return DrawnIsomer(*trial.BondAt(index)) != DrawnIsomer(*structure.BondAt(index));
           });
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
        if (CleaningChangesIsomer(*structure))
            ScaleEdMolToBondLength(*structure, DefaultBondLength());
        else
            CleanStructure2D(*structure);
        structure->ShiftIntoView();
    }
    RefreshPictureMolecules(picture);
}

} // namespace qor::chemobjects
