#pragma once

#include "platform/gui/Component.h"
#include "platform/gui/Messages.h"
#include "platform/gui/Screen.h"

#include <map>
#include <string>

namespace qor::gui {

class TControl;
class TForm;

/// The message loop of the process, and the owner of forms that have no other.
class TApplication : public TComponent
{
public:
    /// A window that is never shown, to which other programs address the program as a whole.
    HWND Handle();

    /// The hook sees the messages of that window and answers true for those that it has handled.
    using TWindowHook = std::function<bool(TMessage&)>;
    int HookMainWindow(TWindowHook hook);
    void UnhookMainWindow(int hook);

    TForm* MainForm() const { return m_mainForm; }
    void SetMainForm(TForm* form);

    HICON Icon() const { return m_icon; }
    void SetIcon(HICON icon);

    /// Shows the main form and handles messages until Terminate.
    void Run();
    void Terminate();

    /// Whether the loop has met WM_QUIT.
    bool Terminated() const { return m_terminated; }

    /// Takes and dispatches one message; false when there was none.
    bool ProcessMessage(MSG& message);
    void ProcessMessages();

    /// One message, or else the idle work and a sleep.
    void HandleMessage();

    /// Makes the idle work run again after this time even when no message comes, as a blinking caret needs.
    void RequestIdleAfter(int milliseconds);

    /// Reports the exception that is being handled.
    void HandleException();

    /// Keeps topmost windows from covering a modal one. The calls nest.
    void NormalizeTopMosts();
    void RestoreTopMosts();

    std::string Title;
    std::string HelpFile;
    bool ShowMainForm = true;

    /// Answers true while there is more to do.
    std::function<bool()> OnIdle;

    /// Sees each message before it is dispatched and answers true to swallow it.
    std::function<bool(MSG&)> OnMessage;

    /// Replaces the error box. It is called inside the catch block, so `throw;` gives the exception's real type.
    std::function<void(const std::exception&)> OnException;

protected:
    void Notification(TComponent& removed) override;

private:
    void Idle();

    TControl* m_window = nullptr;
    TForm* m_mainForm = nullptr;
    std::map<int, TWindowHook> m_hooks;
    std::vector<HWND> m_topMosts;
    HICON m_icon;
    int m_topMostLevel = 0;
    int m_idleAfter = -1;
    bool m_terminated = false;
};

/// Touches no display until a window is needed, and is never destroyed.
TApplication& Application();

} // namespace qor::gui
