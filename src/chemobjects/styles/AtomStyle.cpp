#include "chemobjects/styles/AtomStyle.h"

#include "chemobjects/styles/Scaling.h"
#include "graphics/objects/MixedFields.h"
#include "lib/core/Stream.h"

namespace qor::chemobjects {

using namespace graphics;

namespace {

constexpr std::uint8_t StreamMarker = 1;
constexpr int DefaultSymbolSize = 20;
constexpr int DefaultIndexSize = 16;

/// In the order of the stream.
constexpr std::array DisplayFields{&TAtomDisplay::ValenceAfterH,  &TAtomDisplay::ChargeAfterH,
                                   &TAtomDisplay::ShowAllCarbons, &TAtomDisplay::ShowTerminalCarbons,
                                   &TAtomDisplay::ShowHydrogens,  &TAtomDisplay::ShowValence,
                                   &TAtomDisplay::ShowZeroCharge, &TAtomDisplay::ShowIsotope,
                                   &TAtomDisplay::ShowNumbers,    &TAtomDisplay::CrossOutInvalid};

} // namespace

std::uint16_t NormalizeAtomFontStyle(std::uint16_t style)
{
    constexpr std::uint16_t MixedBoldOrItalic = (FontBold | FontItalic) << 1;
    return style & MixedBoldOrItalic ? KeepAtomFontStyle : style & (FontBold | FontItalic);
}

void ApplyLabelFont(TGrFontInfo& target, const TGrFontInfo& source)
{
    ApplyField(target.Size, source.Size, MixedMarker);
    ApplyField(target.Style, NormalizeAtomFontStyle(source.Style), KeepAtomFontStyle);
    ApplyField(target.Color, source.Color, MixedColor);
    ApplyField(target.Face, source.Face, std::string());
}

void MergeLabelFont(TGrFontInfo& target, const TGrFontInfo& other)
{
    MergeField(target.Size, other.Size, MixedMarker);
    MergeField(target.Style, other.Style, KeepAtomFontStyle);
    MergeField(target.Color, other.Color, MixedColor);
    MergeField(target.Face, other.Face, std::string());
}

TAtomStyle::TAtomStyle() : TGraphStyle(TStyleKind::Atom)
{
    for (TGrFontInfo& font : Fonts)
        font.Size = DefaultIndexSize;
    Font(TLabelPart::Symbol).Size = Font(TLabelPart::Hydrogen).Size = DefaultSymbolSize;
}

TAtomStyle::TAtomStyle(core::TBaseStream& stream) : TGraphStyle(TStyleKind::Atom, stream)
{
    if (stream.ReadByte() != StreamMarker)
        Fail();
    for (TGrFontInfo& font : Fonts)
        font = ReadFontInfo(stream);
    for (int i = 0; i < LabelOffset::Count; ++i)
        Offsets[i] = i < LabelOffset::NumberingX ? stream.ReadInt16() : stream.ReadInteger();
    for (const auto field : DisplayFields)
        Display.*field = stream.ReadBoolean();
}

void TAtomStyle::WriteTo(core::TBaseStream& stream) const
{
    TGraphStyle::WriteTo(stream);
    stream.WriteByte(StreamMarker);
    for (const TGrFontInfo& font : Fonts)
        WriteFontInfo(stream, font);
    for (int i = 0; i < LabelOffset::Count; ++i) {
        if (i < LabelOffset::NumberingX)
            stream.WriteInt16(Offsets[i]);
        else
            stream.WriteInteger(Offsets[i]);
    }
    for (const auto field : DisplayFields)
        stream.WriteBoolean(Display.*field);
}

void TAtomStyle::SetFontAll(const TGrFontInfo& font)
{
    for (TGrFontInfo& own : Fonts)
        ApplyLabelFont(own, font);
}

void TAtomStyle::SetFontAll(std::string_view face)
{
    for (TGrFontInfo& font : Fonts)
        font.Face = face;
}

void TAtomStyle::SetSizes(int symbolSize, int indexSize, int numberingSize)
{
    Offsets = TAtomStyle().Scaled(static_cast<double>(symbolSize) / DefaultSymbolSize).Offsets;
    for (TGrFontInfo& font : Fonts)
        font.Size = std::max(1, indexSize);
    Font(TLabelPart::Symbol).Size = Font(TLabelPart::Hydrogen).Size = std::max(1, symbolSize);
    Font(TLabelPart::Numbering).Size = std::max(1, numberingSize);
}

TAtomStyle TAtomStyle::Scaled(double factor) const
{
    TAtomStyle scaled = *this;
    for (TGrFontInfo& font : scaled.Fonts)
        font.Size = ScaledSize(font.Size, factor);
    for (int& offset : scaled.Offsets)
        offset = ScaledValue(offset, factor);
    return scaled;
}

std::unique_ptr<TGraphStyle> TAtomStyle::Clone() const
{
    return std::make_unique<TAtomStyle>(*this);
}

int TAtomStyle::Compare(const TGraphStyle& other) const
{
    if (const int byKind = TGraphStyle::Compare(other); byKind != 0 || this == &other)
        return byKind;
    const auto& style = static_cast<const TAtomStyle&>(other);
    for (int i = 0; i < LabelPartCount; ++i)
        if (Fonts[i] != style.Fonts[i])
            if (const int byFont = CompareFontInfo(Fonts[i], style.Fonts[i]))
                return byFont;
    return CompareValues(std::tie(Offsets, Display), std::tie(style.Offsets, style.Display));
}

TLabelFontColours SaveLabelFontColours(const TAtomStyle& style)
{
    TLabelFontColours colours;
    std::ranges::transform(style.Fonts, colours.Colors.begin(), &TGrFontInfo::Color);
    std::ranges::transform(style.Fonts, colours.Styles.begin(), &TGrFontInfo::Style);
    return colours;
}

void RestoreLabelFontColours(TAtomStyle& style, const TLabelFontColours& colours)
{
    for (int i = 0; i < LabelPartCount; ++i) {
        style.Fonts[i].Color = colours.Colors[i];
        style.Fonts[i].Style = colours.Styles[i];
    }
}

} // namespace qor::chemobjects
