#include "controls/panels/PortControl.h"

#include "controls/drawing/Look.h"
#include "controls/panels/DrawItems.h"

namespace qor::controls {

using namespace gui;
using namespace window;

TPortControl::TPortControl(TControl* parent, int id, const TRect& bounds)
    : TOWLControl(parent, id, {}, bounds.Left, bounds.Top, bounds.Width(), bounds.Height())
{
    SetStyle(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS);
    SetColor(Look().Face);
}

TPortControl::TPortControl(TControl* parent, int id) : TOWLControl(CreateForItem, parent, id)
{
    SetStyle(GetStyle() & ~WS_BORDER);
    SetColor(Look().Face);
}

const THandlerTable& TPortControl::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TOWLControl::Handlers(), {
        {{CM_MOUSEENTER, CM_MOUSELEAVE}, &TPortControl::OnLookChanged},
        {{WM_SETFOCUS, WM_KILLFOCUS}, &TPortControl::OnLookChanged},
        {CM_ENABLEDCHANGED, &TPortControl::OnLookChanged},
        {CM_TEXTCHANGED, &TPortControl::OnLookChanged},
        {WM_CAPTURECHANGED, &TPortControl::OnLookChanged},
    }};
    // clang-format on
    return table;
}

void TPortControl::OnLookChanged(TMessage& message)
{
    if (message.Msg == CM_MOUSEENTER || message.Msg == CM_MOUSELEAVE)
        m_hot = message.Msg == CM_MOUSEENTER;
    Invalidate();
    Inherited(TOWLControl::Handlers(), message);
}

void TPortControl::DrawContents(HDC dc, const PAINTSTRUCT&)
{
    graphics::TDCPort port;
    const graphics::TPortAttachment attachment(port, dc);
    UseDialogFont(port);
    if (!Enabled())
        port.Font.SetColor(Look().DisabledText);
    PaintContents(port);
}

void TPortControl::DrawButtonBody(graphics::TDCPort& port, bool pressed, bool latched)
{
    constexpr int RestingLightness = 65;
    const TLook& look = Look();
    if (pressed || latched) {
        DrawButtonFace(port.DC, ClientRect(), {Enabled(), m_hot, latched, pressed});
    } else if (!Enabled()) {
        DrawPlate(port.DC, ClientRect(), look.Face, look.Edge);
    } else {
        DrawPlate(port.DC, ClientRect(), m_hot ? look.Paper : BlendColors(look.Face, look.Paper, RestingLightness),
                  Focused() && TabStop ? look.Accent : look.StrongEdge);
    }
}

bool TPortControl::HasCapture() const
{
    return HandleAllocated() && GetCapture() == ExistingHandle();
}

} // namespace qor::controls
