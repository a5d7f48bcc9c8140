#include "controls/pickers/ToolsControl.h"

#include "controls/panels/PanelMessages.h"

namespace qor::controls {

using namespace gui;
using namespace window;

TToolsControl::TToolsControl(TControl* parent, int id, const system::TResourceId& toolBar)
    : TPortControl(parent, id), ToolBar(Make<TDlgToolBar>(this, toolBar))
{}

const THandlerTable& TToolsControl::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TPortControl::Handlers(), {
        {CM_ENABLEDCHANGED, &TToolsControl::CMEnabledChanged},
    }};
    // clang-format on
    return table;
}

void TToolsControl::WMCommand(TMessage& message)
{
    if (NotifyCode(message) != 0)
        return TPortControl::WMCommand(message);

    // The row's commands are its own. Routed from the focus, they would reach the main window, where the same numbers
    // mean something else.
    const int command = CommandId(message);
    CallDynamicHandler(this, message, ForCommand(command));
    ToolClicked(command);
}

void TToolsControl::NotifyParent(int code)
{
    SendNotification(*this, code);
}

void TToolsControl::CMEnabledChanged(TMessage& message)
{
    Inherited(TPortControl::Handlers(), message);
    for (const auto& tool : ToolBar.Tools())
        tool->SetEnabled(Enabled());
}

} // namespace qor::controls
