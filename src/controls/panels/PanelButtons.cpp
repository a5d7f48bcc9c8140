#include "controls/panels/PanelButtons.h"

#include "controls/drawing/Look.h"
#include "controls/panels/PanelMessages.h"
#include "graphics/ports/InterfaceFonts.h"

namespace qor::controls {

using namespace gui;
using namespace window;
using namespace graphics;

int SystemButtonSize()
{
    return InterfaceFontHeight() + 2;
}

TPanelBtn::TPanelBtn(TControl* parent, int id, int left, int top, int width, int height)
    : TPortControl(parent, id, TRect::At({left, top}, {width, height}))
{}

const THandlerTable& TPanelBtn::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TPortControl::Handlers(), {
        {BM_SETCHECK, [](TPanelBtn& self, TMessage& message) { self.SetLatched(message.WParam != 0); }},
        {BM_GETCHECK, [](TPanelBtn& self, TMessage& message) { message.Result = self.Latched(); }},
        {CM_DIALOGCHAR, &TPanelBtn::CMDialogChar},
    }};
    // clang-format on
    return table;
}

void TPanelBtn::Clicked()
{
    PostNotification(*this, NotifyClicked);
}

void TPanelBtn::SetLatched(bool latched)
{
    if (std::exchange(m_latched, latched) != latched)
        Invalidate();
}

void TPanelBtn::PaintContents(TDCPort& port)
{
    if (m_latched || HasCapture())
        DrawDown(port);
    else
        DrawUp(port);
}

void TPanelBtn::DrawUp(TDCPort& port)
{
    DrawButtonBody(port, false);
    DrawFace(port, ClientRect().Inflated(-1, -1));
}

void TPanelBtn::DrawDown(TDCPort& port)
{
    DrawButtonBody(port, HasCapture(), m_latched);
    DrawFace(port, ClientRect().Inflated(-1, -1));
}

void TPanelBtn::MouseDown(TMouseButton button, TPoint point)
{
    Invalidate();
    TPortControl::MouseDown(button, point);
}

void TPanelBtn::KeyPress(char& key)
{
    if (key == ' ')
        Click();
    TPortControl::KeyPress(key);
}

void TPanelBtn::CMDialogChar(TMessage& message)
{
    if (CanFocus() && IsAccel(static_cast<int>(message.WParam), Text())) {
        message.Result = 1;
        Click();
    }
}

TPanelBmpBtn::TPanelBmpBtn(TControl* parent, int id, TToolImage image, int left, int top, int width, int height)
    : TPanelBtn(parent, id, left, top, width, height), m_image(std::move(image))
{}

TPanelBmpBtn::TPanelBmpBtn(TControl* parent, int id, TToolImage image)
    : TPanelBtn(parent, id), m_image(std::move(image))
{}

void TPanelBmpBtn::SetImage(TToolImage image)
{
    if (std::exchange(m_image, image) != image)
        Invalidate();
}

void TPanelBmpBtn::DrawFace(TDCPort& port, const TRect& rect)
{
    if (m_image)
        m_image->DrawCentered(port.DC, rect, Latched(), Enabled());
}

TPanelTextBtn::TPanelTextBtn(TControl* parent, int id, int left, int top, int width, int height, std::string_view text)
    : TPanelBtn(parent, id, left, top, width, height)
{
    SetText(text);
}

void TPanelTextBtn::DrawFace(TDCPort& port, const TRect& rect)
{
    // Unlike the port, the device underlines a mnemonic.
    const TSavedDC saved(port.DC);
    SelectObject(port.DC, Font().Handle());
    SetTextColor(port.DC, Enabled() ? Look().Text : Look().DisabledText);
    SetBkMode(port.DC, TRANSPARENT);
    DrawText(port.DC, Text(), rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_END_ELLIPSIS);
}

void TPanelSysButton::InitWindow()
{
    TPanelBmpBtn::InitWindow();
    const TSize square{SystemButtonSize(), SystemButtonSize()};
    SetBoundsRect(TRect::At(AlignInRect(BoundsRect(), square, Placement), square));
}

} // namespace qor::controls
