#include "graphics/objects/BaseDrawObject.h"

#include "graphics/geometry/HitTests.h"
#include "graphics/geometry/Rects.h"
#include "graphics/objects/MixedFields.h"
#include "graphics/ports/GraphPort.h"
#include "lib/core/Stream.h"

#include <algorithm>
#include <cmath>

namespace qor::graphics {

namespace {

constexpr COLORREF DefaultShadowColor = gui::RGB(128, 128, 128);

TBrushStyle SolidBrush(COLORREF color)
{
    TGrBrushInfo info = DefaultBrushInfo;
    info.Color = color;
    return TBrushStyle(info);
}

/// Replaces a style that the object has by a copy with the record applied, when the record is of its kind.
template <typename Style, typename Info>
void ApplyRecord(TStyleRef<Style>& style, TBasePicture* picture, const TStyleRecord& record,
                 void (*apply)(Info&, const Info&))
{
    const auto* source = std::get_if<Info>(&record);
    if (!source || !style)
        return;
    Style changed = *style;
    apply(changed.Info, *source);
    style = {picture, changed};
}

double DistanceToSegment(TPoint point, TPoint from, TPoint to)
{
    const TRPoint along = PointToRealPoint(to) - PointToRealPoint(from);
    const TRPoint offset = PointToRealPoint(point) - PointToRealPoint(from);
    const double squaredLength = std::max(along.X * along.X + along.Y * along.Y, 1.0F);
    const double t = std::clamp((offset.X * along.X + offset.Y * along.Y) / squaredLength, 0.0, 1.0);
    return RealPointDistance(offset, along * t);
}

} // namespace

TBaseDrawObject::TBaseDrawObject(TObjectType typeCode, TBasePicture* picture, TGeomShape chain, const TPenStyle* pen,
                                 const TBrushStyle* brush, const TArrowStyle* arrow)
    : TGraphObject(typeCode, picture), Chain(std::move(chain)), Pen(Share(pen)), Brush(Share(brush)),
      Arrow(Share(arrow))
{
    TBaseDrawObject::RebuildPoints();
}

TBaseDrawObject::TBaseDrawObject(const TBaseDrawObject& source, TBasePicture* picture)
    : TGraphObject(source, picture), Chain(source.Chain), Pen(Share(source.Pen.Get())),
      Brush(Share(source.Brush.Get())), Arrow(Share(source.Arrow.Get())), m_points(source.m_points),
      m_extent(source.m_extent)
{
    CopyAppearance(source);
}

TBaseDrawObject::TBaseDrawObject(TObjectType typeCode, core::TBaseStream& stream, TBasePicture* picture)
    : TGraphObject(typeCode, stream, picture)
{
    Pen = TStyleRef<TPenStyle>::Read(*picture, stream);
    Brush = TStyleRef<TBrushStyle>::Read(*picture, stream);
    Arrow = TStyleRef<TArrowStyle>::Read(*picture, stream);
    ShadowBrush = TStyleRef<TBrushStyle>::Read(*picture, stream);
    ShadowOffset.X = stream.ReadInt16();
    ShadowOffset.Y = stream.ReadInt16();
    RasterOp = stream.ReadByte();
    LineWidthFactor = ReadFiniteSingle(stream);
    Chain = TGeomShape(stream);
    TBaseDrawObject::RebuildPoints();
}

void TBaseDrawObject::WriteTo(core::TBaseStream& stream) const
{
    TGraphObject::WriteTo(stream);
    WriteStyleRef(stream, Pen.Get());
    WriteStyleRef(stream, Brush.Get());
    WriteStyleRef(stream, Arrow.Get());
    WriteStyleRef(stream, ShadowBrush.Get());
    stream.WriteInt16(ShadowOffset.X);
    stream.WriteInt16(ShadowOffset.Y);
    stream.WriteByte(static_cast<std::uint8_t>(RasterOp));
    stream.WriteSingle(LineWidthFactor);
    Chain.WriteTo(stream);
}

void TBaseDrawObject::CopyAppearance(const TBaseDrawObject& source)
{
    SetShadowBrush(source.ShadowBrush.Get(), source.ShadowOffset);
    RasterOp = source.RasterOp;
    LineWidthFactor = source.LineWidthFactor;
    SetLink(source.Link());
}

void TBaseDrawObject::RebuildPoints()
{
    m_points = Chain.Flatten();
    m_extent = Chain.GetBounds();
}

bool TBaseDrawObject::IsFilled() const
{
    return Chain.IsClosed() && Brush && Brush->Info.Kind != TBrushKind::None;
}

void TBaseDrawObject::SetShadowBrush(const TBrushStyle* brush, TPoint offset)
{
    ShadowBrush = Share(brush);
    ShadowOffset = offset;
}

void TBaseDrawObject::GetShadowSetting(TGrShadowInfo& shadow, bool& first) const
{
    const TGrShadowInfo own{ShadowBrush ? TShadowPresence::Present : TShadowPresence::Absent,
                            ShadowBrush ? ShadowBrush->Info.Color : DefaultShadowColor, ShadowOffset.X, ShadowOffset.Y};
    if (std::exchange(first, false))
        shadow = own;
    MergeField(shadow.Presence, own.Presence, TShadowPresence::Mixed);
    MergeField(shadow.Color, own.Color, MixedColor);
    MergeField(shadow.DX, own.DX, MixedMarker);
    MergeField(shadow.DY, own.DY, MixedMarker);
}

void TBaseDrawObject::SetShadowSetting(const TGrShadowInfo& shadow)
{
    if (shadow.Presence == TShadowPresence::Absent)
        ShadowBrush = {};
    else if (shadow.Presence == TShadowPresence::Present && !ShadowBrush)
        ShadowBrush = Share(SolidBrush(DefaultShadowColor));
    if (ShadowBrush && shadow.Color != MixedColor)
        ShadowBrush = Share(SolidBrush(shadow.Color));
    ApplyField(ShadowOffset.X, shadow.DX, MixedMarker);
    ApplyField(ShadowOffset.Y, shadow.DY, MixedMarker);
}

void TBaseDrawObject::Draw(TGraphPort& port) const
{
    const bool ownRop = RasterOp != gui::R2_COPYPEN;
    const auto previousRop = ownRop ? port.SetRop(RasterOp) : RasterOp;

    if (ShadowBrush) {
        // A shape that is not filled casts the shadow of its line.
        port.Pen.SetSolid(PenWidth(), ShadowBrush->Info.Color);
        ShadowBrush->SelectInto(port);
        if (!IsFilled())
            port.Brush.SetInvisible();
        DrawShape(port, ShadowOffset);
    }

    if (Pen)
        Pen->SelectInto(port, LineWidthFactor);
    else
        port.Pen.SetInvisible();
    if (Brush)
        Brush->SelectInto(port);
    else
        port.Brush.SetInvisible();
    DrawShape(port, {});

    if (ownRop)
        port.SetRop(previousRop);
}

void TBaseDrawObject::DrawShape(TGraphPort& port, TPoint offset) const
{
    std::vector<TPoint> points = m_points;
    OffsetPoints(points, offset.X, offset.Y);
    if (Chain.IsClosed())
        port.DrawPolygon(points);
    else if (Arrow)
        Arrow->Draw(port, points, LineWidthFactor);
    else
        port.DrawPolyline(points);
}

void TBaseDrawObject::DrawOutline(TGraphPort& port) const
{
    port.DrawPolyline(m_points);
}

TRect TBaseDrawObject::GetBounds() const
{
    const float margin = IntToReal(PenWidth()) / 2 + 1 + (Arrow ? Arrow->Overhang(LineWidthFactor) : 0);
    TRRect bounds = GetExtent();
    InflateRealRect(bounds, margin, margin);
    if (ShadowBrush) {
        const TRPoint offset = PointToRealPoint(ShadowOffset);
        bounds = UnionRealRect(bounds, {bounds.TopLeft() + offset, bounds.BottomRight() + offset});
    }
    return RealRectToRect(bounds);
}

bool TBaseDrawObject::HitTest(TPoint point, int tolerance) const
{
    const int bodyWidth = Arrow ? RealToIntClamped(Arrow->BodyWidth(LineWidthFactor)) : 0;
    const int reach = tolerance + (PenWidth() + bodyWidth) / 2;
    if (!TGraphObject::HitTest(point, reach))
        return false;
    if (IsFilled() && PointInPolygon(point, m_points))
        return true;
    const auto isNear = [&](TPoint from, TPoint to) { return DistanceToSegment(point, from, to) <= reach; };
    return std::ranges::adjacent_find(m_points, isNear) != m_points.end();
}

bool TBaseDrawObject::InsideRect(const TRect& rect) const
{
    const TRRect extent = GetExtent();
    const TRRect area = RectToRealRect(rect);
    return PointInRealRect(area, extent.TopLeft()) && PointInRealRect(area, extent.BottomRight());
}

void TBaseDrawObject::SetResolution(int resolution)
{
    if (!Pen)
        return;
    TGrPenInfo info = Pen->Info;
    info.Width = Pen->ScaledWidth(IntToReal(resolution) / IntToReal(Resolution()));
    Pen = Share(TPenStyle(info));
}

void TBaseDrawObject::Transform(const TRTransform& transform)
{
    Chain.Transform(transform);
    RebuildPoints();
}

void TBaseDrawObject::Zoom(const TRMapping& mapping)
{
    ShadowOffset = RealPointToPoint(
        {IntToReal(ShadowOffset.X) * std::abs(mapping.Scale.X), IntToReal(ShadowOffset.Y) * std::abs(mapping.Scale.Y)});
    TGraphObject::Zoom(mapping);
}

void TBaseDrawObject::SetStyleAttribute(const TStyleRecord& record)
{
    ApplyRecord(Pen, Picture(), record, ApplyPenInfo);
    ApplyRecord(Brush, Picture(), record, ApplyBrushInfo);
    ApplyRecord(Arrow, Picture(), record, ApplyArrowInfo);
}

void TBaseDrawObject::GetStyleAttribute(bool& first, TStyleRecord& record) const
{
    if (Pen)
        CollectStyleRecord(first, record, Pen->Info);
    if (Brush)
        CollectStyleRecord(first, record, Brush->Info);
    if (Arrow)
        CollectStyleRecord(first, record, Arrow->Info);
}

} // namespace qor::graphics
