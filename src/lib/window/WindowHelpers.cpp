#include "lib/window/WindowHelpers.h"

#include "platform/gui/Application.h"
#include "platform/gui/Form.h"
#include "platform/gui/MessageQueue.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr WPARAM Disable = 0, Enable = 1;

std::optional<TWindowState> StateFor(int command)
{
    switch (command) {
    case SW_SHOWNORMAL:
    case SW_SHOWNA:
    case SW_RESTORE:
        return TWindowState::Normal;
    case SW_SHOWMINIMIZED:
    case SW_MINIMIZE:
        return TWindowState::Minimized;
    case SW_SHOWMAXIMIZED:
        return TWindowState::Maximized;
    default:
        return std::nullopt;
    }
}

bool Restack(TControl& control, HWND insertAfter, unsigned flags)
{
    if (!control.Parent())
        return SetWindowPos(control.Handle(), insertAfter, 0, 0, 0, 0, flags | SWP_NOMOVE | SWP_NOSIZE);
    if (insertAfter == HWND_TOP)
        control.BringToFront();
    else if (insertAfter == HWND_BOTTOM)
        control.SendToBack();
    return true;
}

} // namespace

HWND ControlHandle(const TControl* control)
{
    return control ? control->ExistingHandle() : HWND{};
}

void CenterWindowByHandle(HWND window)
{
    const TSize size = GetWindowRect(window).Size();
    const int x = (GetSystemMetrics(SM_CXSCREEN) - size.Width - 1) / 2;
    const int y = (GetSystemMetrics(SM_CYSCREEN) - size.Height - 1) / 2;
    SetControlWindowPos(window, {}, x, y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

HBRUSH ButtonFaceBrush()
{
    return GetSysColorBrush(COLOR_BTNFACE);
}

int CtlColorKind(const TMessage& message)
{
    const bool isColorQuery = message.Msg >= WM_CTLCOLORMSGBOX && message.Msg <= WM_CTLCOLORSTATIC;
    return isColorQuery ? static_cast<int>(message.Msg - WM_CTLCOLORMSGBOX) : -1;
}

void ShowFormByCommand(TControl& control, int command)
{
    auto* form = dynamic_cast<TForm*>(&control);
    if (const auto state = StateFor(command); form && state)
        form->SetWindowState(*state);

    const bool withoutActivating = command == SW_SHOWNA || command == SW_SHOWNOACTIVATE;
    if (withoutActivating && control.HandleAllocated())
        ShowWindow(control.Handle(), command);
    else
        control.SetVisible(command != SW_HIDE);
}

bool ShowWindowOrControl(HWND window, int command)
{
    TControl* control = FindControl(window);
    if (!control)
        return ShowWindow(window, command);
    const bool wasVisible = control->Visible();
    ShowFormByCommand(*control, command);
    return wasVisible;
}

bool SetControlWindowPos(HWND window, HWND insertAfter, int x, int y, int width, int height, unsigned flags)
{
    TControl* control = FindControl(window);
    if (!control)
        return SetWindowPos(window, insertAfter, x, y, width, height, flags);

    if (flags & (SWP_SHOWWINDOW | SWP_HIDEWINDOW)) {
        const bool show = flags & SWP_SHOWWINDOW;
        ShowFormByCommand(*control, !show ? SW_HIDE : flags & SWP_NOACTIVATE ? SW_SHOWNOACTIVATE : SW_SHOW);
        return control->Visible() == show;
    }

    const TRect bounds = control->BoundsRect();
    control->SetBoundsRect(TRect::At(flags & SWP_NOMOVE ? bounds.TopLeft() : TPoint{x, y},
                                     flags & SWP_NOSIZE ? bounds.Size() : TSize{width, height}));
    return (flags & SWP_NOZORDER) || Restack(*control, insertAfter, flags);
}

void SetWindowPlacementFor(HWND window, const WINDOWPLACEMENT& placement)
{
    SetWindowPlacement(window, placement);
    if (TControl* control = FindControl(window))
        ShowFormByCommand(*control, placement.ShowCmd);
}

unsigned EnableDisableMessage()
{
    static const unsigned number = RegisterWindowMessage("QOR_ENABLEDISABLE");
    return number;
}

int DisableProgramWindows(HWND window)
{
    if (!IsWindow(window))
        return 0;
    if (const LRESULT answer = SendMessage(window, EnableDisableMessage(), Disable))
        return LOWORD(answer);
    const bool wasDisabled = EnableWindow(window, false);
    return wasDisabled ? AlreadyDisabledToken : DisabledToken;
}

void EnableProgramWindows(HWND window, int token)
{
    if (token == DisabledToken && SendMessage(window, EnableDisableMessage(), Enable) == 0)
        EnableWindow(window, true);
}

int DisableApplicationWindows()
{
    return DisableProgramWindows(Application().Handle());
}

void EnableApplicationWindows(int token)
{
    EnableProgramWindows(Application().Handle(), token);
}

} // namespace qor::window
