#include "exchange/cdx/Figures.h"

#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/styles/Preferences.h"
#include "document/shapes/Chains.h"
#include "document/shapes/Shapes.h"
#include "graphics/geometry/Points.h"
#include "graphics/geometry/Rects.h"
#include "graphics/text/MacroEditor.h"
#include "graphics/text/TextBuilders.h"
#include "graphics/units/Units.h"
#include "molecule/Hydrogens.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace qor::exchange {

using namespace chemobjects;
using namespace document;
using namespace graphics;

namespace {

namespace CurveFlag {
constexpr unsigned Closed = 1, Dashed = 2, Bold = 4, EndHead = 8, StartHead = 16, EndBarb = 32, StartBarb = 64,
                   Filled = 128;
}

std::uint16_t FontStyleOf(unsigned face)
{
    constexpr std::pair<unsigned, std::uint16_t> Bits[]{
        {Face::Bold, FontBold},           {Face::Italic, FontItalic},       {Face::Underline, FontUnderline},
        {Face::StrikeOut, FontStrikeOut}, {Face::Subscript, FontSubscript}, {Face::Superscript, FontSuperscript}};
    if ((face & Face::Formula) == Face::Formula)
        face &= ~Face::Formula;
    std::uint16_t style = 0;
    for (const auto& [faceBit, styleBit] : Bits)
        style |= face & faceBit ? styleBit : 0;
    return style;
}

int RoundedLength(float length)
{
    return LimitLength(RealToIntClamped(length));
}

/// Takes up to three digits off the front of the text.
std::optional<int> TakeNumber(std::string_view& text)
{
    unsigned number = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.substr(0, 3).end(), number);
    if (error != std::errc())
        return std::nullopt;
    text.remove_prefix(end - text.begin());
    return number;
}

const TElement* TakeElement(std::string_view& text)
{
    for (const std::string_view symbol : {text.substr(0, 2), text.substr(0, 1)}) {
        if (const TElement* element = molecule::TElementCollection::FindBySymbol(symbol);
            element && element->Symbol == symbol) {
            text.remove_prefix(symbol.size());
            return element;
        }
    }
    return nullptr;
}

/// One element with a mass number or a charge, and perhaps with hydrogens.
void ParseIsotopeOrIon(TEdAtom& atom)
{
    constexpr int MaxCount = 9;
    std::string_view text = atom.LabelText;
    const std::optional<int> mass = TakeNumber(text);
    const TElement* element = TakeElement(text);
    int hydrogens = 0;
    if (text.starts_with('H')) {
        text.remove_prefix(1);
        hydrogens = TakeNumber(text).value_or(1);
    }
    const int charge = text.empty() ? 0 : TakeNumber(text).value_or(1);
    const bool sound = charge == 0 ? mass && text.empty() : text == "+" || text == "-";
    if (!element || !sound || std::max(hydrogens, charge) > MaxCount)
        return;
    // The digit in "I3-" counts atoms.
    if (charge > 2 && !molecule::IsMetalElement(*element))
        return;
    const int sign = text == "-" ? -1 : 1;
    atom.ChangeElement(*element);
    atom.SetIsotope(mass.value_or(0));
    atom.Impose(sign * charge, hydrogens);
}

TGeomShape CurveChain(std::span<const TRPoint> points, bool closed)
{
    const auto tangent = [&](std::size_t anchor) { return (points[anchor + 1] - points[anchor - 1]) * CircleKappa; };
    TGeomShape chain;
    std::size_t anchor = 1;
    chain.AddLinePoint(points[anchor]);
    for (; anchor + 4 < points.size(); anchor += 3)
        chain.AddCurvePoint(points[anchor + 3], tangent(anchor), tangent(anchor + 3));
    if (closed)
        chain.CloseWithCurve(tangent(anchor), tangent(1));
    return chain;
}

} // namespace

int TLineSettings::PenWidth() const
{
    return RoundedLength(LineWidth);
}

// Texts

TStyleRun::TStyleRun(int start, std::string faceName, unsigned face, int size, COLORREF color)
    : Start(start), Font{LimitFontSize(size), FontStyleOf(face), color, std::move(faceName)},
      Formula((face & Face::Formula) == Face::Formula)
{}

TGrParInfo ParagraphOf(TParAlignment alignment, int lineHeightInPoints)
{
    TGrParInfo paragraph{.Alignment = alignment};
    if (lineHeightInPoints > 1) {
        paragraph.SpacingRule = TSpacingRule::Exactly;
        paragraph.SpacingValue =
            LimitLength(UnitsToDevice(TUnit::Point, LogicalResolution, IntToReal(lineHeightInPoints)));
    }
    return paragraph;
}

void InsertStyleRuns(TTextComposer& composer, std::string_view chars, std::span<const TStyleRun> runs,
                     const std::vector<int>* lineStarts)
{
    TMacroEditor editor(composer.Text());
    const int length = std::min(static_cast<int>(chars.size()), MaxImportedTextLength);
    int next = 0;
    const auto insertUpTo = [&](int end, const TGrFontInfo& font) {
        editor.SetInsertStyle(&composer.FontStyle(font));
        InsertTextWithBreaks(editor, chars, next, end - 1, lineStarts);
        next = end;
    };
    const auto isDigit = [&](int index) { return chars[index] >= '0' && chars[index] <= '9'; };

    if (runs.empty())
        insertUpTo(length, DefaultFontInfo);
    for (const TStyleRun& run : runs) {
        const int runEnd = &run == &runs.back() ? length : std::min((&run + 1)->Start, length);
        while (next < runEnd) {
            int end = next + 1;
            while (end < runEnd && (!run.Formula || isDigit(end) == isDigit(next)))
                ++end;
            TGrFontInfo font = run.Font;
            if (run.Formula && isDigit(next))
                font.Style |= FontSubscript;
            insertUpTo(end, font);
        }
    }
}

void TurnAbout(TGraphObject& object, TRPoint centre, double radians)
{
    if (radians == 0)
        return;
    object.RotateAbout(centre, -std::sin(radians), std::cos(radians));
    object.Revalidate();
}

// Structures

TAtomStyle AtomStyleOf(TGrFontInfo font)
{
    const int smallSize = font.Size * 4 / 5;
    font.Style &= FontBold | FontItalic;
    TAtomStyle style = CurrentAtomStyle;
    style.Display.ShowAllCarbons = style.Display.ShowTerminalCarbons = false;
    style.SetFontAll(font);
    style.SetSizes(font.Size, smallSize, smallSize);
    return style;
}

void ParseWholeLabel(TEdAtom& atom)
{
    if (!atom.HasLabelText())
        return;
    const std::string label = atom.LabelText;
    if (const auto fragment = atom.LabelFragment(); !fragment || fragment->Text != label)
        ParseIsotopeOrIon(atom);
    if (atom.HasLabelText() && atom.ParseLabel() && label == atom.Element->Symbol && atom.Charge != 0)
        atom.Impose(0);
}

TEdBond* AddBondOfLook(TEdAtom& first, TEdAtom& second, const TBondLook& look, COLORREF color,
                       const TLineSettings& settings, float spacing)
{
    constexpr float WedgeOverBold = 1.5F;
    const int penWidth = settings.PenWidth();
    const int wedgeWidth = RoundedLength(WedgeOverBold * IntToReal(settings.BoldWidth));

    TBondStyle style;
    style.SetColor(color);
    style.SetWedge(penWidth, wedgeWidth, look.Kind == TBondKind::Undefined ? wedgeWidth / 2 : settings.HashSpacing);
    const float distance = look.Kind == TBondKind::Coordinating
                               ? settings.LineWidth * DefaultBondValues[BondValue::DoubleDistance] / DefaultBondPenWidth
                               : RealPointDistance(first.Point(), second.Point()) * spacing;
    style.SetSpacing(penWidth, std::max(RoundedLength(distance), 1));

    TEdBond* bond = look.Reversed ? AddImportedBond(second, first, style) : AddImportedBond(first, second, style);
    if (bond) {
        bond->Kind = look.Kind;
        bond->Variant = look.Variant;
    }
    return bond;
}

// Shapes

TFigureMaker::TFigureMaker(TPicture& picture, const TLineSettings& settings, COLORREF color)
    : Picture(picture), Settings(settings), Pen{settings.PenWidth(), TLineStyle::Solid, color}, Brush{.Color = color}
{}

void TFigureMaker::SetHeadSize(float width, float height)
{
    Arrow.HeadWidth = RoundedLength(width);
    Arrow.HeadHeight = RoundedLength(height);
}

void TFigureMaker::Shade()
{
    constexpr int ToWhite = 128;
    Brush.Kind = TBrushKind::Gradient;
    Brush.GradientDirection = TGradientDirection::BottomRight;
    Brush.GradientAmount = ToWhite;
}

void TFigureMaker::AddShadow(TBaseDrawObject& shape, COLORREF color) const
{
    const TBrushStyle brush({.Color = color});
    const int offset = RoundedLength(4 * Settings.LineWidth);
    shape.SetShadowBrush(&brush, {offset, offset});
}

TShapePtr TFigureMaker::Line(TRPoint from, TRPoint to) const
{
    const TPenStyle pen(Pen);
    const TArrowStyle arrow(Arrow, Picture.Resolution());
    return std::make_unique<TDrawLine>(&Picture, from, to, &pen, &arrow);
}

TShapePtr TFigureMaker::Arc(TRPoint centre, TRPoint start, double radians) const
{
    const TPenStyle pen(Pen);
    const TArrowStyle arrow(Arrow, Picture.Resolution());
    const float radius = RealPointDistance(centre, start);
    const TRRect square(centre - TRPoint(radius, radius), centre + TRPoint(radius, radius));
    TRPoint turned = start;
    RotatePointAbout(turned, centre, std::cos(radians), std::sin(radians));
    return radians < 0 ? std::make_unique<TDrawArc>(&Picture, square, start, turned, &pen, &arrow)
                       : std::make_unique<TDrawArc>(&Picture, square, turned, start, &pen, &arrow);
}

TShapePtr TFigureMaker::Rectangle(TRRect rect, bool rounded) const
{
    const TPenStyle pen(Pen);
    const TBrushStyle brush(Brush);
    NormalizeRealRect(rect);
    if (rounded)
        return std::make_unique<TDrawRoundRect>(&Picture, rect, TDrawRoundRect::DefaultCornerRatio, &pen, &brush);
    return std::make_unique<TDrawRect>(&Picture, rect, &pen, &brush);
}

TShapePtr TFigureMaker::Oval(TRPoint centre, TRPoint axisEnd, bool circle) const
{
    const TPenStyle pen(Pen);
    const TBrushStyle brush(Brush);
    const float radius = RealPointDistance(centre, axisEnd);
    const TRPoint radii(radius, circle ? radius : radius / 2);
    auto oval = std::make_unique<TDrawEllipse>(&Picture, TRRect(centre - radii, centre + radii), &pen, &brush);
    if (!circle)
        TurnAbout(*oval, centre, std::atan2(axisEnd.Y - centre.Y, axisEnd.X - centre.X));
    return oval;
}

TShapePtr TFigureMaker::Brackets(const TRRect& rect, TFrameKind kind) const
{
    // A brush in the colour of the pen would hide what the brackets enclose.
    const TPenStyle pen(Pen);
    const TBrushStyle brush(DefaultBrushInfo);
    auto brackets = std::make_unique<TDrawBrackets>(&Picture, kind, &pen, &brush);
    brackets->SetShapeRect(rect);
    return brackets;
}

TShapePtr TFigureMaker::Curve(std::span<const TRPoint> points, unsigned flags)
{
    using namespace CurveFlag;
    constexpr std::size_t LeastPoints = 6;
    if (points.size() < LeastPoints)
        return nullptr;

    if (flags & Dashed)
        Pen.Style = TLineStyle::Dash;
    if (flags & Bold)
        Pen.Width = RoundedLength(2 * Settings.LineWidth);
    Arrow.Heads[ArrowSlot::EndFirstLine] = flags & EndBarb ? FilledUpperBarb : flags & EndHead ? FilledHead : 0;
    Arrow.Heads[ArrowSlot::StartFirstLine] = flags & StartBarb ? FilledLowerBarb : flags & StartHead ? FilledHead : 0;
    if (const float width = Settings.LineWidth; Arrow.HasEndHead() || Arrow.HasStartHead())
        SetHeadSize(flags & Bold ? 5 * width : 2 * width, flags & Bold ? width : width / 2);
    if (!(flags & Filled))
        Brush.Kind = TBrushKind::None;

    const TPenStyle pen(Pen);
    const TBrushStyle brush(Brush);
    const TArrowStyle arrow(Arrow, Picture.Resolution());
    TGeomShape chain = CurveChain(points, flags & Closed);
    if (flags & (Closed | Filled))
        return std::make_unique<TDrawPolygon>(&Picture, std::move(chain), &pen, &brush);
    return std::make_unique<TDrawPolyline>(&Picture, std::move(chain), &pen, &arrow);
}

} // namespace qor::exchange
