#include "services/smiles/MolRecordReader.h"

#include "lib/core/Numbers.h"
#include "molecule/molfile/MolLines.h"
#include "services/smiles/AromaticHydrogens.h"
#include "services/smiles/Perception.h"

#include <utility>

namespace qor::smiles {
namespace {

using molecule::Columns;

constexpr const char* BadFile = "Error in temporary file.";
constexpr const char* NoReason = "";

/// Columns count from 1, and blanks are 0.
int IntegerField(std::string_view line, int first, int width = 3, const char* reason = BadFile)
{
    const std::string_view text = Columns(line, first, width);
    const std::optional<int> value = text.empty() ? 0 : molecule::ParseInteger(text);
    if (!value)
        throw ESmilesError(reason);
    return *value;
}

double CoordinateField(std::string_view line, int first)
{
    const std::string_view text = Columns(line, first, 10);
    double value = 0;
    if (!text.empty() && !core::StrToRealChecked(text, value))
        throw ESmilesError(BadFile);
    return value;
}

int CountField(std::string_view line, int first, int most, const char* tooMany)
{
    const int count = IntegerField(line, first);
    if (count < 0 || count > most)
        throw ESmilesError(count < 0 ? BadFile : tooMany);
    return count;
}

void ReadElement(std::string_view line, TSmilesAtom& atom)
{
    const std::string_view symbol = Columns(line, 32, 3);
    atom.MassNumber = symbol == "D" ? 2 : symbol == "T" ? 3 : 0;
    atom.Element = atom.MassNumber > 0 ? Element::H : FindElement(symbol);
    if (atom.Element == Element::None)
        throw ESmilesError(BadFile);
    if (const int difference = IntegerField(line, 35, 2); difference != 0)
        atom.MassNumber = ReferenceMassNumber(atom.Element) + difference;
}

TSmilesAtom ParseAtomLine(std::string_view line)
{
    constexpr int RadicalCode = 4;
    TSmilesAtom atom{.Position{CoordinateField(line, 1), CoordinateField(line, 11), CoordinateField(line, 21)}};
    ReadElement(line, atom);
    if (const int code = IntegerField(line, 37); code == RadicalCode)
        atom.Radical = TRadical::Doublet;
    else if (code != 0)
        atom.Charge = RadicalCode - code;
    if (const int parity = IntegerField(line, 40); parity == 1 || parity == 2)
        atom.Stereo = static_cast<TAtomStereo>(parity);
    atom.Hydrogens = std::max(IntegerField(line, 43) - 1, HydrogensNotGiven);
    atom.Valence = molecule::IntegerAt(line, 49).value_or(0);
    return atom;
}

TSmilesBond ParseBondLine(std::string_view line)
{
    constexpr int UpCode = 1, EitherCode = 3, DownCode = 6;
    TSmilesBond bond{.First = IntegerField(line, 1), .Second = IntegerField(line, 4)};
    // The notation has no query or coordinating bonds.
    const int type = IntegerField(line, 7);
    bond.Type = type >= 1 && type <= static_cast<int>(TBondType::Aromatic) ? TBondType(type) : TBondType::Single;

    const int stereo = IntegerField(line, 10);
    const bool undecided = IntegerField(line, 13) == 1 && bond.Type == TBondType::Double;
    bond.Stereo = undecided || stereo == EitherCode ? TBondStereo::Either
                  : stereo == UpCode                ? TBondStereo::Up
                  : stereo == DownCode              ? TBondStereo::Down
                                                    : TBondStereo::None;
    return bond;
}

class TRecordReader
{
public:
    TRecordReader(molecule::TLineReader& reader, TSmilesMolecule& molecule) : m_reader(reader), m_molecule(molecule) {}

    void ReadConnectionTable()
    {
        m_reader.ReadLine();
        if (m_reader.AtEnd())
            throw ESmilesError(NoReason);
        NextLine();
        NextLine();
        const auto [atoms, bonds] = ParseCounts(NextLine());
        for (int i = 0; i < atoms; ++i)
            m_molecule.AddAtom(ParseAtomLine(NextLine()));
        for (int i = 0; i < bonds; ++i) {
            const TSmilesBond bond = ParseBondLine(NextLine());
            if (!m_molecule.CanJoin(bond.First, bond.Second))
                throw ESmilesError(BadFile);
            m_molecule.AddBond(bond);
        }
    }

    /// Many programs write property lines without announcing them, so the count of the header is not asked.
    void ReadProperties()
    {
        while (!AtRecordEnd() && !molecule::IsMolFileEnd(m_reader.PeekLine()) && !m_reader.PeekLine().starts_with('>'))
            if (const std::string_view line = NextLine(); line.starts_with("M  "))
                ApplyProperty(line);
    }

    void SkipToNextRecord()
    {
        while (!AtRecordEnd())
            m_reader.ReadLine();
        m_reader.ReadLine();
    }

private:
    bool AtRecordEnd() const { return m_reader.AtEnd() || m_reader.PeekLine().starts_with(molecule::SDRecordEnd); }

    std::string_view NextLine()
    {
        if (AtRecordEnd())
            throw ESmilesError(BadFile);
        return m_reader.ReadLine();
    }

    std::pair<int, int> ParseCounts(std::string_view line)
    {
        const int atoms = CountField(line, 1, MaxAtoms, "Too many atoms");
        const int bonds = CountField(line, 4, MaxBonds, "Too many bonds");
        m_molecule.ChiralFlag = IntegerField(line, 13);
        for (const int column : {7, 10, 16, 19, 22, 25, 28})
            if (IntegerField(line, column) != 0)
                throw ESmilesError(NoReason);
        // Its counts are 0, so it would pass for an empty structure.
        if (line.find("V3000") != std::string_view::npos)
            throw ESmilesError(BadFile);
        return {atoms, bonds};
    }

    void ApplyProperty(std::string_view line)
    {
        const std::string_view kind = Columns(line, 4, 3);
        if (kind != "CHG" && kind != "RAD" && kind != "ISO")
            return;
        if (kind != "ISO" && !std::exchange(m_chargesSuperseded, true))
            for (TSmilesAtom& atom : m_molecule.AllAtoms()) {
                atom.Charge = 0;
                atom.Radical = TRadical::None;
            }
        for (int entry = 1, count = IntegerField(line, 7); entry <= count; ++entry) {
            const int number = IntegerField(line, 8 * entry + 3, 3, NoReason);
            const int value = IntegerField(line, 8 * entry + 7, 3, NoReason);
            if (number < 1 || number > m_molecule.AtomCount)
                throw ESmilesError(BadFile);
            TSmilesAtom& atom = m_molecule.Atoms[number];
            if (kind == "CHG")
                atom.Charge = value;
            else if (kind == "ISO")
                atom.MassNumber = value;
            else if (value >= 0 && value <= static_cast<int>(TRadical::Triplet))
                atom.Radical = static_cast<TRadical>(value);
        }
    }

    molecule::TLineReader& m_reader;
    TSmilesMolecule& m_molecule;
    bool m_chargesSuperseded = false;
};

} // namespace

bool ReadMolRecord(molecule::TLineReader& reader, TSmilesMolecule& molecule, std::string& error)
{
    TRecordReader record(reader, molecule);
    try {
        record.ReadConnectionTable();
        record.ReadProperties();
    } catch (const ESmilesError& failure) {
        if (*failure.what())
            error = failure.what();
        record.SkipToNextRecord();
        return false;
    }
    record.SkipToNextRecord();

    PerceiveStereoCentres(molecule);
    DoubleBondMarkers(molecule);
    HydrogensFromValences(molecule);
    RemoveExplicitHydrogens(molecule);
    FindAromaticHydrogens(molecule);
    return true;
}

} // namespace qor::smiles
