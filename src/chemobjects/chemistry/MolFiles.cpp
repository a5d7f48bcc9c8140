#include "chemobjects/chemistry/MolFiles.h"

#include "chemobjects/editing/Editing.h"
#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "lib/core/Exceptions.h"
#include "lib/core/Numbers.h"
#include "lib/core/Stream.h"
#include "molecule/Hydrogens.h"

#include <algorithm>

namespace qor::chemobjects {

using namespace molecule;

namespace {

constexpr int MaxMapping = 999;
constexpr int MaxWrittenValence = 14;

struct TBondForm
{
    TMolBondType Type;
    TMolBondStereo Stereo;
    TMolBondTopology Topology;
    TBondKind Kind;
    std::string_view Query = {};
};

/// In either direction the first row that fits is taken.
constexpr auto BondForms = [] {
    using enum TMolBondStereo;
    using Type = TMolBondType;
    constexpr TMolBondTopology Anywhere = TMolBondTopology::Either;
    return std::to_array<TBondForm>({
        {Type::Single, None, Anywhere, TBondKind::Single},
        {Type::Single, Up, Anywhere, TBondKind::Wedge},
        {Type::Single, Down, Anywhere, TBondKind::Hashed},
        {Type::Single, Either, Anywhere, TBondKind::Undefined},
        {Type::Double, None, Anywhere, TBondKind::Double},
        {Type::Triple, None, Anywhere, TBondKind::Triple},
        {Type::Aromatic, None, Anywhere, TBondKind::Aromatic},
        {Type::Coordinating, None, Anywhere, TBondKind::Coordinating},
        {Type::CoordinatingReversed, None, Anywhere, TBondKind::Coordinating},
        {Type::Any, None, Anywhere, TBondKind::Single, BondQuery::Any},
        {Type::Any, None, TMolBondTopology::Ring, TBondKind::Single, BondQuery::Ring},
        {Type::Any, None, TMolBondTopology::Chain, TBondKind::Single, BondQuery::Chain},
        {Type::SingleOrDouble, None, Anywhere, TBondKind::Single, BondQuery::SingleOrDouble},
        {Type::SingleOrAromatic, None, Anywhere, TBondKind::Single, BondQuery::Aromatic},
        {Type::DoubleOrAromatic, None, Anywhere, TBondKind::Single, BondQuery::Aromatic},
    });
}();

const TBondForm& FormOf(const TMolFileBond& line)
{
    return *std::ranges::max_element(BondForms, {}, [&](const TBondForm& form) {
        return std::tuple(form.Type == line.Type, form.Stereo == line.Stereo, form.Topology == line.Topology);
    });
}

const TBondForm& FormOf(const TEdBond& bond)
{
    return *std::ranges::max_element(BondForms, {}, [&](const TBondForm& form) {
        return std::pair(form.Query == bond.QueryText, form.Kind == bond.Kind);
    });
}

TEdAtom& AddAtom(TEdMol& structure, const TMolFileAtom& line, double scale, const TAtomStyle& style)
{
    std::string label = line.Label();
    const TElement* element = label.empty() ? TElementCollection::FindBySymbol(line.Symbol) : nullptr;
    TEdAtom& atom =
        structure.AddAtom(std::make_unique<TEdAtom>(element ? *element : UnknownElement, 1.0F, style, structure));
    const TPosition position = line.PagePosition();
    atom.MoveTo(TRPoint{position.X, position.Y} * scale);
    atom.Z = static_cast<float>(position.Z * scale);
    atom.LabelText = std::move(label);
    atom.Charge = line.Charge;
    atom.ChargeExplicit = true;
    atom.Radical = line.Radical;
    if (line.Isotope > 0)
        atom.SetIsotope(line.Isotope);
    return atom;
}

void AddBond(TEdAtom& first, TEdAtom& second, const TMolFileBond& line, const TBondStyle& style)
{
    if (&first == &second || FindEdBond(first, second))
        return;
    TEdBond& bond = first.Structure().AddBond(std::make_unique<TEdBond>(first, second, 1.0F, style));
    bond.Kind = FormOf(line).Kind;
    bond.QueryText = FormOf(line).Query;
    bond.UnknownGeometry = line.Type == TMolBondType::Double && line.Stereo == TMolBondStereo::CisOrTrans;
    if (line.Type == TMolBondType::CoordinatingReversed)
        bond.Reverse();
}

TMolFileAtom LineOf(const TEdAtom& atom, double scale)
{
    TMolFileAtom line;
    line.SetPagePosition(atom.X * scale, atom.Y * scale, atom.Z * scale);
    line.Charge = atom.Charge;
    line.Radical = atom.Radical;
    if (!atom.IsRealAtom()) {
        // A reader that ignores the alias then sees a group, not a wrong element.
        line.Symbol = atom.IsBendPoint() ? "C" : "R";
        line.SetLabel(atom.LabelText, true);
        return line;
    }
    line.Symbol = atom.Element->Symbol;
    line.Isotope = atom.Isotope == NoIsotope ? 0 : atom.Isotope;
    // Readers disagree about the hydrogens of metals.
    const int bonds = atom.BondCounts().OrderSum;
    const bool told = TreatAsMetal(*atom.Element, bonds) ? atom.Charge == 0 || atom.HCount > 0 : atom.ValenceExplicit;
    if (told && bonds + atom.HCount <= MaxWrittenValence)
        line.Valence = bonds + atom.HCount;
    return line;
}

TMolFileBond LineOf(const TEdBond& bond)
{
    const TBondForm& form = FormOf(bond);
    const bool crossed = bond.UnknownGeometry && form.Type == TMolBondType::Double;
    return {bond.Atom1().Index() + 1, bond.Atom2().Index() + 1, form.Type,
            crossed ? TMolBondStereo::CisOrTrans : form.Stereo, form.Topology};
}

} // namespace

void AppendMolFile(TEdMol& structure, const TMolFile& molFile, double scale, const TAtomStyle& atomStyle,
                   const TBondStyle& bondStyle, bool carryNumbers)
{
    std::vector<TEdAtom*> atoms;
    for (const TMolFileAtom& line : molFile.Atoms) {
        TEdAtom* atom = atoms.emplace_back(&AddAtom(structure, line, scale, atomStyle));
        if (carryNumbers && line.Mapping > 0)
            atom->SetNumberText(std::to_string(line.Mapping));
    }
    for (const TMolFileBond& line : molFile.Bonds)
        AddBond(*atoms.at(line.First - 1), *atoms.at(line.Second - 1), line, bondStyle);
    ResolveAromaticBonds(structure);

    for (std::size_t i = 0; i < atoms.size(); ++i) {
        const TMolFileAtom& line = molFile.Atoms[i];
        const int bonds = atoms[i]->BondCounts().OrderSum;
        atoms[i]->Impose(line.Charge, line.Valence ? std::optional(std::max(*line.Valence - bonds, 0)) : std::nullopt);
        if (const auto fragment = atoms[i]->LabelFragment())
            atoms[i]->LabelText = fragment->Text;
    }
    structure.RecomputeLayout();
}

TMolFile DescribeStructure(const TEdMol& structure, double scale, bool carryNumbers)
{
    TMolFile file;
    file.Chiral = structure.HasWedgeBonds();
    for (const auto& atom : structure.Atoms()) {
        TMolFileAtom& line = file.Atoms.emplace_back(LineOf(*atom, scale));
        if (int number = 0; carryNumbers && core::StrToIntChecked(atom->NumberText, number))
            line.Mapping = number >= 1 && number <= MaxMapping ? number : 0;
    }
    for (const auto& bond : structure.Bonds())
        file.Bonds.push_back(LineOf(*bond));
    return file;
}

std::unique_ptr<TEdMol> MolFileToEdMol(const TMolFile& molFile, graphics::TBasePicture* picture, bool carryNumbers)
{
    if (molFile.Atoms.empty())
        return nullptr;
    auto structure = std::make_unique<TEdMol>(picture);
    AppendMolFile(*structure, molFile, DefaultBondLength() / StandardMolFileBond, CurrentAtomStyle, CurrentBondStyle,
                  carryNumbers);
    const TRRect extent = structure->GetAtomExtent();
    structure->MoveBy(DefaultBondLength() - extent.Left, DefaultBondLength() - extent.Top);
    return structure;
}

std::unique_ptr<TEdMol> ReadMolFileToEdMol(core::TBaseStream& stream, graphics::TBasePicture* picture)
{
    try {
        return MolFileToEdMol(TMolFile::CreateFromText(stream.ReadBytes(stream.BytesLeft())), picture);
    } catch (const core::EFail&) {
        return nullptr;
    }
}

std::optional<TMolFile> EdMolToMolFile(const TEdMol& structure, bool carryNumbers)
{
    if (HasUnwritableAttachment(structure))
        return std::nullopt;
    TEdMol copy(structure, structure.Picture());
    RemoveBendPoints(copy);
    copy.RemoveBondsIf([](const TEdBond& bond) { return bond.Kind == TBondKind::Coordinating; });
    if (copy.AtomCount() > TMolFile::MaxCount || copy.BondCount() > TMolFile::MaxCount)
        return std::nullopt;
    return DescribeStructure(copy, StandardMolFileBond / DefaultBondLength(), carryNumbers);
}

bool WriteMolFileFromPicture(const document::TPicture& picture, core::TBaseStream& stream)
{
    const std::vector<TEdMol*> structures = AllStructuresOf(picture);
    if (structures.empty())
        return false;
    const auto combined = TEdMol::CreateFromPicture(picture, structures.front()->Picture());
    const auto molFile = combined ? EdMolToMolFile(*combined) : std::nullopt;
    if (!molFile)
        return false;
    try {
        stream.WriteBytes(molFile->Text());
    } catch (const core::EFail&) {
        return false;
    }
    return stream.IsOk();
}

} // namespace qor::chemobjects
