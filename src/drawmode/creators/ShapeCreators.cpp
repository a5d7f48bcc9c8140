#include "drawmode/creators/ShapeCreators.h"

#include "controls/MainWindow.h"
#include "document/model/Hyperlinks.h"
#include "document/shapes/Chains.h"
#include "document/shapes/DrawBitmap.h"
#include "document/shapes/Shapes.h"
#include "drawmode/links/HTDialog.h"
#include "drawmode/res/DrawMode.rh"
#include "drawmode/text/TextModeHandler.h"
#include "exchange/filters/FilterDialogs.h"
#include "graphics/geometry/Angles.h"

#include <cmath>

namespace qor::drawmode {

using namespace document;
using namespace graphics;

// Lines

TObjectCreator::TObject TLineCreator::CreateObject()
{
    if (!HasSize())
        return nullptr;
    return std::make_unique<TDrawLine>(&Picture(), Start, Corner, &DrawHandler().Pen, DrawHandler().CurrentArrow);
}

void TLineCreator::DrawOutline(TGraphPort& port)
{
    port.DrawLine(RealPointToPoint(Start), RealPointToPoint(Corner));
}

void TLineCreator::ConstrainShift(TRPoint mouse)
{
    constexpr double Step = 15 * RadiansPerDegree;
    constexpr float SameDirectionDegrees = 0.001F;

    const double angle = Step * std::round(std::atan2(mouse.Y - Anchor.Y, mouse.X - Anchor.X) / Step);
    const TRPoint direction(std::cos(angle), std::sin(angle));
    Corner = Anchor + PointToRealPoint(RealPointToPoint(direction * RealPointDistance(Anchor, mouse)));

    TRPoint onGrid = Corner;
    EditHandler().SnapToGrid(onGrid);
    if (onGrid != Anchor &&
        std::abs(AngleBetweenVectors(direction, UnitDirection(Anchor, onGrid))) < SameDirectionDegrees)
        Corner = onGrid;
}

int TLineCreator::ShapeCursor() const
{
    return DrawsArrows() ? IDC_LINE_ARROW : IDC_LINE;
}

TRRect TArcCreator::Circle() const
{
    const TRPoint centre = MidPoint(Start, Corner);
    const float radius = RealPointDistance(Start, centre);
    return {centre - TRPoint(radius, radius), centre + TRPoint(radius, radius)};
}

TObjectCreator::TObject TArcCreator::CreateObject()
{
    if (!HasSize())
        return nullptr;
    return std::make_unique<TDrawArc>(&Picture(), Circle(), Start, Corner, &DrawHandler().Pen,
                                      DrawHandler().CurrentArrow);
}

void TArcCreator::DrawOutline(TGraphPort& port)
{
    // A port's arc runs the other way round.
    port.DrawArc(RealRectToRect(Circle()), RealPointToPoint(Corner), RealPointToPoint(Start));
}

int TArcCreator::ShapeCursor() const
{
    return DrawsArrows() ? IDC_ARC_ARROW : IDC_ARC;
}

TGeomShape TSimpleCurveCreator::Chain() const
{
    const TRPoint control = PerpendicularVector(Corner - Start) * CircleKappa;
    TGeomShape chain;
    chain.AddLinePoint(Start);
    chain.AddCurvePoint(Corner, control, control);
    return chain;
}

TObjectCreator::TObject TSimpleCurveCreator::CreateObject()
{
    if (!HasSize())
        return nullptr;
    return std::make_unique<TDrawPolyline>(&Picture(), Chain(), &DrawHandler().Pen, DrawHandler().CurrentArrow);
}

void TSimpleCurveCreator::DrawOutline(TGraphPort& port)
{
    port.DrawPolyline(Chain().Flatten());
}

int TSimpleCurveCreator::ShapeCursor() const
{
    return DrawsArrows() ? IDC_CURVE_ARROW : IDC_CURVE;
}

// Boxes

TObjectCreator::TObject TRectCreator::CreateObject()
{
    if (!HasSize())
        return nullptr;
    return std::make_unique<TDrawRect>(&Picture(), Box(), &DrawHandler().Pen, &DrawHandler().Brush);
}

int TRectCreator::ShapeCursor() const
{
    return IDC_RECTANGLE;
}

TObjectCreator::TObject TRoundRectCreator::CreateObject()
{
    if (!HasSize())
        return nullptr;
    return std::make_unique<TDrawRoundRect>(&Picture(), Box(), TDrawRoundRect::DefaultCornerRatio, &DrawHandler().Pen,
                                            &DrawHandler().Brush);
}

void TRoundRectCreator::DrawOutline(TGraphPort& port)
{
    const TRRect box = Box();
    const int radius = RealToIntClamped(TDrawRoundRect::DefaultCornerRatio * std::min(box.Width(), box.Height()));
    port.DrawRoundRect(RealRectToRect(box), radius, radius);
}

int TRoundRectCreator::ShapeCursor() const
{
    return IDC_ROUNDED_RECTANGLE;
}

TObjectCreator::TObject TEllipseCreator::CreateObject()
{
    if (!HasSize())
        return nullptr;
    return std::make_unique<TDrawEllipse>(&Picture(), Box(), &DrawHandler().Pen, &DrawHandler().Brush);
}

void TEllipseCreator::DrawOutline(TGraphPort& port)
{
    port.DrawEllipse(RealRectToRect(Box()));
}

int TEllipseCreator::ShapeCursor() const
{
    return IDC_ELLIPSE;
}

// Texts

TObjectCreator::TObject TTextBoxCreator::CreateObject()
{
    constexpr int LeastCharacters = 30;
    const TFontStyle& font = DrawHandler().Font;
    const TParStyle style = m_artistic ? TParStyle(TGrParInfo{}) : DrawHandler().Paragraph;
    const int leastWidth =
        LeastCharacters * font.GetAverageCharWidth() + style.Info.FirstIndent + style.Info.RightIndent;

    TRRect box = Box();
    box.Right = std::max(box.Right, box.Left + IntToReal(leastWidth));
    box.Bottom = box.Top + IntToReal(font.GetHeight() + style.Info.SpaceBefore);
    return std::make_unique<TDrawText>(&Picture(), box, style, font, m_artistic);
}

void TTextBoxCreator::Complete()
{
    auto& text = static_cast<TDrawText&>(*Picture().AddObject(CreateObject()));
    DrawHandler().SetMode(editor::DrawCommand::Text, TTextModeHandler::CreateForText(DrawHandler(), text));
}

int TTextBoxCreator::ShapeCursor() const
{
    return m_artistic ? IDC_ARTISTIC_TEXT : IDC_TEXT_BOX;
}

// Links and bitmaps

TObjectCreator::TObject TSpatialLinkCreator::CreateObject()
{
    if (!HasSize())
        return nullptr;
    const TPenStyle noLine(TGrPenInfo{.Style = TLineStyle::None});
    const TBrushStyle noFill(TGrBrushInfo{.Kind = TBrushKind::None});
    return std::make_unique<TDrawRect>(&Picture(), Box(), &noLine, &noFill);
}

void TSpatialLinkCreator::Complete()
{
    TObject area = CreateObject();
    if (!area)
        return EndUse(false);
    const TGraphDocument& document = *EditHandler().Document;
    THTDialogOptions options(true, document.CurrentPageIndex(), document.CurrentPage()->Options.get());
    if (THTDialog(controls::ApplicationMainWindow(), 0, document.FileName, false, options).ExecuteModal() ==
        gui::IDOK) {
        area->SetLink(&options.Link);
        PlaceObject(std::move(area));
    }
    EndUse(true);
}

int TSpatialLinkCreator::ShapeCursor() const
{
    return IDC_SPATIAL_LINK;
}

TObjectCreator::TObject TBitmapCreator::CreateObject()
{
    std::string fileName;
    if (!exchange::ShowOpenFileDialog({}, fileName, IDS_SELECT_BITMAP, TOPIC_SHAPES, "Windows Bitmaps", "*.bmp;*.dib"))
        return nullptr;
    const int sizeFactor = EditHandler().ToDevice({TDrawBitmap::UnitSizeFactor, 1}).X;
    return core::TryCreate<TDrawBitmap>(&Picture(), sizeFactor, fileName, Box());
}

int TBitmapCreator::ShapeCursor() const
{
    return IDC_BITMAP;
}

} // namespace qor::drawmode
