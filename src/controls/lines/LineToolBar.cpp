#include "controls/lines/LineToolBar.h"

#include "controls/MainWindow.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;
using namespace window;

TSLToolBar::TSLToolBar(TSLToolBarControl& control, const system::TResourceId& resource)
    : THelpToolBar(&control, TBarOrientation::Top, resource), m_control(control)
{
    Origin = Margin = {};
    TToolbar::ToolsChanged();
    SetSize(Extent());
}

void TSLToolBar::ToolsChanged()
{
    THelpToolBar::ToolsChanged();
    SetSize(Extent());
    if (m_control.Line)
        m_control.Line->Relayout();
}

bool TSLToolBar::WantsToolHelp() const
{
    if (PressedTool() || !ActivityWindow)
        return THelpToolBar::WantsToolHelp();
    if (ActivityWindow->Parent())
        return ActivityWindow->Showing() && IsMainWindowActive();
    return GetActiveWindow() == ActivityWindow->ExistingHandle();
}

TSLToolBarControl::TSLToolBarControl(TComponent* owner, TStatusLine* line, const system::TResourceId& resource)
    : TSLControl(owner, line, TSLKind::ToolBar), Bar(Make<TSLToolBar>(*this, resource))
{
    if (line) {
        Bar.ActivityWindow = line->ParentWindow();
        Bar.HelpContext = line->GetHelpContext();
    }
    SetSize(Bar.Extent());
}

void TSLToolBarControl::WMSize(TMessage& message)
{
    TSLControl::WMSize(message);
    Bar.SetPosition({0, std::max(0, (Height() - Bar.BarHeight()) / 2)});
}

void TSLToolBarControl::WMCommand(TMessage& message)
{
    if (Line && !SenderWindow(message) && NotifyCode(message) == 0)
        SendMessage(ControlHandle(Line->ParentWindow()), WM_COMMAND, message.WParam);
    else
        TSLControl::WMCommand(message);
}

} // namespace qor::controls
