#include "graphics/objects/ArrowStyle.h"

#include "graphics/geometry/Points.h"
#include "graphics/objects/GeomShape.h"
#include "graphics/objects/MixedFields.h"
#include "graphics/ports/GraphPort.h"
#include "graphics/units/Units.h"
#include "lib/core/Stream.h"

#include <algorithm>
#include <cmath>

namespace qor::graphics {

namespace {

/// Limits how far the two lines of a double body part at a sharp corner.
constexpr float LeastMitreCosine = 0.25F;

constexpr std::array Sizes{&TGrArrowInfo::BodyWidth, &TGrArrowInfo::HeadWidth, &TGrArrowInfo::HeadHeight};

using TPath = std::vector<TRPoint>;

TPath ToPath(std::span<const TPoint> points)
{
    TPath path;
    for (const TPoint point : points) {
        if (path.empty() || path.back() != PointToRealPoint(point))
            path.push_back(PointToRealPoint(point));
    }
    return path;
}

std::vector<TPoint> Rounded(const TPath& path)
{
    std::vector<TPoint> points(path.size());
    std::ranges::transform(path, points.begin(), RealPointToPoint);
    return points;
}

/// The parallel path on the upper side, or on the lower for a negative distance.
TPath Parallel(const TPath& path, float distance)
{
    TPath parallel;
    for (std::size_t i = 0; i < path.size(); ++i) {
        const std::size_t from = std::max<std::size_t>(i, 1) - 1;
        const std::size_t to = std::min(i + 1, path.size() - 1);
        const TRPoint in = UnitDirection(path[from], path[from + 1]);
        const TRPoint along = UnitDirection({}, in + UnitDirection(path[to - 1], path[to]));
        const float cosine = std::max(along.X * in.X + along.Y * in.Y, LeastMitreCosine);
        parallel.push_back(path[i] - PerpendicularVector(along) * (distance / cosine));
    }
    return parallel;
}

/// Takes a length off the end of the path, which keeps at least its first point.
void Shorten(TPath& path, float length)
{
    while (path.size() > 1 && length > 0) {
        const TRPoint end = path.back();
        path.pop_back();
        const float segment = RealPointDistance(end, path.back());
        if (segment > length)
            path.push_back(PointTowards(path.back(), end, length));
        length -= segment;
    }
}

TRPoint DirectionAtEnd(TPath path, float headLength)
{
    const TRPoint tip = path.back();
    Shorten(path, std::max(headLength, 1.0F));
    return UnitDirection(path.back(), tip);
}

/// Draws one arrow. Each head is worked out at the end of its path, so the paths are reversed for those at the start.
class TArrowPainter
{
public:
    TArrowPainter(TGraphPort& port, float headLength, float headHeight, float bodyWidth)
        : m_port(port), m_headLength(headLength), m_headHeight(headHeight), m_halfBody(bodyWidth / 2)
    {}

    void Draw(TPath centre, const std::array<std::uint8_t, 4>& heads)
    {
        m_lines = m_halfBody > 0 ? std::vector{Parallel(centre, m_halfBody), Parallel(centre, -m_halfBody)}
                                 : std::vector<TPath>{centre};
        AddHeads(centre, {heads[ArrowSlot::EndFirstLine], heads[ArrowSlot::EndSecondLine]}, 1);
        std::ranges::reverse(centre);
        std::ranges::for_each(m_lines, std::ranges::reverse);
        AddHeads(centre, {heads[ArrowSlot::StartFirstLine], heads[ArrowSlot::StartSecondLine]}, -1);

        for (TPath& line : m_lines) {
            std::ranges::reverse(line);
            m_port.DrawPolyline(Rounded(line));
        }
        DrawHeads();
    }

private:
    struct THead
    {
        TPath Outline;
        bool Filled = false;
    };

    static int ShapeOf(std::uint8_t head) { return head & ArrowHead::ShapeMask; }

    void AddHeads(const TPath& centre, std::array<std::uint8_t, 2> heads, float upperSign)
    {
        const auto block = std::ranges::find(heads, ArrowHead::Block, ShapeOf);
        if (block != heads.end()) {
            const float height = m_halfBody + m_headHeight;
            AddHead(centre, *block, height);
            // The lines end where they meet the barbs.
            for (TPath& line : m_lines)
                Shorten(line, height > 0 ? m_headLength * m_halfBody / height : 0);
            return;
        }
        for (std::size_t i = 0; i < m_lines.size(); ++i) {
            if (ShapeOf(heads[i]) == ArrowHead::None)
                continue;
            AddHead(m_lines[i], heads[i], upperSign * m_headHeight);
            if (m_heads.back().Filled)
                Shorten(m_lines[i], m_headLength);
        }
    }

    void AddHead(const TPath& line, std::uint8_t head, float height)
    {
        const TRPoint tip = line.back();
        const TRPoint direction = DirectionAtEnd(line, m_headLength);
        const TRPoint base = tip - direction * m_headLength;
        const TRPoint side = PerpendicularVector(direction) * height;
        const bool filled = head & ArrowHead::Filled;

        TPath outline{base - side, tip, base + side};
        if (ShapeOf(head) == ArrowHead::UpperBarb)
            outline.back() = filled ? base : tip;
        else if (ShapeOf(head) == ArrowHead::LowerBarb)
            outline.front() = filled ? base : tip;
        if (filled)
            outline.push_back(TRPoint(outline.front()));
        m_heads.push_back({std::move(outline), filled});
    }

    void DrawHeads()
    {
        const TGrPenInfo pen = m_port.Pen.Info;
        if (pen.Style == TLineStyle::None)
            return;
        m_port.Pen.SetSolid(pen.Width, pen.Color);
        m_port.Brush.SetSolid(pen.Color);
        for (const THead& head : m_heads) {
            if (head.Filled)
                m_port.DrawPolygon(Rounded(head.Outline));
            else
                m_port.DrawPolyline(Rounded(head.Outline));
        }
        m_port.Pen.SetInfo(pen);
    }

    TGraphPort& m_port;
    float m_headLength;
    float m_headHeight;
    float m_halfBody;
    std::vector<TPath> m_lines;
    std::vector<THead> m_heads;
};

} // namespace

void MergeArrowInfo(TGrArrowInfo& target, const TGrArrowInfo& other)
{
    for (std::size_t slot = 0; slot < target.Heads.size(); ++slot)
        MergeField(target.Heads[slot], other.Heads[slot], ArrowHead::Mixed);
    for (const auto size : Sizes)
        MergeField(target.*size, other.*size, MixedArrowInfo.*size);
}

void ApplyArrowInfo(TGrArrowInfo& target, const TGrArrowInfo& source)
{
    for (std::size_t slot = 0; slot < target.Heads.size(); ++slot)
        ApplyField(target.Heads[slot], source.Heads[slot], ArrowHead::Mixed);
    for (const auto size : Sizes)
        ApplyField(target.*size, source.*size, MixedArrowInfo.*size);
}

int CompareArrowInfo(const TGrArrowInfo& a, const TGrArrowInfo& b)
{
    return (a > b) - (a < b);
}

void WriteArrowInfo(core::TBaseStream& stream, const TGrArrowInfo& info)
{
    stream.WriteValue(info.Heads);
    for (const auto size : Sizes)
        stream.WriteInt16(info.*size);
}

TGrArrowInfo ReadArrowInfo(core::TBaseStream& stream)
{
    TGrArrowInfo info;
    info.Heads = stream.ReadValue<decltype(info.Heads)>();
    for (const auto size : Sizes)
        info.*size = stream.ReadInt16();
    return info;
}

TArrowStyle::TArrowStyle(const TGrArrowInfo& info, int resolution)
    : TGraphStyle(TStyleKind::Arrow), Info(info), m_resolution(resolution)
{}

TArrowStyle::TArrowStyle(core::TBaseStream& stream)
    : TGraphStyle(TStyleKind::Arrow, stream), Info(ReadArrowInfo(stream)), m_resolution(stream.ReadInt16())
{}

float TArrowStyle::ToLogical(int points, float scale) const
{
    return ConvertUnitValue(TUnit::Point, TUnit::Inch, IntToReal(std::max(points, 0))) * IntToReal(m_resolution) *
           scale;
}

void TArrowStyle::Draw(TGraphPort& port, std::span<const TPoint> path, float scale) const
{
    TPath centre = ToPath(path);
    if (centre.size() < 2) {
        port.DrawPolyline(path);
        return;
    }
    TArrowPainter(port, ToLogical(Info.HeadWidth, scale), ToLogical(Info.HeadHeight, scale), BodyWidth(scale))
        .Draw(std::move(centre), Info.Heads);
}

float TArrowStyle::Overhang(float scale) const
{
    const float body = BodyWidth(scale) / 2 / LeastMitreCosine;
    if (!Info.HasStartHead() && !Info.HasEndHead())
        return body;
    return body + std::hypot(ToLogical(Info.HeadWidth, scale), ToLogical(Info.HeadHeight, scale));
}

TRPoint TArrowStyle::HeadDirection(const TGeomShape& chain, bool atEnd, int penWidth) const
{
    TPath path = ToPath(chain.Flatten());
    if (path.empty())
        return {};
    if (!atEnd)
        std::ranges::reverse(path);
    return DirectionAtEnd(std::move(path), std::max(ToLogical(Info.HeadWidth, 1), IntToReal(penWidth)));
}

void TArrowStyle::WriteTo(core::TBaseStream& stream) const
{
    TGraphStyle::WriteTo(stream);
    WriteArrowInfo(stream, Info);
    stream.WriteInt16(m_resolution);
}

std::unique_ptr<TGraphStyle> TArrowStyle::Clone() const
{
    return std::make_unique<TArrowStyle>(*this);
}

int TArrowStyle::Compare(const TGraphStyle& other) const
{
    const int byKind = TGraphStyle::Compare(other);
    return byKind != 0 ? byKind : CompareArrowInfo(Info, static_cast<const TArrowStyle&>(other).Info);
}

} // namespace qor::graphics
