#pragma once

#include "chemobjects/model/EdMol.h"
#include "document/shapes/Frames.h"
#include "exchange/builders/ImportedObjects.h"

// What CDX files have in common with the older CHM files. Lengths are logical units.

namespace qor::exchange {

using TShapePtr = std::unique_ptr<graphics::TBaseDrawObject>;

inline constexpr std::uint8_t FilledHead = graphics::ArrowHead::BothBarbs | graphics::ArrowHead::Filled;
inline constexpr std::uint8_t FilledUpperBarb = graphics::ArrowHead::UpperBarb | graphics::ArrowHead::Filled;
inline constexpr std::uint8_t FilledLowerBarb = graphics::ArrowHead::LowerBarb | graphics::ArrowHead::Filled;

/// The bits that say how characters look.
namespace Face {
inline constexpr unsigned Bold = 1, Italic = 2, Underline = 4, StrikeOut = 8, Subscript = 32, Superscript = 64;
/// Digits are lowered and all else is plain.
inline constexpr unsigned Formula = Subscript | Superscript;
} // namespace Face

/// The settings that hold for a whole drawing.
struct TLineSettings
{
    float LineWidth = 1;
    int BoldWidth = 9;
    int HashSpacing = 10;
    int BondSpacing = 18;

    int PenWidth() const;
};

// Texts

/// The font of a text from one character on.
struct TStyleRun
{
    /// The size is in half points.
    TStyleRun(int start, std::string faceName, unsigned face, int size, gui::COLORREF color);

    int Start;
    graphics::TGrFontInfo Font;
    bool Formula;
};

/// A line height of up to 1 point leaves the spacing to the font.
graphics::TGrParInfo ParagraphOf(graphics::TParAlignment alignment, int lineHeightInPoints);
/// Lines start at the sorted `lineStarts`, or else behind the CRs.
void InsertStyleRuns(TTextComposer& composer, std::string_view chars, std::span<const TStyleRun> runs,
                     const std::vector<int>* lineStarts);
/// Clockwise on the screen.
void TurnAbout(graphics::TGraphObject& object, TRPoint centre, double radians);

// Structures

/// Labels carbons only where the file does.
chemobjects::TAtomStyle AtomStyleOf(graphics::TGrFontInfo font);

/// `TEdAtom::ParseLabel` for a file in which the label is all there is: it also knows "13CH3" and "Ca2+", and an atom
/// has no charge but the one written.
void ParseWholeLabel(chemobjects::TEdAtom& atom);

/// How a bond is drawn.
struct TBondLook
{
    chemobjects::TBondKind Kind = chemobjects::TBondKind::Single;
    int Variant = chemobjects::BondVariant::Tapered;
    bool Reversed = false;
};

/// `spacing` is the distance between the lines of a double bond over its length. Null as for `AddImportedBond`.
chemobjects::TEdBond* AddBondOfLook(chemobjects::TEdAtom& first, chemobjects::TEdAtom& second, const TBondLook& look,
                                    gui::COLORREF color, const TLineSettings& settings, float spacing);

// Shapes

/// Makes shapes for a picture in one pen, brush and arrow style.
struct TFigureMaker
{
    /// Starts with a solid pen and a solid brush of the colour.
    TFigureMaker(document::TPicture& picture, const TLineSettings& settings, gui::COLORREF color);

    document::TPicture& Picture;
    const TLineSettings& Settings;
    graphics::TGrPenInfo Pen;
    graphics::TGrBrushInfo Brush;
    graphics::TGrArrowInfo Arrow;

    void SetHeadSize(float width, float height);
    /// The brush fades to white.
    void Shade();
    void AddShadow(graphics::TBaseDrawObject& shape, gui::COLORREF color) const;

    TShapePtr Line(TRPoint from, TRPoint to) const;
    /// Between `start` and the point a counter-clockwise turn away from it. The arc itself runs clockwise.
    TShapePtr Arc(TRPoint centre, TRPoint start, double radians) const;
    TShapePtr Rectangle(TRRect rect, bool rounded) const;
    /// An ellipse is half as wide as it is long.
    TShapePtr Oval(TRPoint centre, TRPoint axisEnd, bool circle) const;
    TShapePtr Brackets(const TRRect& rect, document::TFrameKind kind) const;
    /// The points come in threes: control, anchor, control. Null for fewer than two anchors.
    TShapePtr Curve(std::span<const TRPoint> points, unsigned flags);
};

} // namespace qor::exchange
