#include "spectra/twod/view/Trace.h"

#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Transform.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/Geometry.h"
#include "spectra/twod/model/Collections.h"

namespace qor::spectra {

using namespace core;
using namespace graphics;

void TD2D1GraphSpectrum::ReadFrom(TBaseStream& stream)
{
    constexpr int NodeSize = 12;
    EnterRecord(stream);
    Kind = stream.ReadByte();
    if (!stream.ReadBoolean())
        return;
    EnterRecord(stream);
    Nodes.emplace().Direction = stream.ReadValue<TTraceDirection>();
    const int count = stream.ReadLongInt();
    if (!stream.CanRead(count, NodeSize))
        return;
    Nodes->Points.resize(count);
    for (TRPoint& point : Nodes->Points) {
        TPoint lastLayout;
        ReadItem(stream, point);
        ReadItem(stream, lastLayout);
    }
}

void TD2D1GraphSpectrum::WriteTo(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord();
    stream.WriteByte(Kind);
    stream.WriteBoolean(Nodes.has_value());
    if (Nodes) {
        const std::vector<TPoint> laidOut = DevicePoints();
        marker.BeginRecord();
        stream.WriteValue(Nodes->Direction);
        stream.WriteLongInt(static_cast<int>(laidOut.size()));
        for (std::size_t index = 0; index < laidOut.size(); ++index) {
            WriteItem(stream, Nodes->Points[index]);
            WriteItem(stream, laidOut[index]);
        }
        marker.EndSection();
    }
    marker.EndSection();
}

std::vector<TPoint> TD2D1GraphSpectrum::DevicePoints() const
{
    constexpr int Inset = 3;
    if (!Nodes)
        return {};
    const TRect strip = m_frame.Inflated(Nodes->Direction == TTraceDirection::Horizontal ? -Inset : 0,
                                         Nodes->Direction == TTraceDirection::Vertical ? -Inset : 0);
    const TRMapping mapping = RealRectMapping({0, 0, 100, 100}, RectToRealRect(strip));
    std::vector<TPoint> points;
    for (TRPoint point : Nodes->Points) {
        MapRealPoint(point, mapping);
        points.push_back(RoundRealPoint(point));
    }
    return points;
}

void TD2D1GraphSpectrum::Draw(TGraphPort& port) const
{
    if (const std::vector<TPoint> points = DevicePoints(); points.size() > 1)
        port.DrawPolyline(points);
}

} // namespace qor::spectra
