#pragma once

#include "document/shapes/Shapes.h"

namespace qor::document {

enum class TFrameKind : std::uint8_t
{
    Braces = 1,
    Brackets = 2,
    Parentheses = 3,
    RoundedCallout = 4,
    SquareCallout = 5,
    OpenCallout = 6
};

/// A figure drawn along a box. `Chain` is not the figure but its frame: vertices 0, 1 and 2 are the top left, top right
/// and bottom right corners of the box. Call `RebuildPoints` after moving them or changing a field.
class TDrawFrame : public graphics::TBaseDrawObject
{
public:
    TFrameKind Kind() const { return m_kind; }

    /// Makes the rectangle the box.
    virtual void SetShapeRect(const TRRect& rect);
    /// Sets the box so that the figure surrounds the rectangle without touching it.
    virtual void FitAround(const TRRect& rect) = 0;

    /// A polygon, a polyline or a group of polylines that looks the same.
    std::unique_ptr<TGraphObject> ConvertToCurves(TBasePicture* picture) const;
    std::unique_ptr<TGraphObject> ConvertToCurve(TBasePicture* picture) const override;

    void RebuildPoints() override;
    void WriteTo(core::TBaseStream& stream) const override;
    void DrawOutline(graphics::TGraphPort& port) const override;
    TRRect GetExtent() const override { return m_extent; }
    /// The box, without a callout's pointer.
    TRRect GetFrame() const override;
    bool HitTest(TPoint point, int tolerance) const override;
    void SetStyleAttribute(const graphics::TStyleRecord& record) override;

protected:
    TDrawFrame(graphics::TObjectType typeCode, TBasePicture* picture, TFrameKind kind, int vertexCount,
               const TPenStyle* pen, const TBrushStyle* brush);
    TDrawFrame(const TDrawFrame& source, TBasePicture* picture);
    TDrawFrame(graphics::TObjectType typeCode, int vertexCount, core::TBaseStream& stream, TBasePicture* picture);

    /// The strokes for an upright box of this size whose top left corner is the origin.
    virtual std::vector<TGeomShape> BuildFigures(TRPoint size) const = 0;
    /// Where a vertex of the frame lies in the coordinates of `BuildFigures`.
    TRPoint VertexInBox(int index) const;

    void DrawShape(graphics::TGraphPort& port, TPoint offset) const override;

private:
    TRPoint BoxSize() const;
    graphics::TRTransform BoxToPage() const;
    std::vector<TGeomShape> Figures() const;
    std::vector<TPoint> BoxOutline() const;
    bool TintsBox() const;

    TFrameKind m_kind;
    std::vector<std::vector<TPoint>> m_strokes;
    bool m_closedFigure = false;
    TRRect m_extent;
};

class TDrawBrackets : public TDrawFrame
{
public:
    /// The box is empty until it is set.
    TDrawBrackets(TBasePicture* picture, TFrameKind kind, const TPenStyle* pen, const TBrushStyle* brush);
    TDrawBrackets(const TDrawBrackets& source, TBasePicture* picture);
    TDrawBrackets(core::TBaseStream& stream, TBasePicture* picture);

    /// How far the arms reach into the box beyond three pen widths.
    float ArmLength = 24;
    /// Only the left bracket is drawn.
    bool LeftOnly = false;

    /// From the side of the box to the end of an arm.
    float Depth() const;

    void FitAround(const TRRect& rect) override;
    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
    void Zoom(const graphics::TRMapping& mapping) override;

private:
    std::vector<TGeomShape> BuildFigures(TRPoint size) const override;
};

/// A box with a pointer: vertex 3 is its tip, and vertex 4 says where it leaves the box.
class TDrawCallout : public TDrawFrame
{
public:
    static constexpr int TipVertex = 3;
    static constexpr int RootVertex = 4;

    /// The box is empty until it is set.
    TDrawCallout(TBasePicture* picture, TFrameKind kind, const TPenStyle* pen, const TBrushStyle* brush);
    TDrawCallout(const TDrawCallout& source, TBasePicture* picture) : TDrawFrame(source, picture) {}
    TDrawCallout(core::TBaseStream& stream, TBasePicture* picture);

    /// Puts the pointer below the box.
    void SetShapeRect(const TRRect& rect) override;
    void FitAround(const TRRect& rect) override;
    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;

private:
    std::vector<TGeomShape> BuildFigures(TRPoint size) const override;
};

} // namespace qor::document
