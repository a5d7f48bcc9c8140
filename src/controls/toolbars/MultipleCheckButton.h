#pragma once

#include "controls/toolbars/Toolbar.h"

namespace qor::controls {

class TMultipleCheckButton;

/// The alternatives of a button. A spacer of size 0 starts a new row.
class TPopUpToolBar : public THelpToolBar
{
public:
    /// Throws EFail when the resource yields no tool.
    TPopUpToolBar(TToolbar& holdingBar, TMultipleCheckButton& button, const system::TResourceId& resource);

    const window::THandlerTable& Handlers() const override;

    void Open();
    /// Only hides it.
    void Close();

    /// The button's current alternative stays unless `SwitchAway` finds another.
    void RemoveToolObject(TTool* tool) override;
    /// Gives the button the first two-state tool with another command.
    bool SwitchAway(int commandId);

    bool WantsToolHelp() const override { return !PressedTool(); }
    void WMDock(gui::TMessage&) override {}
    void WMLButtonDown(gui::TMessage& message) override;
    void WMLButtonUp(gui::TMessage& message) override;
    void WMCommand(gui::TMessage& message) override;

    TToolbar& HoldingBar;
    TMultipleCheckButton& Button;

protected:
    gui::HWND CommandWindow() override { return Handle(); }
    void ToolsChanged() override;
    void PaintContents() override;

private:
    TSize PlaceRows();
    TPoint OpeningCorner(TSize size) const;
    void CloseProgram();
};

/// Stands for a family of tools and shows the one chosen last; the arrow in its corner opens them all.
class TMultipleCheckButton : public TGroupButton
{
public:
    /// Throws EFail when the resource yields no tool.
    TMultipleCheckButton(TToolbar& owner, const system::TResourceId& alternatives);

    /// Null once the button is detached.
    TPopUpToolBar* PopUp() const { return m_popUp.get(); }

    /// With `notify` the button also goes down, and the command is sent unless it was down with that one already.
    virtual void SelectAlternative(TTool& tool, bool notify);
    bool InArrowArea(TPoint point) const;

    /// Also for an alternative; a `SetChecked(true)` that follows then shows that one.
    bool AnswersTo(int commandId) override;
    void SetChecked(bool checked) override;
    void GroupChanged(int group, int commandId) override;
    void MouseDown(TPoint point) override;
    void MouseMove(TPoint point) override;
    void MouseUp(gui::HWND target, TPoint point) override;
    void DrawFrame(gui::HDC dc) override;
    void Detach() override { m_popUp.reset(); }

    int RequestedId = 0; ///< the last command that it answered to

private:
    void TakeOver(TTool& tool);
    void OpenPopUp();

    std::unique_ptr<TPopUpToolBar> m_popUp;
};

} // namespace qor::controls
