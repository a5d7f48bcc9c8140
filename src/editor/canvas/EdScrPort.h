#pragma once

#include "graphics/ports/WindowPort.h"
#include "graphics/units/Units.h"

namespace qor::editor {

/// Maps a logical workspace onto the whole client area of a control. It draws either in pixels or in logical units,
/// and starts in pixels each time it is attached.
class TEdScrPort : public graphics::TWindowPort
{
public:
    explicit TEdScrPort(gui::TControl* control);

    TSize LogicalExtent() const { return m_extent; }
    /// Each side is at least 1.
    void SetLogicalExtent(TSize extent);
    bool InLogicalMode() const { return m_logicalMode; }
    /// Lets another port, which is attached, draw in this one's logical units.
    void ApplyMappingTo(graphics::TDCPort& other) const;

    TPoint ToDevice(TPoint point) const;
    TRect ToDevice(const TRect& rect) const;
    TPoint ToLogical(TPoint point) const;
    TRect ToLogical(const TRect& rect) const;

    void ToDevicePoints(std::span<TPoint> points) override;
    void ToLogicalPoints(std::span<TPoint> points) override;
    void UseDeviceUnits() override;
    void UseLogicalUnits() override;
    void AttachDC(gui::HDC dc) override;

private:
    TSize DeviceExtent() const;

    bool m_logicalMode = false;
    TSize m_extent{graphics::LogicalSpaceSize, graphics::LogicalSpaceSize};
};

} // namespace qor::editor
