#pragma once

#include "controls/panels/PortControl.h"
#include "controls/toolbars/GraphToolBar.h"

namespace qor::controls {

/// A row of tool buttons. It takes the size of the row.
class TToolsControl : public TPortControl
{
public:
    TToolsControl(gui::TControl* parent, int id, const system::TResourceId& toolBar);

    const window::THandlerTable& Handlers() const override;
    void WMCommand(gui::TMessage& message) override;

    /// A check button that goes up adds `UncheckCommandOffset` to its command.
    virtual void ToolClicked(int /*command*/) {}
    void NotifyParent(int code);

    TDlgToolBar& ToolBar;

private:
    void CMEnabledChanged(gui::TMessage& message);
};

} // namespace qor::controls
