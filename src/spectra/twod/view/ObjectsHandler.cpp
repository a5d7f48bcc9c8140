#include "spectra/twod/view/ObjectsHandler.h"

#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Transform.h"
#include "spectra/Geometry.h"
#include "spectra/twod/model/Params.h"

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

template <typename Record>
void ReadOptional(TBaseStream& stream, std::optional<Record>& record)
{
    if (stream.ReadBoolean())
        record.emplace().ReadFrom(stream);
}

template <typename Record>
void WriteOptional(TBaseStream& stream, const std::optional<Record>& record)
{
    stream.WriteBoolean(record.has_value());
    if (record)
        record->WriteTo(stream);
}

} // namespace

TD2GraphObjectsHandler::TD2GraphObjectsHandler(int resolution)
    : m_labelFont({.Size = TD2EnvParams::SmallFontSize}, resolution)
{}

void TD2GraphObjectsHandler::ReadFrom(TBaseStream& stream)
{
    SkipSectionHeader(stream);
    if (EnterSection(stream)) {
        SkipSection(stream);
        DataRect = ReadDataRect(stream);
        ReadOptional(stream, Annotations);
        ReadLegacyRect(stream);
    } else {
        DataRect = ReadLegacyRect(stream);
    }
    OwnsData = stream.ReadBoolean();
    ReadOptional(stream, Peaks);
    ReadOptional(stream, SecondPeaks);
    ReadOptional(stream, Assignments);
    if (stream.ReadBoolean())
        TD2Area().ReadItems(stream);

    const int resolution = m_labelFont.Resolution();
    m_labelFont = TFontStyle(stream);
    m_labelFont.SetResolution(resolution);
    for (TPenStyle* pen : {&m_labelPen, &m_secondPen, &m_areaPen})
        *pen = TPenStyle(stream);
}

void TD2GraphObjectsHandler::WriteTo(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord(2);
    WriteDataRect(stream, DataRect);
    WriteOptional(stream, Annotations);
    marker.EndSection();

    WriteLegacyRect(stream, DataRect);
    stream.WriteBoolean(OwnsData);
    WriteOptional(stream, Peaks);
    WriteOptional(stream, SecondPeaks);
    WriteOptional(stream, Assignments);
    stream.WriteBoolean(false); // The area of older files.
    m_labelFont.WriteTo(stream);
    for (const TPenStyle* pen : {&m_labelPen, &m_secondPen, &m_areaPen})
        pen->WriteTo(stream);
    marker.EndSection();
}

void TD2GraphObjectsHandler::SetOptions(const TD2LabelOptions& options)
{
    m_options = options;
    m_laidOutFor.reset();
}

void TD2GraphObjectsHandler::ApplyPreferences(const TD2EnvParams& preferences)
{
    m_labelFont = TFontStyle(preferences.LabelFont, m_labelFont.Resolution());
    m_labelPen.Info = m_secondPen.Info = m_areaPen.Info = preferences.LabelLinePen;
    m_laidOutFor.reset();
}

void TD2GraphObjectsHandler::Layout(const TRect& raster)
{
    if (std::exchange(m_laidOutFor, raster) != raster)
        Labels.Rebuild(raster, VisibleLabels(raster), m_labelFont);
}

std::vector<TD2Label> TD2GraphObjectsHandler::VisibleLabels(const TRect& raster) const
{
    if (!m_options.ShowLabels || !Peaks)
        return {};
    TRRect visible = DataRect;
    NormalizeRealRect(visible);
    const TRMapping mapping = RealRectMapping(DataRect, RectToRealRect(raster));

    std::vector<TD2Label> labels;
    for (int index = 0; index < std::ssize(Peaks->Items()); ++index) {
        const TD2RealPeakInfo& peak = Peaks->Items()[index];
        TRPoint position = m_options.Format.SwapAxes ? TRPoint(peak.X, peak.Y) : TRPoint(peak.Y, peak.X);
        if (!PointInRealRect(visible, position))
            continue;
        MapRealPoint(position, mapping);
        labels.push_back({index, peak.Height, RoundRealPoint(position), LabelText(index), {}});
    }
    return labels;
}

std::string TD2GraphObjectsHandler::LabelText(int peak) const
{
    std::string text = PeakLabelText(Peaks->Items()[peak], m_options.Format);
    const auto add = [&text](const std::string& part) { text += text.empty() || part.empty() ? part : ' ' + part; };
    if (m_options.ShowAssignments && Assignments)
        add(AssignmentText(*Assignments, peak));
    if (m_options.ShowAnnotations && Annotations)
        add(Annotations->FindPeakText(peak));
    return text.substr(0, MaxLabelLength);
}

void TD2GraphObjectsHandler::Draw(TGraphPort& port) const
{
    m_labelPen.SelectInto(port);
    m_labelFont.SelectInto(port);
    Labels.Draw(port);
    m_areaPen.SelectInto(port);
}

} // namespace qor::spectra
