#include "chemobjects/chemistry/Version1.h"

#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/styles/Preferences.h"
#include "graphics/units/Units.h"
#include "lib/core/Stream.h"

namespace qor::chemobjects {

using namespace molecule;

namespace {

constexpr int AtomSize = 8;
constexpr int BondSize = 5;

float FromTenthsOfMillimetre(int tenths)
{
    return static_cast<float>(tenths) * graphics::LogicalResolution / 254;
}

TMolFileAtom ReadAtom(core::TBaseStream& stream)
{
    TMolFileAtom line;
    const TElement* element = TElementCollection::At(stream.ReadByte() - 1);
    line.Symbol = element ? element->Symbol : "R";
    const int x = stream.ReadInt16();
    line.SetPagePosition(x, stream.ReadInt16());
    line.Charge = stream.ReadShortInt();
    line.Isotope = stream.ReadByte();
    line.Alias = stream.ReadShortString();
    return line;
}

} // namespace

std::unique_ptr<TEdMol> ReadVersion1Structure(core::TBaseStream& stream, graphics::TBasePicture* picture)
{
    TMolFile file;
    for (int count = stream.ReadWord(); count > 0 && stream.CanRead(count, AtomSize); --count)
        file.Atoms.push_back(ReadAtom(stream));
    const int atomCount = static_cast<int>(file.Atoms.size());
    for (int count = stream.ReadWord(); count > 0 && stream.CanRead(count, BondSize); --count) {
        TMolFileBond& bond = file.Bonds.emplace_back(stream.ReadWord() + 1);
        bond.Second = stream.ReadWord() + 1;
        const auto kind = stream.ReadValue<TBondKind>();
        if (bond.First > atomCount || bond.Second > atomCount || kind < TBondKind::Single || kind > TBondKind::Hashed)
            return nullptr;
        if (kind <= TBondKind::Triple)
            bond.Type = static_cast<TMolBondType>(kind);
        else
            bond.Stereo = kind == TBondKind::Wedge ? TMolBondStereo::Up : TMolBondStereo::Down;
    }
    if (!stream.IsOk() || atomCount == 0)
        return nullptr;
    auto structure = std::make_unique<TEdMol>(picture);
    AppendMolFile(*structure, file, 1, CurrentAtomStyle, CurrentBondStyle);
    return structure;
}

TVersion1StructureInfo TVersion1StructureInfo::Read(core::TBaseStream& stream)
{
    constexpr int UnusedTail = 6 * sizeof(std::int16_t);
    TVersion1StructureInfo info{stream.ReadInt16(),       stream.ReadCardinal(), stream.ReadInt16(),
                                stream.ReadInt16(),       stream.ReadBoolean(),  stream.ReadBoolean(),
                                stream.ReadShortString(), stream.ReadCardinal()};
    stream.SkipBytes(UnusedTail);
    return info;
}

float TVersion1StructureInfo::BondLength() const
{
    return FromTenthsOfMillimetre(StoredBondLength);
}

void ApplyVersion1Info(TEdMol& structure, const TVersion1StructureInfo& info)
{
    constexpr graphics::COLORREF ColourBits = 0xFFFFFF;
    TAtomStyle atomStyle = CurrentAtomStyle;
    if (info.FontSize > 0)
        atomStyle = atomStyle.Scaled(2.0 * info.FontSize / atomStyle.Font(TLabelPart::Symbol).Size);
    atomStyle.SetFontAll({graphics::MixedMarker, KeepAtomFontStyle, info.LabelColor & ColourBits, info.FontFace});
    atomStyle.Display.ShowAllCarbons = info.ShowAllCarbons;

    TBondStyle bondStyle = CurrentBondStyle;
    bondStyle.SetColor(info.BondColor & ColourBits);
    if (info.PenWidth > 0)
        for (graphics::TGrPenInfo& pen : bondStyle.Pens)
            pen.Width = static_cast<int>(FromTenthsOfMillimetre(info.PenWidth));

    for (const auto& atom : structure.Atoms())
        atom->ShowHydrogens = info.ShowHydrogens;
    structure.ApplyStyles(atomStyle, bondStyle, 1);
}

} // namespace qor::chemobjects
