#include "spectra/oned/Marks.h"

#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/Geometry.h"
#include "spectra/oned/Records.h"

#include <algorithm>

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

constexpr int StoredRegionSize = 1 + 2 * sizeof(float);
constexpr double TriangleSideInInches = 0.1;

/// Draws and fills in one colour while it lives.
class TSolidColourScope
{
public:
    TSolidColourScope(TGraphPort& port, COLORREF colour) : m_port(port)
    {
        port.Pen.SetSolid(1, colour);
        port.Brush.SetSolid(colour);
    }
    TSolidColourScope(const TSolidColourScope&) = delete;
    TSolidColourScope& operator=(const TSolidColourScope&) = delete;
    ~TSolidColourScope()
    {
        m_port.Pen.SetInfo(m_pen);
        m_port.Brush.SetInfo(m_brush);
    }

private:
    TGraphPort& m_port;
    const TGrPenInfo m_pen = m_port.Pen.Info;
    const TGrBrushInfo m_brush = m_port.Brush.Info;
};

TFilledRegion ReadRegionSection(TBaseStream& stream)
{
    const int length = stream.ReadWord();
    TFilledRegion region;
    stream.ReadByte();
    ReadSingles(stream, {&region.From, &region.To});
    if (length < StoredRegionSize)
        stream.ReportError(StreamError::Read, length);
    else
        stream.ReadBytes(length - StoredRegionSize);
    return region;
}

} // namespace

TFilledRegionList TFilledRegionList::CreateFromStream(TBaseStream& stream)
{
    stream.ReadByte();
    const COLORREF colour = stream.ReadCardinal() ^ WhiteColor;
    return {ReadRecords(stream, ReadRegionSection), colour};
}

void TFilledRegionList::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    stream.WriteCardinal(Colour ^ WhiteColor);
    stream.WriteInt16(static_cast<int>(Regions.size()));
    for (const auto [from, to] : Regions) {
        stream.WriteWord(StoredRegionSize);
        stream.WriteByte(0);
        WriteSingles(stream, {from, to});
    }
}

void TFilledRegionList::Draw(TGraphPort& port, const TRRect& plot) const
{
    const TSolidColourScope colour(port, Colour);
    const TRect clip = RoundRealRect(plot);
    for (const auto [from, to] : Regions) {
        const int left = std::max(PlotX(plot, from), clip.Left), right = std::min(PlotX(plot, to), clip.Right);
        if (left <= right)
            port.DrawRectangle({left, clip.Top, right, clip.Bottom});
    }
}

TGrTriangle TGrTriangle::CreateFromStream(TBaseStream& stream)
{
    stream.ReadByte();
    return {ReadFinitePoint(stream)};
}

void TGrTriangle::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    stream.WriteValue(Tip);
}

TGrTriangles TGrTriangles::CreateFromStream(TBaseStream& stream)
{
    stream.ReadByte();
    const COLORREF colour = stream.ReadCardinal();
    return {ReadRecords(stream, TGrTriangle::CreateFromStream), colour};
}

void TGrTriangles::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    stream.WriteCardinal(Colour);
    WriteRecords(stream, Marks);
}

void TGrTriangles::Draw(TGraphPort& port, const TRRect& plot) const
{
    const TSolidColourScope colour(port, Colour);
    const double side = TriangleSideInInches * port.Resolution();
    const int half = RoundToUnits(side / 2), height = RoundToUnits(side);
    for (const TGrTriangle& mark : Marks)
        if (const TPoint tip = PlotPoint(plot, mark.Tip); InPlot(RoundRealRect(plot), tip))
            port.DrawPolygon(std::array{tip, tip + TPoint{-half, height}, tip + TPoint{half, height}, tip});
}

TGraphFWHH TGraphFWHH::CreateFromStream(TBaseStream& stream)
{
    stream.ReadByte();
    return {stream.ReadWord(), ReadFiniteSingle(stream), ReadFiniteRect(stream), ReadFiniteSingle(stream)};
}

void TGraphFWHH::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    stream.WriteWord(Flags);
    WriteSingles(stream, {CentreX, Span.Left, Span.Top, Span.Right, Span.Bottom, HalfY});
}

void TGraphFWHH::Draw(TGraphPort& port, const TRRect& plot) const
{
    constexpr int EndTick = 4, TipTick = 2;
    const TRect clip = RoundRealRect(plot);
    const TRect span = SpannedRect(PlotPoint(plot, Span.TopLeft()), PlotPoint(plot, Span.BottomRight()));
    const int left = std::max(clip.Left, span.Left), right = std::min(clip.Right, span.Right);
    const int top = std::max(clip.Top, span.Top), bottom = std::min(clip.Bottom, span.Bottom);
    const auto [x, y] = PlotPoint(plot, {CentreX, HalfY});

    if (y > clip.Top && y < clip.Bottom && left <= right) {
        port.DrawLine({left, y}, {right, y});
        for (const int end : {left, right})
            if (end > clip.Left && end < clip.Right)
                port.DrawLine({end, y + EndTick}, {end, y - EndTick});
    }
    if (x >= clip.Left && x < clip.Right && top <= bottom) {
        port.DrawLine({x, top}, {x, bottom});
        const int tip = Span.Top > Span.Bottom ? bottom : top;
        if (Span.Top != Span.Bottom && tip > clip.Top && tip < clip.Bottom)
            port.DrawLine({x - TipTick, tip}, {x + TipTick + 1, tip});
    }
}

TGraphFWHHList TGraphFWHHList::CreateFromStream(TBaseStream& stream)
{
    stream.ReadByte();
    const std::uint16_t flags = stream.ReadWord();
    return {ReadRecords(stream, TGraphFWHH::CreateFromStream), flags};
}

void TGraphFWHHList::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(1);
    stream.WriteWord(Flags);
    WriteRecords(stream, Marks);
}

void TGraphFWHHList::SetFlags(std::uint16_t flags)
{
    Flags = flags;
    for (TGraphFWHH& mark : Marks)
        mark.Flags = flags;
}

void TGraphFWHHList::Draw(TGraphPort& port, const TRRect& plot) const
{
    if (Flags & ShownBits)
        for (const TGraphFWHH& mark : Marks)
            mark.Draw(port, plot);
}

} // namespace qor::spectra
