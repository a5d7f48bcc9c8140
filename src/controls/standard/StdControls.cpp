#include "controls/standard/StdControls.h"

#include "lib/window/Help.h"
#include "platform/gui/Form.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"

namespace qor::controls {

using namespace gui;

void TQorCustomPanel::SetPanelStyle(TQorPanelStyle style)
{
    if (std::exchange(m_panelStyle, style) == style)
        return;
    Realign();
    Invalidate();
}

void TQorCustomPanel::Dispatch(TMessage& message)
{
    const bool isGroup = m_panelStyle == psGroupBox;
    if (isGroup && message.Msg == CM_DIALOGCHAR && IsAccel(static_cast<int>(message.WParam), Text()) &&
        FocusFirstChild()) {
        message.Result = 1;
        return;
    }
    if (isGroup && message.Msg == CM_TEXTCHANGED)
        Realign();
    TPanel::Dispatch(message);
}

bool TQorCustomPanel::FocusFirstChild()
{
    std::vector<TControl*> children;
    GetTabOrderList(children);
    for (TControl* child : children) {
        if (child->TabStop && child->CanFocus()) {
            child->SetFocus();
            return true;
        }
    }
    return false;
}

int TQorCustomPanel::CaptionHeight() const
{
    return GetTextExtent(Font().Handle(), "0").Height;
}

TRect TQorCustomPanel::AlignArea() const
{
    constexpr int FrameWidth = 2;
    if (m_panelStyle == psPanel) {
        const TRect area = TPanel::AlignArea();
        return area.Inflated(-area.Left, -area.Top);
    }
    return TRect{0, CaptionHeight(), ClientWidth(), ClientHeight()}.Inflated(-FrameWidth, -FrameWidth);
}

void TQorCustomPanel::Paint(HDC dc)
{
    constexpr int Indent = 8, Gap = 2;
    if (m_panelStyle == psPanel)
        return TPanel::Paint(dc);

    FrameRect(dc, {0, CaptionHeight() / 2, ClientWidth(), ClientHeight()}, GetSysColor(COLOR_BTNSHADOW));
    if (Text().empty())
        return;
    const TRect caption = TRect::At({Indent, 0}, DrawText(dc, Text(), {}, DT_SINGLELINE | DT_CALCRECT));
    FillRect(dc, caption.Inflated(Gap, 0), Color());
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, Enabled() ? Font().Color : GetSysColor(COLOR_GRAYTEXT));
    DrawText(dc, Text(), caption, DT_SINGLELINE | DT_NOCLIP);
}

void TQorCustomPanel::Resize()
{
    Invalidate();
    TPanel::Resize();
}

bool ShowFormHelp(const TControl& control, int context)
{
    const TControl* outer = control.Parent();
    while (outer && !dynamic_cast<const TForm*>(outer))
        outer = outer->Parent();
    const auto* form = static_cast<const TForm*>(outer);
    if (form && !form->HelpFile.empty())
        return window::ShowHelp(form, form->HelpFile, context);
    return window::ShowHelpTopic(form, context);
}

void TQorCustomButton::Click()
{
    if (Kind() == TButtonKind::Help)
        ShowFormHelp(*this, HelpContext);
    else
        TBitBtn::Click();
}

} // namespace qor::controls
