#include "automation/ScriptMolecule.h"

#include "automation/Conversions.h"
#include "automation/Molecule.h"
#include "chemobjects/editing/Cleaning.h"
#include "chemobjects/editing/Editing.h"
#include "graphics/streams/Sections.h"

#include <cmath>

namespace qor::automation {

using namespace chemobjects;
using namespace graphics;
using core::TBaseStream;
using molecule::TElementCollection;

namespace {

constexpr std::uint8_t IsPresent = 1;
constexpr std::uint8_t HasCoordinates = 2;
constexpr std::uint8_t HasNumbering = 4;
constexpr int AromaticCode = 10;
constexpr double MassTolerance = 1e-4;

void WriteSection(TBaseStream& stream, std::uint8_t flags, auto writeBody)
{
    const int start = BeginWordSection(stream);
    stream.WriteByte(flags);
    writeBody();
    EndWordSection(stream, start);
}

void WriteAtom(TBaseStream& stream, const TEdAtom& atom)
{
    WriteSection(stream, atom.NumberText.empty() ? 0 : HasNumbering, [&] {
        stream.WriteByte(static_cast<std::uint8_t>(TElementCollection::IndexOf(atom.Element)));
        stream.WriteByte(static_cast<std::uint8_t>(atom.HCount));
        stream.WriteDouble(atom.Isotope == NoIsotope ? atom.Element->Mass : atom.Isotope);
        for (const float coordinate : {atom.X, -atom.Y, atom.Z})
            stream.WriteDouble(coordinate * AngstroemsPerUnit());
        if (!atom.NumberText.empty())
            stream.WriteShortString(atom.NumberText);
    });
}

void WriteBond(TBaseStream& stream, const TEdBond& bond)
{
    WriteSection(stream, 0, [&] {
        stream.WriteInt16(bond.Atom1().Index());
        stream.WriteInt16(bond.Atom2().Index());
        stream.WriteByte(static_cast<std::uint8_t>(std::max(bond.Order(), 1)));
    });
}

TBondKind BondKindOf(int code)
{
    return code == 2                ? TBondKind::Double
           : code == 3 || code == 4 ? TBondKind::Triple
           : code == AromaticCode   ? TBondKind::Aromatic
                                    : TBondKind::Single;
}

class TScriptMoleculeReader
{
public:
    TScriptMoleculeReader(TBaseStream& stream, document::TPicture& picture)
        : m_stream(stream), m_picture(picture), m_structure(std::make_unique<TEdMol>(&picture))
    {}

    std::unique_ptr<TEdMol> Read()
    {
        const TSection section = ReadWordSection(m_stream);
        m_stream.ReadByte();
        if (!ReadRecords(&TScriptMoleculeReader::ReadAtom) || !ReadRecords(&TScriptMoleculeReader::ReadBond))
            return nullptr;
        SkipWordSection(m_stream, section);
        if (!m_stream.IsOk() || m_structure->IsEmpty())
            return nullptr;

        // The charges come first, since they decide where the double bonds of an aromatic ring can lie.
        for (const auto& [atom, charge] : m_atoms)
            if (atom)
                SetAtomCharge(*atom, charge);
        ResolveAromaticBonds(*m_structure);
        m_structure->RecomputeLayout();
        if (!m_allPlaced)
            CleanStructure2D(*m_structure);
        m_structure->ShiftIntoView();
        return std::move(m_structure);
    }

private:
    bool ReadRecords(bool (TScriptMoleculeReader::*read)(std::uint8_t flags))
    {
        for (int left = m_stream.ReadInt16(); left > 0 && m_stream.IsOk(); --left) {
            const TSection section = ReadWordSection(m_stream);
            if (!(this->*read)(m_stream.ReadByte()))
                return false;
            SkipWordSection(m_stream, section);
        }
        return true;
    }

    float ReadCoordinate()
    {
        const double angstroems = m_stream.ReadDouble();
        return std::isnan(angstroems) ? 0 : ToCoordinate(angstroems / AngstroemsPerUnit());
    }

    bool ReadAtom(std::uint8_t flags)
    {
        auto& [atom, charge] = m_atoms.emplace_back();
        if (!(flags & IsPresent))
            return true;
        const TElement* element = TElementCollection::At(m_stream.ReadByte());
        if (!element)
            return false;
        atom = CreateEdAtom(m_picture, *element, m_structure.get(), 1, 0, 0);
        charge = m_stream.ReadShortInt();
        if (const double mass = m_stream.ReadDouble();
            mass < NoIsotope && mass > 0 && std::abs(mass - element->Mass) > MassTolerance)
            atom->SetIsotope(ToRounded(mass));
        if (flags & HasCoordinates) {
            atom->MoveTo({ReadCoordinate(), -ReadCoordinate()});
            atom->Z = ReadCoordinate();
        } else {
            m_allPlaced = false;
        }
        if (flags & HasNumbering)
            atom->SetNumberText(m_stream.ReadShortString());
        return true;
    }

    TEdAtom* ReadAtomIndex()
    {
        const int index = m_stream.ReadInt16();
        return index >= 0 && index < std::ssize(m_atoms) ? m_atoms[index].first : nullptr;
    }

    bool ReadBond(std::uint8_t flags)
    {
        if (!(flags & IsPresent))
            return true;
        TEdAtom* first = ReadAtomIndex();
        TEdAtom* second = ReadAtomIndex();
        TEdBond* bond = first && second ? CreateEdBond(*first, *second) : nullptr;
        if (bond)
            bond->Kind = BondKindOf(m_stream.ReadByte());
        return bond != nullptr;
    }

    TBaseStream& m_stream;
    document::TPicture& m_picture;
    std::unique_ptr<TEdMol> m_structure;
    std::vector<std::pair<TEdAtom*, int>> m_atoms; ///< With their charges; null for an empty slot.
    bool m_allPlaced = true;
};

} // namespace

void WriteScriptMolecule(TBaseStream& stream, const TEdMol& structure)
{
    WriteSection(stream, 0, [&] {
        stream.WriteInt16(structure.AtomCount());
        for (const auto& atom : structure.Atoms())
            WriteAtom(stream, *atom);
        stream.WriteInt16(structure.BondCount());
        for (const auto& bond : structure.Bonds())
            WriteBond(stream, *bond);
    });
}

std::unique_ptr<TEdMol> ReadScriptMolecule(TBaseStream& stream, document::TPicture& picture)
{
    return TScriptMoleculeReader(stream, picture).Read();
}

} // namespace qor::automation
