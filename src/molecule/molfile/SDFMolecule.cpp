#include "molecule/molfile/SDFMolecule.h"

#include "lib/core/Strings.h"
#include "molecule/CoordMolecule.h"
#include "molecule/Line.h"
#include "molecule/molfile/Conversion.h"
#include "molecule/molfile/MolLines.h"

#include <algorithm>

namespace qor::molecule {
namespace {

bool AtRecordEnd(const TLineReader& reader)
{
    return reader.AtEnd() || reader.PeekLine().starts_with(SDRecordEnd);
}

std::string ReadDataValue(TLineReader& reader)
{
    std::string value;
    while (!AtRecordEnd(reader) && !core::TrimView(reader.PeekLine()).empty())
        value.append(value.empty() ? "" : "\n").append(reader.ReadLine());
    return value;
}

std::vector<TSDDataItem> ReadDataItems(TLineReader& reader)
{
    std::vector<TSDDataItem> items;
    while (!AtRecordEnd(reader))
        if (const auto name = ParseDataHeader(reader.ReadLine()))
            items.push_back({std::string(*name), ReadDataValue(reader)});
    reader.ReadLine();
    return items;
}

void AppendDataItem(std::string& text, const TSDDataItem& item)
{
    AppendLine(text, ">  <" + std::string(TLineReader(item.Name).PeekLine()) + ">");
    // A blank line would end the value early.
    for (TLineReader lines(item.Value); !lines.AtEnd();)
        if (const std::string_view line = lines.ReadLine(); !core::TrimView(line).empty())
            AppendLine(text, line);
    text += MolLineEnd;
}

/// What turns the atoms' whole-number coordinates into those of a molfile.
double MolFileScale(const TMolecule& molecule, const std::vector<TMolFileBond>& bonds)
{
    constexpr double WithoutBonds = 0.01;
    double total = 0;
    for (const TMolFileBond& bond : bonds) {
        const TAtom& a = molecule.Atom(bond.First);
        const TAtom& b = molecule.Atom(bond.Second);
        total += LineDistance(a.X, a.Y, b.X, b.Y);
    }
    return total > 0 ? StandardMolFileBond * static_cast<double>(bonds.size()) / total : WithoutBonds;
}

} // namespace

TSDFMolecule::TSDFMolecule(TMolFile molFile) : MolFile(std::move(molFile))
{
    BuildConnectionTable(*this, MolFile);
    for (TAtom& atom : Atoms())
        atom.HCount = ImpliedHydrogens(atom, MolFile.Atoms[atom.Number - 1]);
    ClassifyRingBonds();
    NormalizeStereoMarks();
}

TSDFMolecule TSDFMolecule::CreateFromTextFile(TLineReader& reader)
{
    TSDFMolecule molecule(TMolFile::CreateFromText(reader));
    molecule.DataItems = ReadDataItems(reader);
    return molecule;
}

TSDFMolecule TSDFMolecule::CreateFromMolecule(const TMolecule& molecule)
{
    TMolFile file = DescribeMolecule(molecule);
    const double scale = MolFileScale(molecule, file.Bonds);
    for (const TAtom& atom : molecule.Atoms())
        file.Atoms.at(atom.Number - 1).SetPagePosition(atom.X * scale, atom.Y * scale);
    return {molecule, std::move(file)};
}

TSDFMolecule TSDFMolecule::CreateFrom3DCoords(const T3DCoordMolecule& molecule)
{
    TMolFile file = DescribeMolecule(molecule);
    for (std::size_t i = 0; i < std::min(file.Atoms.size(), molecule.Coordinates.size()); ++i) {
        const auto [x, y, z] = molecule.Coordinates[i];
        file.Atoms[i].SetPagePosition(x, y, z);
    }
    return {molecule, std::move(file)};
}

void TSDFMolecule::WriteSDRecord(std::string& text, bool withTerminator) const
{
    MolFile.Write(text);
    for (const TSDDataItem& item : DataItems)
        AppendDataItem(text, item);
    if (withTerminator)
        AppendLine(text, SDRecordEnd);
}

void TSDFMolecule::CopyCoordinatesTo(T3DCoordMolecule& molecule) const
{
    for (std::size_t i = 0; i < std::min(MolFile.Atoms.size(), molecule.Coordinates.size()); ++i)
        molecule.Coordinates[i] = MolFile.Atoms[i].PagePosition();
}

bool TSDFMolecule::HasAtomAliases() const
{
    return std::ranges::any_of(MolFile.Atoms, [](const TMolFileAtom& atom) { return !atom.Alias.empty(); });
}

void TSDFMolecule::DescribeAtom(int atom, TMolFileAtom& line) const
{
    if (atom > std::ssize(MolFile.Atoms))
        return;
    const TMolFileAtom& read = MolFile.Atoms[atom - 1];
    line.SetLabel(read.Label(), true);
    line.Radical = read.Radical;
    line.Mapping = read.Mapping;
}

void TSDFMolecule::AtomsRenumbered(const TAtomMap& newNumbers)
{
    DropRemovedAtoms(MolFile.Atoms, newNumbers);
    for (TMolFileBond& bond : MolFile.Bonds) {
        bond.First = newNumbers.at(bond.First);
        bond.Second = newNumbers.at(bond.Second);
    }
    std::erase_if(MolFile.Bonds, [](const TMolFileBond& bond) { return bond.First == 0 || bond.Second == 0; });
}

} // namespace qor::molecule
