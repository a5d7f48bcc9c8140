#pragma once

#include "lib/core/RealPoint.h"
#include "lib/core/Stream.h"
#include "platform/system/Points.h"

#include <optional>

namespace qor::graphics {
class TGraphPort;
}

namespace qor::spectra {

enum class TTraceDirection : std::uint8_t
{
    Vertical = 16,
    Horizontal = 32
};

struct TD2D1NodesCollection
{
    TTraceDirection Direction = TTraceDirection::Horizontal;
    /// In per cent of the strip's width and height.
    std::vector<TRPoint> Points;
};

/// A one-dimensional trace in a strip beside the raster.
class TD2D1GraphSpectrum
{
public:
    /// Only stored.
    std::uint8_t Kind = 0;
    std::optional<TD2D1NodesCollection> Nodes;

    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    bool HasNodes() const { return Nodes && !Nodes->Points.empty(); }
    const TRect& Frame() const { return m_frame; }
    void SetFrame(const TRect& frame) { m_frame = frame; }
    /// Where the nodes lie in the frame.
    std::vector<TPoint> DevicePoints() const;
    /// Uses the port's pen.
    void Draw(graphics::TGraphPort& port) const;

private:
    TRect m_frame{0, 0, 10, 10};
};

} // namespace qor::spectra
