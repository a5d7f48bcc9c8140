#include "graphics/objects/GraphObject.h"

#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "graphics/units/Units.h"
#include "lib/core/Stream.h"

#include <cmath>

namespace qor::graphics {

namespace {

struct TMergeRecord
{
    void operator()(TGrPenInfo& target, const TGrPenInfo& other) const { MergePenInfo(target, other); }
    void operator()(TGrBrushInfo& target, const TGrBrushInfo& other) const { MergeBrushInfo(target, other); }
    void operator()(TGrFontInfo& target, const TGrFontInfo& other) const { MergeFontInfo(target, other); }
    void operator()(TGrArrowInfo& target, const TGrArrowInfo& other) const { MergeArrowInfo(target, other); }
    void operator()(TGrParInfo& target, const TGrParInfo& other) const { MergeParInfo(target, other); }
};

} // namespace

void CollectStyleRecord(bool& first, TStyleRecord& collected, const TStyleRecord& own)
{
    if (collected.index() != own.index())
        return;
    if (std::exchange(first, false))
        collected = own;
    else
        std::visit([&own]<typename Info>(Info& info) { TMergeRecord()(info, std::get<Info>(own)); }, collected);
}

float ReadFiniteSingle(core::TBaseStream& stream)
{
    const float value = stream.ReadSingle();
    if (std::isfinite(value))
        return value;
    stream.ReportError(core::StreamError::Read, sizeof value);
    return 0;
}

TRPoint ReadFinitePoint(core::TBaseStream& stream)
{
    const float x = ReadFiniteSingle(stream);
    return {x, ReadFiniteSingle(stream)};
}

TGraphObject::TGraphObject(const TGraphObject& source, TBasePicture* picture)
    : Flags(source.Flags), LineWidthFactor(source.LineWidthFactor), m_typeCode(source.m_typeCode), m_picture(picture)
{
    SetLink(source.Link());
}

TGraphObject::TGraphObject(TObjectType typeCode, core::TBaseStream& stream, TBasePicture* picture)
    : TGraphObject(typeCode, picture)
{
    if (!picture)
        Fail();
    Flags = stream.ReadByte();
}

int TGraphObject::Resolution() const
{
    return m_picture ? m_picture->Resolution() : LogicalResolution;
}

void TGraphObject::SetSelected(bool selected)
{
    Flags = selected ? Flags | SelectedFlag : Flags & ~SelectedFlag;
}

void TGraphObject::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteByte(Flags & ~SelectedFlag);
}

void TGraphObject::WriteStyleRef(core::TBaseStream& stream, const TGraphStyle* style) const
{
    if (m_picture)
        m_picture->WriteStyleRef(stream, style);
    else
        stream.WriteInt16(-1);
}

void TGraphObject::DrawOutline(TGraphPort& port) const
{
    port.DrawFrame(RealRectToRect(GetFrame()));
}

TRect TGraphObject::GetBounds() const
{
    return RealRectToRect(GetExtent());
}

bool TGraphObject::HitTest(TPoint point, int tolerance) const
{
    TRRect extent = GetExtent();
    InflateRealRect(extent, IntToReal(tolerance), IntToReal(tolerance));
    return PointInRealRect(extent, PointToRealPoint(point));
}

bool TGraphObject::InsideRect(const TRect& rect) const
{
    const TRect bounds = GetBounds();
    return bounds.Left >= rect.Left && bounds.Top >= rect.Top && bounds.Right <= rect.Right &&
           bounds.Bottom <= rect.Bottom;
}

void TGraphObject::MoveBy(float dx, float dy)
{
    Transform({.Dx = dx, .Dy = dy});
}

void TGraphObject::ScaleBy(const TRMapping& mapping)
{
    Transform({.Sx = mapping.Scale.X, .Sy = mapping.Scale.Y, .Dx = mapping.Offset.X, .Dy = mapping.Offset.Y});
}

void TGraphObject::RotateAbout(TRPoint centre, double sine, double cosine)
{
    const TRPoint turn(cosine, sine);
    const TRPoint shift(centre.X - centre.X * cosine - centre.Y * sine, centre.Y + centre.X * sine - centre.Y * cosine);
    Transform({.Sx = turn.X, .Sy = turn.X, .Kx = turn.Y, .Ky = -turn.Y, .Dx = shift.X, .Dy = shift.Y});
}

void TGraphObject::Zoom(const TRMapping& mapping)
{
    LineWidthFactor *= std::sqrt(std::abs(mapping.Scale.X * mapping.Scale.Y));
    ScaleBy(mapping);
}

} // namespace qor::graphics
