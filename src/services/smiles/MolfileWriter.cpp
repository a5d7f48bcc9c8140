#include "services/smiles/MolfileWriter.h"

#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "molecule/molfile/MolLines.h"
#include "services/smiles/AromaticHydrogens.h"

#include <vector>

namespace qor::smiles {
namespace {

using molecule::AppendInteger;
using molecule::AppendLine;

bool FormsRadicals(int element)
{
    return IsOrganicSubset(element) || element == Element::H || element == Element::Si || element == Element::As ||
           element == Element::Se;
}

/// "D" and "T" say all about their mass; empty for any other atom.
std::string_view IsotopeSymbol(const TSmilesAtom& atom)
{
    return atom.Element != Element::H ? "" : atom.MassNumber == 2 ? "D" : atom.MassNumber == 3 ? "T" : "";
}

int ListedMassNumber(const TSmilesAtom& atom)
{
    return IsotopeSymbol(atom).empty() ? atom.MassNumber : 0;
}

// The atom line has the next two as far as its fields reach; the property lines have them in full.

int MassDifference(const TSmilesAtom& atom)
{
    const int difference = atom.MassNumber - ReferenceMassNumber(atom.Element);
    return ListedMassNumber(atom) != 0 && difference >= -3 && difference <= 4 ? difference : 0;
}

int ChargeCode(const TSmilesAtom& atom)
{
    constexpr int RadicalCode = 4;
    if (atom.Charge == 0)
        return atom.Radical == TRadical::Doublet ? RadicalCode : 0;
    return std::abs(atom.Charge) < RadicalCode ? RadicalCode - atom.Charge : 0;
}

void AppendIntegers(std::string& text, std::initializer_list<int> values)
{
    for (const int value : values)
        AppendInteger(text, value);
}

void AppendAtom(std::string& text, const TSmilesMolecule& molecule, const TSmilesAtom& atom)
{
    for (const double coordinate : {atom.Position.X, atom.Position.Y, atom.Position.Z})
        text += core::RealToStrFmt(10, 4, coordinate);
    const std::string_view isotope = IsotopeSymbol(atom);
    text += ' ' + core::PadRightBlanks(isotope.empty() ? ElementSymbol(atom.Element) : isotope, 3);
    AppendInteger(text, MassDifference(atom), 2);
    const int parity = atom.HasParity() ? static_cast<int>(ParityByAtomNumbers(molecule, atom)) : 0;
    AppendIntegers(text, {ChargeCode(atom), parity, 0, 0, atom.Valence});
    text += molecule::MolLineEnd;
}

void AppendBond(std::string& text, const TSmilesBond& bond)
{
    const int stereo = bond.Stereo == TBondStereo::Up ? 1 : bond.Stereo == TBondStereo::Down ? 6 : 0;
    AppendIntegers(text, {bond.First, bond.Second, static_cast<int>(bond.Type), stereo, 0, 0, 0});
    text += molecule::MolLineEnd;
}

void AppendProperty(std::string& text, std::string_view head, const TSmilesMolecule& molecule,
                    int (*valueOf)(const TSmilesAtom&))
{
    constexpr std::size_t AtomsPerLine = 8;
    std::vector<int> atoms;
    for (int number = 1; number <= molecule.AtomCount; ++number)
        if (valueOf(molecule.Atoms[number]) != 0)
            atoms.push_back(number);

    for (std::size_t first = 0; first < atoms.size(); first += AtomsPerLine) {
        const auto line = std::span(atoms).subspan(first, std::min(AtomsPerLine, atoms.size() - first));
        text += head;
        AppendInteger(text, static_cast<int>(line.size()));
        for (const int number : line) {
            AppendInteger(text, number, 4);
            AppendInteger(text, valueOf(molecule.Atoms[number]), 4);
        }
        text += molecule::MolLineEnd;
    }
}

} // namespace

void SpellOutHydrogens(TSmilesMolecule& molecule)
{
    for (TSmilesAtom& atom : molecule.AllAtoms()) {
        if (atom.Hydrogens == HydrogensNotGiven)
            continue;
        const int missing = ImplicitHydrogens(molecule, atom) - atom.Hydrogens;
        const int valence = molecule.BondOrderSum(atom) + atom.Hydrogens;
        // The sulfur of sulfur dioxide misses two as well, since its bonds to oxygen are not counted.
        const bool belowNormal = valence + ChargeValence(atom.Element, atom.Charge) < NormalValence(atom.Element);
        if (FormsRadicals(atom.Element) && belowNormal && (missing == 1 || missing == 2))
            atom.Radical = missing == 1 ? TRadical::Doublet : TRadical::Triplet;
        if (missing != 0 && !molecule.IsAromatic(atom) && valence < molecule::ZeroValenceCode)
            atom.Valence = valence == 0 ? molecule::ZeroValenceCode : valence;
    }
    ResolveRingsWithHydrogens(molecule);
}

std::string WriteMolfile(const TSmilesMolecule& molecule, std::string_view name)
{
    std::string text;
    molecule::AppendHeader(text, name, {}, {});
    AppendIntegers(text, {molecule.AtomCount, molecule.BondCount, 0, 0, molecule.ChiralFlag, 0});
    AppendLine(text, "            999 V2000");
    for (const TSmilesAtom& atom : molecule.AllAtoms())
        AppendAtom(text, molecule, atom);
    for (const TSmilesBond& bond : molecule.AllBonds())
        AppendBond(text, bond);
    AppendProperty(text, "M  CHG", molecule, [](const TSmilesAtom& atom) { return atom.Charge; });
    AppendProperty(text, "M  RAD", molecule, [](const TSmilesAtom& atom) { return static_cast<int>(atom.Radical); });
    AppendProperty(text, "M  ISO", molecule, ListedMassNumber);
    AppendLine(text, molecule::MolFileEnd);
    AppendLine(text, molecule::SDRecordEnd);
    return text;
}

} // namespace qor::smiles
