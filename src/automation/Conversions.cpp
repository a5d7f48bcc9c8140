#include "automation/Conversions.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/styles/Preferences.h"
#include "platform/com/Variant.h"

#include <algorithm>
#include <cmath>

namespace qor::automation {

using namespace chemobjects;
using namespace graphics;

namespace {

constexpr double FarthestCoordinate = 1e6;
constexpr int ColorMask = 0xFFFFFF;
constexpr int LargestPenWidth = 10'000;
constexpr int LargestFontSize = 1'000;
constexpr int LargestGradientAmount = 128;
constexpr int FirstHatchStyle = 2;
constexpr int FirstGradientStyle = 8;
constexpr int EndOfBrushStyles = 16;

/// The editor's bit for each of a client's, from the lowest.
constexpr std::uint16_t FontBits[] = {FontBold,      FontItalic,      FontUnderline,
                                      FontStrikeOut, FontSuperscript, FontSubscript};

enum class TDirection
{
    Any,
    Forward,
    Backward
};

struct TBondForm
{
    QorVardexBondType Type;
    TBondKind Kind;
    int Variant = BondVariant::Tapered;
    TDirection Direction = TDirection::Any;
};

/// The forms with a variant of their own come first, since the others stand for all remaining variants.
constexpr TBondForm BondForms[] = {
    {qbt_UpPlain, TBondKind::Wedge, BondVariant::Parallel},
    {qbt_DownPlain, TBondKind::Hashed, BondVariant::Parallel},
    {qbt_DownDash, TBondKind::Hashed, BondVariant::Dashed},
    {qbt_Single, TBondKind::Single},
    {qbt_Double, TBondKind::Double},
    {qbt_Triple, TBondKind::Triple},
    {qbt_UpThin, TBondKind::Wedge, BondVariant::Tapered, TDirection::Forward},
    {qbt_UpThick, TBondKind::Wedge, BondVariant::Tapered, TDirection::Backward},
    {qbt_DownThin, TBondKind::Hashed, BondVariant::Tapered, TDirection::Forward},
    {qbt_DownThick, TBondKind::Hashed, BondVariant::Tapered, TDirection::Backward},
    {qbt_CoordinatingFrom, TBondKind::Coordinating, BondVariant::Tapered, TDirection::Forward},
    {qbt_CoordinatingTo, TBondKind::Coordinating, BondVariant::Tapered, TDirection::Backward},
    {qbt_Undefined, TBondKind::Undefined},
};

bool Runs(const TEdBond& bond, TDirection direction)
{
    return direction == TDirection::Any ||
           (direction == TDirection::Forward) == (bond.Atom1().Index() < bond.Atom2().Index());
}

int KnownLineStyle(int style)
{
    return style >= static_cast<int>(TLineStyle::Solid) && style <= static_cast<int>(TLineStyle::DashDotDot) ? style
                                                                                                             : 0;
}

std::uint16_t WithOnePosition(std::uint16_t style)
{
    return style & FontSuperscript ? style & ~FontSubscript : style;
}

} // namespace

double AngstroemsPerUnit()
{
    return MolPref.BondLength > 0 ? StandardBondAngstroems / MolPref.BondLength : 1;
}

float ToCoordinate(double value)
{
    if (std::isnan(value))
        throw com::EOleError(com::E_INVALIDARG, "A coordinate is not a number");
    return static_cast<float>(std::clamp(value, -FarthestCoordinate, FarthestCoordinate));
}

int ToRounded(double value)
{
    return static_cast<int>(std::lround(ToCoordinate(value)));
}

TRRect ToRealRect(const QorRect& rect)
{
    return {ToCoordinate(rect.Left), ToCoordinate(rect.Top), ToCoordinate(rect.Right), ToCoordinate(rect.Bottom)};
}

TGrPenInfo ToStyle(const QorPen& pen)
{
    return {std::clamp(pen.Width, 1, LargestPenWidth), static_cast<TLineStyle>(KnownLineStyle(pen.Style)),
            static_cast<COLORREF>(pen.Color & ColorMask)};
}

TGrBrushInfo ToStyle(const QorBrush& brush)
{
    TGrBrushInfo info{.Kind = brush.Style == 1 ? TBrushKind::Solid : TBrushKind::None,
                      .Color = static_cast<COLORREF>(brush.Color & ColorMask),
                      .GradientAmount = std::clamp(brush.Amount, -LargestGradientAmount, LargestGradientAmount)};
    if (brush.Style >= FirstHatchStyle && brush.Style < FirstGradientStyle) {
        info.Kind = TBrushKind::Hatched;
        info.Hatch = static_cast<THatchStyle>(brush.Style - FirstHatchStyle);
    } else if (brush.Style >= FirstGradientStyle && brush.Style < EndOfBrushStyles) {
        info.Kind = TBrushKind::Gradient;
        info.GradientDirection = static_cast<TGradientDirection>(brush.Style - FirstGradientStyle);
    }
    return info;
}

TGrFontInfo ToStyle(const QorFont& font)
{
    std::uint16_t style = 0;
    for (std::size_t bit = 0; bit < std::size(FontBits); ++bit)
        style |= font.Style >> bit & 1 ? FontBits[bit] : 0;
    return {2 * std::clamp(font.Size, 1, LargestFontSize), WithOnePosition(style),
            static_cast<COLORREF>(font.Color & ColorMask), font.Name};
}

QorPen FromStyle(const TGrPenInfo& pen)
{
    return {pen.Width, KnownLineStyle(static_cast<int>(pen.Style)), static_cast<int>(pen.Color)};
}

QorBrush FromStyle(const TGrBrushInfo& brush)
{
    int style = brush.Kind == TBrushKind::Solid ? 1 : 0;
    if (brush.Kind == TBrushKind::Hatched && brush.Hatch != THatchStyle::Mixed)
        style = FirstHatchStyle + static_cast<int>(brush.Hatch);
    else if (brush.Kind == TBrushKind::Gradient && brush.GradientDirection != TGradientDirection::Mixed)
        style = FirstGradientStyle + static_cast<int>(brush.GradientDirection);
    return {style, brush.GradientAmount, static_cast<int>(brush.Color)};
}

QorFont FromStyle(const TGrFontInfo& font)
{
    int style = 0;
    for (std::size_t bit = 0; bit < std::size(FontBits); ++bit)
        style |= WithOnePosition(font.Style) & FontBits[bit] ? 1 << bit : 0;
    return {font.Face, font.Size / 2, style, static_cast<int>(font.Color)};
}

QorGraphObjectType GraphObjectTypeFromCode(TObjectType code)
{
    using enum TObjectType;
    if (code >= Line && code <= Callout)
        return static_cast<QorGraphObjectType>(qgot_Line + static_cast<int>(code) - static_cast<int>(Line));
    constexpr std::pair<TObjectType, QorGraphObjectType> Others[] = {
        {Structure, qgot_Molecule},       {Group, qgot_Group},          {Table, qgot_Table},
        {NMRSpectrum, qgot_Spectrum},     {Spectrum, qgot_NMRSpectrum}, {SpectrumVariant, qgot_NMRSpectrum},
        {Spectrum2D, qgot_2DNMRSpectrum}, {OleObject, qgot_OleObject}};
    const auto found = std::ranges::find_if(Others, [&](const auto& other) { return other.first == code; });
    return found != std::end(Others) ? found->second : qgot_Undefined;
}

QorVardexBondType GetBondType(const TEdBond& bond)
{
    const auto form = std::ranges::find_if(BondForms, [&](const TBondForm& form) {
        return form.Kind == bond.Kind && (form.Variant == BondVariant::Tapered || form.Variant == bond.Variant) &&
               Runs(bond, form.Direction);
    });
    return form != std::end(BondForms) ? form->Type : qbt_Null;
}

void SetBondType(TEdBond& bond, QorVardexBondType type)
{
    const auto form = std::ranges::find(BondForms, type, &TBondForm::Type);
    if (form == std::end(BondForms))
        return;
    if (!Runs(bond, form->Direction))
        bond.Reverse();
    bond.Kind = form->Kind;
    bond.Variant = form->Variant;
    bond.Refresh();
}

} // namespace qor::automation
