#include "spectra/oned/Curve.h"

#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/Geometry.h"
#include "spectra/oned/Records.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

constexpr std::uint8_t PlainForm = 0, ScaledForm = 1;
constexpr double LargestStoredValue = 32766;
constexpr float CrossHalfSizeInPoints = 1.5F;

TSpVisNodesColl ReadPlain(TBaseStream& stream, std::uint32_t count)
{
    TSpVisNodesColl nodes(stream.CanRead(count, sizeof(TRPoint)) ? count : 0);
    for (TRPoint& node : nodes)
        node = stream.ReadValue<TRPoint>();
    return nodes;
}

TSpVisNodesColl ReadScaled(TBaseStream& stream, std::uint32_t count)
{
    const TRPoint scale = ReadFinitePoint(stream);
    const auto read = [&stream](float factor) { return IntToReal(stream.ReadInt16()) / (factor == 0 ? 1 : factor); };
    TSpVisNodesColl nodes(stream.CanRead(count, 2 * sizeof(std::int16_t)) ? count : 0);
    for (TRPoint& node : nodes)
        node = {read(scale.X), read(scale.Y)};
    return nodes;
}

TSpVisNodesColl ReadNodes(TBaseStream& stream)
{
    stream.ReadByte();
    const std::uint8_t form = stream.ReadByte();
    const std::uint32_t count = stream.ReadCardinal();
    if (form == PlainForm)
        return ReadPlain(stream, count);
    return form == ScaledForm ? ReadScaled(stream, count) : TSpVisNodesColl{};
}

float StoredScale(const TSpVisNodesColl& nodes, float TRPoint::*axis)
{
    float largest = 0;
    for (const TRPoint& node : nodes)
        if (std::isfinite(node.*axis))
            largest = std::max(largest, std::abs(node.*axis));
    return largest > std::numeric_limits<float>::epsilon() ? static_cast<float>(LargestStoredValue / largest) : 1;
}

void WriteNodes(TBaseStream& stream, const TSpVisNodesColl& nodes)
{
    const TRPoint scale{StoredScale(nodes, &TRPoint::X), StoredScale(nodes, &TRPoint::Y)};
    stream.WriteByte(0);
    stream.WriteByte(ScaledForm);
    stream.WriteCardinal(static_cast<std::uint32_t>(nodes.size()));
    stream.WriteValue(scale);
    for (const TRPoint node : nodes)
        WriteInt16s(stream, {RoundToUnits(node.X * scale.X), RoundToUnits(node.Y * scale.Y)});
}

/// Unlike `ClipSegmentToRect` it keeps what runs along the right or bottom edge, as a baseline does.
std::optional<std::pair<TPoint, TPoint>> VisiblePart(const TRect& frame, TPoint from, TPoint to)
{
    double enter = 0, leave = 1;
    const auto narrow = [&](int start, int run, int low, int high) {
        if (run == 0)
            return start >= low && start <= high;
        const double atLow = static_cast<double>(low - start) / run, atHigh = static_cast<double>(high - start) / run;
        enter = std::max(enter, std::min(atLow, atHigh));
        leave = std::min(leave, std::max(atLow, atHigh));
        return enter <= leave;
    };
    const TPoint run = to - from;
    if (!narrow(from.X, run.X, frame.Left, frame.Right) || !narrow(from.Y, run.Y, frame.Top, frame.Bottom))
        return std::nullopt;
    const auto at = [&](double share) {
        return from + TPoint{RoundToUnits(run.X * share), RoundToUnits(run.Y * share)};
    };
    return std::pair(at(enter), at(leave));
}

} // namespace

void TBaseSpCurve::ReadFrom(TBaseStream& stream)
{
    stream.ReadByte();
    Kind = stream.ReadValue<TCurveKind>();
    const TRRect frame = ReadFiniteRect(stream);
    Nodes = stream.ReadBoolean() ? std::optional(ReadNodes(stream)) : std::nullopt;
    SetFrame(frame);
}

void TBaseSpCurve::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(0);
    stream.WriteValue(Kind);
    stream.WriteValue(m_frame);
    stream.WriteBoolean(Nodes.has_value());
    if (Nodes)
        WriteNodes(stream, *Nodes);
}

void TBaseSpCurve::SetFrame(const TRRect& frame)
{
    m_frame = frame;
    m_devicePoints.clear();
    m_pieces.clear();
    if (!Nodes)
        return;
    m_devicePoints.reserve(Nodes->size());
    for (const TRPoint node : *Nodes)
        m_devicePoints.push_back(PlotPoint(frame, node));
    if (Kind == TCurveKind::Line || Kind == TCurveKind::FittedLine)
        BuildPieces();
}

void TBaseSpCurve::BuildPieces()
{
    const TRect frame = RoundRealRect(m_frame);
    for (std::size_t index = 1; index < m_devicePoints.size(); ++index) {
        const TPoint from = m_devicePoints[index - 1];
        const auto part = VisiblePart(frame, from, m_devicePoints[index]);
        if (!part)
            continue;
        if (m_pieces.empty() || !InPlot(frame, from))
            m_pieces.push_back({part->first});
        m_pieces.back().push_back(part->second);
    }
}

void TBaseSpCurve::Draw(TGraphPort& port) const
{
    if (Kind == TCurveKind::Sticks)
        DrawSticks(port);
    else if (Kind == TCurveKind::Dots || Kind == TCurveKind::Crosses)
        DrawMarks(port);
    for (const TSpVisPointsColl& piece : m_pieces)
        port.DrawPolyline(piece);
}

/// The first node gives the baseline.
void TBaseSpCurve::DrawSticks(TGraphPort& port) const
{
    if (m_devicePoints.size() < 2)
        return;
    const TRect frame = RoundRealRect(m_frame);
    const auto inside = [&frame](int y) { return std::min(std::max(y, frame.Top), frame.Bottom); };
    const int base = inside(m_devicePoints.front().Y);
    port.DrawLine({frame.Left, base}, {frame.Right, base});
    for (const auto [x, y] : std::span(m_devicePoints).subspan(1))
        if (x >= frame.Left && x <= frame.Right)
            port.DrawLine({x, inside(y)}, {x, base});
}

void TBaseSpCurve::DrawMarks(TGraphPort& port) const
{
    const bool crosses = Kind == TCurveKind::Crosses;
    const int before = crosses ? RoundToUnits(port.FromPoints(CrossHalfSizeInPoints)) : 0, after = crosses ? before : 1;
    const TRect frame = RoundRealRect(m_frame);
    port.Brush.SetSolid(port.Pen.Info.Color);
    for (const auto [x, y] : m_devicePoints) {
        if (!InPlot(frame, {x, y}))
            continue;
        port.DrawLine({x - before, y - before}, {x + after + 1, y + after + 1});
        port.DrawLine({x + after, y - before}, {x - before - 1, y + after + 1});
    }
}

TBaseSpectrum TBaseSpectrum::CreateFromStream(TBaseStream& stream)
{
    TBaseSpectrum curve;
    curve.ReadFrom(stream);
    stream.ReadByte();
    curve.Tag = stream.ReadByte();
    return curve;
}

void TBaseSpectrum::WriteTo(TBaseStream& stream) const
{
    TBaseSpCurve::WriteTo(stream);
    stream.WriteByte(0);
    stream.WriteByte(Tag);
}

} // namespace qor::spectra
