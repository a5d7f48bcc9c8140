#include "lib/window/objects/Scroller.h"

#include "lib/window/objects/Placeholders.h"
#include "lib/window/objects/Window.h"
#include "platform/gui/drawing/DeviceContext.h"

#include <algorithm>
#include <cstdlib>

namespace qor::window {

using namespace gui;

namespace {

/// The step for a mouse at `mouse` on an axis whose client area ends at `edge`.
int AutoScrollStep(int mouse, int edge, int line, int page)
{
    constexpr int PixelsPerLine = 10;
    const auto step = [&](int distance) { return std::max(line, std::min(page, distance / PixelsPerLine * line)); };
    if (mouse < 0)
        return -step(-mouse);
    return mouse > edge ? step(mouse - edge) : 0;
}

int Clamp(int position, int range)
{
    return std::max(0, std::min(position, range));
}

} // namespace

TScroller::TScroller(TWindow& window, int xUnit, int yUnit, int xRange, int yRange)
    : Unit{xUnit, yUnit}, m_window(window), m_range{xRange, yRange}
{
    SetBarRanges();
}

TPoint TScroller::PixelsToUnits(TPoint pixels) const
{
    return {Unit.X > 0 ? pixels.X / Unit.X : 0, Unit.Y > 0 ? pixels.Y / Unit.Y : 0};
}

void TScroller::SetRange(int xRange, int yRange)
{
    m_range = {xRange, yRange};
    SetBarRanges();
    SetBarPositions(m_position);
    ScrollTo(std::min(xRange, m_position.X), std::min(yRange, m_position.Y));
    Announce(ScrolledX | ScrolledY, false);
}

void TScroller::SetBarRanges()
{
    const TPoint pixels = UnitsToPixels(m_range);
    const auto setRanges = [&] {
        m_window.HorzScrollBar().SetRange(pixels.X > 0 ? pixels.X + m_window.ClientWidth() : 0);
        m_window.VertScrollBar().SetRange(pixels.Y > 0 ? pixels.Y + m_window.ClientHeight() : 0);
    };

    // A bar that comes or goes changes the client area, from which the other's range was taken.
    const TRect client = m_window.ClientRect();
    setRanges();
    if (m_window.ClientRect() != client)
        setRanges();
}

void TScroller::SetPageSize()
{
    if (m_window.Width() != 0 && m_window.Height() != 0 && Unit.X > 0 && Unit.Y > 0)
        Page = PixelsToUnits({m_window.Width() + 1, m_window.Height() + 1}) - TPoint{1, 1};
}

void TScroller::ScrollTo(int x, int y)
{
    TPoint target{Clamp(x, m_range.X), Clamp(y, m_range.Y)};
    if (target == m_position)
        return;

    const TPoint distance = target - m_position;
    if (AutoOrigin || (std::abs(distance.X) < Page.X && std::abs(distance.Y) < Page.Y)) {
        SetBarPositions(target);
        target = PixelsToUnits({m_window.HorzScrollBar().Position(), m_window.VertScrollBar().Position()});
    } else {
        m_window.Invalidate();
    }

    const WPARAM changed = (target.X != m_position.X ? ScrolledX : 0) | (target.Y != m_position.Y ? ScrolledY : 0);
    m_position = target;
    if (changed && m_window.HandleAllocated()) {
        m_window.Update();
        Announce(changed, true);
    }
}

void TScroller::AutoScroll()
{
    if (!AutoMode)
        return;
    const TPoint mouse = m_window.ScreenToClient(GetCursorPos());
    ScrollBy(AutoScrollStep(mouse.X, m_window.ClientWidth(), Line.X, Page.X),
             AutoScrollStep(mouse.Y, m_window.ClientHeight(), Line.Y, Page.Y));
}

void TScroller::HScroll(int code, int thumbPosition)
{
    Scroll(&TPoint::X, code, thumbPosition);
}

void TScroller::VScroll(int code, int thumbPosition)
{
    Scroll(&TPoint::Y, code, thumbPosition);
}

void TScroller::Scroll(TAxis axis, int code, int thumbPosition)
{
    if (code == SB_THUMBPOSITION || (code == SB_THUMBTRACK && TrackMode)) {
        TPoint target = m_position;
        target.*axis = PixelsToUnits({thumbPosition, thumbPosition}).*axis;
        ScrollTo(target.X, target.Y);
    } else if (code >= SB_LINEUP && code <= SB_PAGEDOWN) {
        const int size = (code == SB_LINEUP || code == SB_LINEDOWN ? Line : Page).*axis;
        TPoint step;
        step.*axis = code == SB_LINEUP || code == SB_PAGEUP ? -size : size;
        ScrollBy(step.X, step.Y);
    }
}

void TScroller::BeginPaint(HDC dc) const
{
    if (AutoOrigin)
        SetViewportOrg(dc, -UnitsToPixels(m_position));
}

void TScroller::EndPaint() const
{
    SetBarPositions(m_position);
}

void TScroller::SetBarPositions(TPoint position) const
{
    const TPoint pixels = UnitsToPixels(position);
    m_window.HorzScrollBar().SetPosition(pixels.X);
    m_window.VertScrollBar().SetPosition(pixels.Y);
}

void TScroller::Announce(WPARAM changed, bool scrolled) const
{
    if (TControl* parent = m_window.Parent())
        BroadcastToControls(*parent, WM_SCROLLED, changed, scrolled);
}

} // namespace qor::window
