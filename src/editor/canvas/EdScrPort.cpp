#include "editor/canvas/EdScrPort.h"

#include "graphics/geometry/Numbers.h"
#include "platform/gui/Control.h"

#include <algorithm>

namespace qor::editor {

using namespace graphics;

namespace {

TSize AtLeastOne(TSize size)
{
    return {std::max(size.Width, 1), std::max(size.Height, 1)};
}

void Rescale(std::span<TPoint> points, TSize from, TSize to)
{
    const float scaleX = static_cast<float>(to.Width) / static_cast<float>(from.Width);
    const float scaleY = static_cast<float>(to.Height) / static_cast<float>(from.Height);
    for (TPoint& point : points)
        point = {RealToIntClamped(static_cast<float>(point.X) * scaleX),
                 RealToIntClamped(static_cast<float>(point.Y) * scaleY)};
}

TRect RectFrom(TPoint topLeft, TPoint bottomRight)
{
    return {topLeft.X, topLeft.Y, bottomRight.X, bottomRight.Y};
}

/// Leaves the viewport's origin alone, with which a buffer stands in for the window.
void MapLogically(TDCPort& port, TSize logical, TSize device)
{
    constexpr int FringePixels = 2;
    gui::SetMapping(port.DC, {gui::MM_ANISOTROPIC, {}, logical, gui::GetMapping(port.DC).ViewportOrg, device});
    port.ResolutionValue = LogicalResolution;
    port.Font.Changed = true;

    // An object that ends just outside the clip can still colour the pixels at its edge.
    const int fringe = DivRoundUp(FringePixels * logical.Width, device.Width);
    const TRect clip = gui::GetDeviceClipBox(port.DC);
    port.ClipBox = clip.IsEmpty() ? TRect{} : gui::DPtoLP(port.DC, clip).Inflated(fringe, fringe);
}

} // namespace

TEdScrPort::TEdScrPort(gui::TControl* control) : TWindowPort(control)
{
    Kind |= PortKindEditorScreen;
}

void TEdScrPort::SetLogicalExtent(TSize extent)
{
    m_extent = AtLeastOne(extent);
}

TSize TEdScrPort::DeviceExtent() const
{
    return AtLeastOne(Control ? Control->ClientRect().Size() : TSize{});
}

void TEdScrPort::ApplyMappingTo(TDCPort& other) const
{
    gui::SetViewportOrg(other.DC, {});
    MapLogically(other, m_extent, DeviceExtent());
}

TPoint TEdScrPort::ToDevice(TPoint point) const
{
    Rescale({&point, 1}, m_extent, DeviceExtent());
    return point;
}

TRect TEdScrPort::ToDevice(const TRect& rect) const
{
    return RectFrom(ToDevice(rect.TopLeft()), ToDevice(rect.BottomRight()));
}

TPoint TEdScrPort::ToLogical(TPoint point) const
{
    Rescale({&point, 1}, DeviceExtent(), m_extent);
    return point;
}

TRect TEdScrPort::ToLogical(const TRect& rect) const
{
    return RectFrom(ToLogical(rect.TopLeft()), ToLogical(rect.BottomRight()));
}

void TEdScrPort::ToDevicePoints(std::span<TPoint> points)
{
    Rescale(points, m_extent, DeviceExtent());
}

void TEdScrPort::ToLogicalPoints(std::span<TPoint> points)
{
    Rescale(points, DeviceExtent(), m_extent);
}

void TEdScrPort::UseDeviceUnits()
{
    m_logicalMode = false;
    gui::SetMapping(DC, {.ViewportOrg = gui::GetMapping(DC).ViewportOrg});
    UpdateResolution();
    ClipBox = gui::GetClipBox(DC);
}

void TEdScrPort::UseLogicalUnits()
{
    m_logicalMode = true;
    MapLogically(*this, m_extent, DeviceExtent());
}

void TEdScrPort::AttachDC(gui::HDC dc)
{
    TWindowPort::AttachDC(dc);
    UseDeviceUnits();
}

} // namespace qor::editor
