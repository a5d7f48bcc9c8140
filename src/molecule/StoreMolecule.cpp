#include "molecule/StoreMolecule.h"

#include "molecule/Elements.h"
#include "molecule/streams/ListStream.h"

#include <algorithm>
#include <utility>

namespace qor::molecule {

using namespace core;

namespace {

constexpr int AtomListDelta = 20;
constexpr int ElementWidth = 2;
// One byte holds the hydrogens in its high half and the biased charge in its low half.
constexpr int HalfByte = 16;
constexpr int ChargeBias = 5;
constexpr int QueryBondBit = 0x80;

bool FitsCompactForm(const TAtom& atom)
{
    const auto fitsHalfByte = [](int value) { return value >= 0 && value < HalfByte; };
    const auto fitsCode = [](const TNeighbourEntry& bond) { return std::abs(bond.Bond) < QueryBondBit; };
    return fitsHalfByte(atom.HCount) && fitsHalfByte(atom.Charge + ChargeBias) &&
           std::ranges::all_of(atom.Bonds(), fitsCode);
}

void StoreItem(TBaseStream& stream, const TAtom& atom)
{
    const int position = ElementIndexOfSymbol(atom.Element) + 1;
    stream.WriteByte(static_cast<std::uint8_t>(position));
    stream.WriteByte(static_cast<std::uint8_t>(atom.HCount * HalfByte + atom.Charge + ChargeBias));
    if (position == 0)
        stream.WriteFixedString(atom.Element.Text(), ElementWidth);
}

TAtom LoadItem(TBaseStream& stream)
{
    const int position = stream.ReadByte();
    const int packed = stream.ReadByte();
    CheckRead(stream, position <= TElementCollection::Count);
    TAtom atom;
    atom.Element = position > 0 ? TElementCollection::At(position - 1)->Code() : stream.ReadFixedString(ElementWidth);
    atom.HCount = packed / HalfByte;
    atom.Charge = packed % HalfByte - ChargeBias;
    return atom;
}

void StoreBonds(TBaseStream& stream, const TMolecule& molecule)
{
    std::vector<std::array<std::uint8_t, 4>> records;
    for (const TAtom& atom : molecule.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (bond.Atom > atom.Number) {
                const int code = IsQueryBondCode(bond.Bond) ? QueryBondBit | -bond.Bond : bond.Bond;
                records.push_back({static_cast<std::uint8_t>(atom.Number), static_cast<std::uint8_t>(bond.Atom),
                                   static_cast<std::uint8_t>(code), bond.Aromatic});
            }
    stream.WriteInt16(static_cast<int>(records.size()));
    for (const auto& record : records)
        stream.WriteValue(record);
}

void LoadBonds(TBaseStream& stream, TMolecule& molecule)
{
    const int count = stream.ReadInt16();
    CheckRead(stream, count >= 0);
    for (int i = 0; i < count; ++i) {
        const auto [a, b, code, aromatic] = stream.ReadValue<std::array<std::uint8_t, 4>>();
        CheckRead(stream, molecule.SetBond(a, b, code & QueryBondBit ? -(code & ~QueryBondBit) : code));
        if (aromatic)
            molecule.MarkAromaticBond(a, b);
    }
}

} // namespace

TStoreMolecule TStoreMolecule::Load(TBaseStream& stream)
{
    TStoreMolecule molecule;
    ReadList(stream, [&] {
        CheckRead(stream, molecule.Count() < MaxAtoms);
        molecule.AddAtom(LoadItem(stream));
    });
    LoadBonds(stream, molecule);
    return molecule;
}

void TStoreMolecule::Store(const TMolecule& molecule, TBaseStream& stream)
{
    if (molecule.Count() > MaxAtoms || !std::ranges::all_of(molecule.Atoms(), FitsCompactForm))
        throw EFail("The structure does not fit the stored form");
    WriteList(stream, molecule.Count(), AtomListDelta, [&](int index) { StoreItem(stream, molecule.Atoms()[index]); });
    StoreBonds(stream, molecule);
}

TStoreMoleculeWithXY TStoreMoleculeWithXY::Load(TBaseStream& stream)
{
    TStoreMoleculeWithXY molecule(TStoreMolecule::Load(stream));
    for (const auto axis : {&TAtom::X, &TAtom::Y})
        for (TAtom& atom : molecule.Atoms())
            atom.*axis = stream.ReadInt16();
    CheckRead(stream);
    return molecule;
}

void TStoreMoleculeWithXY::Store(const TMolecule& molecule, TBaseStream& stream)
{
    for (const TAtom& atom : molecule.Atoms())
        if (!std::in_range<std::int16_t>(atom.X) || !std::in_range<std::int16_t>(atom.Y))
            throw EFail("The coordinates do not fit the stored form");
    TStoreMolecule::Store(molecule, stream);
    for (const auto axis : {&TAtom::X, &TAtom::Y})
        for (const TAtom& atom : molecule.Atoms())
            stream.WriteInt16(atom.*axis);
}

} // namespace qor::molecule
