#pragma once

#include "controls/lines/StatusLine.h"
#include "controls/toolbars/Toolbar.h"

namespace qor::controls {

class TSLToolBarControl;

/// A row of tools without margins, inside a line.
class TSLToolBar : public THelpToolBar
{
public:
    TSLToolBar(TSLToolBarControl& control, const system::TResourceId& resource);

    int BarWidth() const { return Extent().Width; }
    int BarHeight() const { return RowThickness(); }
    bool HasCommand(int commandId) const { return FindTool(commandId) != nullptr; }

    bool WantsToolHelp() const override;
    void WMDock(gui::TMessage&) override {}

    gui::TControl* ActivityWindow = nullptr; ///< tool help is given while it is active

protected:
    void ToolsChanged() override;
    void PaintContents() override { PaintTools(); }

private:
    TSLToolBarControl& m_control;
};

/// Holds a tool bar, whose commands it sends on to the line's parent.
class TSLToolBarControl : public TSLControl
{
public:
    TSLToolBarControl(gui::TComponent* owner, TStatusLine* line, const system::TResourceId& resource);

    int NeededWidth() const override { return Bar.BarWidth(); }
    int NeededHeight() const override { return Bar.BarHeight(); }
    bool AnswersTo(int commandId) const override { return Bar.HasCommand(commandId); }
    using TSLControl::SetEnabled;
    void SetEnabled(int commandId, bool enabled) override { Bar.EnableTool(commandId, enabled); }
    void SetChecked(int commandId, bool checked) override { Bar.CheckTool(commandId, checked); }

    void WMSize(gui::TMessage& message) override;
    void WMCommand(gui::TMessage& message) override;

    TSLToolBar& Bar;
};

} // namespace qor::controls
