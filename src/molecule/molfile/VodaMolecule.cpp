#include "molecule/molfile/VodaMolecule.h"

#include "lib/core/Strings.h"
#include "molecule/Hydrogens.h"
#include "molecule/Kekule.h"
#include "molecule/molfile/Conversion.h"
#include "molecule/molfile/MolLines.h"

#include <algorithm>

namespace qor::molecule {
namespace {

struct TCounts
{
    int Atoms = 0;
    int Bonds = 0;
    int PropertyLines = 0;
};

/// Whatever stands before the counts line is the header.
TCounts FindCounts(TLineReader& reader)
{
    while (!reader.AtEnd()) {
        const std::string_view line = reader.ReadLine();
        if (const auto fields = ParseCountsLine(line))
            return {(*fields)[0], (*fields)[1], IntegerAt(line, 31).value_or(0)};
    }
    return {};
}

bool ReadAtomsAndBonds(TLineReader& reader, const TCounts& counts, TMolFile& file)
{
    for (int i = 0; i < counts.Atoms; ++i) {
        const std::string_view line = reader.ReadLine();
        std::optional<TMolFileAtom> atom = ParseAtomLineFree(line);
        if (!atom)
            atom = ParseAtomLineFixed(line);
        if (!atom)
            return false;
        file.Atoms.push_back(std::move(*atom));
    }
    for (int i = 0; i < counts.Bonds; ++i) {
        const std::optional<TMolFileBond> bond = ParseBondLine(reader.ReadLine(), counts.Atoms);
        if (!bond || bond->IsQuery())
            return false;
        file.Bonds.push_back(*bond);
    }
    return true;
}

/// Aliases count only within the announced number of lines; charges and isotopes count wherever they stand.
TAtomAliasList ReadProperties(TLineReader& reader, int announcedLines, std::vector<TMolFileAtom>& atoms)
{
    TAtomAliasList aliases;
    TPropertyParser properties(atoms);
    for (int lines = 1; !reader.AtEnd() && !IsPastMolFile(reader.PeekLine()); ++lines) {
        const std::string_view line = reader.ReadLine();
        if (IsMolFileEnd(line))
            break;
        if (const auto atom = ParseAliasHeader(line)) {
            const std::string_view text = core::TrimView(reader.ReadLine());
            if (++lines <= announcedLines && !text.empty())
                aliases.push_back({*atom, std::string(text)});
        } else {
            properties.Apply(line);
        }
    }
    return aliases;
}

bool SpellsAtom(std::string_view alias, const TAtom& atom)
{
    const std::string symbol = atom.Element.Trimmed();
    const std::string hydrogens = atom.HCount == 0 ? "" : atom.HCount == 1 ? "H" : "H" + std::to_string(atom.HCount);
    const std::string text = core::UpperCaseStr(alias);
    return text == symbol || text == symbol + hydrogens || text == hydrogens + symbol;
}

} // namespace

TVodaMolecule::TVodaMolecule(TLineReader& reader)
{
    const TCounts counts = FindCounts(reader);
    TMolFile file;
    if (counts.Atoms <= MaxAtoms && !ReadAtomsAndBonds(reader, counts, file))
        Fail();
    Aliases = ReadProperties(reader, counts.PropertyLines, file.Atoms);
    BuildConnectionTable(*this, file);
    for (TAtom& atom : Atoms())
        ComputeImplicitHydrogens(atom);
    ClassifyRingBonds();
    DataItems = AllDes(reader);
}

bool TVodaMolecule::HasUnknownAlias() const
{
    return std::ranges::any_of(Aliases, [this](const TAtomAlias& alias) {
        return HasAtom(alias.Atom) && !SpellsAtom(alias.Text, Atom(alias.Atom));
    });
}

void TVodaMolecule::DescribeAtom(int atom, TMolFileAtom& line) const
{
    if (const auto alias = std::ranges::find(Aliases, atom, &TAtomAlias::Atom); alias != Aliases.end())
        line.Alias = alias->Text;
}

void TVodaMolecule::AtomsRenumbered(const TAtomMap& newNumbers)
{
    for (TAtomAlias& alias : Aliases)
        if (alias.Atom >= 1 && alias.Atom < std::ssize(newNumbers))
            alias.Atom = newNumbers[alias.Atom];
}

TVodaAromaMolecule TVodaAromaMolecule::CreateFromMolecule(const TMolecule& molecule)
{
    TVodaAromaMolecule copy(molecule);
    for (int atom = 1; atom <= molecule.Count(); ++atom) {
        TMolFileAtom line;
        molecule.DescribeAtom(atom, line);
        if (!line.Alias.empty())
            copy.Aliases.push_back({atom, line.Alias});
    }
    return copy;
}

bool TVodaAromaMolecule::ResolveAromaticBonds()
{
    return molecule::ResolveAromaticBonds(*this);
}

} // namespace qor::molecule
