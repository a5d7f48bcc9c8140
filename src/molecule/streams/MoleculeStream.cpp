#include "molecule/Molecule.h"
#include "molecule/streams/ListStream.h"

#include <algorithm>

namespace qor::molecule {

using namespace core;

namespace {

constexpr int AtomListDelta = 20;
constexpr int ElementWidth = 2;
constexpr std::string_view ExtrasSignature = "MAD";
constexpr std::uint8_t HasIsotope = 1;
constexpr std::uint8_t HasMarks = 2;

void StoreItem(TBaseStream& stream, const TAtom& atom)
{
    for (const int value : {atom.Number, atom.Charge, atom.Fragment, atom.X, atom.Y, atom.RingSystem})
        stream.WriteInt16(value);
    stream.WriteByte(static_cast<std::uint8_t>(atom.HCount));
    stream.WriteFixedString(atom.Element.Text(), ElementWidth);
    stream.WriteByte(static_cast<std::uint8_t>(AtomRecordDegree(atom)));
    for (const TNeighbourEntry& bond : atom.Bonds()) {
        stream.WriteInt16(bond.Atom);
        stream.WriteInt16(bond.Bond);
        stream.WriteBoolean(bond.Aromatic);
    }
}

TAtom LoadItem(TBaseStream& stream)
{
    TAtom atom;
    for (int* value : {&atom.Number, &atom.Charge, &atom.Fragment, &atom.X, &atom.Y, &atom.RingSystem})
        *value = stream.ReadInt16();
    atom.HCount = stream.ReadByte();
    atom.Element = stream.ReadFixedString(ElementWidth);
    const int degree = stream.ReadByte();
    CheckRead(stream, degree <= MaxNeighbours);
    for (TNeighbourEntry& bond : std::span(atom.Neighbours).first(degree))
        bond = {stream.ReadInt16(), stream.ReadInt16(), stream.ReadBoolean()};
    return atom;
}

/// Every bond must lead to another atom that lists it too, and be listed once.
bool BondsFit(const TMolecule& molecule)
{
    for (const TAtom& atom : molecule.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (bond.Atom == atom.Number || bond.Bond == NoBond || atom.FindBond(bond.Atom) != &bond ||
                !molecule.IsBonded(bond.Atom, atom.Number))
                return false;
    return true;
}

void StoreExtras(TBaseStream& stream, const TAtom& atom)
{
    const bool marked = std::ranges::any_of(atom.Marks, [](int mark) { return mark != 0; });
    stream.BeginStore((atom.Isotope != 0 ? HasIsotope : 0) | (marked ? HasMarks : 0));
    if (atom.Isotope != 0)
        stream.WriteInteger(atom.Isotope);
    if (marked) {
        stream.WriteByte(AtomMarkCount);
        for (const int mark : atom.Marks)
            stream.WriteInteger(mark);
    }
    stream.EndStore();
}

void LoadExtras(TBaseStream& stream, TAtom& atom)
{
    const std::uint8_t flags = stream.BeginLoad();
    if (flags & HasIsotope)
        atom.Isotope = stream.ReadInteger();
    if (flags & HasMarks)
        for (int& mark : std::span(atom.Marks).first(std::min<int>(stream.ReadByte(), AtomMarkCount)))
            mark = stream.ReadInteger();
    stream.EndLoad();
}

bool LoadExtrasBlock(TBaseStream& stream, std::span<TAtom> atoms)
{
    if (stream.ReadFixedString(ExtrasSignature.size()) != ExtrasSignature)
        return false;
    stream.BeginLoadAnyVersion();
    for (TAtom& atom : atoms)
        LoadExtras(stream, atom);
    stream.EndLoad();
    return stream.IsOk();
}

} // namespace

TMolecule TMolecule::CreateFromCollectionStream(TBaseStream& stream)
{
    TMolecule molecule;
    ReadList(stream, [&] { molecule.AddAtom(LoadItem(stream)); });
    CheckRead(stream, BondsFit(molecule));
    return molecule;
}

void TMolecule::WriteCollectionTo(TBaseStream& stream) const
{
    WriteList(stream, Count(), AtomListDelta, [&](int index) { StoreItem(stream, m_atoms[index]); });
}

TMolecule TMolecule::CreateFromStream(TBaseStream& stream)
{
    TMolecule molecule = CreateFromCollectionStream(stream);
    molecule.Text2 = stream.ReadShortString();
    molecule.CodeText = stream.ReadShortString();
    CheckRead(stream);
    molecule.ReadAtomExtras(stream);
    return molecule;
}

void TMolecule::WriteTo(TBaseStream& stream) const
{
    constexpr std::size_t MaxTextLength = 255;
    WriteCollectionTo(stream);
    stream.WriteShortString(std::string_view(Text2).substr(0, MaxTextLength));
    stream.WriteShortString(std::string_view(CodeText).substr(0, MaxTextLength));
}

void TMolecule::WriteAtomExtras(TBaseStream& stream) const
{
    stream.WriteFixedString(ExtrasSignature, ExtrasSignature.size());
    stream.BeginStore(0);
    for (const TAtom& atom : m_atoms)
        StoreExtras(stream, atom);
    stream.EndStore();
}

bool TMolecule::ReadAtomExtras(TBaseStream& stream)
{
    if (stream.BytesLeft() <= std::ssize(ExtrasSignature))
        return false;
    const int start = stream.GetPosition();
    // With errors kept as a status, every chunk that is entered is also left.
    const TOptionScope quiet(stream.RaiseOnError, false);
    std::vector<TAtom> atoms = m_atoms;
    if (LoadExtrasBlock(stream, atoms)) {
        m_atoms = std::move(atoms);
        return true;
    }
    stream.ClearError();
    stream.SeekTo(start);
    return false;
}

} // namespace qor::molecule
