#pragma once

#include "controls/Messages.h"
#include "graphics/ports/DCPort.h"
#include "lib/window/objects/Window.h"

namespace qor::controls {

/// A frameless child window in the colour of the bars, which paints through a port with the small font.
class TBandWindow : public window::TWindow
{
public:
    /// Attached while the window paints. Measuring changes its caches, hence `mutable`.
    mutable graphics::TDCPort Port;

protected:
    /// `style` holds the `WS_` bits.
    TBandWindow(gui::TComponent* owner, std::uint32_t style);

    virtual void PaintContents() {}
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;

    /// Invalidates a part, when there is a window.
    void InvalidatePart(const TRect& part);
};

} // namespace qor::controls
