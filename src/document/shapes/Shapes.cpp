#include "document/shapes/Shapes.h"

#include "document/shapes/Chains.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Stream.h"

#include <algorithm>
#include <cmath>

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr int RectVertices = 4;
constexpr int RoundRectVertices = 8;

TGeomShape Closed(TGeomShape chain)
{
    if (!chain.IsClosed())
        chain.CloseWithLine();
    return chain;
}

TGeomShape ChainThrough(std::initializer_list<TRPoint> points, bool closed)
{
    return {std::span(points), closed};
}

TGeomShape RectChain(TRRect rect)
{
    NormalizeRealRect(rect);
    return ChainThrough({rect.TopLeft(), {rect.Right, rect.Top}, rect.BottomRight(), {rect.Left, rect.Bottom}}, true);
}

TRTransform UnitCircleTo(TRRect rect)
{
    NormalizeRealRect(rect);
    return {.Sx = rect.Width() / 2, .Sy = rect.Height() / 2, .Dx = rect.Centre().X, .Dy = rect.Centre().Y};
}

TGeomShape EllipseChain(const TRRect& rect)
{
    TGeomShape chain = UnitArcChain(-Pi / 2, 3 * Pi / 2);
    chain.CloseWithCurve({0, -CircleKappa}, {CircleKappa, 0});
    for (const auto& vertex : chain)
        vertex->Flags |= TVertex::Smooth;
    chain.Transform(UnitCircleTo(rect));
    return chain;
}

/// The box of a rounded rectangle, which its eight vertices give whatever was done to them.
struct TBox
{
    explicit TBox(const TGeomShape& chain)
    {
        const auto at = [&chain](int index) { return chain.VertexAt(index)->Position; };
        Across = at(2) - at(7);
        Down = at(5) - at(0);
        TopLeft = MidPoint(at(0), at(4)) - (Across + Down) / 2;
    }

    TRPoint TopLeft;
    TRPoint Across;
    TRPoint Down;
};

TGeomShape WithRoundableCorners(const TGeomShape& rect)
{
    const TRPoint topLeft = rect.First()->Position;
    return RoundedBoxChain(topLeft, rect.VertexAt(1)->Position - topLeft, rect.Last()->Position - topLeft, 0);
}

template <typename Shape>
std::unique_ptr<Shape> LookingLike(const TBaseDrawObject& source, std::unique_ptr<Shape> shape)
{
    shape->CopyAppearance(source);
    return shape;
}

std::unique_ptr<TGraphObject> ToPolygon(const TBaseDrawObject& shape, TBasePicture* picture)
{
    return LookingLike(shape, std::make_unique<TDrawPolygon>(picture, shape.Chain, shape.Pen.Get(), shape.Brush.Get()));
}

} // namespace

// Line

TDrawLine::TDrawLine(TBasePicture* picture, TRPoint from, TRPoint to, const TPenStyle* pen, const TArrowStyle* arrow)
    : TBaseDrawObject(TObjectType::Line, picture, ChainThrough({from, to}, false), pen, nullptr, arrow)
{}

TDrawLine::TDrawLine(TBaseStream& stream, TBasePicture* picture) : TBaseDrawObject(TObjectType::Line, stream, picture)
{
    if (Chain.Count() < 2)
        Fail();
}

std::unique_ptr<TGraphObject> TDrawLine::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawLine>(*this, picture);
}

// Polyline

TDrawPolyline::TDrawPolyline(TBasePicture* picture, TGeomShape chain, const TPenStyle* pen, const TArrowStyle* arrow)
    : TBaseDrawObject(TObjectType::Polyline, picture, std::move(chain), pen, nullptr, arrow)
{}

TDrawPolyline::TDrawPolyline(TBaseStream& stream, TBasePicture* picture)
    : TBaseDrawObject(TObjectType::Polyline, stream, picture)
{
    if (!Chain.First())
        Fail();
}

std::unique_ptr<TGraphObject> TDrawPolyline::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawPolyline>(*this, picture);
}

// Polygon

TDrawPolygon::TDrawPolygon(TBasePicture* picture, TGeomShape chain, const TPenStyle* pen, const TBrushStyle* brush)
    : TBaseDrawObject(TObjectType::Polygon, picture, Closed(std::move(chain)), pen, brush, nullptr)
{}

TDrawPolygon::TDrawPolygon(TBaseStream& stream, TBasePicture* picture)
    : TBaseDrawObject(TObjectType::Polygon, stream, picture)
{
    if (!Chain.First())
        Fail();
}

std::unique_ptr<TGraphObject> TDrawPolygon::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawPolygon>(*this, picture);
}

// Rectangle

TDrawRect::TDrawRect(TBasePicture* picture, const TRRect& rect, const TPenStyle* pen, const TBrushStyle* brush)
    : TDrawRect(picture, RectChain(rect), pen, brush)
{}

TDrawRect::TDrawRect(TBasePicture* picture, TGeomShape corners, const TPenStyle* pen, const TBrushStyle* brush)
    : TBaseDrawObject(TObjectType::Rectangle, picture, Closed(std::move(corners)), pen, brush, nullptr)
{
    if (Chain.Count() != RectVertices)
        Fail();
}

TDrawRect::TDrawRect(TBaseStream& stream, TBasePicture* picture)
    : TBaseDrawObject(TObjectType::Rectangle, stream, picture)
{
    if (Chain.Count() != RectVertices)
        Fail();
}

std::unique_ptr<TGraphObject> TDrawRect::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawRect>(*this, picture);
}

std::unique_ptr<TGraphObject> TDrawRect::ConvertToCurve(TBasePicture* picture) const
{
    return ToPolygon(*this, picture);
}

// Rounded rectangle

TDrawRoundRect::TDrawRoundRect(TBasePicture* picture, const TRRect& rect, float cornerRatio, const TPenStyle* pen,
                               const TBrushStyle* brush)
    : TBaseDrawObject(TObjectType::RoundRect, picture, WithRoundableCorners(RectChain(rect)), pen, brush, nullptr)
{
    SetCornerRatio(cornerRatio);
}

TDrawRoundRect::TDrawRoundRect(const TDrawRect& rect)
    : TBaseDrawObject(TObjectType::RoundRect, rect.Picture(), WithRoundableCorners(rect.Chain), rect.Pen.Get(),
                      rect.Brush.Get(), nullptr)
{
    CopyAppearance(rect);
}

TDrawRoundRect::TDrawRoundRect(const TDrawRoundRect& source, TBasePicture* picture)
    : TBaseDrawObject(source, picture), m_cornerRatio(source.m_cornerRatio)
{}

TDrawRoundRect::TDrawRoundRect(TBaseStream& stream, TBasePicture* picture)
    : TBaseDrawObject(TObjectType::RoundRect, stream, picture),
      m_cornerRatio(std::clamp(ReadFiniteSingle(stream), 0.0F, MaxCornerRatio))
{
    if (Chain.Count() != RoundRectVertices)
        Fail();
}

float TDrawRoundRect::RatioForRadii(const TRRect& rect, TRPoint radii, float fallback)
{
    const float side = std::min(std::abs(rect.Width()), std::abs(rect.Height()));
    const float radius = std::min(std::abs(radii.X), std::abs(radii.Y));
    return side > 0 && radius > 0 ? std::min(radius / side, MaxCornerRatio) : fallback;
}

void TDrawRoundRect::SetCornerRatio(float ratio)
{
    m_cornerRatio = std::clamp(ratio, 0.0F, MaxCornerRatio);
    const TBox box(Chain);
    const float shorterSide = std::min(RealPointDistance({}, box.Across), RealPointDistance({}, box.Down));
    Chain = RoundedBoxChain(box.TopLeft, box.Across, box.Down, m_cornerRatio * shorterSide);
    TBaseDrawObject::RebuildPoints();
}

std::unique_ptr<TDrawRect> TDrawRoundRect::ConvertToRect() const
{
    const TBox box(Chain);
    const TRPoint topRight = box.TopLeft + box.Across;
    TGeomShape corners = ChainThrough({box.TopLeft, topRight, topRight + box.Down, box.TopLeft + box.Down}, true);
    return LookingLike(*this, std::make_unique<TDrawRect>(Picture(), std::move(corners), Pen.Get(), Brush.Get()));
}

void TDrawRoundRect::WriteTo(TBaseStream& stream) const
{
    TBaseDrawObject::WriteTo(stream);
    stream.WriteSingle(m_cornerRatio);
}

std::unique_ptr<TGraphObject> TDrawRoundRect::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawRoundRect>(*this, picture);
}

std::unique_ptr<TGraphObject> TDrawRoundRect::ConvertToCurve(TBasePicture* picture) const
{
    return ToPolygon(*this, picture);
}

void TDrawRoundRect::Transform(const TRTransform& transform)
{
    TBaseDrawObject::Transform(transform);
    if (transform != TRTransform{.Dx = transform.Dx, .Dy = transform.Dy})
        SetCornerRatio(m_cornerRatio);
}

// Ellipse

TDrawEllipse::TDrawEllipse(TBasePicture* picture, const TRRect& rect, const TPenStyle* pen, const TBrushStyle* brush)
    : TBaseDrawObject(TObjectType::Ellipse, picture, EllipseChain(rect), pen, brush, nullptr)
{}

TDrawEllipse::TDrawEllipse(TBaseStream& stream, TBasePicture* picture)
    : TBaseDrawObject(TObjectType::Ellipse, stream, picture)
{
    if (!Chain.First())
        Fail();
}

std::unique_ptr<TGraphObject> TDrawEllipse::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawEllipse>(*this, picture);
}

std::unique_ptr<TGraphObject> TDrawEllipse::ConvertToCurve(TBasePicture* picture) const
{
    return ToPolygon(*this, picture);
}

// Arc

TDrawArc::TDrawArc(TBasePicture* picture, const TRRect& ellipse, TRPoint first, TRPoint second, const TPenStyle* pen,
                   const TArrowStyle* arrow)
    : TBaseDrawObject(TObjectType::Arc, picture, {}, pen, nullptr, arrow), m_ellipse(UnitCircleTo(ellipse))
{
    Cut(first, second);
}

TDrawArc::TDrawArc(const TDrawArc& source, TBasePicture* picture)
    : TBaseDrawObject(source, picture), m_ellipse(source.m_ellipse)
{}

TDrawArc::TDrawArc(TBaseStream& stream, TBasePicture* picture) : TBaseDrawObject(TObjectType::Arc, stream, picture)
{
    for (float* value : {&m_ellipse.Sx, &m_ellipse.Sy, &m_ellipse.Kx, &m_ellipse.Ky, &m_ellipse.Dx, &m_ellipse.Dy})
        *value = ReadFiniteSingle(stream);
    if (Chain.Count() < 2)
        Fail();
}

void TDrawArc::Cut(TRPoint first, TRPoint second)
{
    const auto angleOf = [this](TRPoint point) {
        const TRPoint onCircle = UndoTransform(point, m_ellipse);
        return std::atan2(double{onCircle.Y}, double{onCircle.X});
    };
    const double start = angleOf(first);
    const double sweep = angleOf(second) - start;
    Chain = UnitArcChain(start, sweep > Epsilon ? sweep : sweep + 2 * Pi);
    Chain.Transform(m_ellipse);
    TBaseDrawObject::RebuildPoints();
}

void TDrawArc::Recut()
{
    Cut(Chain.First()->Position, Chain.Last()->Position);
}

void TDrawArc::WriteTo(TBaseStream& stream) const
{
    TBaseDrawObject::WriteTo(stream);
    stream.WriteValue(m_ellipse);
}

std::unique_ptr<TGraphObject> TDrawArc::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawArc>(*this, picture);
}

std::unique_ptr<TGraphObject> TDrawArc::ConvertToCurve(TBasePicture* picture) const
{
    return LookingLike(*this, std::make_unique<TDrawPolyline>(picture, Chain, Pen.Get(), Arrow.Get()));
}

void TDrawArc::Transform(const TRTransform& transform)
{
    m_ellipse = ComposeTransform(m_ellipse, transform);
    TBaseDrawObject::Transform(transform);
}

void TTempBoundRect::DrawOutline(TGraphPort& port) const
{
    port.DrawFrame(RealRectToRect(GetFrame()));
}

} // namespace qor::document
