#include "chemobjects/model/EdMol.h"
#include "chemobjects/styles/Scaling.h"
#include "graphics/streams/Sections.h"
#include "lib/core/Exceptions.h"
#include "lib/core/Stream.h"

// The stream form of a structure, which docs/FORMAT.md describes.
namespace qor::chemobjects {

using namespace graphics;
using core::TBaseStream;
using molecule::TElementCollection;

namespace {

constexpr std::uint8_t StreamVersion = 1;

/// Bit n of the atom's flags word.
constexpr std::array AtomFlags{&TAtomProperties::ChargeExplicit, &TAtomProperties::ValenceExplicit,
                               &TAtomProperties::ShowHydrogens,  &TAtomProperties::ShowValence,
                               &TAtomProperties::ShowZeroCharge, &TAtomProperties::ShowMass,
                               &TAtomProperties::ShowNumber};

void Require(TBaseStream& stream, bool condition = true)
{
    if (!condition || !stream.IsOk())
        throw core::EFail("A structure's stream is damaged");
}

template <typename Enum>
Enum ReadEnum(TBaseStream& stream, Enum last)
{
    const auto value = stream.ReadValue<Enum>();
    Require(stream, value <= last);
    return value;
}

int ReadCount(TBaseStream& stream)
{
    const int count = stream.ReadInteger();
    Require(stream, count >= 0 && stream.CanRead(count));
    return count;
}

/// Skips the fields that a later version added.
void EndRecord(TBaseStream& stream, TSection section)
{
    Require(stream, stream.GetPosition() <= section.End());
    SkipWordSection(stream, section);
    Require(stream);
}

/// The position in the table from 1, or the number of a pseudo-element.
int CodeOf(const TElement& element)
{
    const int index = TElementCollection::IndexOf(&element);
    return index >= 0 ? index + 1 : element.Number;
}

const TElement* ElementOfCode(int code)
{
    for (const TElement* pseudo : {&molecule::UnknownElement, &molecule::BendPointElement, &molecule::EmptyElement})
        if (code == pseudo->Number)
            return pseudo;
    return TElementCollection::At(code - 1);
}

void WriteAtomFields(TBaseStream& stream, const TEdAtom& atom)
{
    stream.WriteByte(static_cast<std::uint8_t>(CodeOf(*atom.Element)));
    for (const float value : {atom.Scale, atom.X, atom.Y, atom.Z})
        stream.WriteSingle(value);
    unsigned flags = 0;
    for (unsigned bit = 0; const auto flag : AtomFlags)
        flags |= unsigned{atom.*flag} << bit++;
    stream.WriteWord(static_cast<std::uint16_t>(flags));
    // What follows from the bonds is not stored.
    stream.WriteShortInt(static_cast<std::int8_t>(atom.ChargeExplicit ? atom.Charge : 0));
    stream.WriteShortInt(static_cast<std::int8_t>(atom.ValenceExplicit ? atom.Valence : 0));
    stream.WriteInt16(atom.Isotope);
    stream.WriteValue(atom.Radical);
    stream.WriteValue(atom.LabelMode);
    stream.WriteValue(atom.HydrogenPosition);
    stream.WriteByte(static_cast<std::uint8_t>(atom.AttachGroup));
    stream.WriteShortString(atom.LabelText);
    stream.WriteShortString(atom.NumberText);
}

void ReadAtom(TBaseStream& stream, TEdMol& structure)
{
    const TSection section = ReadWordSection(stream);
    const auto style = TStyleRef<TAtomStyle>::Read(*structure.Picture(), stream);
    const TElement* element = ElementOfCode(stream.ReadByte());
    Require(stream, style && element);
    const float scale = LimitedScale(ReadFiniteSingle(stream));
    TEdAtom& atom = structure.AddAtom(std::make_unique<TEdAtom>(*element, scale, *style, structure));
    atom.MoveTo(ReadFinitePoint(stream));
    atom.Z = ReadFiniteSingle(stream);
    const unsigned flags = stream.ReadWord();
    for (unsigned bit = 0; const auto flag : AtomFlags)
        atom.*flag = (flags >> bit++ & 1U) != 0;
    atom.Charge = stream.ReadShortInt();
    atom.Valence = stream.ReadShortInt();
    atom.Isotope = stream.ReadInt16();
    atom.Radical = ReadEnum(stream, TRadicalKind::Triplet);
    atom.LabelMode = ReadEnum(stream, TLabelMode::Automatic);
    atom.HydrogenPosition = ReadEnum(stream, THydrogenPosition::Top);
    atom.AttachGroup = stream.ReadByte();
    atom.LabelText = stream.ReadShortString();
    atom.NumberText = stream.ReadShortString();
    EndRecord(stream, section);
}

void WriteBondFields(TBaseStream& stream, const TEdBond& bond)
{
    stream.WriteInteger(bond.Atom1().Index());
    stream.WriteInteger(bond.Atom2().Index());
    stream.WriteSingle(bond.Scale);
    stream.WriteValue(bond.Kind);
    stream.WriteByte(static_cast<std::uint8_t>(bond.Variant));
    stream.WriteValue(bond.Position);
    stream.WriteBoolean(bond.UnknownGeometry);
    stream.WriteInteger(bond.CrossingLevel);
    stream.WriteShortString(bond.QueryText);
}

void ReadBond(TBaseStream& stream, TEdMol& structure)
{
    const TSection section = ReadWordSection(stream);
    const auto style = TStyleRef<TBondStyle>::Read(*structure.Picture(), stream);
    TEdAtom* first = structure.AtomAt(stream.ReadInteger());
    TEdAtom* second = structure.AtomAt(stream.ReadInteger());
    Require(stream, style && first && second && first != second);
    const float scale = LimitedScale(ReadFiniteSingle(stream));
    TEdBond& bond = structure.AddBond(std::make_unique<TEdBond>(*first, *second, scale, *style));
    bond.Kind = ReadEnum(stream, TBondKind::Aromatic);
    bond.Variant = stream.ReadByte();
    Require(stream, bond.Kind >= TBondKind::Single && bond.Variant <= BondVariant::Dashed);
    bond.Position = ReadEnum(stream, TDoubleBondPosition::Left);
    bond.UnknownGeometry = stream.ReadBoolean();
    bond.CrossingLevel = stream.ReadInteger();
    bond.QueryText = stream.ReadShortString();
    EndRecord(stream, section);
}

void ReadCircle(TBaseStream& stream, TEdMol& structure)
{
    std::vector<TEdAtom*> ring;
    for (int count = ReadCount(stream); count > 0; --count)
        Require(stream, ring.emplace_back(structure.AtomAt(stream.ReadInteger())));
    Require(stream, structure.AddCircle(std::move(ring)));
}

} // namespace

TEdMol::TEdMol(TBaseStream& stream, TBasePicture* picture)
    : TGraphObject(TObjectType::Structure, stream, picture), m_crossingStyle(picture, TIntersectStyle())
{
    Require(stream, stream.ReadByte() == StreamVersion);
    LineWidthFactor = LimitedScale(ReadFiniteSingle(stream));
    for (const auto read : {ReadAtom, ReadBond, ReadCircle})
        for (int count = ReadCount(stream); count > 0; --count)
            read(stream, *this);
    MarkedAtom = AtomAt(stream.ReadInteger());
    Require(stream);
}

void TEdMol::WriteTo(TBaseStream& stream) const
{
    TGraphObject::WriteTo(stream);
    stream.WriteByte(StreamVersion);
    stream.WriteSingle(LineWidthFactor);

    const auto writeParts = [&](const auto& parts, auto writeFields) {
        stream.WriteInteger(static_cast<int>(parts.size()));
        for (const auto& part : parts) {
            const int start = BeginWordSection(stream);
            WriteStyleRef(stream, &part->Style());
            writeFields(stream, *part);
            EndWordSection(stream, start);
        }
    };
    writeParts(m_atoms, WriteAtomFields);
    writeParts(m_bonds, WriteBondFields);

    stream.WriteInteger(static_cast<int>(m_circles.size()));
    for (const TAromaticCircle& circle : m_circles) {
        stream.WriteInteger(static_cast<int>(circle.Atoms.size()));
        for (const TEdAtom* atom : circle.Atoms)
            stream.WriteInteger(atom->Index());
    }
    stream.WriteInteger(MarkedAtom ? MarkedAtom->Index() : -1);
}

} // namespace qor::chemobjects
