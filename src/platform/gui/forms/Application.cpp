#include "platform/gui/Application.h"

#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Menus.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/gui/toolkit/TopLevel.h"
#include "platform/system/ExceptionDisplay.h"

#include <QApplication>
#include <QIcon>

namespace qor::gui {
namespace {

class TApplicationWindow : public TControl
{
public:
    TApplicationWindow(TComponent* owner, TApplication::TWindowHook hook) : TControl(owner), m_hook(std::move(hook)) {}

    void WndProc(TMessage& message) override
    {
        if (m_hook(message))
            return;
        if (TForm* main = Application().MainForm(); main && message.Msg == WM_CLOSE)
            return main->Close();
        TControl::WndProc(message);
    }

protected:
    void CreateParams(TCreateParams& params) override { params.WindowClass.ClassName = "TApplication"; }

private:
    TApplication::TWindowHook m_hook;
};

bool RunShortCut(const TForm& form, int key)
{
    for (const TComponent* component : form.Components())
        if (const auto* list = dynamic_cast<const TActionList*>(component);
            list && list->ExecuteShortCut(key, GetShiftState()))
            return true;
    return false;
}

/// The answers to WM_GETDLGCODE by which a control keeps a key from its form; 0 when the form has no use for the key.
int CodesThatKeep(int key)
{
    if (key == VK_TAB)
        return GetShiftState().Ctrl ? DLGC_WANTALLKEYS : DLGC_WANTTAB;
    if (key >= VK_LEFT && key <= VK_DOWN)
        return DLGC_WANTARROWS;
    return key == VK_RETURN || key == VK_ESCAPE ? DLGC_WANTALLKEYS : 0;
}

/// A pop-up that holds the mouse has no focus to get keys by. Escape cancels it and goes no further; Alt, which leads
/// to the menus, cancels it too.
bool CancelPopUp(const MSG& message)
{
    const bool escape = message.Msg == WM_KEYDOWN && message.WParam == VK_ESCAPE;
    const TPeer* holder = escape || message.Msg == WM_SYSKEYDOWN ? PeerOf(GetCapture()) : nullptr;
    if (!holder || !(holder->Params.ExStyle & WS_EX_NOACTIVATE))
        return false;
    SendMessage(GetCapture(), WM_CANCELMODE);
    return escape;
}

/// Lets the form have Tab, Enter, Escape, mnemonics and shortcuts before the focused control sees them.
bool HandleDialogKey(const MSG& message)
{
    TControl* control = FindControl(message.Window);
    TForm* form = control ? control->ParentForm() : nullptr;
    if (!form || message.Msg < WM_KEYFIRST || message.Msg > WM_KEYLAST)
        return false;
    const int key = static_cast<int>(message.WParam);
    const auto answers = [&](int codes) { return (control->Perform(WM_GETDLGCODE, message.WParam) & codes) != 0; };
    const auto offer = [&](unsigned number) { return form->Perform(number, message.WParam, message.LParam) != 0; };
    switch (message.Msg) {
    case WM_KEYDOWN:
        return RunShortCut(*form, key) || (CodesThatKeep(key) && !answers(CodesThatKeep(key)) && offer(CM_DIALOGKEY));
    case WM_SYSKEYDOWN:
        return RunShortCut(*form, key) || offer(CM_DIALOGKEY);
    case WM_CHAR:
        return key > ' ' && answers(DLGC_BUTTON) && offer(CM_DIALOGCHAR);
    case WM_SYSCHAR:
        return key != ' ' && offer(CM_DIALOGCHAR);
    default:
        return false;
    }
}

} // namespace

TApplication& Application()
{
    return Immortal<TApplication>();
}

HWND TApplication::Handle()
{
    if (!m_window) {
        m_window = &Make<TApplicationWindow>(this, [this](TMessage& message) {
            return std::ranges::any_of(std::map(m_hooks), [&](const auto& hook) { return hook.second(message); });
        });
        ReserveApplicationWindow();
    }
    return m_window->Handle();
}

int TApplication::HookMainWindow(TWindowHook hook)
{
    const int id = m_hooks.empty() ? 1 : m_hooks.rbegin()->first + 1;
    m_hooks[id] = std::move(hook);
    return id;
}

void TApplication::UnhookMainWindow(int hook)
{
    m_hooks.erase(hook);
}

void TApplication::SetMainForm(TForm* form)
{
    m_mainForm = form;
    if (form)
        form->FreeNotification(*this);
}

void TApplication::Notification(TComponent& removed)
{
    if (&removed == m_mainForm)
        m_mainForm = nullptr;
}

void TApplication::SetIcon(HICON icon)
{
    EnsureToolkit();
    m_icon = icon;
    QApplication::setWindowIcon(QPixmap::fromImage(ToQImage(icon)));
}

void TApplication::Run()
{
    if (m_mainForm && ShowMainForm)
        m_mainForm->Show();
    while (!m_terminated)
        HandleMessage();
    m_terminated = false;
}

void TApplication::Terminate()
{
    PostQuitMessage(0);
}

bool TApplication::ProcessMessage(MSG& message)
{
    if (!PeekMessage(message))
        return false;
    if (message.Msg == WM_QUIT) {
        m_terminated = true;
        return true;
    }
    try {
        if (CancelPopUp(message) || (OnMessage && OnMessage(message)) || HandleDialogKey(message))
            return true;
    } catch (...) {
        HandleException();
        return true;
    }
    TranslateMessage(message);
    DispatchMessage(message);
    return true;
}

void TApplication::ProcessMessages()
{
    for (MSG message; ProcessMessage(message);)
        continue;
}

void TApplication::HandleMessage()
{
    // A deferred call is no message, yet it may have ended the caller's loop.
    const auto callsBefore = DeferredCallCount();
    if (MSG message; !ProcessMessage(message) && DeferredCallCount() == callsBefore)
        Idle();
}

void TApplication::Idle()
{
    try {
        if (OnIdle && OnIdle())
            return;
    } catch (...) {
        return HandleException();
    }
    WaitForArrival(std::exchange(m_idleAfter, -1));
}

void TApplication::RequestIdleAfter(int milliseconds)
{
    milliseconds = std::max(milliseconds, 0);
    m_idleAfter = m_idleAfter < 0 ? milliseconds : std::min(m_idleAfter, milliseconds);
}

void TApplication::HandleException()
{
    const auto report = [this](const std::exception& error) {
        SendMessage(GetCapture(), WM_CANCELMODE);
        if (OnException)
            OnException(error);
        else
            system::DisplayException([&] { MessageBox({}, error.what(), Title, MB_OK | MB_ICONHAND); });
    };
    try {
        throw;
    } catch (const std::exception& error) {
        report(error);
    } catch (...) {
        report(std::runtime_error("Unknown error"));
    }
}

void TApplication::NormalizeTopMosts()
{
    if (m_topMostLevel++ > 0)
        return;
    m_topMosts = TopLevelWindows();
    std::erase_if(m_topMosts, [](HWND window) {
        return !IsWindowVisible(window) || !(PeerOf(window)->Params.ExStyle & WS_EX_TOPMOST);
    });
    for (const HWND window : m_topMosts)
        SetTopMost(window, false);
}

void TApplication::RestoreTopMosts()
{
    if (m_topMostLevel == 0 || --m_topMostLevel > 0)
        return;
    for (const HWND window : std::exchange(m_topMosts, {}))
        SetTopMost(window, true);
}

} // namespace qor::gui
