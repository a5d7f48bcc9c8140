#pragma once

#include "graphics/ports/DCPort.h"
#include "lib/window/controls/OWLControl.h"

namespace qor::controls {

/// A frameless control on the dialog's face that paints through a port, and again whenever its state changes.
class TPortControl : public window::TOWLControl
{
public:
    const window::THandlerTable& Handlers() const override;

    /// Under the mouse.
    bool Hot() const { return m_hot; }

protected:
    TPortControl(gui::TControl* parent, int id, const TRect& bounds);
    TPortControl(gui::TControl* parent, int id);

    /// The port has the dialog font.
    virtual void PaintContents(graphics::TDCPort& /*port*/) {}
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;

    /// The body of a push button over the whole client area.
    void DrawButtonBody(graphics::TDCPort& port, bool pressed, bool latched = false);
    bool HasCapture() const;

private:
    void OnLookChanged(gui::TMessage& message);

    bool m_hot = false;
};

/// The same area for a port, whose figures include their right and bottom edges.
constexpr TRect WithinEdges(const TRect& rect)
{
    return {rect.Left, rect.Top, rect.Right - 1, rect.Bottom - 1};
}

} // namespace qor::controls
