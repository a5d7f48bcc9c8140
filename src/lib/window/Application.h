#pragma once

#include "lib/window/objects/WindowsObject.h"

namespace qor::window {

/// The application object of a program or library: its main window, accelerators, idle work and modal runs.
/// Make it with `CreateApplication`.
///
/// A process has one message loop. The object of a library leaves the loop's hooks, title and main form to that of
/// the program, when there is one.
class TOWLApplication : public core::TBaseObject
{
public:
    explicit TOWLApplication(std::string_view title);
    ~TOWLApplication() override;
    TOWLApplication(const TOWLApplication&) = delete;
    TOWLApplication& operator=(const TOWLApplication&) = delete;

    virtual void InstallHooks();
    /// Makes and builds the main window. A failure is shown and leaves `Status` at -1.
    virtual void StartInstance();
    /// Overrides call SetMainWindow with a window from `gui::Make`.
    virtual void MakeMainWindow();
    /// The message loop, unless the start failed.
    virtual void Run();
    virtual bool CanCloseApp();

    /// True asks to be called again before the loop sleeps.
    virtual bool IdleAction() { return false; }
    /// These three answer true when they have consumed the message.
    virtual bool PreprocessMessage(gui::MSG& message);
    virtual bool ProcessDialogMessage(gui::MSG& /*message*/) { return false; }
    virtual bool TranslateAccelerators(gui::MSG& message);
    /// False when no message was waiting.
    bool ProcessOneMessage(gui::MSG& message);

    /// While suspended, PreprocessMessage sees nothing. The calls nest.
    void SuspendMessageHook() { ++m_hookSuspensions; }
    void ResumeMessageHook() { --m_hookSuspensions; }

    /// Builds the window and answers the object; when that fails, reports it, frees the object and answers null.
    virtual gui::TControl* CreateWindowFor(gui::TControl* window);
    /// Answers null to refuse a window.
    virtual gui::TControl* CheckWindow(gui::TControl* window) { return window; }

    /// Runs a dialog modally and answers its result; IDCANCEL for null and after an error.
    virtual int ExecDialogObject(gui::TForm* dialog, bool free);
    /// Frees the dialog afterwards: `ExecDialog(gui::Make<TAboutDialog>(owner))`.
    int ExecDialog(gui::TForm& dialog) { return ExecDialogObject(&dialog, true); }

    /// Asks whether to go on, and ends the program when not.
    virtual void ReportError(int code);

    TWindowsObject* GetMainWindow() const { return m_mainWindow; }
    /// Throws EInvalidMainWindow for a form that is no window object.
    void SetMainWindow(gui::TForm* form);
    const std::string& GetTitle() const { return m_title; }

    gui::TControl* ActivePanel() const { return m_activePanel.Control(); }
    void SetActivePanel(gui::TControl* panel) { m_activePanel.Watch(panel); }

    int Status = 0;                     ///< 0, or the last error
    gui::HACCEL Accelerators = nullptr; ///< their commands go to the main window
    bool AcceleratorsOff = false;

private:
    /// A pointer to a control that becomes null when the control ends.
    class TControlWatch : gui::TComponent
    {
    public:
        gui::TControl* Control() const { return m_control; }
        void Watch(gui::TControl* control);

    private:
        void Notification(gui::TComponent& removed) override;

        gui::TControl* m_control = nullptr;
    };

    bool IdleHook() { return IdleAction(); }
    bool MessageHook(gui::MSG& message);
    bool EnableDisableHook(gui::TMessage& message);
    void ShowUnhandledException(const std::exception& error) const;
    void FreeMainWindow();

    std::string m_title;
    TWindowsObject* m_mainWindow = nullptr;
    TControlWatch m_activePanel;
    std::optional<std::vector<gui::HWND>> m_disabledWindows;
    int m_hookSuspensions = 0;
    int m_windowHook = 0;
    bool m_ownsLoop = false;
};

/// The application object of the module; null before it is made and after its end.
TOWLApplication* OWLApplication();
/// The window of its main window; none while any of the three does not exist.
gui::HWND MainWindowHandle();

/// Constructs an application object and starts it, which takes the virtual operations of the finished object.
template <std::derived_from<TOWLApplication> Application, typename... Arguments>
std::unique_ptr<Application> CreateApplication(Arguments&&... arguments)
{
    auto application = std::make_unique<Application>(std::forward<Arguments>(arguments)...);
    TOWLApplication& started = *application;
    started.InstallHooks();
    started.StartInstance();
    return application;
}

/// Runs before each modal dialog, message box and file dialog. Never empty.
extern std::function<void()> ModalRunHook;
/// Given the window that would own a new dialog, or none, it answers the one that shall. Never empty.
extern std::function<gui::HWND(gui::HWND)> DefaultOwnerHook;

} // namespace qor::window
