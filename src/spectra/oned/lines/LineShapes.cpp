#include "spectra/oned/lines/LineShapes.h"

#include "lib/core/Coll.h"
#include "spectra/Geometry.h"
#include "spectra/oned/Records.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace qor::spectra {

using namespace core;
using std::numbers::pi;

namespace {

// How far outside the range a line still counts.
constexpr double CurveReach = 6, IntegralReach = 0.1;
constexpr double NegligibleShare = 1e-4;

class TStoredCurvePoints : public TColl<TCurvePoint>
{
public:
    using TColl::TColl;

protected:
    std::unique_ptr<TCurvePoint> LoadItem(TBaseStream& stream) override
    {
        return std::make_unique<TCurvePoint>(TCurvePoint{stream.ReadSingle(), stream.ReadByte()});
    }

    void StoreItem(TBaseStream& stream, const TCurvePoint* point) const override
    {
        stream.WriteSingle(point->Value);
        stream.WriteByte(point->Flags);
    }
};

bool IsNear(const TSimVImpulse& line, TValueRange range, double reach)
{
    return range.Span() > 0 && line.Position >= range.Low - reach && line.Position <= range.High + reach;
}

void AddTop(TCurvePoint& point, const TSimVImpulse& line)
{
    if ((point.Flags & TCurvePoint::TopFlag) && std::abs(line.PeakHeight) <= std::abs(point.Value))
        return;
    point.Value = line.PeakHeight;
    point.Flags |= line.Kind | TCurvePoint::TopFlag;
}

/// `offset` is the line's distance from the first point, and `step` that between two points.
void AddLine(std::vector<TCurvePoint>& points, const TSimVImpulse& line, double offset, double step, double negligible)
{
    const int count = static_cast<int>(points.size()), centre = RoundToUnits(offset / step);
    if (centre >= 0 && centre < count)
        AddTop(points[centre], line);
    if (negligible >= 1)
        return;

    const double sharpness = line.LineWidth > 0 ? 2.0 / line.LineWidth : 1;
    const double top = line.LineWidth > 0 ? line.Intensity * sharpness / pi : line.Intensity;
    const double firstDistance = std::abs(step * (centre + 1) - offset);
    for (int away = std::max({1, -centre, centre - count + 1}); away <= std::max(centre, count - 1 - centre); ++away) {
        const double value = top / (std::pow(sharpness * (firstDistance + (away - 1) * step), 2) + 1);
        for (const int index : {centre - away, centre + away}) {
            if (index < 0 || index >= count)
                continue;
            if (!(points[index].Flags & TCurvePoint::TopFlag))
                points[index].Value += static_cast<float>(value);
            points[index].Flags |= line.Kind;
        }
        if (std::abs(value) <= negligible)
            return;
    }
}

} // namespace

TRCPoints TRCPoints::Create(int count, const TImpulseCollection& lines, TValueRange positions, TValueRange heights)
{
    TRCPoints curve{std::vector<TCurvePoint>(count)};
    for (const TSimVImpulse& line : lines)
        if (IsNear(line, positions, CurveReach))
            AddLine(curve.Points, line, static_cast<double>(line.Position) - positions.Low, positions.Span() / count,
                    heights.Span() * NegligibleShare);
    return curve;
}

TRCPoints TRCPoints::CreateFromStream(TBaseStream& stream)
{
    TStoredCurvePoints stored(0, 1);
    stored.ReadItems(stream);
    // The count is repeated here.
    stream.ReadCardinal();
    TRCPoints curve;
    for (int index = 0; index < stored.Count(); ++index)
        curve.Points.push_back(*stored.ItemAt(index));
    return curve;
}

void TRCPoints::WriteTo(TBaseStream& stream) const
{
    TStoredCurvePoints stored(static_cast<int>(Points.size()), 1);
    for (const TCurvePoint& point : Points)
        stored.Add(std::make_unique<TCurvePoint>(point));
    stored.WriteTo(stream);
    stream.WriteInteger(stored.Count());
}

TRealIntegral TRealIntegral::Create(const TRect& plot, const TImpulseCollection& lines, TValueRange positions)
{
    const int count = plot.Width() + 1;
    const double step = positions.Span() / count;
    TRealIntegral integral{plot, std::vector<float>(count)};
    for (const TSimVImpulse& line : lines) {
        if (!IsNear(line, positions, IntegralReach))
            continue;
        const int centre = count - 1 - RoundToUnits((line.Position - positions.Low) / step);
        // A line without width is a step.
        const auto upTo = [&](int index) {
            return line.Intensity / pi * std::atan2(2 * step * (index - centre), std::max(line.LineWidth, 0.0F));
        };
        const double atLeftEdge = upTo(0);
        for (int index = 0; index < count; ++index)
            integral.Values[index] += static_cast<float>(upTo(index) - atLeftEdge);
    }
    return integral;
}

TRealIntegral TRealIntegral::CreateFromStream(TBaseStream& stream)
{
    TRealIntegral integral;
    TRect& rect = integral.Rect;
    const int count = std::max(stream.ReadInt16(), 0);
    ReadInt16s(stream, {&rect.Left, &rect.Top, &rect.Right, &rect.Bottom});
    integral.Values.resize(stream.CanRead(count, sizeof(float)) ? count : 0);
    for (float& value : integral.Values)
        value = stream.ReadSingle();
    return integral;
}

void TRealIntegral::WriteTo(TBaseStream& stream) const
{
    WriteInt16s(stream, {static_cast<int>(Values.size()), Rect.Left, Rect.Top, Rect.Right, Rect.Bottom});
    for (const float value : Values)
        stream.WriteSingle(value);
}

} // namespace qor::spectra
