#include "graphics/ports/WindowPort.h"

#include "platform/gui/Control.h"

namespace qor::graphics {

using namespace qor::gui;

namespace {

/// A buffer starts at a multiple of the hatch patterns' size, so that they line up with the window's.
constexpr int PatternSize = 8;

int AlignedDown(int position)
{
    return position & -PatternSize;
}

/// Copies between two contexts in device pixels, whatever their mappings.
void CopyPixels(HDC target, const TRect& rect, HDC source, TPoint from)
{
    const TSavedDC savedTarget(target);
    const TSavedDC savedSource(source);
    SetMapping(target, {});
    SetMapping(source, {});
    BitBlt(target, rect, source, from);
}

void CopyMapping(HDC target, HDC source, TPoint shift)
{
    TMapping mapping = GetMapping(source);
    mapping.ViewportOrg += shift;
    SetMapping(target, mapping);
}

} // namespace

TWindowPort::TWindowPort(TControl* control) : Control(control)
{
    Kind |= PortKindWindow;
}

TWindowPort::~TWindowPort()
{
    EndBuffering();
}

void TWindowPort::AttachDC(HDC dc)
{
    EndBuffering();
    if (ClipToClient && Control && Control->HandleAllocated())
        IntersectClipRect(dc, DPtoLP(dc, Control->ClientRect()));
    TDCPort::AttachDC(dc);
}

void TWindowPort::DetachDC()
{
    EndBuffering();
    TDCPort::DetachDC();
}

bool TWindowPort::BeginBuffering(bool copyScreen)
{
    if (!DC || Buffering)
        return true;
    const TRect clip = GetDeviceClipBox(DC);
    const TRect covered{AlignedDown(clip.Left), AlignedDown(clip.Top), clip.Right, clip.Bottom};
    BufferBitmap.Reset(CreateCompatibleBitmap(DC, covered.Size()));
    if (!BufferBitmap)
        return false;

    BufferDC.Reset(CreateCompatibleDC(DC));
    WindowDC = std::exchange(DC, BufferDC.Get());
    m_bufferOrigin = covered.TopLeft();
    m_bufferHoldsScreen = copyScreen;
    SelectObject(DC, BufferBitmap.Get());
    gui::SelectPalette(DC, SelectedPalette);
    CopyMapping(DC, WindowDC, -m_bufferOrigin);
    CopyStateTo(DC);
    if (copyScreen)
        CopyPixels(DC, TRect::At({}, covered.Size()), WindowDC, m_bufferOrigin);
    ChangedRect = {};
    TrackChanges = Buffering = true;
    return true;
}

void TWindowPort::FlushBuffer()
{
    if (!Buffering || ChangedRect.IsEmpty())
        return;
    // Antialiased edges lie just outside what was tracked, but only a copy of the screen is sound to show there.
    const int fringe = m_bufferHoldsScreen ? 1 : 0;
    const TRect changed = std::exchange(ChangedRect, {}).Inflated(fringe, fringe).Moved(m_bufferOrigin);
    const TRect shown = changed.Intersected(GetDeviceClipBox(WindowDC));
    CopyPixels(WindowDC, shown, DC, shown.TopLeft() - m_bufferOrigin);
}

void TWindowPort::EndBuffering()
{
    if (!std::exchange(Buffering, false))
        return;
    DC = std::exchange(WindowDC, {});
    CopyMapping(DC, BufferDC.Get(), m_bufferOrigin);
    CopyStateTo(DC);
    BufferDC.Reset();
    BufferBitmap.Reset();
    TrackChanges = false;
    ChangedRect = {};
}

void TWindowPort::AddChangedRect(const TRect& rect)
{
    if (TrackChanges && !rect.IsEmpty())
        TDCPort::AddChangedRect(rect);
}

TRect TWindowPort::GetChangedRect() const
{
    return TrackChanges && DC && !ChangedRect.IsEmpty() ? DPtoLP(DC, ChangedRect) : TRect{};
}

} // namespace qor::graphics
