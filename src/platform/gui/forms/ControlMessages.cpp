#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/toolkit/CanvasPeer.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/Input.h"
#include "platform/gui/toolkit/MenuWidgets.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/gui/toolkit/TopLevel.h"

// What every control does with its messages.
namespace qor::gui {
namespace {

/// The control that a notification comes from.
HWND SenderOf(const TMessage& message)
{
    switch (message.Msg) {
    case WM_DRAWITEM:
        return PointerFromParam<DRAWITEMSTRUCT>(message.LParam)->Item;
    case WM_MEASUREITEM:
        return PointerFromParam<MEASUREITEMSTRUCT>(message.LParam)->Item;
    default:
        return WindowFromParam(message.LParam);
    }
}

void RunSystemCommand(HWND window, int command)
{
    switch (command) {
    case SC_CLOSE:
        SendMessage(window, WM_CLOSE);
        break;
    case SC_MINIMIZE:
    case SC_MAXIMIZE:
    case SC_RESTORE:
        ShowWindow(window, command == SC_MINIMIZE   ? SW_MINIMIZE
                           : command == SC_MAXIMIZE ? SW_SHOWMAXIMIZED
                                                    : SW_RESTORE);
        break;
    default:
        break;
    }
}

/// The keys that mean something in any window.
bool HandleSystemKey(HWND window, const TMessage& message)
{
    const HWND top = GetTopLevelWindow(window);
    const int key = static_cast<int>(message.WParam);
    if (message.Msg == WM_KEYDOWN && key == VK_F1)
        SendMessage(window, WM_HELP);
    else if (message.Msg == WM_SYSKEYDOWN && key == VK_F4)
        PostMessage(top, WM_SYSCOMMAND, SC_CLOSE);
    else if (message.Msg == WM_SYSKEYDOWN && key == VK_F10)
        OpenMenuBar(top, 0);
    else if (message.Msg == WM_SYSCHAR && key == ' ')
        OpenSystemMenu(top);
    else if (message.Msg == WM_SYSCHAR)
        OpenMenuBar(top, key);
    else
        return false;
    return true;
}

void EraseBackground(const TControl& control, HDC dc, HBRUSH brush)
{
    if (brush)
        FillRect(dc, control.ClientRect(), brush);
    else
        FillRect(dc, control.ClientRect(), control.Color());
}

} // namespace

LRESULT TControl::Perform(unsigned message, WPARAM wParam, LPARAM lParam)
{
    TMessage record{message, wParam, lParam};
    WndProc(record);
    return record.Result;
}

void TControl::Broadcast(TMessage& message)
{
    for (std::size_t i = 0; message.Result == 0 && i < m_controls.size(); ++i)
        m_controls[i]->WndProc(message);
}

void TControl::WndProc(TMessage& message)
{
    Dispatch(message);
}

void TControl::Dispatch(TMessage& message)
{
    if (message.Msg >= WM_MOUSEFIRST && message.Msg < WM_MOUSEWHEEL)
        return DispatchMouse(message);
    if (message.Msg >= WM_KEYFIRST && message.Msg <= WM_KEYLAST && DispatchKey(message))
        return;

    switch (message.Msg) {
    case WM_COMMAND:
    case WM_HSCROLL:
    case WM_VSCROLL:
    case WM_DRAWITEM:
    case WM_MEASUREITEM:
        if (ReflectNotification(message))
            return;
        break;
    case WM_PAINT: {
        PAINTSTRUCT paint;
        BeginPaint(m_handle, paint);
        const TScopeExit done([&paint, window = m_handle] { EndPaint(window, paint); });
        SelectObject(paint.DC, Font().Handle());
        return Paint(paint.DC);
    }
    case WM_SIZE:
        return Resize();
    case CM_DIALOGKEY:
    case CM_DIALOGCHAR:
        return Broadcast(message);
    case CM_VISIBLECHANGED:
        // Without a parent only a form is a window of its own by nature; any other waits to be made one.
        if (m_parent || m_handle || ParentForm())
            UpdateShowing();
        return;
    case CM_RECREATEWND: {
        const bool focused = Focused(), showing = m_showing;
        DestroyHandle();
        Handle();
        if (showing)
            UpdateShowing();
        if (focused)
            SetFocus();
        return;
    }
    default:
        break;
    }
    DefaultHandler(message);
}

void TControl::DefaultHandler(TMessage& message)
{
    const bool standard = m_peer && !m_peer->AsCanvas();
    switch (message.Msg) {
    case WM_GETTEXT:
        *PointerFromParam<std::string>(message.LParam) = m_text;
        break;
    case WM_SETTEXT:
        SetText(*PointerFromParam<const std::string>(message.LParam));
        break;
    case WM_GETFONT:
        message.Result = Font().Handle().Value;
        break;
    case WM_SETFONT: {
        constexpr int PixelsPerInch = 96, PointsPerInch = 72;
        const LOGFONT font = GetObject(HFONT{static_cast<std::uint32_t>(message.WParam)});
        const int points = font.Height ? std::abs(font.Height) * PointsPerInch / PixelsPerInch : Font().Size;
        SetFont({font.FaceName, points, font.Weight >= FW_BOLD, font.Italic, font.Underline, Font().Color});
        break;
    }
    case WM_ERASEBKGND:
        EraseBackground(*this, HDC{static_cast<std::uint32_t>(message.WParam)},
                        m_peer ? m_peer->Params.WindowClass.Background : HBRUSH{});
        message.Result = 1;
        break;
    case WM_SETCURSOR: {
        const HCURSOR ofClass = m_peer ? m_peer->Params.WindowClass.Cursor : HCURSOR{};
        gui::SetCursor(m_cursor ? m_cursor : ofClass ? ofClass : IDC_ARROW);
        break;
    }
    case WM_NCHITTEST:
        message.Result = HTCLIENT;
        break;
    case WM_NCLBUTTONDOWN:
        if (!m_parent)
            DragWindow(m_handle, PointFromParam(message.LParam));
        break;
    case WM_CANCELMODE:
        m_clicking = false;
        if (GetCapture() == m_handle)
            ReleaseCapture();
        break;
    case WM_SYSCOMMAND:
        RunSystemCommand(m_handle, LOWORD(message.WParam) & ~0xF);
        break;
    case WM_MOUSEWHEEL:
        if (standard && m_peer->TakesFocus)
            return ReplayInput(m_handle, message);
        [[fallthrough]];
    case WM_HELP:
        if (m_parent)
            message.Result = SendMessage(m_parent->m_handle, message.Msg, message.WParam, message.LParam);
        break;
    default: {
        const bool isKey = message.Msg >= WM_KEYFIRST && message.Msg <= WM_KEYLAST;
        const bool isMouse = message.Msg >= WM_MOUSEFIRST && message.Msg <= WM_MOUSELAST;
        const HWND window = m_handle;
        if (isKey && HandleSystemKey(window, message))
            return;
        if (standard && m_peer->TakesFocus && (message.Msg == WM_LBUTTONDOWN || message.Msg == WM_LBUTTONDBLCLK))
            gui::SetFocus(window);
        if (standard && (isKey || isMouse))
            ReplayInput(window, message);
    }
    }
}

bool TControl::ReflectNotification(TMessage& message)
{
    TControl* sender = FindControl(SenderOf(message));
    if (sender)
        message.Result = sender->Perform(CN_BASE + message.Msg, message.WParam, message.LParam);
    return sender != nullptr;
}

void TControl::NotifyCommand(int code)
{
    if (m_parent)
        SendMessage(m_parent->m_handle, WM_COMMAND, MAKEWPARAM(m_id, code), ToParam(m_handle));
    else
        SendMessage(m_handle, CN_COMMAND, MAKEWPARAM(m_id, code), ToParam(m_handle));
}

/// Any step may free the control, so each checks that the window still lives.
void TControl::DispatchMouse(TMessage& message)
{
    constexpr unsigned MessagesPerButton = WM_RBUTTONDOWN - WM_LBUTTONDOWN;
    const HWND window = m_handle;
    const auto gone = [window] { return window && !FindControl(window); };
    const TPoint point = PointFromParam(message.LParam);
    DefaultHandler(message);
    if (gone())
        return;
    if (message.Msg == WM_MOUSEMOVE)
        return MouseMove(point);

    const auto button = static_cast<TMouseButton>((message.Msg - WM_LBUTTONDOWN) / MessagesPerButton);
    const bool release = (message.Msg - WM_LBUTTONDOWN) % MessagesPerButton == WM_LBUTTONUP - WM_LBUTTONDOWN;
    const bool clicks = button == TMouseButton::Left && CapturesMouse && CanvasOf(window);
    if (clicks && !release) {
        SetCapture(window);
        m_clicking = message.Msg == WM_LBUTTONDOWN;
        if (!m_clicking && OnDblClick)
            OnDblClick();
    } else if (clicks) {
        if (GetCapture() == window)
            ReleaseCapture();
        if (!gone() && std::exchange(m_clicking, false) && ClientRect().Contains(point))
            Click();
    }
    if (gone())
        return;
    if (release)
        MouseUp(button, point);
    else
        MouseDown(button, point);
}

/// True when the key has been consumed.
bool TControl::DispatchKey(TMessage& message)
{
    const HWND window = m_handle;
    TForm* form = ParentForm();
    for (TControl* control :
         {form && form != this && form->KeyPreview ? static_cast<TControl*>(form) : nullptr, this}) {
        int key = static_cast<int>(message.WParam);
        if (!control || message.Msg == WM_SYSCHAR)
            continue;
        if (message.Msg == WM_CHAR) {
            auto character = static_cast<char>(key);
            control->KeyPress(character);
            key = static_cast<unsigned char>(character);
        } else if (message.Msg == WM_KEYDOWN || message.Msg == WM_SYSKEYDOWN) {
            control->KeyDown(key, GetShiftState());
        } else {
            control->KeyUp(key, GetShiftState());
        }
        message.WParam = static_cast<WPARAM>(key);
        if (key == 0 || (window && !FindControl(window)))
            return true;
    }
    return false;
}

void TControl::Click()
{
    if (OnClick)
        OnClick();
}

void TControl::Paint(HDC dc)
{
    if (OnPaint)
        OnPaint(dc);
}

void TControl::Resize()
{
    if (OnResize)
        OnResize();
}

void TControl::DoEnter()
{
    if (OnEnter)
        OnEnter();
}

void TControl::DoExit()
{
    if (OnExit)
        OnExit();
}

void TControl::MouseDown(TMouseButton button, TPoint point)
{
    if (OnMouseDown)
        OnMouseDown(button, point);
}

void TControl::MouseUp(TMouseButton button, TPoint point)
{
    if (OnMouseUp)
        OnMouseUp(button, point);
}

void TControl::MouseMove(TPoint point)
{
    if (OnMouseMove)
        OnMouseMove(point);
}

void TControl::KeyDown(int& key, TShiftState shift)
{
    if (OnKeyDown)
        OnKeyDown(key, shift);
}

void TControl::KeyUp(int& key, TShiftState shift)
{
    if (OnKeyUp)
        OnKeyUp(key, shift);
}

void TControl::KeyPress(char& key)
{
    if (OnKeyPress)
        OnKeyPress(key);
}

} // namespace qor::gui
