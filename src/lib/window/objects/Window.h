#pragma once

#include "lib/window/objects/Scroller.h"
#include "lib/window/objects/WindowsObject.h"
#include "platform/gui/Window.h"

namespace qor::window {

/// A white window that paints itself in DrawContents and may scroll.
class TWindow : public TWindowsObject
{
public:
    /// With an owner it is a visible pop-up without a frame, and a child once WS_CHILD is added to its style.
    /// Without one it is a hidden main window.
    explicit TWindow(gui::TComponent* owner, std::string_view title = {});
    TWindow(TCreateForItem, gui::TControl* parent, int id) : TWindowsObject(CreateForItem, parent, id) {}

    const THandlerTable& Handlers() const override;

    TScroller* Scroller() const { return m_scroller.get(); }
    void SetScroller(std::unique_ptr<TScroller> scroller);

    void InitWindow() override;
    /// `paint` gives the invalid part in client coordinates; a scroller has moved the context's origin.
    virtual void DrawContents(gui::HDC /*dc*/, const gui::PAINTSTRUCT& /*paint*/) {}

    void WMHScroll(gui::TMessage& message) override;
    void WMVScroll(gui::TMessage& message) override;
    void WMSize(gui::TMessage& message) override;
    virtual void WMPaint(gui::TMessage& message) { DefaultMessage(message); }
    /// With a scroller in automatic mode, this returns only when the button is released.
    virtual void WMLButtonDown(gui::TMessage& message);

protected:
    void Paint(gui::HDC dc) override;

private:
    void TrackAutoScroll();

    std::unique_ptr<TScroller> m_scroller;
};

} // namespace qor::window
