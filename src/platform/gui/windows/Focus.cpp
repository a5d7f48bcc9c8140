#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/ForeignWindows.h"
#include "platform/gui/toolkit/Input.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/gui/toolkit/TopLevel.h"

#include <QApplication>
#include <QWindow>

// Activation, focus and capture change here at once, as callers expect; the window manager follows in its own time.
namespace qor::gui {
namespace {

struct TInputOwners
{
    HWND Active;
    HWND Focus;
    HWND Capture;
    bool ApplicationActive = false;
    std::vector<HWND> History; ///< of activation, the latest last
};

TInputOwners& Owners()
{
    return Immortal<TInputOwners>();
}

bool IsWithin(HWND window, HWND outer)
{
    return window == outer || IsChild(outer, window);
}

void ShowFocus()
{
    TPeer* peer = PeerOf(Owners().Focus);
    if (!peer || QApplication::activePopupWidget())
        return;
    peer->Widget().window()->setAttribute(Qt::WA_KeyboardFocusChange, KeyboardInUse());
    peer->Client().setFocus(Qt::OtherFocusReason);
}

void MoveFocus(HWND window)
{
    const HWND old = std::exchange(Owners().Focus, window);
    if (old == window)
        return ShowFocus();
    SendMessage(old, WM_KILLFOCUS, window.Value);
    if (TControl* control = FindControl(window); control && Owners().Focus == window)
        TControlAccess::NoteFocus(*control);
    if (Owners().Focus != window)
        return;
    ShowFocus();
    SendMessage(window, WM_SETFOCUS, old.Value);
}

void SetApplicationActive(bool active)
{
    if (std::exchange(Owners().ApplicationActive, active) == active)
        return;
    for (const HWND window : TopLevelWindows())
        SendMessage(window, WM_ACTIVATEAPP, active);
}

void Activate(HWND window)
{
    auto& owners = Owners();
    const HWND old = std::exchange(owners.Active, window);
    if (old == window)
        return ShowFocus();
    SendMessage(old, WM_ACTIVATE, WA_INACTIVE, ToParam(window));
    if (owners.Active != window)
        return;
    if (!window)
        return MoveFocus({});

    std::erase(owners.History, window);
    owners.History.push_back(window);
    SetApplicationActive(true);
    SendMessage(window, WM_ACTIVATE, WA_ACTIVE, ToParam(old));
    if (owners.Active == window && !IsWithin(owners.Focus, window))
        MoveFocus(window);
}

bool CanBeActive(HWND window)
{
    const TPeer* peer = PeerOf(window);
    return peer && !peer->NeverActive && IsWindowVisible(window);
}

HWND LastUsableWindow()
{
    const auto& history = Owners().History;
    const auto found = std::find_if(history.rbegin(), history.rend(),
                                    [](HWND window) { return CanBeActive(window) && IsWindowEnabled(window); });
    return found == history.rend() ? HWND{} : *found;
}

/// After a dialog has closed with a list of completions open, Qt has no active window although one has the keyboard.
QWidget* ToolkitActiveWindow()
{
    if (const QWindow* focus = QGuiApplication::focusWindow(); focus && !QApplication::activeWindow())
        QApplication::setActiveWindow(QWidget::find(focus->winId()));
    return QApplication::activeWindow();
}

void FollowToolkit()
{
    const QWidget* widget = ToolkitActiveWindow();
    if (const HWND window = WindowOfWidget(widget))
        return ActivateByUser(window);
    if (QApplication::activePopupWidget())
        return;
    Activate({});
    if (!widget)
        SetApplicationActive(false);
}

/// After the window that had the focus has gone.
void RecoverFocus()
{
    if (Owners().Focus || !Owners().Active)
        return;
    auto* form = FindControlAs<TForm>(Owners().Active);
    const TControl* wanted = form ? form->ActiveControl() : nullptr;
    MoveFocus(wanted && wanted->Showing() ? wanted->ExistingHandle() : Owners().Active);
}

} // namespace

void WatchActivation()
{
    QObject::connect(qApp, &QGuiApplication::focusWindowChanged, qApp, [] { Defer(FollowToolkit); });
}

void ActivateByUser(HWND window)
{
    if (!CanBeActive(window))
        return;
    if (IsWindowEnabled(window))
        Activate(window);
    else if (const HWND dialog = LastUsableWindow())
        SetForegroundWindow(dialog);
}

void WithdrawInput(HWND window)
{
    auto& owners = Owners();
    if (owners.Capture == window)
        owners.Capture = {};
    if (owners.Active == window)
        owners.Active = {};
    std::erase(owners.History, window);
    if (owners.Focus == window) {
        owners.Focus = {};
        Defer(RecoverFocus);
    }
}

HWND GetFocus()
{
    return Owners().Focus;
}

HWND SetFocus(HWND window)
{
    const HWND old = GetFocus();
    TControl* control = FindControl(window);
    if (!control) {
        if (!window)
            MoveFocus({});
        return old;
    }
    const HWND top = GetTopLevelWindow(window);
    if (top != GetActiveWindow()) {
        TControlAccess::NoteFocus(*control);
        if (IsWindowEnabled(top))
            SetActiveWindow(top);
    }
    if (top == GetActiveWindow())
        MoveFocus(window);
    return old;
}

HWND GetActiveWindow()
{
    return Owners().Active;
}

HWND SetActiveWindow(HWND window)
{
    const HWND old = GetActiveWindow();
    const HWND top = GetTopLevelWindow(window);
    if (top == old || !CanBeActive(top))
        return old;

    // A program in the background does not take the keyboard from another.
    if (QApplication::activeWindow())
        PeerOf(top)->Widget().activateWindow();
    Activate(top);
    return old;
}

bool SetForegroundWindow(HWND window)
{
    if (IsForeignWindow(window))
        return AskForeignWindow(TForeignRequest::Foreground, window);
    HWND top = GetTopLevelWindow(window);
    if (!CanBeActive(top))
        return false;
    if (const HWND dialog = IsWindowEnabled(top) ? HWND{} : LastUsableWindow())
        top = dialog;
    PeerOf(top)->Widget().raise();
    PeerOf(top)->Widget().activateWindow();
    Activate(top);
    return true;
}

HWND GetCapture()
{
    return Owners().Capture;
}

HWND SetCapture(HWND window)
{
    const HWND old = std::exchange(Owners().Capture, FindControl(window) ? window : HWND{});
    if (old != window)
        SendMessage(old, WM_CAPTURECHANGED, 0, ToParam(window));
    return old;
}

void ReleaseCapture()
{
    SetCapture({});
}

std::vector<HWND> DisableTaskWindows(HWND except)
{
    std::vector<HWND> windows = TopLevelWindows();
    std::erase_if(windows, [except](HWND window) {
        return window == except || !IsWindowVisible(window) || !IsWindowEnabled(window);
    });
    for (const HWND window : windows)
        EnableWindow(window, false);
    return windows;
}

void EnableTaskWindows(const std::vector<HWND>& windows)
{
    for (const HWND window : windows)
        EnableWindow(window, true);
}

} // namespace qor::gui
