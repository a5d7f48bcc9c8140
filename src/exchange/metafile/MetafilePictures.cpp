#include "exchange/metafile/MetafilePictures.h"

#include "document/shapes/DrawGroup.h"
#include "document/shapes/Shapes.h"
#include "exchange/builders/ImportedObjects.h"
#include "exchange/metafile/MetafileReader.h"
#include "exchange/ports/ExportPorts.h"
#include "graphics/geometry/Points.h"
#include "graphics/geometry/Rects.h"
#include "graphics/text/DrawText.h"
#include "lib/core/Exceptions.h"
#include "platform/gui/drawing/PlaceableMetafile.h"

#include <cmath>
#include <numbers>

namespace qor::exchange {

using namespace document;
using namespace graphics;

namespace {

/// The mapping mode whose unit is a tenth of a millimetre.
constexpr int LowMetricMode = 2;
constexpr int TenthMillimetresPerInch = 254;

std::unique_ptr<TGraphObject> MakeText(TPicture& picture, const TGrListObject& figure)
{
    constexpr double TenthsOfDegreeInHalfTurn = 1800;
    const TFontStyle font(figure.Font, picture.Resolution());
    const TParStyle paragraph(figure.Paragraph);
    const TSize size{font.TextWidth(figure.Bytes) + 1, font.GetHeight() + 1};
    TFormatText text(paragraph, font, size.Width);
    text.InsertLines(figure.Bytes, font);

    const TRRect frame = RectToRealRect(TRect::At(figure.Rect.TopLeft(), size));
    auto box = std::make_unique<TDrawText>(&picture, frame, text, true);
    if (figure.Escapement != 0) {
        const double angle = figure.Escapement / TenthsOfDegreeInHalfTurn * std::numbers::pi;
        box->RotateAbout({frame.Left, frame.Top}, std::sin(angle), std::cos(angle));
    }
    box->Revalidate();
    return box;
}

/// Null for a comment.
std::unique_ptr<TBaseDrawObject> MakeShape(TPicture* picture, const TGrListObject& figure)
{
    const TPenStyle pen(figure.Pen);
    const TBrushStyle brush(figure.Brush);
    const TArrowStyle arrow({}, picture->Resolution());
    TRect upright = figure.Rect;
    NormalizeRect(upright);
    const TRRect rect = RectToRealRect(upright);

    switch (figure.Kind) {
    case TFigureKind::Line:
        return std::make_unique<TDrawLine>(picture, PointToRealPoint(figure.Rect.TopLeft()),
                                           PointToRealPoint(figure.Rect.BottomRight()), &pen, &arrow);
    case TFigureKind::Rectangle:
        return std::make_unique<TDrawRect>(picture, rect, &pen, &brush);
    case TFigureKind::Ellipse:
        return std::make_unique<TDrawEllipse>(picture, rect, &pen, &brush);
    case TFigureKind::Arc:
        return std::make_unique<TDrawArc>(picture, rect, PointToRealPoint(figure.Points[0]),
                                          PointToRealPoint(figure.Points[1]), &pen, &arrow);
    case TFigureKind::RoundRect: {
        const TRPoint radii = PointToRealPoint({figure.CornerRadii.Width, figure.CornerRadii.Height});
        return std::make_unique<TDrawRoundRect>(picture, rect, TDrawRoundRect::RatioForRadii(rect, radii), &pen,
                                                &brush);
    }
    case TFigureKind::Polygon:
        return std::make_unique<TDrawPolygon>(picture, TGeomShape(figure.Points, true), &pen, &brush);
    case TFigureKind::Polyline:
        return std::make_unique<TDrawPolyline>(picture, TGeomShape(figure.Points, false), &pen, &arrow);
    default:
        return nullptr;
    }
}

void AddFigure(TPicture& picture, const TGrListObject& figure)
{
    try {
        if (figure.Kind == TFigureKind::Text)
            picture.AddObject(MakeText(picture, figure));
        else if (TBaseDrawObject* shape = picture.AddObject(MakeShape(&picture, figure)))
            shape->RasterOp = figure.Rop;
    } catch (const core::EFail&) {
        // The other figures are still worth having.
    }
}

std::unique_ptr<TPicture> ConvertSized(gui::HMETAFILE metafile, TSize size, int unitsPerInch)
{
    const auto tenths = [&](int length) {
        return RealToIntClamped(IntToReal(length) / IntToReal(unitsPerInch) * TenthMillimetresPerInch);
    };
    return MetafileToPicture({LowMetricMode, tenths(size.Width), tenths(size.Height), metafile});
}

} // namespace

std::unique_ptr<TPicture> MetafileToPicture(const gui::METAFILEPICT& metafile, int resolution)
{
    auto picture = std::make_unique<TPicture>(nullptr, resolution > 0 ? resolution : LogicalResolution);
    TMetafileReader reader(picture->Resolution());
    if (!reader.Read(metafile))
        return nullptr;
    for (const TGrListObject& figure : reader.Figures()) {
        if (!HasStorableStyles(*picture))
            return nullptr;
        AddFigure(*picture, figure);
    }
    return picture;
}

std::unique_ptr<TPicture> ReadMetafile(std::string_view bytes, TSize plainSize)
{
    std::unique_ptr<TPicture> picture;
    if (const auto placeable = gui::ReadPlaceableMetafile(bytes)) {
        const int unitsPerInch = placeable->UnitsPerInch != 0 ? placeable->UnitsPerInch : TenthMillimetresPerInch;
        picture = ConvertSized(placeable->Metafile.Get(), placeable->Size, unitsPerInch);
    } else {
        picture = ConvertSized(gui::ReadPlainMetafile(bytes).Get(), plainSize, LogicalResolution);
    }
    if (picture)
        TDrawGroup::GroupAll(*picture);
    return picture;
}

TSize RecordMetafile(TPicture& picture, TMetafilePort& port)
{
    const TRect bounds = picture.GetBounds();
    const TSize size{bounds.Width() + 1, bounds.Height() + 1};
    picture.MoveAll(IntToReal(-bounds.Left), IntToReal(-bounds.Top));
    port.Begin(size);
    picture.DrawAll(port);
    port.DetachDC();
    return size;
}

} // namespace qor::exchange
