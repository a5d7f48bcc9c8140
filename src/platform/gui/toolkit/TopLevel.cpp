#include "platform/gui/toolkit/TopLevel.h"

#include "platform/gui/Application.h"
#include "platform/gui/Menus.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QDialog>
#include <QWindow>

namespace qor::gui {
namespace {

bool OffersClose(HWND window)
{
    auto* form = FindControlAs<TForm>(window);
    return !form || form->SystemMenu().FindCommand(SC_CLOSE);
}

Qt::WindowFlags WindowFlags(const TPeer& peer, bool owned)
{
    if (peer.NeverActive)
        return Qt::ToolTip | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus;

    const std::uint32_t style = peer.Params.Style;
    Qt::WindowFlags flags = owned ? Qt::Dialog : Qt::Window;
    if (peer.Params.ExStyle & WS_EX_TOPMOST)
        flags |= Qt::WindowStaysOnTopHint;
    if (!peer.HasCaption())
        return (owned ? flags | Qt::Tool : flags) | Qt::FramelessWindowHint;

    // Many window managers choose the buttons by the type of the window, not by the hints.
    if (!(style & (WS_MINIMIZEBOX | WS_MAXIMIZEBOX)) && FindControl(peer.Window()) != Application().MainForm())
        flags |= Qt::Dialog;
    flags |= Qt::CustomizeWindowHint | Qt::WindowTitleHint;
    flags.setFlag(Qt::WindowSystemMenuHint, style & WS_SYSMENU);
    flags.setFlag(Qt::WindowCloseButtonHint, (style & WS_SYSMENU) && OffersClose(peer.Window()));
    flags.setFlag(Qt::WindowMinimizeButtonHint, (style & WS_MINIMIZEBOX) && !owned);
    flags.setFlag(Qt::WindowMaximizeButtonHint, (style & WS_MAXIMIZEBOX) && peer.IsSizeable());
    return flags;
}

HWND ShownOwner(TControl& control)
{
    const auto* form = dynamic_cast<TForm*>(&control);
    const HWND active = GetActiveWindow();
    if (form && form->IsModal() && active && active != control.ExistingHandle())
        return active;
    const HWND owner = GetTopLevelWindow(GetParent(control.ExistingHandle()));
    return FindControl(owner) && IsWindowVisible(owner) ? owner : HWND{};
}

bool RefusesActivation(const TPeer& peer)
{
    return (peer.Params.ExStyle & WS_EX_NOACTIVATE) ||
           (!peer.HasCaption() && SendMessage(peer.Window(), WM_MOUSEACTIVATE) == MA_NOACTIVATE);
}

void ApplyMinimumSize(TPeer& peer)
{
    MINMAXINFO limits;
    SendMessage(peer.Window(), WM_GETMINMAXINFO, 0, ToParam(&limits));
    const QSize least(limits.MinTrackSize.Width, limits.MinTrackSize.Height);
    peer.Widget().setMinimumSize(least.shrunkBy(peer.OuterMargins()).expandedTo({1, 1}));
}

} // namespace

void SetTransientOwner(QWidget& widget, HWND owner)
{
    widget.winId();
    const TPeer* peer = PeerOf(GetTopLevelWindow(owner));
    widget.windowHandle()->setTransientParent(peer ? peer->Widget().windowHandle() : nullptr);
}

int RunDialog(QDialog& dialog, HWND owner)
{
    SendMessage(GetCapture(), WM_CANCELMODE);
    ReleaseCapture();
    SetCursor(IDC_ARROW);
    const HWND active = GetActiveWindow();
    const std::vector<HWND> disabled = DisableTaskWindows();
    const TScopeExit restore([&] {
        EnableTaskWindows(disabled);
        SetForegroundWindow(active);
    });
    dialog.setWindowModality(Qt::WindowModal);
    SetTransientOwner(dialog, active ? active : owner);
    dialog.show();
    dialog.activateWindow();
    PumpWhile([&dialog] { return dialog.isVisible(); });
    return dialog.result();
}

void ShowTopLevel(TControl& control)
{
    TPeer& peer = *TControlAccess::Peer(control);
    QWidget& widget = peer.Widget();
    const HWND owner = ShownOwner(control);
    auto* form = dynamic_cast<TForm*>(&control);
    peer.NeverActive = RefusesActivation(peer);
    const bool activate = !std::exchange(peer.ShowInactive, false) && !peer.NeverActive;

    if (const auto flags = WindowFlags(peer, static_cast<bool>(owner)); flags != widget.windowFlags())
        widget.setWindowFlags(flags);
    if (peer.IsSizeable())
        ApplyMinimumSize(peer);
    peer.Place(control.BoundsRect());
    widget.setAttribute(Qt::WA_ShowWithoutActivating, !activate);
    widget.setAttribute(Qt::WA_AlwaysShowToolTips, !activate);
    SetTransientOwner(widget, owner);
    if (form)
        ApplyWindowState(*form);
    widget.show();
    if (activate)
        SetForegroundWindow(peer.Window());
}

void HideTopLevel(TControl& control)
{
    const HWND window = control.ExistingHandle();
    if (GetActiveWindow() == window) {
        const HWND owner = GetTopLevelWindow(GetParent(window));
        if (FindControl(owner) && IsWindowVisible(owner) && IsWindowEnabled(owner))
            SetActiveWindow(owner);
    }
    if (TPeer* peer = PeerOf(window))
        peer->Widget().hide();
}

void ApplyWindowState(TForm& form)
{
    QWidget& widget = TControlAccess::Peer(form)->Widget();
    switch (form.WindowState()) {
    case TWindowState::Normal:
        return widget.setWindowState(Qt::WindowNoState);
    case TWindowState::Minimized:
        return widget.setWindowState(widget.windowState() | Qt::WindowMinimized);
    case TWindowState::Maximized:
        return widget.setWindowState(Qt::WindowMaximized);
    }
}

void SetTopMost(HWND window, bool topMost)
{
    TPeer* peer = PeerOf(window);
    if (!peer)
        return;
    peer->Params.ExStyle = (peer->Params.ExStyle & ~WS_EX_TOPMOST) | (topMost ? WS_EX_TOPMOST : 0);
    if (QWindow* shown = peer->Widget().windowHandle(); shown && !peer->NeverActive)
        shown->setFlag(Qt::WindowStaysOnTopHint, topMost);
}

void FollowWindowManager(HWND window)
{
    TControl& control = *FindControl(window);
    const TPeer& peer = *PeerOf(window);
    const QWidget& widget = peer.Widget();
    if (!control.Showing())
        return;

    const auto state = widget.isMinimized()   ? TWindowState::Minimized
                       : widget.isMaximized() ? TWindowState::Maximized
                                              : TWindowState::Normal;
    auto* form = dynamic_cast<TForm*>(&control);
    const bool stateChanged = form && form->WindowState() != state;
    if (stateChanged)
        TControlAccess::AdoptWindowState(*form, state);
    if (state == TWindowState::Minimized) {
        if (stateChanged)
            SendMessage(window, WM_SIZE, SIZE_MINIMIZED);
        return;
    }
    const TRect placed = SuiteRect(widget.geometry().marginsAdded(peer.OuterMargins()));
    TControlAccess::AdoptBounds(control,
                                peer.IsSizeable() ? placed : TRect::At(placed.TopLeft(), control.BoundsRect().Size()));
}

void DragWindow(HWND window, TPoint from)
{
    const TPoint grip = from - GetWindowRect(window).TopLeft();
    SetCapture(window);
    for (MSG message; GetCapture() == window;) {
        if (!GetMessage(message)) {
            PostQuitMessage(static_cast<int>(message.WParam));
            break;
        }
        if (message.Msg == WM_LBUTTONUP || (message.Msg == WM_MOUSEMOVE && !(message.WParam & MK_LBUTTON)))
            break;
        if (TControl* control = FindControl(window); control && message.Msg == WM_MOUSEMOVE)
            control->SetPosition(GetCursorPos() - grip);
        else if (message.Msg < WM_MOUSEFIRST || message.Msg > WM_MOUSELAST)
            DispatchMessage(message);
    }
    if (GetCapture() == window)
        ReleaseCapture();
}

} // namespace qor::gui
