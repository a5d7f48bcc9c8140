#include "spectra/twod/model/Peaks.h"

#include "graphics/geometry/Rects.h"
#include "graphics/objects/GraphObject.h"
#include "spectra/Geometry.h"

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

constexpr std::uint8_t ClosedPolygon = 2;

enum class TPeakForm
{
    Current,
    Legacy
};

TD2RealIntInfo ReadIntegral(TBaseStream& stream, TPeakForm form)
{
    SkipSection(stream);
    TD2RealIntInfo integral{stream.ReadSingle(), ReadFiniteSingle(stream), {}};
    if (form == TPeakForm::Current) {
        integral.Outline.ReadItems(stream);
    } else {
        TD2PointColl points;
        points.ReadItems(stream);
        integral.Outline = TD2RPointCollection::CreateFromPoints(points);
    }
    return integral;
}

TD2RealPeakInfo ReadPeak(TBaseStream& stream, TPeakForm form)
{
    TD2RealPeakInfo peak;
    SkipSection(stream);
    if (stream.ReadBoolean())
        peak.Integral = ReadIntegral(stream, form);
    SkipSection(stream);
    for (float* coordinate : {&peak.X, &peak.Y})
        *coordinate = form == TPeakForm::Current ? ReadFiniteSingle(stream) : IntToReal(stream.ReadInt16());
    for (float* value : {&peak.F1Position, &peak.F2Position, &peak.Height})
        *value = ReadFiniteSingle(stream);
    if (form == TPeakForm::Legacy)
        stream.ReadSingle();
    return peak;
}

void ReadPeaks(TBaseStream& stream, TPeakForm form, TD2RealPeaksList& list)
{
    const int count = stream.ReadLongInt();
    if (!stream.CanRead(count))
        return;
    for (int index = 0; index < count && stream.IsOk(); ++index)
        list.Add(ReadPeak(stream, form));
}

void WritePeak(TBaseStream& stream, const TD2RealPeakInfo& peak)
{
    WriteEmptySection(stream);
    stream.WriteBoolean(peak.Integral.has_value());
    if (peak.Integral) {
        WriteEmptySection(stream);
        stream.WriteSingle(peak.Integral->Value1);
        stream.WriteSingle(peak.Integral->Volume);
        peak.Integral->Outline.WriteTo(stream);
    }
    WriteEmptySection(stream);
    for (const float value : {peak.X, peak.Y, peak.F1Position, peak.F2Position, peak.Height})
        stream.WriteSingle(value);
}

} // namespace

TD2RPointCollection TD2RPointCollection::CreateFromPoints(const TD2PointColl& points)
{
    TD2RPointCollection outline;
    for (const TPoint point : points)
        outline.AddOutlinePoint(PointToRealPoint(point));
    return outline;
}

void TD2RPointCollection::AddOutlinePoint(TRPoint point)
{
    if (Count() == 0)
        InsertAt(0, point);
    InsertAt(Count() - 1, point);
}

TRRect TD2RPointCollection::Bounds() const
{
    if (Count() == 0)
        return {};
    TRRect bounds(*begin(), *begin());
    for (const TRPoint point : *this)
        ExtendRealBounds(bounds, point);
    return bounds;
}

std::pair<int, std::vector<std::pair<int, int>>> TD2SubArea::Key() const
{
    std::vector<std::pair<int, int>> points;
    for (const TRPoint point : Outline)
        points.push_back(KeyOf(RoundRealPoint(point)));
    return {Outline.Count(), std::move(points)};
}

void TD2SubArea::ReadFrom(TBaseStream& stream)
{
    EnterRecord(stream);
    // The kind is always the same, and the bounds follow from the points.
    stream.ReadByte();
    stream.ReadValue<TRRect>();
    Outline.ReadItems(stream);
}

void TD2SubArea::WriteTo(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord();
    stream.WriteByte(ClosedPolygon);
    WriteDataRect(stream, Outline.Bounds());
    marker.EndSection();
    Outline.WriteTo(stream);
}

void TD2Area::ReadItems(TBaseStream& stream)
{
    EnterRecord(stream);
    Flags = stream.ReadByte();
    TD2SortedCollection::ReadItems(stream);
}

void TD2Area::WriteTo(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord();
    stream.WriteByte(Flags);
    marker.EndSection();
    TD2SortedCollection::WriteTo(stream);
}

void TD2RealPeaksList::Add(TD2RealPeakInfo peak)
{
    const auto position = [](const TD2RealPeakInfo& item) { return std::pair(item.X, item.Y); };
    const auto place = std::ranges::lower_bound(m_items, position(peak), std::greater{}, position);
    if (place == m_items.end() || position(*place) != position(peak))
        m_items.insert(place, std::move(peak));
}

void TD2RealPeaksList::ReadFrom(TBaseStream& stream)
{
    SkipSectionHeader(stream);
    if (EnterSection(stream)) {
        SkipSection(stream);
        ReadPeaks(stream, TPeakForm::Current, *this);
    }
    ReadPeaks(stream, TPeakForm::Legacy, *this);
}

void TD2RealPeaksList::WriteTo(TBaseStream& stream) const
{
    constexpr int LegacyPeakCount = 0;
    TD2WriteMarker marker(stream);
    marker.BeginRecord(2);
    stream.WriteLongInt(static_cast<int>(m_items.size()));
    for (const TD2RealPeakInfo& peak : m_items)
        WritePeak(stream, peak);
    marker.EndSection();
    stream.WriteLongInt(LegacyPeakCount);
    marker.EndSection();
}

std::string PeakLabelText(const TD2RealPeakInfo& peak, const TPeakLabelFormat& format)
{
    std::string text;
    const auto add = [&text](int decimals, double value) {
        text += (text.empty() ? "" : ", ") + FormatTrimmedReal(decimals, value);
    };
    const auto addPosition = [&](bool ofF1, TSpectralUnit unit) {
        const double factor = unit == TSpectralUnit::Ppm ? 1 : ofF1 ? format.F1Factor : format.F2Factor;
        add(unit == TSpectralUnit::Hertz ? 1 : 2, (ofF1 ? peak.F1Position : peak.F2Position) * factor);
    };
    if (format.ShowF1Position)
        addPosition(!format.SwapAxes, format.F1Units);
    if (format.ShowF2Position)
        addPosition(format.SwapAxes, format.F2Units);
    if (format.ShowHeight)
        add(2, double{peak.Height} * format.HeightFactor);
    if (format.ShowVolume && peak.Integral)
        add(2, peak.Integral->Volume);
    return text.substr(0, MaxLabelLength);
}

} // namespace qor::spectra
