#pragma once

#include "lib/window/dialogs/DialogOf.h"
#include "lib/window/objects/WindowsObject.h"

namespace qor::window {

/// Selects the constructor of a dialog without a template.
inline constexpr struct TCreateEmpty
{
} CreateEmpty;

/// A dialog built from a DIALOG resource. Its items exist once this constructor has run, so a subclass binds them in
/// its own. It then overrides TransferData to fill and read them, CanClose to check them, and lists `ForChild`
/// handlers for its buttons.
///
///     TGridDialog dialog{this, grid};
///     if (dialog.ExecuteModal() == IDOK)
///         ...
///
/// A modeless one comes from `gui::Make`, shows with CreateWindowObject and frees itself when it is closed.
class TDialog : public TDialogOf<TWindowsObject>
{
public:
    /// A missing resource leaves the dialog empty.
    TDialog(gui::TComponent* owner, const system::TResourceId& name);
    TDialog(gui::TComponent* owner, const TDialogResourceReader& reader);
    TDialog(TCreateEmpty, gui::TComponent* owner, std::string_view caption);
    ~TDialog() override;

    const THandlerTable& Handlers() const override;
    void InitWindow() override;

    /// Answers the code given to EndModalRun. From then on, closing only hides the dialog.
    virtual int ExecuteModal();
    /// Does nothing in a modeless dialog, or for the code 0.
    virtual void EndModalRun(int code);
    bool InModalRun() const { return m_inModalRun; }

    /// Disable and enable the windows of this program, or of the one whose window is the parent. The calls nest.
    void BeginModalDisable();
    void EndModalDisable();

    virtual int HelpContextId() const { return HelpContext; }

    /// 0 while the dialog has no window.
    gui::LRESULT SendItemMessage(int id, unsigned message, gui::WPARAM wParam = 0, gui::LPARAM lParam = 0) const;

    /// In a modal run: when CanClose agrees, reads the controls and ends with IDOK.
    virtual void idOK();
    /// Closing the window comes here too.
    virtual void idCancel();
    virtual void idHelp();
    /// Runs in a modal run after InitWindow, just before the dialog shows.
    virtual void WMInitDialog(gui::TMessage& message) { DefaultMessage(message); }
    void CMDialogKey(gui::TMessage& message) override;

    bool CloseQuery() override;

    int DefaultHelpContext = 0; ///< stands in for a `HelpContext` of 0; with neither, the Help button is hidden
    std::string HelpWindowName;
    bool EscapeCloses = false; ///< set when the dialog has no Cancel button

protected:
    void DoClose(gui::TCloseAction& action) override;

private:
    void SetDefaultButton(gui::TMessage& message);
    void GetDefaultButton(gui::TMessage& message);
    bool CanCloseFromSystemMenu();

    gui::HWND m_disabledProgram;
    int m_disableToken = 0;
    int m_disableNesting = 0;
    bool m_inModalRun = false;
};

} // namespace qor::window
