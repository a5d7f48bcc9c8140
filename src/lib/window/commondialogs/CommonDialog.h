#pragma once

#include "lib/window/dialogs/Dialog.h"

namespace qor::window {

/// A standard dialog as a component: it has a window only while `Execute` runs. Its handlers see WM_INITDIALOG,
/// WM_COMMAND and WM_DESTROY of that window, after the window's own handling.
class TCommonDialog : public gui::TComponent, public TMessageTarget
{
public:
    using TComponent::TComponent;

    /// True when the user has confirmed.
    virtual bool Execute() = 0;

    /// Null unless the dialog runs.
    TDialog* Window() const { return m_window; }
    /// The modal result of the last run.
    int LastResult() const { return m_lastResult; }

    int HelpContext = 0;
    system::TResourceId TemplateName; ///< a DIALOG resource to use instead of the standard one
    gui::TNotifyEvent OnShow;
    gui::TNotifyEvent OnClose;

protected:
    /// Runs the template modally; true for OK.
    virtual bool TaskModalDialog(const system::TResourceId& standardTemplate);
    virtual void WndProc(gui::TMessage& message);

private:
    class TRunningWindow;

    TDialog* m_window = nullptr;
    int m_lastResult = 0;
};

/// A common dialog with numbered handlers for its items. The window objects that it owns stand in for the items with
/// their ids while it runs.
class TOWLCommonDialog : public TCommonDialog
{
public:
    using TCommonDialog::TCommonDialog;

    const THandlerTable& Handlers() const override;

    virtual void TransferData(TTransfer /*direction*/) {}
    virtual void SetupWindow() { TransferData(TTransfer::ToControls); }

private:
    void OnInitDialog();
    void OnCommand(gui::TMessage& message);
    void OnOK();
    void OnDestroy();
    void Attach(TWindowObject& object);

    std::vector<gui::HWND> m_attached;
};

} // namespace qor::window
