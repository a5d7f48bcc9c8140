#include "platform/gui/Form.h"

#include "platform/gui/Application.h"
#include "platform/gui/Menus.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/CanvasPeer.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/gui/toolkit/TopLevel.h"

#include <QIcon>

#include <algorithm>

namespace qor::gui {
namespace {

constexpr TRect DefaultBounds{100, 100, 740, 580};

std::uint32_t FrameStyle(TBorderStyle border, TBorderIcons icons)
{
    const std::uint32_t framed = WS_CAPTION | (icons.SystemMenu ? WS_SYSMENU : 0);
    const std::uint32_t boxes = (icons.Minimize ? WS_MINIMIZEBOX : 0) | (icons.Maximize ? WS_MAXIMIZEBOX : 0);
    switch (border) {
    case TBorderStyle::None:
        return 0;
    case TBorderStyle::Single:
        return framed | boxes;
    case TBorderStyle::Sizeable:
        return framed | boxes | WS_THICKFRAME;
    default:
        return framed;
    }
}

/// The next tab stop behind a control, going round; none when there is no other.
TControl* FindNextControl(TForm& form, const TControl* from, bool forward)
{
    // A subclass may leave controls out of its list, and the starting point must keep its place all the same.
    std::vector<TControl*> stops, all;
    form.GetTabOrderList(stops);
    const std::function<void(const TControl&)> collect = [&](const TControl& parent) {
        std::vector<TControl*> children = parent.Controls();
        std::ranges::sort(children, {}, &TControl::TabOrder);
        for (TControl* child : children) {
            all.push_back(child);
            collect(*child);
        }
    };
    collect(form);
    std::vector<TControl*> order = std::ranges::count(stops, from) ? stops : all;
    if (!forward)
        std::ranges::reverse(order);
    if (const auto start = std::ranges::find(order, from); start != order.end())
        std::ranges::rotate(order, start);
    const auto next = std::ranges::find_if(order, [&](const TControl* control) {
        return control != from && control->TabStop && control->CanFocus() && std::ranges::count(stops, control);
    });
    return next == order.end() ? nullptr : *next;
}

void ScrollByWheel(HWND window, WPARAM wParam)
{
    constexpr int LinesPerNotch = 3;
    const int turn = static_cast<std::int16_t>(HIWORD(wParam));
    for (int lines = std::max(std::abs(turn) * LinesPerNotch / WHEEL_DELTA, 1); lines > 0; --lines)
        SendMessage(window, wParam & MK_SHIFT ? WM_HSCROLL : WM_VSCROLL, turn > 0 ? SB_LINEUP : SB_LINEDOWN);
}

} // namespace

void TControlAccess::NoteFocus(TControl& control)
{
    TForm* form = control.ParentForm();
    if (!form || form == &control || form->m_activeControl == &control)
        return;
    TControl* left = std::exchange(form->m_activeControl, &control);
    if (!form->Showing())
        return;
    if (left)
        left->DoExit();
    if (form->m_activeControl == &control)
        control.DoEnter();
}

TForm::TForm(TComponent* owner) : TControl(owner), m_horzScrollBar(*this, SB_HORZ), m_vertScrollBar(*this, SB_VERT)
{
    Hide();
    SetBoundsRect(DefaultBounds);
}

TForm::~TForm() = default;

void TForm::Dispatch(TMessage& message)
{
    switch (message.Msg) {
    case WM_CLOSE:
        return Close();
    case WM_ACTIVATE:
        if (!Parent())
            Activated(LOWORD(message.WParam) != WA_INACTIVE);
        return;
    case WM_COMMAND:
        if (!message.LParam && HandleMenuCommand(LOWORD(message.WParam)))
            return;
        break;
    case WM_HSCROLL:
    case WM_VSCROLL:
        if (!message.LParam)
            return (message.Msg == WM_HSCROLL ? m_horzScrollBar : m_vertScrollBar).Scroll(LOWORD(message.WParam));
        break;
    case WM_MOUSEWHEEL:
        if (GetWindowStyle(ExistingHandle()) & (message.WParam & MK_SHIFT ? WS_HSCROLL : WS_VSCROLL))
            return ScrollByWheel(ExistingHandle(), message.WParam);
        break;
    case CM_DIALOGKEY:
        if (!Parent() && HandleDialogKey(static_cast<int>(message.WParam))) {
            message.Result = 1;
            return;
        }
        break;
    case CM_RELEASE:
        Hide();
        return Free();
    default:
        break;
    }
    TControl::Dispatch(message);
}

bool TForm::HandleDialogKey(int key)
{
    const TShiftState shift = GetShiftState();
    if (shift.Alt || shift.Ctrl)
        return false;
    if (key == VK_TAB)
        return SelectNext(m_activeControl, !shift.Shift);
    return key >= VK_LEFT && key <= VK_DOWN && SelectNext(m_activeControl, key == VK_RIGHT || key == VK_DOWN);
}

bool TForm::HandleMenuCommand(int command)
{
    TMenuItem* item = Menu() ? Menu()->FindCommand(command) : nullptr;
    if (item)
        item->Click();
    return item != nullptr;
}

void TForm::Activated(bool active)
{
    if (active) {
        TControl* target =
            m_activeControl && m_activeControl->CanFocus() ? m_activeControl : FindNextControl(*this, nullptr, true);
        if (target && target->Showing())
            target->SetFocus();
    }
    if (const auto& event = active ? OnActivate : OnDeactivate)
        event();
}

void TForm::CreateParams(TCreateParams& params)
{
    TControl::CreateParams(params);
    if (!Parent())
        params.Style = FrameStyle(m_borderStyle, m_borderIcons) | (m_borderStyle == TBorderStyle::None ? WS_POPUP : 0);
}

void TForm::UpdatePeer()
{
    const bool outermost = !Parent();
    Peer()->AsCanvas()->SetMenu(outermost ? m_menu : 0);
    if (!outermost)
        return;
    Peer()->Widget().setWindowTitle(QtText(Text()).replace("[*]", "[*][*]"));
    if (const HICON icon = m_icon ? m_icon : Peer()->Params.WindowClass.Icon)
        Peer()->Widget().setWindowIcon(QPixmap::fromImage(ToQImage(icon)));
}

void TForm::SetBorderStyle(TBorderStyle style)
{
    if (std::exchange(m_borderStyle, style) != style && !Parent())
        RecreateWnd();
}

void TForm::SetBorderIcons(TBorderIcons icons)
{
    if (std::exchange(m_borderIcons, icons) != icons && !Parent())
        RecreateWnd();
}

void TForm::SetWindowState(TWindowState state)
{
    if (std::exchange(m_windowState, state) != state && Showing() && !Parent())
        ApplyWindowState(*this);
}

void TForm::SetIcon(HICON icon)
{
    SetProperty(m_icon, icon);
}

TMenuItem* TForm::Menu() const
{
    return TMenuItem::FromHandle(m_menu);
}

void TForm::SetMenu(TMenuItem* menu)
{
    SetProperty(m_menu, menu ? menu->Handle() : 0);
}

TMenuItem& TForm::SystemMenu()
{
    if (!m_systemMenu) {
        m_systemMenu = std::make_unique<TMenuItem>();
        m_systemMenu->Add("&Restore", SC_RESTORE);
        m_systemMenu->Add("&Move", SC_MOVE);
        m_systemMenu->Add("&Size", SC_SIZE);
        m_systemMenu->Add("Mi&nimize", SC_MINIMIZE);
        m_systemMenu->Add("Ma&ximize", SC_MAXIMIZE);
        m_systemMenu->Add("-");
        m_systemMenu->Add("&Close\tAlt+F4", SC_CLOSE);

        // Moving and sizing are the window manager's.
        for (const int command : {SC_MOVE, SC_SIZE})
            m_systemMenu->FindCommand(command)->Visible = false;
    }
    return *m_systemMenu;
}

TControl* TForm::ActiveControl() const
{
    return m_activeControl;
}

void TForm::SetActiveControl(TControl* control)
{
    if (control && control->Showing() && GetActiveWindow() == ExistingHandle())
        control->SetFocus();
    else
        m_activeControl = control;
}

bool TForm::SelectNext(const TControl* from, bool forward)
{
    TControl* next = FindNextControl(*this, from, forward);
    if (next)
        next->SetFocus();
    return next != nullptr;
}

void TForm::UpdateScrollBars()
{
    m_horzScrollBar.Update();
    m_vertScrollBar.Update();
}

void TForm::Resize()
{
    if (m_horzScrollBar.Range() || m_vertScrollBar.Range())
        UpdateScrollBars();
    TControl::Resize();
}

void TForm::ShowingChanged()
{
    if (const auto& event = Showing() ? OnShow : OnHide)
        event();
    if (Showing() && !Parent() && Position != TFormPosition::Designed)
        Place();
}

void TForm::Place()
{
    const HWND owner = GetParent(ExistingHandle()) ? GetTopLevelWindow(GetParent(ExistingHandle())) : GetActiveWindow();
    const bool overOwner = Position == TFormPosition::OwnerCenter && FindControl(owner) && IsWindowVisible(owner);
    SetPosition((overOwner ? GetWindowRect(owner) : GetWorkArea()).Centre() - TPoint{Width() / 2, Height() / 2});
}

int TForm::ShowModal()
{
    if (m_modal || Parent())
        throw EInvalidOperation("This window cannot be made modal");
    SendMessage(GetCapture(), WM_CANCELMODE);
    ReleaseCapture();

    const HWND active = GetActiveWindow();
    const std::vector<HWND> disabled = DisableTaskWindows(Handle());
    m_modal = true;
    const TScopeExit restore([&] {
        m_modal = false;
        EnableTaskWindows(disabled);
        if (GetActiveWindow() == ExistingHandle())
            SetActiveWindow(active);
        Hide();
    });
    ModalResult = 0;
    SetEnabled(true);
    Show();
    RunModalLoop();
    return ModalResult;
}

void TForm::RunModalLoop()
{
    for (;;) {
        while (ModalResult == 0 && !Application().Terminated())
            Application().HandleMessage();
        if (Application().Terminated()) {
            ModalResult = IDCANCEL;
            return;
        }
        auto action = CloseQuery() ? TCloseAction::Hide : TCloseAction::None;
        if (action != TCloseAction::None)
            DoClose(action);
        if (action == TCloseAction::Free)
            Release();
        if (action != TCloseAction::None)
            return;
        ModalResult = 0;
    }
}

void TForm::Close()
{
    if (m_modal) {
        ModalResult = IDCANCEL;
        return;
    }
    if (!CloseQuery())
        return;
    auto action = TCloseAction::Hide;
    DoClose(action);
    if (action == TCloseAction::None)
        return;
    if (Application().MainForm() == this)
        Application().Terminate();
    else if (action == TCloseAction::Hide)
        Hide();
    else
        Release();
}

bool TForm::CloseQuery()
{
    return !OnCloseQuery || OnCloseQuery();
}

void TForm::DoClose(TCloseAction& action)
{
    if (OnClose)
        OnClose(action);
}

void TForm::Release()
{
    PostMessage(Handle(), CM_RELEASE);
}

void TForm::Notification(TComponent& removed)
{
    if (&removed == m_activeControl)
        m_activeControl = nullptr;
}

void TControlScrollBar::SetRange(int range)
{
    m_range = std::max(range, 0);
    m_form.UpdateScrollBars();
}

void TControlScrollBar::SetVisible(bool visible)
{
    if (std::exchange(m_visible, visible) != visible)
        Update();
}

int TControlScrollBar::PageSize() const
{
    return m_bar == SB_HORZ ? m_form.ClientWidth() : m_form.ClientHeight();
}

void TControlScrollBar::SetPosition(int position)
{
    position = std::clamp(position, 0, m_visible ? std::max(m_range - PageSize(), 0) : 0);
    const int shift = std::exchange(m_position, position) - position;
    if (shift == 0)
        return;
    SetScrollPos(m_form.ExistingHandle(), m_bar, position);
    const TPoint by = m_bar == SB_HORZ ? TPoint{shift, 0} : TPoint{0, shift};
    for (TControl* child : std::vector(m_form.Controls()))
        child->SetPosition(child->BoundsRect().TopLeft() + by);
    m_form.Invalidate();
}

void TControlScrollBar::Update()
{
    SetPosition(m_position);
    const bool needed = m_visible && m_range > PageSize() && PageSize() > 0;
    SetScrollInfo(m_form.ExistingHandle(), m_bar,
                  needed ? SCROLLINFO{0, m_range - 1, PageSize(), m_position} : SCROLLINFO{});
}

void TControlScrollBar::Scroll(int code)
{
    const int track = GetScrollInfo(m_form.ExistingHandle(), m_bar).TrackPos;
    const int targets[] = {m_position - Increment,
                           m_position + Increment,
                           m_position - PageSize(),
                           m_position + PageSize(),
                           track,
                           track,
                           0,
                           m_range};
    if (code >= SB_LINEUP && code <= SB_BOTTOM)
        SetPosition(targets[code]);
}

} // namespace qor::gui
