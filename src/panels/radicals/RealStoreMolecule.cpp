#include "panels/radicals/RealStoreMolecule.h"

#include "lib/core/MemStream.h"
#include "molecule/Elements.h"
#include "molecule/streams/ListStream.h"

namespace qor::panels {

using namespace core;
using namespace molecule;

namespace {

constexpr int ChargeBias = 5, ChargeValues = 16;
constexpr int SymbolWidth = 2;
constexpr int AtomListDelta = 10;

TAtom ReadAtom(TBaseStream& stream)
{
    const int tablePosition = stream.ReadByte();
    const int state = stream.ReadByte();
    TAtom atom{.Charge = state % ChargeValues - ChargeBias, .HCount = state / ChargeValues};
    if (tablePosition == 0)
        atom.Element = stream.ReadFixedString(SymbolWidth);
    else if (const TElement* element = TElementCollection::At(tablePosition - 1))
        atom.Element = element->Code();
    CheckRead(stream, !atom.Element.IsEmpty());
    return atom;
}

void WriteAtom(TBaseStream& stream, const TAtom& atom)
{
    const int tablePosition = ElementIndexOfSymbol(atom.Element) + 1;
    stream.WriteByte(tablePosition);
    stream.WriteByte(atom.HCount * ChargeValues + atom.FormalCharge() + ChargeBias);
    if (tablePosition == 0)
        stream.WriteFixedString(atom.Element.Text(), SymbolWidth);
}

} // namespace

TRealStoreMolecule::TRealStoreMolecule(TBaseStream& stream)
{
    ReadList(stream, [&] { AddAtom(ReadAtom(stream)); });
    Coordinates.resize(Count());
    for (int left = stream.ReadInt16(); left > 0; --left)
        ReadBond(stream);
    CheckRead(stream);
    CountBonds();
}

void TRealStoreMolecule::ReadBond(TBaseStream& stream)
{
    const int first = stream.ReadByte();
    const int second = stream.ReadByte();
    CheckRead(stream, SetBond(first, second, stream.ReadShortInt()));
    if (stream.ReadBoolean())
        MarkAromaticBond(first, second);
}

void TRealStoreMolecule::WriteTo(TBaseStream& stream) const
{
    WriteList(stream, Count(), AtomListDelta, [&](int index) { WriteAtom(stream, Atoms()[index]); });
    WriteBonds(stream);
}

void TRealStoreMolecule::WriteBonds(TBaseStream& stream) const
{
    TMemStream bonds;
    int count = 0;
    for (const TAtom& atom : Atoms()) {
        for (const TNeighbourEntry& bond : atom.Bonds()) {
            if (bond.Atom < atom.Number)
                continue;
            for (const int field : {atom.Number, bond.Atom, bond.Bond, int{bond.Aromatic}})
                bonds.WriteByte(field);
            ++count;
        }
    }
    stream.WriteInt16(count);
    stream.WriteBytes(bonds.Bytes());
}

TStoreMoleculeWithRealXY::TStoreMoleculeWithRealXY(TBaseStream& stream) : TRealStoreMolecule(stream)
{
    for (TPosition2D& position : Coordinates)
        position = {stream.ReadSingle(), stream.ReadSingle()};
    CheckRead(stream);
}

void TStoreMoleculeWithRealXY::WriteTo(TBaseStream& stream) const
{
    TRealStoreMolecule::WriteTo(stream);
    for (const TPosition2D& position : Coordinates) {
        stream.WriteSingle(position.X);
        stream.WriteSingle(position.Y);
    }
}

} // namespace qor::panels
