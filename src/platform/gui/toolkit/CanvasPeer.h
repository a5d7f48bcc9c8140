#pragma once

#include "platform/gui/Window.h"
#include "platform/gui/toolkit/Peer.h"

#include <QRegion>

#include <array>

namespace qor::gui {

class TMenuBarWidget;
class TScrollWidget;
class TSurface;

/// A self-painted window: a frame with border, menu bar and scroll bars, around a widget that shows the surface.
class TCanvasPeer : public TPeer
{
public:
    TCanvasPeer();
    ~TCanvasPeer() override;

    QWidget& Client() const override { return *m_client; }
    TCanvasPeer* AsCanvas() override { return this; }
    QMargins ClientMargins() const override;
    void Arrange(TSize windowSize) override;
    void SetAppearance(const TFont&, std::optional<COLORREF>) override { Invalidate(Client().rect(), true); }

    const std::shared_ptr<TSurface>& Surface() const { return m_surface; }

    /// Makes the surface cover what can be seen now.
    void CoverVisibleArea(bool showing, COLORREF background);

    void Invalidate(const QRegion& region, bool erase);
    void Validate(const QRegion& region);
    const QRegion& InvalidRegion() const { return m_invalid; }
    bool TakeEraseRequest() { return std::exchange(m_erase, false); }

    /// Has Qt copy what was drawn to the screen.
    void Present();

    /// By the handle of its root item; 0 for none.
    void SetMenu(std::uint32_t menu);
    TMenuBarWidget* MenuBar() const { return m_menuBar; }

    SCROLLINFO ScrollInfo(int bar) const;
    void SetScrollInfo(int bar, const SCROLLINFO& info);
    bool ShowsScrollBar(int bar) const;

private:
    int BorderWidth() const;
    void FrameChanged(TSize oldClientSize);

    std::shared_ptr<TSurface> m_surface;
    QWidget* m_client = nullptr;
    TMenuBarWidget* m_menuBar = nullptr;
    std::array<TScrollWidget*, 2> m_scrollBars{};
    std::array<SCROLLINFO, 2> m_scrollInfo;
    QRegion m_invalid;
    bool m_erase = false;
};

TCanvasPeer* CanvasOf(HWND window);

/// After a control has been moved, sized, shown or hidden.
void CoverVisibleAreas(const TControl& control);

} // namespace qor::gui
