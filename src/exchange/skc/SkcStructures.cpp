// Reading the atoms and bonds of an SKC file.

#include "chemobjects/styles/Preferences.h"
#include "exchange/res/Filters.rh"
#include "exchange/skc/SkcObjects.h"
#include "graphics/geometry/Points.h"
#include "lib/core/ResourceStrings.h"

#include <algorithm>
#include <map>

namespace qor::exchange {

using namespace chemobjects;
using namespace graphics;
using molecule::TElementCollection;
using Tag = TSkcTag;

namespace {

constexpr int NotListCode = 271;

/// Empty for an unknown code.
std::string TextOfElementCode(int code)
{
    constexpr int FirstAminoAcid = 108, LastAminoAcid = 131, AminoAcidLength = 3;
    static const std::map<int, std::string> others{{106, "R"},  {107, "X"}, {132, "H+"},
                                                   {133, "H2"}, {257, "Q"}, {258, "A"}};
    if (const TElement* element = TElementCollection::At(code - 1))
        return std::string(element->Symbol);
    if (code >= FirstAminoAcid && code <= LastAminoAcid)
        return core::LoadStringRes(IDS_SKC_AMINO_ACIDS)
            .substr(static_cast<std::size_t>(code - FirstAminoAcid) * AminoAcidLength, AminoAcidLength);
    const auto found = others.find(code);
    return found == others.end() ? "" : found->second;
}

std::string ReadAtomList(TSkcRecord& record)
{
    std::string list;
    for (int count = record.ReadByte(); count > 0; --count)
        list += (list.empty() ? "" : ",") + TextOfElementCode(record.ReadWord());
    return '[' + list + ']';
}

TAtomStyle StyleOf(const TMDLAtomProp& atom)
{
    TAtomStyle style = CurrentAtomStyle;
    style.SetFontAll(atom.Font);
    style.SetSizes(atom.Font.Size, atom.Font.Size * 2 / 3, 2 * atom.HalfNumberSize);
    return style;
}

TBondKind KindOf(const TMDLBond& bond)
{
    if (bond.Order == 2 || bond.Order == 3)
        return static_cast<TBondKind>(bond.Order);
    return bond.Stereo == Skc::WedgeStereo    ? TBondKind::Wedge
           : bond.Stereo == Skc::HashedStereo ? TBondKind::Hashed
           : bond.Stereo == Skc::EitherStereo ? TBondKind::Undefined
                                              : TBondKind::Single;
}

void AddBond(TEdAtom& first, TEdAtom& second, const TMDLBond& stored)
{
    constexpr int SpacingStep = 3;
    const TBondKind kind = KindOf(stored);
    const int penWidth = FromSkcWidth(stored.PenWidth);
    TBondStyle style;
    style.SetColor(stored.Color);
    if (kind > TBondKind::Triple) {
        style.SetWedge(penWidth, LimitLength(FromSkcLength(stored.WedgeWidth)),
                       LimitLength(FromSkcLength(stored.Spacing)));
    } else {
        const float spacing = RealPointDistance(first.Point(), second.Point()) * IntToReal(stored.Spacing) / 100;
        style.SetSpacing(penWidth, std::max(LimitLength(RoundToMultiple(SpacingStep, spacing)), SpacingStep));
    }

    TEdBond* bond = AddImportedBond(first, second, style);
    if (!bond)
        return;
    bond->Kind = kind;
    if (stored.OtherForm && bond->IsWedge())
        bond->Variant = kind == TBondKind::Wedge ? BondVariant::Parallel : BondVariant::Dashed;
    if (IntInRange(stored.Side, 1, 3))
        bond->Position = static_cast<TDoubleBondPosition>(Skc::SwapDoubleBondSideCode(stored.Side));
}

void ApplyChemistry(TEdAtom& atom, const TMDLAtomProp& stored)
{
    if (stored.Element) {
        atom.ChangeElement(*stored.Element);
    } else if (!stored.Label.empty()) {
        atom.SetLabelText(stored.NotList ? "NOT " + stored.Label : stored.Label);
        atom.ParseLabel();
    }
    if (IntInRange(stored.Radical, 1, 3))
        atom.Radical = static_cast<TRadicalKind>(Skc::SwapRadicalCode(stored.Radical));
    // A label such as "H+" has brought its own charge.
    if (stored.Charge || !atom.ChargeExplicit)
        atom.Impose(stored.Charge.value_or(0));
    if (stored.Valence != 0) {
        atom.Valence = stored.Valence >= Skc::ZeroValence ? 0 : stored.Valence;
        atom.ValenceExplicit = true;
        atom.SetCharge(atom.Charge);
    }
    if (stored.Mass != Skc::MassOffset && atom.IsRealAtom())
        atom.SetIsotope(
            std::max(atom.Element->StandardMassNumber() + (stored.Mass == 0 ? 0 : stored.Mass - Skc::MassOffset), 0));
    atom.Refresh();
}

bool AsksForHydrogens(const TEdAtom& atom, const TMDLAtomProp& stored)
{
    const int display = stored.Flags & Skc::AlwaysHydrogens ? Skc::HydrogensOnAll : stored.HydrogenDisplay;
    return display >= Skc::HydrogensOnAll || (display >= Skc::HydrogensOnHetero && !atom.IsCarbon()) ||
           (display == Skc::HydrogensOnTerminal && atom.Bonds().size() < 2);
}

void ApplyDisplay(TEdAtom& atom, const TMDLAtomProp& stored)
{
    if (stored.Number)
        atom.NumberText = std::to_string(*stored.Number);
    atom.ShowNumber = stored.Flags & Skc::NumberShown;
    atom.ShowValence = stored.Valence != 0 && !(stored.Flags & Skc::ValenceHidden);

    const bool hydrogens = atom.HCount > 0 && AsksForHydrogens(atom, stored);
    const bool shown = !atom.IsCarbon() || stored.Flags & Skc::CarbonShown || hydrogens || atom.ShowValence ||
                       atom.ShowsMass() || atom.Charge != 0 || atom.Radical != TRadicalKind::None;
    atom.LabelMode = shown == atom.IsLabelVisible() ? TLabelMode::Automatic
                     : shown                        ? TLabelMode::Shown
                                                    : TLabelMode::Hidden;
    // Hydrogens are switched off only where the file has a label without them, so that later edits show theirs.
    atom.ShowHydrogens = hydrogens || !shown || atom.HCount == 0;

    if (IntInRange(stored.HydrogenPosition, 1, 4)) {
        const auto side = static_cast<THydrogenPosition>(Skc::SwapHydrogenPositionCode(stored.HydrogenPosition));
        if (side != atom.HydrogenSide())
            atom.HydrogenPosition = side;
    }
}

} // namespace

void TMDLAtomProp::Take(TSkcRecord& record)
{
    constexpr int MaxCharge = 15;
    switch (record.Tag) {
    case Tag::AtomPosition:
        Position = {record.ReadCoordinate(), record.ReadCoordinate()};
        break;
    case Tag::AtomZ:
        Z = record.ReadCoordinate();
        break;
    case Tag::ElementCode: {
        const int code = record.ReadWord();
        Element = TElementCollection::At(code - 1);
        NotList |= code == NotListCode;
        if (std::string text = TextOfElementCode(code); !text.empty())
            Label = std::move(text);
        break;
    }
    case Tag::AtomSymbol:
    case Tag::AtomLabel:
        Label = record.ReadShortPChar();
        break;
    case Tag::AtomList:
        Label = ReadAtomList(record);
        break;
    case Tag::AtomNumber:
        Number = record.ReadWord();
        break;
    case Tag::Charge:
        Charge = std::clamp(record.ReadByte() - Skc::ChargeOffset, -MaxCharge, MaxCharge);
        break;
    case Tag::Radical:
        Radical = record.ReadByte();
        break;
    case Tag::Mass:
        Mass = record.ReadByte();
        break;
    case Tag::Valence:
        Valence = record.ReadByte();
        break;
    case Tag::AtomFlags:
        Flags = record.ReadWord();
        break;
    case Tag::HydrogenPosition:
        HydrogenPosition = record.ReadByte();
        break;
    case Tag::HydrogenDisplay:
        HydrogenDisplay = record.ReadByte();
        break;
    case Tag::NumberSize:
        HalfNumberSize = record.ReadByte();
        break;
    case Tag::Font:
        record.ReadFont(Font);
        break;
    case Tag::PenColor:
        Font.Color = record.ReadColor();
        break;
    default:
        break;
    }
}

TMDLBond::TMDLBond(TSkcInput& input, const TSkcDefaults& defaults) : Color(defaults.PenColor)
{
    while (input.HasProperty()) {
        switch (TSkcRecord record = input.Take(); record.Tag) {
        case Tag::BondAtoms:
            First = record.ReadWord();
            Second = record.ReadWord();
            break;
        case Tag::BondOrder:
            Order = record.ReadByte();
            break;
        case Tag::BondStereo:
            Stereo = record.ReadByte();
            break;
        case Tag::OtherStereoForm:
            OtherForm = record.ReadByte() == 1;
            break;
        case Tag::DoubleBondSide:
            Side = record.ReadByte();
            break;
        case Tag::PenWidth:
            PenWidth = record.ReadByte();
            break;
        case Tag::PenColor:
            Color = record.ReadColor();
            break;
        case Tag::WedgeWidth:
            WedgeWidth = record.ReadWord();
            break;
        case Tag::BondSpacing:
            Spacing = record.ReadWord();
            break;
        default:
            break;
        }
    }
}

std::unique_ptr<TEdMol> MakeSkcStructure(std::span<const std::pair<int, TMDLAtomProp>> atoms,
                                         std::span<const TMDLBond> bonds, document::TPicture& picture)
{
    auto structure = std::make_unique<TEdMol>(&picture);
    std::map<int, TEdAtom*> byPosition;
    for (const auto& [position, stored] : atoms) {
        TEdAtom& atom = AddImportedAtom(*structure, stored.Position, StyleOf(stored));
        atom.Z = stored.Z;
        byPosition[position] = &atom;
    }
    for (const TMDLBond& bond : bonds) {
        RequireOfFile(byPosition.contains(bond.First) && byPosition.contains(bond.Second));
        AddBond(*byPosition[bond.First], *byPosition[bond.Second], bond);
    }
    for (const auto& [position, stored] : atoms) {
        ApplyChemistry(*byPosition[position], stored);
        ApplyDisplay(*byPosition[position], stored);
    }
    return structure;
}

} // namespace qor::exchange
