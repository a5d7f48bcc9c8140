#include "exchange/version1/RPTStyles.h"

#include "exchange/builders/ImportedObjects.h"
#include "graphics/geometry/Numbers.h"
#include "graphics/units/Units.h"

namespace qor::exchange {

using namespace graphics;
using core::TBaseStream;

namespace {

COLORREF ReadColor(TBaseStream& stream)
{
    return stream.ReadCardinal() & WhiteColor;
}

/// A code beyond the table leaves the field as it is.
template <typename Value, std::size_t Count>
void Translate(Value& field, int code, const Value (&table)[Count])
{
    if (code >= 0 && code < std::ssize(table))
        field = table[code];
}

TGrPenInfo ReadPen(TBaseStream& stream)
{
    using enum TLineStyle;
    TGrPenInfo pen;
    Translate(pen.Style, stream.ReadWord(), {Solid, Dash, Dot, DashDot, DashDotDot, None, Solid});
    pen.Width = LimitLength(stream.ReadInt16());
    stream.ReadInt16();
    pen.Color = ReadColor(stream);
    return pen;
}

TGrBrushInfo ReadBrush(TBaseStream& stream)
{
    using enum THatchStyle;
    TGrBrushInfo brush;
    Translate(brush.Kind, stream.ReadWord(), {TBrushKind::Solid, TBrushKind::None, TBrushKind::Hatched});
    brush.Color = ReadColor(stream);
    Translate(brush.Hatch, stream.ReadInt16(),
              {Horizontal, Vertical, ForwardDiagonal, BackDiagonal, Cross, DiagonalCross});
    return brush;
}

TTextStyle ReadTextStyle(TBaseStream& stream)
{
    constexpr float HalfPointsPerInch = 144;
    constexpr int NormalWeight = 400, FaceSize = 32, TailSize = 517;
    constexpr int AlignedRight = 2, AlignedCentre = 6;
    TTextStyle style;
    TGrFontInfo& font = style.Font;
    font.Size =
        LimitFontSize(RoundReal(IntToReal(std::abs(stream.ReadInt16())) / LogicalResolution * HalfPointsPerInch));
    stream.SkipBytes(3 * sizeof(std::int16_t));
    font.Style = stream.ReadInt16() != NormalWeight ? FontBold : 0;
    for (const std::uint16_t bit : {FontItalic, FontUnderline, FontStrikeOut})
        font.Style |= stream.ReadBoolean() ? bit : 0;
    stream.SkipBytes(5);
    if (std::string face = stream.ReadBytes(FaceSize).c_str(); !face.empty())
        font.Face = std::move(face);
    font.Color = ReadColor(stream);
    if (const int alignment = stream.ReadWord(); alignment == AlignedRight || alignment == AlignedCentre)
        style.Paragraph.Alignment = alignment == AlignedRight ? TParAlignment::Right : TParAlignment::Centred;
    stream.ReadBytes(TailSize);
    return style;
}

/// The codes come in pairs, of which the second is filled.
std::uint8_t HeadOf(int nibble)
{
    using namespace ArrowHead;
    constexpr std::uint8_t Shapes[]{None, LowerBarb, BothBarbs, UpperBarb, Block, Block, None, None};
    return Shapes[nibble / 2] | (nibble % 2 == 1 && nibble != 1 ? Filled : 0);
}

/// The heads of the two lines at one end. A block spans both, and is kept in the first.
std::pair<std::uint8_t, std::uint8_t> HeadsOf(int code, bool twoLines)
{
    const std::uint8_t low = HeadOf(code & 0x0F);
    const std::uint8_t high = HeadOf(code >> 4);
    const auto heads = twoLines ? std::pair(high, low) : std::pair(low, high);
    for (const std::uint8_t head : {heads.first, heads.second}) {
        if ((head & ArrowHead::ShapeMask) == ArrowHead::Block)
            return {head, ArrowHead::None};
    }
    return heads;
}

} // namespace

template <typename Style>
std::optional<Style> TRPTStyleTable::ReadOne(TBaseStream& stream, bool shared, Style (*define)(TBaseStream&))
{
    constexpr int DefinedHere = -1;
    if (!shared)
        return define(stream);
    const int index = stream.ReadInt16();
    if (index == DefinedHere)
        return std::get<Style>(m_shared.emplace_back(define(stream)));
    const Style* style = index >= 0 && index < std::ssize(m_shared) ? std::get_if<Style>(&m_shared[index]) : nullptr;
    return style ? std::optional(*style) : std::nullopt;
}

TRPTObjectStyles TRPTStyleTable::Read(TBaseStream& stream, bool shared)
{
    constexpr unsigned HasPen = 1, HasBrush = 2, HasText = 4;
    const unsigned flags = stream.ReadByte();
    return {flags & HasPen ? ReadOne(stream, shared, ReadPen) : std::nullopt,
            flags & HasBrush ? ReadOne(stream, shared, ReadBrush) : std::nullopt,
            flags & HasText ? ReadOne(stream, shared, ReadTextStyle) : std::nullopt};
}

TGrArrowInfo ReadRPTArrow(TBaseStream& stream)
{
    TGrArrowInfo arrow{.BodyWidth = stream.ReadByte()};
    auto& heads = arrow.Heads;
    for (const int firstLine : {ArrowSlot::EndFirstLine, ArrowSlot::StartFirstLine})
        std::tie(heads[firstLine], heads[firstLine + 1]) = HeadsOf(stream.ReadByte(), arrow.BodyWidth != 0);
    arrow.HeadWidth = LimitLength(stream.ReadInt16());
    arrow.HeadHeight = LimitLength(stream.ReadInt16());
    return arrow;
}

} // namespace qor::exchange
