#include "graphics/ports/StyleRecords.h"

#include "graphics/objects/MixedFields.h"
#include "lib/core/Stream.h"

#include <tuple>

namespace qor::graphics {
namespace {

/// The masks of the style word's five fields.
constexpr std::uint16_t FontStyleFields[] = {3 * FontBold, 3 * FontItalic, 3 * FontUnderline, 3 * FontStrikeOut,
                                             FontPosition};

int Sign(std::strong_ordering order)
{
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

bool HasColor(TBrushKind kind)
{
    return kind == TBrushKind::Solid || kind == TBrushKind::Hatched || kind == TBrushKind::Gradient;
}

/// The fields that the brush's kind uses, with the others blanked.
auto BrushKey(const TGrBrushInfo& brush)
{
    const bool gradient = brush.Kind == TBrushKind::Gradient;
    return std::tuple(brush.Kind, HasColor(brush.Kind) ? brush.Color : 0,
                      brush.Kind == TBrushKind::Hatched ? brush.Hatch : THatchStyle{},
                      gradient ? brush.GradientDirection : TGradientDirection{}, gradient ? brush.GradientAmount : 0);
}

void CopyBits(std::uint16_t& target, std::uint16_t source, std::uint16_t mask)
{
    target = static_cast<std::uint16_t>((target & ~mask) | (source & mask));
}

} // namespace

int ComparePenInfo(const TGrPenInfo& a, const TGrPenInfo& b)
{
    return Sign(std::tie(a.Width, a.Style, a.Color) <=> std::tie(b.Width, b.Style, b.Color));
}

int CompareBrushInfo(const TGrBrushInfo& a, const TGrBrushInfo& b)
{
    return Sign(BrushKey(a) <=> BrushKey(b));
}

int CompareFontInfo(const TGrFontInfo& a, const TGrFontInfo& b)
{
    return Sign(std::tie(a.Size, a.Style, a.Color, a.Face) <=> std::tie(b.Size, b.Style, b.Color, b.Face));
}

bool SamePenInfo(const TGrPenInfo& a, const TGrPenInfo& b)
{
    return a == b;
}

bool SameBrushInfo(const TGrBrushInfo& a, const TGrBrushInfo& b)
{
    return BrushKey(a) == BrushKey(b);
}

bool SameFontInfo(const TGrFontInfo& a, const TGrFontInfo& b)
{
    return a == b;
}

bool SameFontSelection(const TGrFontInfo& a, const TGrFontInfo& b)
{
    const auto selection = [](int style) { return style & FontPosition ? style | FontPosition : style; };
    return a.Size == b.Size && selection(a.Style) == selection(b.Style) && a.Face == b.Face;
}

void WritePenInfo(core::TBaseStream& stream, const TGrPenInfo& pen)
{
    stream.WriteInt16(pen.Width);
    stream.WriteValue(pen.Style);
    stream.WriteCardinal(pen.Color);
}

void WriteBrushInfo(core::TBaseStream& stream, const TGrBrushInfo& brush)
{
    stream.WriteValue(brush.Kind);
    if (HasColor(brush.Kind))
        stream.WriteCardinal(brush.Color);
    if (brush.Kind == TBrushKind::Hatched)
        stream.WriteValue(brush.Hatch);
    if (brush.Kind == TBrushKind::Gradient) {
        stream.WriteValue(brush.GradientDirection);
        stream.WriteInt16(brush.GradientAmount);
    }
}

bool WriteFontInfo(core::TBaseStream& stream, const TGrFontInfo& font)
{
    stream.WriteInt16(font.Size);
    stream.WriteWord(font.Style);
    stream.WriteCardinal(font.Color);
    return stream.WriteShortString(font.Face);
}

TGrPenInfo ReadPenInfo(core::TBaseStream& stream)
{
    return {stream.ReadInt16(), stream.ReadValue<TLineStyle>(), stream.ReadCardinal()};
}

TGrBrushInfo ReadBrushInfo(core::TBaseStream& stream)
{
    TGrBrushInfo brush = MixedBrushInfo;
    brush.Kind = stream.ReadValue<TBrushKind>();
    if (HasColor(brush.Kind))
        brush.Color = stream.ReadCardinal();
    if (brush.Kind == TBrushKind::Hatched)
        brush.Hatch = stream.ReadValue<THatchStyle>();
    if (brush.Kind == TBrushKind::Gradient) {
        brush.GradientDirection = stream.ReadValue<TGradientDirection>();
        brush.GradientAmount = stream.ReadInt16();
    }
    return brush;
}

TGrFontInfo ReadFontInfo(core::TBaseStream& stream)
{
    TGrFontInfo font{stream.ReadInt16(), stream.ReadWord(), stream.ReadCardinal(), stream.ReadShortString()};
    if (font.Face.empty())
        font.Face = DefaultFontInfo.Face;
    return font;
}

void MergePenInfo(TGrPenInfo& target, const TGrPenInfo& other)
{
    MergeField(target.Width, other.Width, MixedMarker);
    MergeField(target.Style, other.Style, TLineStyle::Mixed);
    MergeField(target.Color, other.Color, MixedColor);
}

void MergeBrushInfo(TGrBrushInfo& target, const TGrBrushInfo& other)
{
    MergeField(target.Kind, other.Kind, TBrushKind::Mixed);
    MergeField(target.Color, other.Color, MixedColor);
    MergeField(target.Hatch, other.Hatch, THatchStyle::Mixed);
    MergeField(target.GradientDirection, other.GradientDirection, TGradientDirection::Mixed);
    MergeField(target.GradientAmount, other.GradientAmount, MixedMarker);
}

void MergeFontInfo(TGrFontInfo& target, const TGrFontInfo& other)
{
    MergeField(target.Size, other.Size, MixedMarker);
    MergeField(target.Color, other.Color, MixedColor);
    MergeField(target.Face, other.Face, MixedFontInfo.Face);
    for (const std::uint16_t field : FontStyleFields) {
        if ((target.Style ^ other.Style) & field)
            CopyBits(target.Style, MixedFontStyle, field);
    }
}

void ApplyPenInfo(TGrPenInfo& target, const TGrPenInfo& source)
{
    ApplyField(target.Width, source.Width, MixedMarker);
    ApplyField(target.Color, source.Color, MixedColor);
    if (source.Style != TLineStyle::Visible) {
        ApplyField(target.Style, source.Style, TLineStyle::Mixed);
    } else if (target.Style == TLineStyle::None) {
        target.Style = TLineStyle::Solid;
        target.Width = 0;
    }
}

void ApplyBrushInfo(TGrBrushInfo& target, const TGrBrushInfo& source)
{
    if (source.Kind != TBrushKind::Visible)
        ApplyField(target.Kind, source.Kind, TBrushKind::Mixed);
    else if (target.Kind == TBrushKind::None)
        target.Kind = TBrushKind::Solid;
    ApplyField(target.Color, source.Color, MixedColor);
    ApplyField(target.Hatch, source.Hatch, THatchStyle::Mixed);
    ApplyField(target.GradientDirection, source.GradientDirection, TGradientDirection::Mixed);
    ApplyField(target.GradientAmount, source.GradientAmount, MixedMarker);
}

void ApplyFontInfo(TGrFontInfo& target, const TGrFontInfo& source)
{
    ApplyField(target.Size, source.Size, MixedMarker);
    ApplyField(target.Color, source.Color, MixedColor);
    ApplyField(target.Face, source.Face, MixedFontInfo.Face);
    for (const std::uint16_t field : FontStyleFields) {
        if ((source.Style ^ MixedFontStyle) & field)
            CopyBits(target.Style, source.Style, field);
    }
}

std::unique_ptr<TGrPenInfo> NewPenInfo(TLineStyle style, std::int32_t width, COLORREF colour)
{
    return std::make_unique<TGrPenInfo>(TGrPenInfo{width, style, colour});
}

std::unique_ptr<TGrBrushInfo> NewBrushInfo(TBrushKind kind, COLORREF colour, THatchStyle hatch,
                                           TGradientDirection direction, std::int32_t amount)
{
    return std::make_unique<TGrBrushInfo>(TGrBrushInfo{kind, colour, hatch, direction, amount});
}

std::unique_ptr<TGrFontInfo> NewFontInfo(std::int32_t size, std::uint16_t style, COLORREF colour, std::string face)
{
    return std::make_unique<TGrFontInfo>(TGrFontInfo{size, style, colour, std::move(face)});
}

} // namespace qor::graphics
