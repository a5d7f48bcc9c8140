#include "platform/gui/Window.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/toolkit/CanvasPeer.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/ForeignWindows.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/gui/toolkit/TopLevel.h"

#include <QApplication>

#include <map>

namespace qor::gui {
namespace {

// Below these lie the places in the z-order, HWND_TOP to HWND_NOTOPMOST.
constexpr std::uint32_t ApplicationIndex = 15;
constexpr std::uint32_t IndexMask = (1u << ProgramShift) - 1;

struct TWindowTable
{
    std::map<HWND, TControl*> Controls;
    std::uint32_t LastIndex = ApplicationIndex;
    bool ApplicationNext = false;
};

TWindowTable& Table()
{
    return Immortal<TWindowTable>();
}

bool HasState(HWND window, TWindowState state)
{
    const auto* form = FindControlAs<TForm>(window);
    return form && form->WindowState() == state;
}

std::optional<TWindowState> StateFor(int command, HWND window)
{
    switch (command) {
    case SW_RESTORE:
        if (IsIconic(window) && PeerOf(window)->Widget().isMaximized())
            return TWindowState::Maximized;
        return TWindowState::Normal;
    case SW_SHOWNORMAL:
        return TWindowState::Normal;
    case SW_SHOWMINIMIZED:
    case SW_MINIMIZE:
    case SW_SHOWMINNOACTIVE:
        return TWindowState::Minimized;
    case SW_SHOWMAXIMIZED:
        return TWindowState::Maximized;
    default:
        return std::nullopt;
    }
}

void Restack(TControl& control, HWND insertAfter)
{
    if (!control.Parent() && (insertAfter == HWND_TOPMOST || insertAfter == HWND_NOTOPMOST))
        SetTopMost(control.ExistingHandle(), insertAfter == HWND_TOPMOST);
    if (insertAfter == HWND_BOTTOM)
        control.SendToBack();
    else if (!FindControl(insertAfter))
        control.BringToFront();
    else if (control.Parent())
        PeerOf(control.ExistingHandle())->Widget().stackUnder(&PeerOf(insertAfter)->Widget());
}

} // namespace

void ReserveApplicationWindow()
{
    Table().ApplicationNext = true;
}

HWND RegisterWindow(TControl& control)
{
    auto& table = Table();
    const std::uint32_t program = OwnProgramNumber() << ProgramShift;
    HWND window{program | ApplicationIndex};
    if (!std::exchange(table.ApplicationNext, false)) {
        do {
            table.LastIndex = table.LastIndex == IndexMask ? ApplicationIndex + 1 : table.LastIndex + 1;
            window = {program | table.LastIndex};
        } while (table.Controls.contains(window));
    }
    table.Controls[window] = &control;
    return window;
}

void UnregisterWindow(HWND window)
{
    Table().Controls.erase(window);
}

TControl* FindControl(HWND window)
{
    const auto found = Table().Controls.find(window);
    return found == Table().Controls.end() ? nullptr : found->second;
}

HWND ApplicationWindowOf(HWND window)
{
    const HWND application{(window.Value & ~IndexMask) | ApplicationIndex};
    return IsWindow(window) && IsWindow(application) ? application : HWND{};
}

bool IsWindow(HWND window)
{
    return IsForeignWindow(window) ? AskForeignWindow(TForeignRequest::Exists, window) != 0
                                   : FindControl(window) != nullptr;
}

HWND GetParent(HWND window)
{
    const TControl* control = FindControl(window);
    if (!control || !PeerOf(window))
        return {};
    return control->Parent() ? control->Parent()->ExistingHandle() : PeerOf(window)->Params.WndParent;
}

HWND GetTopLevelWindow(HWND window)
{
    const TControl* control = FindControl(window);
    while (control && control->Parent())
        control = control->Parent();
    return control ? control->ExistingHandle() : window;
}

bool IsChild(HWND parent, HWND window)
{
    const TControl* outer = FindControl(parent);
    return outer && parent != window && outer->ContainsControl(FindControl(window));
}

std::vector<HWND> ChildWindows(HWND parent)
{
    std::vector<HWND> windows;
    if (const TControl* control = FindControl(parent))
        for (const TControl* child : control->Controls())
            if (child->HandleAllocated())
                windows.push_back(child->ExistingHandle());
    return windows;
}

std::vector<HWND> TopLevelWindows()
{
    std::vector<HWND> windows;
    for (const auto& [window, control] : Table().Controls)
        if (!control->Parent())
            windows.push_back(window);
    return windows;
}

HWND WindowFromPoint(TPoint point)
{
    EnsureToolkit();
    return WindowOfWidget(QApplication::widgetAt(QtPoint(point)));
}

HWND GetDlgItem(HWND parent, int id)
{
    for (const HWND child : ChildWindows(parent))
        if (GetDlgCtrlID(child) == id)
            return child;
    return {};
}

int GetDlgCtrlID(HWND window)
{
    const TControl* control = FindControl(window);
    return control ? control->WindowId() : 0;
}

LRESULT SendDlgItemMessage(HWND parent, int id, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return SendMessage(GetDlgItem(parent, id), message, wParam, lParam);
}

std::string GetWindowText(HWND window)
{
    std::string text;
    if (FindControl(window))
        SendMessage(window, WM_GETTEXT, 0, ToParam(&text));
    return text;
}

void SetWindowText(HWND window, std::string_view text)
{
    if (const std::string copy(text); FindControl(window))
        SendMessage(window, WM_SETTEXT, 0, ToParam(&copy));
}

std::string GetClassName(HWND window)
{
    const TPeer* peer = PeerOf(window);
    return peer ? peer->Params.WindowClass.ClassName : std::string();
}

std::uint32_t GetWindowStyle(HWND window)
{
    const TPeer* peer = PeerOf(window);
    if (!peer)
        return 0;
    std::uint32_t style = peer->Params.Style;
    const auto setBit = [&style](std::uint32_t bit, bool on) { style = on ? style | bit : style & ~bit; };
    setBit(WS_VISIBLE, FindControl(window)->Visible());
    setBit(WS_DISABLED, !IsWindowEnabled(window));
    setBit(WS_MINIMIZE, IsIconic(window));
    setBit(WS_MAXIMIZE, IsZoomed(window));
    if (const TCanvasPeer* canvas = CanvasOf(window)) {
        setBit(WS_HSCROLL, canvas->ShowsScrollBar(SB_HORZ));
        setBit(WS_VSCROLL, canvas->ShowsScrollBar(SB_VERT));
    }
    return style;
}

TRect GetWindowRect(HWND window)
{
    const TControl* control = FindControl(window);
    if (!control)
        return {};
    return control->BoundsRect().Moved(control->Parent() ? control->Parent()->ClientToScreen({}) : TPoint{});
}

TRect GetClientRect(HWND window)
{
    const TControl* control = FindControl(window);
    return control ? control->ClientRect() : TRect{};
}

TPoint ClientToScreen(HWND window, TPoint point)
{
    const TControl* control = FindControl(window);
    return control ? control->ClientToScreen(point) : point;
}

TPoint ScreenToClient(HWND window, TPoint point)
{
    return point - ClientToScreen(window, {});
}

bool SetWindowPos(HWND window, HWND insertAfter, int x, int y, int width, int height, unsigned flags)
{
    TControl* control = FindControl(window);
    if (!control)
        return false;
    const TRect bounds = control->BoundsRect();
    control->SetBoundsRect(TRect::At(flags & SWP_NOMOVE ? bounds.TopLeft() : TPoint{x, y},
                                     flags & SWP_NOSIZE ? bounds.Size() : TSize{width, height}));
    if (!(flags & SWP_NOZORDER))
        Restack(*control, insertAfter);
    if (flags & (SWP_SHOWWINDOW | SWP_HIDEWINDOW))
        ShowWindow(window, flags & SWP_HIDEWINDOW ? SW_HIDE : flags & SWP_NOACTIVATE ? SW_SHOWNA : SW_SHOW);
    return true;
}

void MoveWindow(HWND window, const TRect& bounds)
{
    if (TControl* control = FindControl(window))
        control->SetBoundsRect(bounds);
}

bool ShowWindow(HWND window, int command)
{
    if (IsForeignWindow(window))
        return AskForeignWindow(TForeignRequest::Show, window, 0, command);
    TControl* control = FindControl(window);
    if (!control || (window.Value & IndexMask) == ApplicationIndex)
        return false;
    const bool wasVisible = control->Parent() ? control->Visible() : control->Showing();
    if (auto* form = dynamic_cast<TForm*>(control); form && StateFor(command, window))
        form->SetWindowState(*StateFor(command, window));
    const bool inactive = command == SW_SHOWNOACTIVATE || command == SW_SHOWNA || command == SW_SHOWMINNOACTIVE;
    PeerOf(window)->ShowInactive = inactive && !wasVisible;
    control->SetVisible(command != SW_HIDE);
    if (FindControl(window))
        TControlAccess::UpdateShowing(*control);
    return wasVisible;
}

bool IsWindowVisible(HWND window)
{
    if (IsForeignWindow(window))
        return AskForeignWindow(TForeignRequest::IsVisible, window);
    const TControl* control = FindControl(window);
    return control && control->Showing();
}

bool IsIconic(HWND window)
{
    return IsForeignWindow(window) ? AskForeignWindow(TForeignRequest::IsIconic, window) != 0
                                   : HasState(window, TWindowState::Minimized);
}

bool IsZoomed(HWND window)
{
    return IsForeignWindow(window) ? AskForeignWindow(TForeignRequest::IsZoomed, window) != 0
                                   : HasState(window, TWindowState::Maximized);
}

WINDOWPLACEMENT GetWindowPlacement(HWND window)
{
    const TPeer* peer = PeerOf(window);
    if (!peer)
        return {};
    const int command = IsIconic(window) ? SW_SHOWMINIMIZED : IsZoomed(window) ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL;
    const QRect normal = peer->Widget().normalGeometry();
    if (command == SW_SHOWNORMAL || !normal.isValid())
        return {command, FindControl(window)->BoundsRect()};
    return {command, SuiteRect(normal.marginsAdded(peer->OuterMargins()))};
}

void SetWindowPlacement(HWND window, const WINDOWPLACEMENT& placement)
{
    if (placement.ShowCmd == SW_SHOWNORMAL && IsWindowVisible(window))
        ShowWindow(window, SW_SHOWNORMAL);
    if (!IsZoomed(window) || !IsWindowVisible(window))
        MoveWindow(window, placement.NormalPosition);
    ShowWindow(window, placement.ShowCmd);
}

bool EnableWindow(HWND window, bool enable)
{
    if (IsForeignWindow(window))
        return AskForeignWindow(TForeignRequest::Enable, window, 0, enable);
    TControl* control = FindControl(window);
    const bool wasDisabled = control && !control->Enabled();
    if (control)
        control->SetEnabled(enable);
    return wasDisabled;
}

bool IsWindowEnabled(HWND window)
{
    if (IsForeignWindow(window))
        return AskForeignWindow(TForeignRequest::IsEnabled, window);
    const TControl* control = FindControl(window);
    return control && control->Enabled();
}

void DragAcceptFiles(HWND window, bool accept)
{
    if (TPeer* peer = PeerOf(window)) {
        peer->AcceptsFiles = accept;
        peer->Widget().setAcceptDrops(accept);
    }
}

} // namespace qor::gui
