#include "chemobjects/chemistry/ExternEdMol.h"

#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/styles/Preferences.h"
#include "molecule/EdMolecule.h"
#include "molecule/molfile/SDFMolecule.h"

namespace qor::chemobjects {

using namespace molecule;

namespace {

/// With the best coordinates that the molecule has.
TMolFile Describe(const TMolecule& source)
{
    if (const auto* record = dynamic_cast<const TSDFMolecule*>(&source))
        if (std::ssize(record->MolFile.Atoms) == source.Count())
            return Describe(TEdMolecule::CreateFromSDF(*record));
    if (const auto* spatial = dynamic_cast<const T3DCoordMolecule*>(&source); spatial && !spatial->Coordinates.empty())
        return TSDFMolecule::CreateFrom3DCoords(*spatial).MolFile;

    TMolFile file = TSDFMolecule::CreateFromMolecule(source).MolFile;
    if (const auto* flat = dynamic_cast<const T2DCoordMolecule*>(&source))
        for (std::size_t i = 0; i < std::min(file.Atoms.size(), flat->Coordinates.size()); ++i)
            file.Atoms[i].SetPagePosition(flat->Coordinates[i].X, flat->Coordinates[i].Y);
    return file;
}

void TakeOutAttachments(TEdMol& structure)
{
    const auto isAttachment = [](const TEdAtom& atom) { return atom.LabelText == "R"; };
    for (const auto& atom : structure.Atoms())
        if (isAttachment(*atom) && !atom->Bonds().empty())
            structure.MarkedAtom = &atom->Bonds()[0]->OtherAtom(*atom);
    structure.RemoveAtomsIf(isAttachment);
    if (!structure.MarkedAtom)
        structure.MarkedAtom = structure.AtomAt(0);
    structure.RecomputeLayout();
}

} // namespace

TExternEdMol::TExternEdMol(const TMolecule& source, const TBondStyle& bondStyle, const TAtomStyle& atomStyle,
                           graphics::TBasePicture* picture, bool asTemplate)
    : TEdMol(picture)
{
    Build(source, bondStyle, atomStyle, asTemplate);
}

std::unique_ptr<TExternEdMol> TExternEdMol::CreateFromMolecule(const TMolecule& source, const TBondStyle& bondStyle,
                                                               const TAtomStyle& atomStyle,
                                                               graphics::TBasePicture* picture, bool asTemplate)
{
    return std::make_unique<TExternEdMol>(source, bondStyle, atomStyle, picture, asTemplate);
}

std::unique_ptr<TExternEdMol> TExternEdMol::CreateFromEdMolecule(const TEdMolecule& source, const TBondStyle& bondStyle,
                                                                 const TAtomStyle& atomStyle,
                                                                 graphics::TBasePicture* picture)
{
    return CreateFromMolecule(source, bondStyle, atomStyle, picture);
}

void TExternEdMol::Rebuild(const TMolecule& source, const TBondStyle& bondStyle, const TAtomStyle& atomStyle,
                           bool asTemplate)
{
    // Copied, as the styles may be those of the old atoms and bonds.
    Build(source, TBondStyle(bondStyle), TAtomStyle(atomStyle), asTemplate);
    AfterBuild();
}

void TExternEdMol::Build(const TMolecule& source, const TBondStyle& bondStyle, const TAtomStyle& atomStyle,
                         bool asTemplate)
{
    if (source.Count() == 0 || source.Count() > MaxAtoms)
        Fail();
    const TMolFile file = Describe(source);
    Clear();
    AppendMolFile(*this, file, DefaultBondLength() / StandardMolFileBond, atomStyle, bondStyle);
    ScaleEdMolToBondLength(*this, DefaultBondLength());
    if (asTemplate)
        TakeOutAttachments(*this);
    const TRRect extent = GetAtomExtent();
    MoveBy(DefaultBondLength() - extent.Left, DefaultBondLength() - extent.Top);
}

} // namespace qor::chemobjects
