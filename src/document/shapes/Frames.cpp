#include "document/shapes/Frames.h"

#include "document/shapes/Chains.h"
#include "document/shapes/DrawGroup.h"
#include "graphics/geometry/HitTests.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Stream.h"

#include <algorithm>
#include <cmath>

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr int BoxVertices = 3;
constexpr int CalloutVertices = 5;
/// Between a frame and what it is fitted around: two points.
constexpr float Clearance = 8;

TGeomShape EmptyFrame(int vertexCount)
{
    const std::vector<TRPoint> points(vertexCount);
    return {points, true};
}

std::vector<TPoint> Moved(std::vector<TPoint> points, TPoint offset)
{
    OffsetPoints(points, offset.X, offset.Y);
    return points;
}

TGeomShape LeftBracket(TFrameKind kind, float depth, float height)
{
    TGeomShape chain;
    chain.AddLinePoint({depth, 0});
    if (kind == TFrameKind::Parentheses) {
        // A curve gets three quarters of the way to its controls.
        const TRPoint control(depth * 4 / 3, std::min(height / 4, depth * 4));
        chain.AddCurvePoint({depth, height}, {-control.X, control.Y}, control);
    } else if (kind == TFrameKind::Braces) {
        const float stem = depth / 2;
        const float middle = height / 2;
        const float bend = std::min(depth, height / 4);
        AddCorner(chain, {stem, 0}, {stem, bend});
        chain.AddLinePoint({stem, middle - bend});
        AddCorner(chain, {stem, middle}, {0, middle});
        AddCorner(chain, {stem, middle}, {stem, middle + bend});
        chain.AddLinePoint({stem, height - bend});
        AddCorner(chain, {stem, height}, {depth, height});
    } else {
        for (const TRPoint point : {TRPoint(0, 0), TRPoint(0, height), TRPoint(depth, height)})
            chain.AddLinePoint(point);
    }
    return chain;
}

/// One side of an upright box, running clockwise.
struct TSide
{
    TRPoint Start;
    TRPoint Direction;
    float Length = 0;

    TRPoint At(float distance) const { return Start + Direction * distance; }
    float Along(TRPoint point) const { return (point.X - Start.X) * Direction.X + (point.Y - Start.Y) * Direction.Y; }
    bool Faces(TRPoint point) const { return (point.X - Start.X) * Direction.Y > (point.Y - Start.Y) * Direction.X; }
    TRPoint Nearest(TRPoint point) const { return At(std::clamp(Along(point), 0.0F, Length)); }
};

using TSides = std::array<TSide, 4>;

TSides SidesOf(TRPoint size)
{
    return {{{{0, 0}, {1, 0}, size.X},
             {{size.X, 0}, {0, 1}, size.Y},
             {size, {-1, 0}, size.X},
             {{0, size.Y}, {0, -1}, size.Y}}};
}

/// Of the sides that face the tip, the one nearest to the root; the nearest of all when the tip is in the box.
const TSide& PointerSide(const TSides& sides, TRPoint tip, TRPoint root)
{
    const auto rank = [&](const TSide& side) {
        return std::pair(!side.Faces(tip), RealPointDistance(root, side.Nearest(root)));
    };
    return *std::ranges::min_element(sides, {}, rank);
}

TGeomShape Balloon(TRPoint size, float radius, TRPoint tip, TRPoint root)
{
    constexpr float WedgeRatio = 0.15F;
    const TSides sides = SidesOf(size);
    const TSide& pointerSide = PointerSide(sides, tip, root);

    TGeomShape chain;
    chain.AddLinePoint(sides[0].At(radius));
    for (std::size_t index = 0; index < sides.size(); ++index) {
        const TSide& side = sides[index];
        if (&side == &pointerSide && side.Faces(tip)) {
            const float half = WedgeRatio * std::min(size.X, size.Y);
            const float middle = std::min(std::max(side.Along(root), radius + half), side.Length - radius - half);
            for (const TRPoint point : {side.At(middle - half), tip, side.At(middle + half)})
                chain.AddLinePoint(point);
        }
        chain.AddLinePoint(side.At(side.Length - radius));
        if (radius > 0)
            AddCorner(chain, side.At(side.Length), sides[(index + 1) % sides.size()].At(radius));
    }

    // The walk has ended where it began.
    const TVertex repeated = *chain.Last();
    chain.DeleteVertex(chain.Last());
    if (radius > 0)
        chain.CloseWithCurve(chain.Last()->Outgoing, repeated.Incoming);
    else
        chain.CloseWithLine();
    return chain;
}

/// A rule along one side of the box, and a line from it through the root to the tip.
std::vector<TGeomShape> Leader(TRPoint size, TRPoint tip, TRPoint root)
{
    const TSides sides = SidesOf(size);
    const TSide& side = PointerSide(sides, tip, root);
    const std::array rule{side.Start, side.At(side.Length)};
    const std::array line{side.Nearest(root), side.Faces(root) ? root : side.Nearest(root), tip};
    return {TGeomShape(rule, false), TGeomShape(line, false)};
}

} // namespace

// Frame

TDrawFrame::TDrawFrame(TObjectType typeCode, TBasePicture* picture, TFrameKind kind, int vertexCount,
                       const TPenStyle* pen, const TBrushStyle* brush)
    : TBaseDrawObject(typeCode, picture, EmptyFrame(vertexCount), pen, brush, nullptr), m_kind(kind)
{}

TDrawFrame::TDrawFrame(const TDrawFrame& source, TBasePicture* picture)
    : TBaseDrawObject(source, picture), m_kind(source.m_kind), m_strokes(source.m_strokes),
      m_closedFigure(source.m_closedFigure), m_extent(source.m_extent)
{}

TDrawFrame::TDrawFrame(TObjectType typeCode, int vertexCount, TBaseStream& stream, TBasePicture* picture)
    : TBaseDrawObject(typeCode, stream, picture), m_kind(stream.ReadValue<TFrameKind>())
{
    if (Chain.Count() != vertexCount || m_kind < TFrameKind::Braces || m_kind > TFrameKind::OpenCallout)
        Fail();
}

void TDrawFrame::WriteTo(TBaseStream& stream) const
{
    TBaseDrawObject::WriteTo(stream);
    stream.WriteValue(m_kind);
}

void TDrawFrame::SetShapeRect(const TRRect& rect)
{
    TRRect box = rect;
    NormalizeRealRect(box);
    Chain.VertexAt(0)->Position = box.TopLeft();
    Chain.VertexAt(1)->Position = {box.Right, box.Top};
    Chain.VertexAt(2)->Position = box.BottomRight();
    RebuildPoints();
}

TRPoint TDrawFrame::BoxSize() const
{
    const TRPoint corner = Chain.VertexAt(1)->Position;
    return {RealPointDistance(Chain.VertexAt(0)->Position, corner),
            RealPointDistance(corner, Chain.VertexAt(2)->Position)};
}

TRTransform TDrawFrame::BoxToPage() const
{
    const TRPoint origin = Chain.VertexAt(0)->Position;
    const TRPoint corner = Chain.VertexAt(1)->Position;
    TRPoint across = UnitDirection(origin, corner);
    TRPoint down = UnitDirection(corner, Chain.VertexAt(2)->Position);
    if (across == TRPoint{})
        across = down == TRPoint{} ? TRPoint(1, 0) : -PerpendicularVector(down);
    if (down == TRPoint{})
        down = PerpendicularVector(across);
    return {.Sx = across.X, .Sy = down.Y, .Kx = down.X, .Ky = across.Y, .Dx = origin.X, .Dy = origin.Y};
}

TRPoint TDrawFrame::VertexInBox(int index) const
{
    return UndoTransform(Chain.VertexAt(index)->Position, BoxToPage());
}

std::vector<TGeomShape> TDrawFrame::Figures() const
{
    std::vector<TGeomShape> figures = BuildFigures(BoxSize());
    for (TGeomShape& figure : figures)
        figure.Transform(BoxToPage());
    return figures;
}

std::vector<TPoint> TDrawFrame::BoxOutline() const
{
    const auto at = [this](int index) { return Chain.VertexAt(index)->Position; };
    const std::array corners{at(0), at(1), at(2), at(0) + at(2) - at(1)};
    return TGeomShape(corners, true).Flatten();
}

void TDrawFrame::RebuildPoints()
{
    TBaseDrawObject::RebuildPoints();
    m_strokes.clear();
    m_extent = GetFrame();
    for (const TGeomShape& figure : Figures()) {
        m_strokes.push_back(figure.Flatten());
        m_closedFigure = figure.IsClosed();
        m_extent = UnionRealRect(m_extent, figure.GetBounds());
    }
}

TRRect TDrawFrame::GetFrame() const
{
    const auto at = [this](int index) { return Chain.VertexAt(index)->Position; };
    TRRect frame(at(0), at(0));
    for (const TRPoint corner : {at(1), at(2), at(0) + at(2) - at(1)})
        ExtendRealBounds(frame, corner);
    return frame;
}

/// An open frame leaves its box clear under the plain white brush that shapes start with; otherwise brackets drawn over
/// a structure would hide it.
bool TDrawFrame::TintsBox() const
{
    return !m_closedFigure && IsFilled() && !(Brush->Info.Kind == TBrushKind::Solid && Brush->Info.Color == WhiteColor);
}

void TDrawFrame::DrawShape(TGraphPort& port, TPoint offset) const
{
    if (TintsBox()) {
        const TGrPenInfo pen = port.Pen.Info;
        port.Pen.SetInvisible();
        port.DrawPolygon(Moved(BoxOutline(), offset));
        port.Pen.SetInfo(pen);
    }
    for (const auto& stroke : m_strokes) {
        if (m_closedFigure)
            port.DrawPolygon(Moved(stroke, offset));
        else
            port.DrawPolyline(Moved(stroke, offset));
    }
}

void TDrawFrame::DrawOutline(TGraphPort& port) const
{
    for (const auto& stroke : m_strokes)
        port.DrawPolyline(stroke);
}

bool TDrawFrame::HitTest(TPoint point, int tolerance) const
{
    const int reach = tolerance + PenWidth() / 2;
    if (!TGraphObject::HitTest(point, reach))
        return false;
    if (TintsBox() && PointInPolygon(point, BoxOutline()))
        return true;
    return std::ranges::any_of(m_strokes, [&](const auto& stroke) {
        return PointNearPolyline(point, stroke, reach) ||
               (m_closedFigure && IsFilled() && PointInPolygon(point, stroke));
    });
}

void TDrawFrame::SetStyleAttribute(const TStyleRecord& record)
{
    TBaseDrawObject::SetStyleAttribute(record);
    RebuildPoints();
}

std::unique_ptr<TGraphObject> TDrawFrame::ConvertToCurves(TBasePicture* picture) const
{
    auto group = std::make_unique<TDrawGroup>(picture);
    const auto add = [&](std::unique_ptr<TBaseDrawObject> curve) {
        curve->CopyAppearance(*this);
        curve->SetLink(nullptr);
        group->Members.Add(std::move(curve));
    };

    if (TintsBox()) {
        const TPenStyle noPen({.Style = TLineStyle::None});
        const std::vector<TPoint> outline = BoxOutline();
        add(std::make_unique<TDrawPolygon>(picture, TGeomShape(std::span(outline).first(outline.size() - 1), true),
                                           &noPen, Brush.Get()));
    }
    const TArrowStyle plainLine({}, Resolution());
    for (TGeomShape& figure : Figures()) {
        if (figure.IsClosed())
            add(std::make_unique<TDrawPolygon>(picture, std::move(figure), Pen.Get(), Brush.Get()));
        else
            add(std::make_unique<TDrawPolyline>(picture, std::move(figure), Pen.Get(), &plainLine));
    }

    group->RecalcBounds();
    std::unique_ptr<TGraphObject> curves = group->Members.Count() == 1 ? group->Members.PopLast() : std::move(group);
    curves->SetLink(Link());
    return curves;
}

std::unique_ptr<TGraphObject> TDrawFrame::ConvertToCurve(TBasePicture* picture) const
{
    return ConvertToCurves(picture);
}

// Brackets

TDrawBrackets::TDrawBrackets(TBasePicture* picture, TFrameKind kind, const TPenStyle* pen, const TBrushStyle* brush)
    : TDrawFrame(TObjectType::Brackets, picture, kind, BoxVertices, pen, brush)
{}

TDrawBrackets::TDrawBrackets(const TDrawBrackets& source, TBasePicture* picture)
    : TDrawFrame(source, picture), ArmLength(source.ArmLength), LeftOnly(source.LeftOnly)
{}

TDrawBrackets::TDrawBrackets(TBaseStream& stream, TBasePicture* picture)
    : TDrawFrame(TObjectType::Brackets, BoxVertices, stream, picture), ArmLength(ReadFiniteSingle(stream)),
      LeftOnly(stream.ReadBoolean())
{
    TDrawFrame::RebuildPoints();
}

float TDrawBrackets::Depth() const
{
    constexpr int PenWidths = 3;
    return PenWidths * IntToReal(std::max(PenWidth(), 1)) + ArmLength;
}

void TDrawBrackets::FitAround(const TRRect& rect)
{
    const float gap = Clearance + IntToReal(PenWidth());
    TRRect box = rect;
    NormalizeRealRect(box);
    InflateRealRect(box, gap + Depth(), 2 * gap);
    SetShapeRect(box);
}

void TDrawBrackets::WriteTo(TBaseStream& stream) const
{
    TDrawFrame::WriteTo(stream);
    stream.WriteSingle(ArmLength);
    stream.WriteBoolean(LeftOnly);
}

std::unique_ptr<TGraphObject> TDrawBrackets::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawBrackets>(*this, picture);
}

void TDrawBrackets::Zoom(const TRMapping& mapping)
{
    ArmLength *= std::sqrt(std::abs(mapping.Scale.X * mapping.Scale.Y));
    TDrawFrame::Zoom(mapping);
}

std::vector<TGeomShape> TDrawBrackets::BuildFigures(TRPoint size) const
{
    const TGeomShape left = LeftBracket(Kind(), std::min(Depth(), size.X / 2), size.Y);
    std::vector<TGeomShape> figures{left};
    if (!LeftOnly)
        figures.emplace_back(left).Transform({.Sx = -1, .Dx = size.X});
    return figures;
}

// Callout

TDrawCallout::TDrawCallout(TBasePicture* picture, TFrameKind kind, const TPenStyle* pen, const TBrushStyle* brush)
    : TDrawFrame(TObjectType::Callout, picture, kind, CalloutVertices, pen, brush)
{}

TDrawCallout::TDrawCallout(TBaseStream& stream, TBasePicture* picture)
    : TDrawFrame(TObjectType::Callout, CalloutVertices, stream, picture)
{
    TDrawFrame::RebuildPoints();
}

void TDrawCallout::SetShapeRect(const TRRect& rect)
{
    TRRect box = rect;
    NormalizeRealRect(box);
    const float pointerLength = std::min(box.Width(), box.Height()) / 2;
    Chain.VertexAt(TipVertex)->Position = {box.Left + box.Width() / 8, box.Bottom + pointerLength};
    Chain.VertexAt(RootVertex)->Position = {box.Left + box.Width() / 3, box.Bottom};
    TDrawFrame::SetShapeRect(box);
}

void TDrawCallout::FitAround(const TRRect& rect)
{
    // Enough to keep the corners of the rectangle inside rounded ones.
    constexpr float CornerAllowance = 0.07F;
    TRRect box = rect;
    NormalizeRealRect(box);
    const float rounding = Kind() == TFrameKind::RoundedCallout ? std::min(box.Width(), box.Height()) : 0;
    const float margin = 2 * Clearance + IntToReal(PenWidth()) + rounding * CornerAllowance;
    InflateRealRect(box, margin, margin);
    SetShapeRect(box);
}

std::unique_ptr<TGraphObject> TDrawCallout::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawCallout>(*this, picture);
}

std::vector<TGeomShape> TDrawCallout::BuildFigures(TRPoint size) const
{
    const TRPoint tip = VertexInBox(TipVertex);
    const TRPoint root = VertexInBox(RootVertex);
    if (Kind() == TFrameKind::OpenCallout)
        return Leader(size, tip, root);
    const float ratio = Kind() == TFrameKind::RoundedCallout ? TDrawRoundRect::DefaultCornerRatio : 0;
    return {Balloon(size, ratio * std::min(size.X, size.Y), tip, root)};
}

} // namespace qor::document
