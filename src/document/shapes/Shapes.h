#pragma once

#include "graphics/objects/BaseDrawObject.h"

// The shapes that are one chain of vertices. Each takes its picture, its geometry and its styles, which it shares
// through the picture and which may be null. A constructor from a stream throws `EFail`.
namespace qor::document {

using graphics::TArrowStyle;
using graphics::TBasePicture;
using graphics::TBrushStyle;
using graphics::TGeomShape;
using graphics::TGraphObject;
using graphics::TPenStyle;

class TDrawLine : public graphics::TBaseDrawObject
{
public:
    TDrawLine(TBasePicture* picture, TRPoint from, TRPoint to, const TPenStyle* pen, const TArrowStyle* arrow);
    TDrawLine(const TDrawLine& source, TBasePicture* picture) : TBaseDrawObject(source, picture) {}
    TDrawLine(core::TBaseStream& stream, TBasePicture* picture);

    TRPoint Start() const { return Chain.First()->Position; }
    TRPoint End() const { return Chain.Last()->Position; }

    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
};

class TDrawPolyline : public graphics::TBaseDrawObject
{
public:
    TDrawPolyline(TBasePicture* picture, TGeomShape chain, const TPenStyle* pen, const TArrowStyle* arrow);
    TDrawPolyline(const TDrawPolyline& source, TBasePicture* picture) : TBaseDrawObject(source, picture) {}
    TDrawPolyline(core::TBaseStream& stream, TBasePicture* picture);

    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
};

class TDrawPolygon : public graphics::TBaseDrawObject
{
public:
    /// An open chain is closed with a straight segment.
    TDrawPolygon(TBasePicture* picture, TGeomShape chain, const TPenStyle* pen, const TBrushStyle* brush);
    TDrawPolygon(const TDrawPolygon& source, TBasePicture* picture) : TBaseDrawObject(source, picture) {}
    TDrawPolygon(core::TBaseStream& stream, TBasePicture* picture);

    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
};

/// Four vertices, clockwise from the top left.
class TDrawRect : public graphics::TBaseDrawObject
{
public:
    TDrawRect(TBasePicture* picture, const TRRect& rect, const TPenStyle* pen, const TBrushStyle* brush);
    /// From a closed chain of four corners, which may be turned.
    TDrawRect(TBasePicture* picture, TGeomShape corners, const TPenStyle* pen, const TBrushStyle* brush);
    TDrawRect(const TDrawRect& source, TBasePicture* picture) : TBaseDrawObject(source, picture) {}
    TDrawRect(core::TBaseStream& stream, TBasePicture* picture);

    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
    std::unique_ptr<TGraphObject> ConvertToCurve(TBasePicture* picture) const override;
};

/// Eight vertices, two on each edge, clockwise from the left one of the top edge.
class TDrawRoundRect : public graphics::TBaseDrawObject
{
public:
    static constexpr float DefaultCornerRatio = 0.2F;
    static constexpr float MaxCornerRatio = 0.5F;

    TDrawRoundRect(TBasePicture* picture, const TRRect& rect, float cornerRatio, const TPenStyle* pen,
                   const TBrushStyle* brush);
    /// A rectangle in all but its kind, ready to have its corners rounded.
    explicit TDrawRoundRect(const TDrawRect& rect);
    TDrawRoundRect(const TDrawRoundRect& source, TBasePicture* picture);
    TDrawRoundRect(core::TBaseStream& stream, TBasePicture* picture);

    /// The ratio that comes nearest to the radii; `fallback` when they or the rectangle have no size.
    static float RatioForRadii(const TRRect& rect, TRPoint radii, float fallback = DefaultCornerRatio);

    /// The radius of the corners over the shorter side.
    float CornerRatio() const { return m_cornerRatio; }
    void SetCornerRatio(float ratio);
    /// The same shape with sharp corners.
    std::unique_ptr<TDrawRect> ConvertToRect() const;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
    std::unique_ptr<TGraphObject> ConvertToCurve(TBasePicture* picture) const override;
    /// The corners stay circular.
    void Transform(const graphics::TRTransform& transform) override;

private:
    float m_cornerRatio = 0;
};

class TDrawEllipse : public graphics::TBaseDrawObject
{
public:
    TDrawEllipse(TBasePicture* picture, const TRRect& rect, const TPenStyle* pen, const TBrushStyle* brush);
    TDrawEllipse(const TDrawEllipse& source, TBasePicture* picture) : TBaseDrawObject(source, picture) {}
    TDrawEllipse(core::TBaseStream& stream, TBasePicture* picture);

    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
    std::unique_ptr<TGraphObject> ConvertToCurve(TBasePicture* picture) const override;
};

class TDrawArc : public graphics::TBaseDrawObject
{
public:
    /// Runs clockwise on the screen, from the ray through `first` to the ray through `second`; all the way round when
    /// the two are one.
    TDrawArc(TBasePicture* picture, const TRRect& ellipse, TRPoint first, TRPoint second, const TPenStyle* pen,
             const TArrowStyle* arrow);
    TDrawArc(const TDrawArc& source, TBasePicture* picture);
    TDrawArc(core::TBaseStream& stream, TBasePicture* picture);

    /// Rebuilds the chain on the full ellipse after its first or last vertex was moved.
    void Recut();

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
    std::unique_ptr<TGraphObject> ConvertToCurve(TBasePicture* picture) const override;
    void Transform(const graphics::TRTransform& transform) override;

private:
    void Cut(TRPoint first, TRPoint second);

    /// Takes the unit circle to the full ellipse.
    graphics::TRTransform m_ellipse;
};

// Stand-ins for objects that are too slow to outline while they are dragged. They are never stored.

class TTempDrawRect : public TDrawRect
{
public:
    explicit TTempDrawRect(const TRRect& rect) : TDrawRect(nullptr, rect, nullptr, nullptr) {}
};

/// Its outline stays upright when it is turned.
class TTempBoundRect : public TTempDrawRect
{
public:
    using TTempDrawRect::TTempDrawRect;

    void DrawOutline(graphics::TGraphPort& port) const override;
};

class TTempDrawLine : public TDrawLine
{
public:
    TTempDrawLine(TRPoint from, TRPoint to) : TDrawLine(nullptr, from, to, nullptr, nullptr) {}
};

} // namespace qor::document
