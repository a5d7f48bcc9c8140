#pragma once

#include "lib/core/BaseObject.h"
#include "platform/gui/Types.h"

namespace qor::window {

class TWindow;

/// Broadcast to the siblings of a scrolled window. WParam: which positions changed. LParam: 1 after a scroll, 0 after
/// a change of the ranges.
inline constexpr unsigned WM_SCROLLED = 0xAF15;
inline constexpr gui::WPARAM ScrolledX = 0x100, ScrolledY = 0x1;

/// Keeps a window's scroll position in units of its own, and the window's scroll bars in step with it.
class TScroller : public core::TBaseObject
{
public:
    TScroller(TWindow& window, int xUnit, int yUnit, int xRange, int yRange);

    TWindow& Window() const { return m_window; }
    TPoint Position() const { return m_position; }
    /// The largest position.
    TPoint Range() const { return m_range; }

    TPoint UnitsToPixels(TPoint units) const { return {units.X * Unit.X, units.Y * Unit.Y}; }
    TPoint PixelsToUnits(TPoint pixels) const;

    void SetRange(int xRange, int yRange);
    void SetBarRanges();
    /// Takes the page steps from the window's size.
    void SetPageSize();

    /// Stays within the range.
    virtual void ScrollTo(int x, int y);
    virtual void ScrollBy(int dx, int dy) { ScrollTo(m_position.X + dx, m_position.Y + dy); }
    /// One step towards the mouse while that is outside the window; the farther, the larger.
    virtual void AutoScroll();

    /// `code` is an SB_ code, and the thumb's position is in pixels.
    void HScroll(int code, int thumbPosition);
    void VScroll(int code, int thumbPosition);

    void BeginPaint(gui::HDC dc) const;
    void EndPaint() const;

    TPoint Unit;            ///< pixels for each unit
    TPoint Line{1, 1};      ///< units for each line step
    TPoint Page{1, 1};      ///< units for each page step
    bool AutoMode = true;   ///< dragging out of the window scrolls it
    bool TrackMode = true;  ///< it scrolls while the thumb is dragged
    bool AutoOrigin = true; ///< the origin for painting follows the position

private:
    using TAxis = std::int32_t TPoint::*;

    void Scroll(TAxis axis, int code, int thumbPosition);
    void SetBarPositions(TPoint position) const;
    void Announce(gui::WPARAM changed, bool scrolled) const;

    TWindow& m_window;
    TPoint m_position;
    TPoint m_range;
};

} // namespace qor::window
