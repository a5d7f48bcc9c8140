#include "graphics/ports/PortObjects.h"

#include "graphics/ports/GraphPort.h"
#include "lib/core/Numbers.h"

#include <algorithm>
#include <limits>

namespace qor::graphics {

using namespace qor::gui;
using core::TrueRound;

namespace {

constexpr double HalfPointsPerInch = 144;
constexpr double ScriptScale = 0.65;

template <typename Value, std::size_t Count, typename Code>
Value Translate(const Value (&table)[Count], Code code, Value otherwise)
{
    const auto index = static_cast<std::size_t>(code);
    return index < Count ? table[index] : otherwise;
}

} // namespace

void TPortPen::Reset()
{
    Info = DefaultPenInfo;
    Changed = true;
}

LOGPEN TPortPen::GetLogPen() const
{
    constexpr TLogPenStyle Hairlines[] = {PS_NULL, PS_SOLID, PS_DASH, PS_DOT, PS_DASHDOT, PS_DASHDOTDOT};
    if (Info.Width == 0)
        return {Translate(Hairlines, Info.Style, PS_SOLID), 0, Info.Color};
    return {Info.Style == TLineStyle::None ? PS_NULL : PS_INSIDEFRAME, Info.Width, Info.Color};
}

void TPortBrush::Reset()
{
    Info = DefaultBrushInfo;
    Changed = true;
}

void TPortBrush::SetInfo(const TGrBrushInfo& info)
{
    if (!SameBrushInfo(Info, info))
        Update(Info, info);
}

void TPortBrush::SetSolid(COLORREF colour)
{
    Update(Info.Kind, TBrushKind::Solid);
    SetColor(colour);
}

void TPortBrush::SetHatch(THatchStyle hatch, COLORREF colour)
{
    Update(Info.Kind, TBrushKind::Hatched);
    Update(Info.Hatch, hatch);
    SetColor(colour);
}

void TPortBrush::SetGradient(TGradientDirection direction, COLORREF colour, int amount)
{
    SetInfo({TBrushKind::Gradient, colour, Info.Hatch, direction, amount});
}

LOGBRUSH TPortBrush::GetLogBrush() const
{
    constexpr THatch Hatches[] = {HS_BDIAGONAL, HS_CROSS, HS_DIAGCROSS, HS_FDIAGONAL, HS_HORIZONTAL, HS_VERTICAL};
    if (Info.Kind == TBrushKind::Hatched)
        return {BS_HATCHED, Info.Color, Translate(Hatches, Info.Hatch, HS_HORIZONTAL)};
    return {Info.Kind == TBrushKind::None ? BS_NULL : BS_SOLID, Info.Color};
}

void TPortFont::Reset()
{
    SetEscapement(0);
    RequireScalable();
    SetInfo(DefaultFontInfo);
}

void TPortFont::SetInfo(const TGrFontInfo& info)
{
    Changed = Changed || !SameFontSelection(Info, info);
    SetWidth(0);
    Info = info;
    if (Port)
        Port->ApplyTextColor();
}

void TPortFont::Define(std::string_view face, int size, std::uint16_t style, COLORREF colour)
{
    SetWidth(0);
    SetFace(face);
    SetSize(size);
    SetStyle(style);
    SetColor(colour);
}

void TPortFont::SetSize(int halfPoints)
{
    if (Update(Info.Size, halfPoints))
        Width = 0;
}

void TPortFont::SetStyle(std::uint16_t style)
{
    if (Update(Info.Style, style))
        Width = 0;
}

void TPortFont::AddStyle(std::uint16_t bits)
{
    if (!(Info.Style & bits))
        SetStyle(((bits & FontPosition) ? Info.Style & ~FontPosition : Info.Style) | bits);
}

void TPortFont::RemoveStyle(std::uint16_t bits)
{
    SetStyle(Info.Style & ~bits);
}

void TPortFont::SetColor(COLORREF colour)
{
    if (std::exchange(Info.Color, colour) != colour && Port)
        Port->ApplyTextColor();
}

int TPortFont::FullHeight() const
{
    return std::max(1, Port ? TrueRound(Port->Resolution() / HalfPointsPerInch * Info.Size) : 0);
}

int TPortFont::ScaledHeight() const
{
    return IsScript() ? TrueRound(FullHeight() * ScriptScale) : FullHeight();
}

void TPortFont::Realise()
{
    if (Changed && Port)
        Port->ApplyFont();
}

/// How far two script lines, one above the other, stick out of the full-size line on each side.
int TPortFont::ScriptOverhang() const
{
    return (2 * Metrics.Height - FullMetrics.Height) / 2;
}

int TPortFont::Height()
{
    Realise();
    return std::abs(Metrics.Height) * (IsScript() ? 2 : 1);
}

int TPortFont::Ascent()
{
    Realise();
    if (Info.Style & FontSubscript)
        return Metrics.Height - FullMetrics.Descent - ScriptOverhang();
    return IsScript() ? ScriptOverhang() + FullMetrics.Ascent : Metrics.Ascent;
}

int TPortFont::Descent()
{
    Realise();
    return IsScript() ? ScriptOverhang() + FullMetrics.Descent : Metrics.Descent;
}

int TPortFont::AverageCharWidth()
{
    Realise();
    return Metrics.AveCharWidth;
}

int TPortFont::WideLetterWidth()
{
    return GetCharWidths()['W'];
}

int TPortFont::TextWidth(std::string_view text)
{
    Realise();
    std::int64_t width = 0;
    for (const unsigned char character : text)
        width += CharWidths[character];
    return static_cast<int>(std::min<std::int64_t>(width, std::numeric_limits<int>::max()));
}

int TPortFont::GetTextWidths(std::string_view text, std::vector<int>& advances)
{
    Realise();
    advances.resize(text.size());
    std::ranges::transform(text, advances.begin(), [this](unsigned char character) { return CharWidths[character]; });
    return TextWidth(text);
}

const TCharWidths& TPortFont::GetCharWidths()
{
    Realise();
    return CharWidths;
}

LOGFONT TPortFont::GetLogFont() const
{
    return {
        .Height = -ScaledHeight(),
        .Width = Width,
        .Escapement = Escapement,
        .Weight = Info.Style & FontBold ? FW_BOLD : FW_NORMAL,
        .Italic = (Info.Style & FontItalic) != 0,
        .Underline = (Info.Style & FontUnderline) != 0,
        .StrikeOut = (Info.Style & FontStrikeOut) != 0,
        .CharSet = DEFAULT_CHARSET,
        .OutPrecision = ScalableOnly ? OUT_TT_ONLY_PRECIS : OUT_TT_PRECIS,
        .Quality = DRAFT_QUALITY,
        .FaceName = Info.Face.substr(0, MaxFaceLength),
    };
}

bool TPortFont::CheckScalable(HDC dc)
{
    Metrics = GetTextMetrics(dc);
    return !ScalableOnly || (Metrics.PitchAndFamily & (TMPF_TRUETYPE | TMPF_VECTOR));
}

void TPortFont::LoadMetrics(HDC dc)
{
    CharWidths = gui::GetCharWidths(dc);
    FullMetrics = Metrics = GetTextMetrics(dc);
    if (!IsScript())
        return;
    LOGFONT fullSize = GetLogFont();
    fullSize.Height = FullHeight();
    const TOwned font{CreateFontIndirect(fullSize)};
    const TSavedDC saved(dc);
    SelectObject(dc, font.Get());
    FullMetrics = GetTextMetrics(dc);
}

} // namespace qor::graphics
