#include "exchange/skc/SkcWriter.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Structures.h"
#include "document/shapes/DrawGroup.h"
#include "exchange/builders/ImportedObjects.h"
#include "exchange/res/Filters.rh"
#include "graphics/geometry/Numbers.h"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::exchange {

using namespace chemobjects;
using namespace graphics;
using Tag = TSkcTag;

namespace {

std::string TextBlock(std::string_view text, const TGrFontInfo& font)
{
    constexpr int HeaderSize = 28, StyleSize = 35, ReservedSize = 12;
    constexpr std::uint32_t ReservedFlags = 0xC000;
    constexpr int LeftAligned = 17;
    text = text.substr(0, MaxImportedTextLength);
    const int count = static_cast<int>(text.size());

    core::TMemStream block;
    block.WriteInt16(HeaderSize + StyleSize + 2 * count - 2);
    block.WriteBytes(std::string(ReservedSize, '\0'));
    for (const int word : {count, 0, 1, 0})
        block.WriteInt16(word);
    block.WriteCardinal(ReservedFlags);
    block.WriteInt16(LeftAligned);
    block.WriteBytes(core::PadRightChar(font.Face.substr(0, Skc::FaceFieldSize - 1), '\0', Skc::FaceFieldSize));
    block.WriteByte(FontStyleToSkc(font.Style));
    block.WriteInt16(std::min(font.Size * Skc::TenthsPerHalfPoint, INT16_MAX));
    for (const char character : text)
        block.WriteBytes(std::string{character, '\0'});
    return block.Bytes();
}

int Scaled(int size, const TEdObject& part)
{
    return RealToIntAtLeastOne(IntToReal(size) * part.Scale);
}

// Atoms

void WriteIdentity(TSkcOutput& output, const TEdAtom& atom)
{
    if (atom.HasLabelText()) {
        output.WriteText(Tag::AtomLabel, atom.LabelText);
        output.Write(Tag::LabelEnd);
        return;
    }
    output.WriteText(Tag::AtomSymbol, atom.Element->Symbol);
    if (atom.IsRealAtom() && !atom.IsCarbon())
        output.WriteWords(Tag::ElementCode, {molecule::TElementCollection::IndexOf(atom.Element) + 1});
}

void WriteChemistry(TSkcOutput& output, const TEdAtom& atom)
{
    if (atom.ShowsValence() || atom.ValenceExplicit)
        output.WriteByte(Tag::Valence,
                         atom.Valence == 0 ? Skc::ZeroValence : std::min(atom.Valence, Skc::ZeroValence - 1));
    if (atom.Isotope != NoIsotope || atom.ShowsMass()) {
        const int excess = atom.Isotope == NoIsotope ? 0 : atom.Isotope - atom.Element->StandardMassNumber();
        output.WriteByte(Tag::Mass, excess == 0 ? 0 : excess + Skc::MassOffset);
    }
    if (atom.Charge != 0 || atom.ShowsCharge())
        output.WriteByte(Tag::Charge, atom.Charge + Skc::ChargeOffset);
    if (atom.Radical != TRadicalKind::None)
        output.WriteByte(Tag::Radical, Skc::SwapRadicalCode(static_cast<int>(atom.Radical)));
}

void WriteAtom(TSkcOutput& output, const TEdAtom& atom)
{
    constexpr unsigned ReservedFlag = 8;
    unsigned flags = ReservedFlag | (atom.ShowsValence() ? 0 : Skc::ValenceHidden);

    output.BeginObject(TSkcKind::Atom);
    output.WriteCoordinates(Tag::AtomPosition, {atom.X, atom.Y});
    output.WriteCoordinates(Tag::AtomZ, {atom.Z});
    WriteIdentity(output, atom);
    if (int number = 0; core::StrToIntChecked(atom.NumberText, number) && number >= 0) {
        output.WriteWords(Tag::AtomNumber, {number});
        if (atom.ShowNumber) {
            output.WriteByte(Tag::NumberSize, Scaled(atom.Style().Font(TLabelPart::Numbering).Size / 2, atom));
            flags |= Skc::NumberShown;
        }
    }
    WriteChemistry(output, atom);
    if (atom.IsLabelShown() && atom.IsCarbon())
        flags |= Skc::CarbonShown;
    if (atom.IsLabelShown() && atom.ShowsHydrogens()) {
        output.WriteByte(Tag::HydrogenPosition, Skc::SwapHydrogenPositionCode(static_cast<int>(atom.HydrogenSide())));
        output.WriteByte(Tag::HydrogenDisplay, Skc::HydrogensOnAll);
    }
    output.WriteWords(Tag::AtomFlags, {static_cast<int>(flags)});

    TGrFontInfo font = atom.Style().Font(TLabelPart::Symbol);
    font.Size = Scaled(font.Size, atom);
    output.WriteFont(font);
    output.WriteColor(Tag::PenColor, font.Color);
}

// Bonds

void WriteMultipleBond(TSkcOutput& output, const TEdBond& bond)
{
    const bool isDouble = bond.Kind == TBondKind::Double;
    output.WriteByte(Tag::BondOrder, bond.Order());
    if (isDouble && bond.Position != TDoubleBondPosition::Auto)
        output.WriteByte(Tag::DoubleBondSide, Skc::SwapDoubleBondSideCode(static_cast<int>(bond.Position)));
    const int distance = bond.Style().Values[isDouble ? BondValue::DoubleDistance : BondValue::TripleDistance];
    if (bond.Length2D() > 0)
        output.WriteWords(Tag::BondSpacing,
                          {RealToIntAtLeastOne(100 * IntToReal(distance) * bond.Scale / bond.Length2D())});
}

void WriteStereoBond(TSkcOutput& output, const TEdBond& bond, int stereo, int widthValue, int stepValue)
{
    output.WriteByte(Tag::BondStereo, stereo);
    if (bond.IsWedge() && bond.Variant >= BondVariant::Parallel)
        output.WriteByte(Tag::OtherStereoForm, 1);
    output.WriteWords(Tag::WedgeWidth, {ToSkcLength(Scaled(bond.Style().Values[widthValue], bond))});
    output.WriteWords(Tag::BondSpacing, {ToSkcLength(Scaled(bond.Style().Values[stepValue], bond))});
}

void WriteBond(TSkcOutput& output, const TEdBond& bond)
{
    using namespace BondValue;
    output.BeginObject(TSkcKind::Bond);
    output.WriteWords(Tag::BondAtoms, {bond.Atom1().Index(), bond.Atom2().Index()});
    if (bond.Kind == TBondKind::Double || bond.Kind == TBondKind::Triple)
        WriteMultipleBond(output, bond);
    else if (bond.Kind == TBondKind::Wedge)
        WriteStereoBond(output, bond, Skc::WedgeStereo, WedgeWidth, HashedStep);
    else if (bond.Kind == TBondKind::Hashed)
        WriteStereoBond(output, bond, Skc::HashedStereo, HashedWidth, HashedStep);
    else if (bond.Kind == TBondKind::Undefined)
        WriteStereoBond(output, bond, Skc::EitherStereo, UndefinedWidth, UndefinedStep);
    output.WriteByte(Tag::PenWidth, ToSkcLength(Scaled(bond.KindPen().Width, bond)));
    output.WriteColor(Tag::PenColor, bond.KindPen().Color);
}

// Levels

bool IsTableOrSpectrum(TObjectType type)
{
    using enum TObjectType;
    return type == Table || type == OldHNMRSpectrum || type == OldCNMRSpectrum || type == NMRSpectrum ||
           type == Spectrum || type == Spectrum2D;
}

class TLevelWriter
{
public:
    explicit TLevelWriter(core::TBaseStream& stream) : m_stream(stream), m_port(stream) {}

    void WriteFile(const document::TPicture& picture)
    {
        m_output.WriteByte(Tag::Version, SkcVersion);
        m_output.WriteText(Tag::Creator, core::LoadStringRes(IDS_SKC_CREATOR));
        WriteLevel([&] { WriteObjects(picture.Objects); });
    }

private:
    void WriteLevel(const std::function<void()>& writeContents)
    {
        const int outerCount = std::exchange(m_output.ObjectCount, 0);
        const int start = m_stream.GetPosition();
        m_output.WriteWords(Tag::ObjectCount, {0});
        writeContents();
        m_output.Write(Tag::EndLevel);
        if (m_stream.IsOk()) {
            const int end = m_stream.GetPosition();
            m_stream.SeekTo(start);
            m_output.WriteWords(Tag::ObjectCount, {m_output.ObjectCount});
            m_stream.SeekTo(end);
        }
        m_output.ObjectCount = outerCount;
    }

    void WriteGroup(TSkcKind kind, const std::function<void()>& writeContents)
    {
        m_output.BeginObject(kind);
        m_output.Write(Tag::BeginLevel);
        WriteLevel(writeContents);
    }

    void WriteObjects(const document::TObjectColl& objects)
    {
        for (const TGraphObject* object : objects) {
            if (m_stream.IsOk())
                WriteObject(*object);
        }
    }

    void WriteObject(const TGraphObject& object)
    {
        if (const auto* group = dynamic_cast<const document::TDrawGroup*>(&object))
            WriteGroup(TSkcKind::Group, [&] { WriteObjects(group->Members); });
        else if (const auto* structure = dynamic_cast<const TEdMol*>(&object))
            WriteStructure(*structure);
        else if (IsTableOrSpectrum(object.TypeCode()))
            WriteGroup(TSkcKind::Group, [&] { object.Draw(m_port); });
        else
            object.Draw(m_port);
    }

    void WriteStructure(const TEdMol& structure)
    {
        if (HasBendPoints(structure))
            return;
        WriteGroup(TSkcKind::Structure, [&] {
            for (const auto& atom : structure.Atoms())
                WriteAtom(m_output, *atom);
            for (const auto& bond : structure.Bonds()) {
                if (bond->Kind != TBondKind::Coordinating)
                    WriteBond(m_output, *bond);
            }
        });
    }

    core::TBaseStream& m_stream;
    TMDLGraphPort m_port;
    TSkcOutput& m_output = m_port.Output;
};

} // namespace

void WriteSkcRecords(core::TBaseStream& stream, const document::TPicture& picture)
{
    TLevelWriter(stream).WriteFile(picture);
}

// The port

void TMDLGraphPort::BeginBoxed(TSkcKind kind, const TRect& rect)
{
    Output.BeginObject(kind);
    Output.WritePoints(Tag::Rect, {rect.TopLeft(), rect.BottomRight()});
}

void TMDLGraphPort::WritePen()
{
    const TLineStyle style = Pen.Info.Style;
    Output.WriteColor(Tag::PenColor, Pen.Info.Color);
    Output.WriteByte(Tag::PenStyle,
                     style >= TLineStyle::Dash && style <= TLineStyle::DashDot ? static_cast<int>(style) - 1 : 0);
    Output.WriteByte(Tag::PenWidth, ToSkcLength(Pen.Info.Width));
}

void TMDLGraphPort::WritePenAndFill()
{
    constexpr int FirstHatch = 2;
    const TGrBrushInfo& brush = Brush.Info;
    const bool hatched = brush.Kind == TBrushKind::Hatched && brush.Hatch <= THatchStyle::Vertical;
    WritePen();
    Output.WriteColor(Tag::FillColor, brush.Color);
    Output.WriteByte(Tag::FillPattern,
                     hatched ? FirstHatch + static_cast<int>(brush.Hatch) : brush.Kind != TBrushKind::None);
    Output.Write(Tag::Transparent);
}

void TMDLGraphPort::DrawLine(TPoint from, TPoint to)
{
    BeginBoxed(TSkcKind::Line, {from.X, from.Y, to.X, to.Y});
    WritePen();
}

void TMDLGraphPort::DrawPolyline(std::span<const TPoint> points)
{
    constexpr std::size_t MaxVertices = 128;
    while (points.size() > 1) {
        const std::size_t count = std::min(points.size(), MaxVertices);
        Output.BeginObject(TSkcKind::Polyline);
        Output.WriteVertices(points.first(count));
        WritePen();
        Output.WriteColor(Tag::FillColor, Brush.Info.Color);
        Output.WriteByte(Tag::FillPattern, 0);
        points = points.subspan(count - 1);
    }
}

void TMDLGraphPort::DrawRectangle(const TRect& rect)
{
    BeginBoxed(TSkcKind::Rectangle, rect);
    WritePenAndFill();
}

void TMDLGraphPort::DrawRoundRect(const TRect& rect, int radiusX, int radiusY)
{
    BeginBoxed(TSkcKind::RoundRect, rect);
    Output.WritePoints(Tag::CornerRadii, {{radiusX, radiusY}});
    WritePenAndFill();
}

void TMDLGraphPort::DrawPolygon(std::span<const TPoint> points)
{
    if (points.empty())
        return;
    Output.BeginObject(TSkcKind::Polygon);
    Output.WriteVertices(points);
    WritePenAndFill();
}

void TMDLGraphPort::DrawEllipse(const TRect& rect)
{
    BeginBoxed(TSkcKind::Ellipse, rect);
    WritePenAndFill();
}

void TMDLGraphPort::DrawArc(const TRect& rect, TPoint start, TPoint end)
{
    BeginBoxed(TSkcKind::Arc, rect);
    Output.WritePoints(Tag::CutPoints, {start, end});
    WritePen();
}

void TMDLGraphPort::OutputText(gui::HDC, TPoint at, std::string_view text, std::span<const int>)
{
    constexpr int LeastMargin = 3;
    const int margin = std::max(Font.Height() / 4, LeastMargin);
    // A sub- or superscript arrives lowered or raised, which whoever reads its style would do once more. So the frame
    // starts at the top of a line that has room for both.
    if (Font.Info.Style & FontPosition)
        at.Y += Font.Ascent() + Font.Descent() - Font.Height();
    Output.BeginObject(TSkcKind::Text);
    Output.WriteColor(Tag::PenColor, Font.Info.Color);
    Output.Write(Tag::TextBlock, TextBlock(text, Font.Info));
    Output.WritePoints(Tag::Rect, {at, at + TPoint{Font.TextWidth(text) + margin, Font.Height() + margin}});
    Output.Write(Tag::Transparent);
}

} // namespace qor::exchange
