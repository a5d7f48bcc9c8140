#include "editor/canvas/EditTable.h"

#include "controls/Messages.h"
#include "editor/canvas/BaseEditHandler.h"
#include "editor/canvas/EditWnd.h"
#include "lib/core/Exceptions.h"
#include "lib/window/Help.h"
#include "platform/gui/MessageQueue.h"
#include "platform/system/Time.h"

#include <algorithm>

namespace qor::editor {

using namespace document;
using namespace gui;
using namespace window;

namespace {

constexpr WPARAM MouseLeaveTimer = 9;
constexpr unsigned MouseLeaveMs = 250;
constexpr unsigned AutoScrollMs = 30;
constexpr std::uint32_t DoubleClickMs = 300;

int KeysOf(const TMessage& message)
{
    return LOWORD(message.WParam);
}

} // namespace

TEditTable::TEditTable(TEditWnd& frame) : TWindow(&frame), m_frame(frame), m_port(std::make_unique<TEdScrPort>(this))
{
    SetStyle(WS_CHILD | WS_VISIBLE);
}

TEditTable::~TEditTable()
{
    m_handler.reset();
}

void TEditTable::Initialize()
{
    try {
        m_handler = CreateHandler();
        if (m_handler)
            m_handler->Initialize();
    } catch (const core::EFail&) {
        m_handler.reset();
    }
}

std::unique_ptr<TBaseEditHandler> TEditTable::CreateHandler()
{
    return std::make_unique<TBaseEditHandler>(*this);
}

void TEditTable::FillWindowClass(WNDCLASS& windowClass)
{
    TWindow::FillWindowClass(windowClass);
    windowClass.Cursor = {};
}

TRect TEditTable::GetPageRect() const
{
    const graphics::TPageStruct* page = m_handler ? m_handler->PageLayout : nullptr;
    return page ? TRect{0, 0, page->PageWidth, page->PageHeight} : TRect{};
}

const THandlerTable& TEditTable::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TWindow::Handlers(), {
        {WM_MOUSEMOVE, &TEditTable::OnMouseMove},
        {WM_LBUTTONUP, &TEditTable::OnLeftButtonUp},
        {WM_LBUTTONDBLCLK, &TEditTable::OnDoubleClick},
        {WM_RBUTTONDOWN, &TEditTable::OnRightButtonDown},
        {{WM_KEYDOWN, WM_CHAR}, &TEditTable::OnKey},
        {WM_TIMER, &TEditTable::OnMouseLeaveTimer},
        {WM_SETCURSOR, &TEditTable::OnSetCursor},
        {WM_GETDLGCODE, &TEditTable::OnGetDlgCode},
        {WM_ERASEBKGND, &TEditTable::OnEraseBackground},
        {controls::WM_EDITORREQUEST, &TEditTable::OnEditorRequest},
    }};
    // clang-format on
    return table;
}

// The mouse

void TEditTable::ClampLogicalPoint(TPoint& point)
{
    constexpr int Last = graphics::LogicalSpaceSize - 1;
    point = {std::clamp(point.X, 0, Last), std::clamp(point.Y, 0, Last)};
}

TPoint TEditTable::LogicalPointOf(TPoint pixel) const
{
    TPoint point = m_port->ToLogical(pixel);
    ClampLogicalPoint(point);
    return point;
}

int TEditTable::CurrentKeyState() const
{
    const TShiftState shift = GetShiftState();
    return (m_lastKeys & MK_LBUTTON) | (shift.Shift ? MK_SHIFT : 0) | (shift.Ctrl ? MK_CONTROL : 0);
}

void TEditTable::RefreshMousePosition()
{
    if (!m_handler || !HandleAllocated())
        return;
    const TPoint mouse = GetCursorPos();
    if (GetCapture() == Handle() || WindowFromPoint(mouse) == Handle())
        m_handler->MouseMove(LogicalPointOf(ScreenToClient(mouse)), CurrentKeyState());
}

void TEditTable::OnMouseMove(TMessage& message)
{
    DefaultMessage(message);
    if (!m_handler)
        return;
    if (const TLocalHandler* local = m_handler->ActiveHandler(); local && local->Interface)
        SetHelpContext(local->Interface->HelpContext);
    MoveMouse(PointFromParam(message.LParam), KeysOf(message));
}

void TEditTable::MoveMouse(TPoint pixel, int keys)
{
    const bool outside = !m_frame.ShowsScreenPoint(ClientToScreen(pixel));
    SetTimer(ExistingHandle(), MouseLeaveTimer, outside && m_handler->IsTracking() ? AutoScrollMs : MouseLeaveMs);
    m_handler->MouseMove(LogicalPointOf(pixel), keys);
    if (outside)
        m_handler->MouseLeave();
}

void TEditTable::OnMouseLeaveTimer(TMessage& message)
{
    if (message.WParam != MouseLeaveTimer)
        return DefaultMessage(message);
    const TPoint mouse = GetCursorPos();
    if (!m_handler || WindowFromPoint(mouse) == Handle())
        return;

    KillTimer(Handle(), MouseLeaveTimer);
    // Scrolling moves the canvas under a resting mouse, which for a drag is as good as a move.
    if (m_handler->IsTracking() && GetCapture() == Handle() && !m_frame.ShowsScreenPoint(mouse))
        MoveMouse(ScreenToClient(mouse), CurrentKeyState());
    else
        m_handler->MouseLeave();
}

void TEditTable::OnSetCursor(TMessage& message)
{
    if (m_handler && m_handler->IsActive())
        m_handler->UpdateCursor();
    else
        DefaultMessage(message);
}

void TEditTable::WMLButtonDown(TMessage& message)
{
    DefaultMessage(message);
    if (!m_handler)
        return;
    if (HandleAllocated() && !Focused())
        gui::SetFocus(Handle());
    m_lastKeys = KeysOf(message);
    m_lastPress = PointFromParam(message.LParam);
    m_handler->LeftButtonDown(LogicalPointOf(m_lastPress), m_lastKeys);
}

void TEditTable::OnLeftButtonUp(TMessage& message)
{
    DefaultMessage(message);
    if (!m_handler)
        return;
    const HWND window = ExistingHandle();
    const TPoint release = PointFromParam(message.LParam);
    m_lastKeys = KeysOf(message);
    m_handler->LeftButtonUp(LogicalPointOf(release), m_lastKeys);
    // The click may have closed the editor.
    if (!window || IsWindow(window))
        TestDoubleClick(release, KeysOf(message));
}

void TEditTable::TestDoubleClick(TPoint release, int keys)
{
    const std::uint32_t now = system::GetTickCount();
    const bool isSecond = m_firstClick && now - m_firstClick->ReleaseTime <= DoubleClickMs &&
                          std::abs(release.X - m_firstClick->Press.X) <= GetSystemMetrics(SM_CXDOUBLECLK) &&
                          std::abs(release.Y - m_firstClick->Press.Y) <= GetSystemMetrics(SM_CYDOUBLECLK);
    if (!isSecond) {
        m_firstClick = {now, m_lastPress};
        return;
    }
    m_firstClick.reset();
    m_handler->DoubleClick(LogicalPointOf(release), keys);
}

void TEditTable::OnDoubleClick(TMessage& message)
{
    DefaultMessage(message);
    if (m_handler)
        m_handler->DoubleClick(LogicalPointOf(PointFromParam(message.LParam)), KeysOf(message));
}

void TEditTable::OnRightButtonDown(TMessage& message)
{
    DefaultMessage(message);
    if (!m_handler)
        return;
    m_lastKeys = KeysOf(message);
    m_handler->RightButtonDown(LogicalPointOf(PointFromParam(message.LParam)), m_lastKeys);
}

// Other messages

void TEditTable::OnKey(TMessage& message)
{
    DefaultMessage(message);
    if (m_handler)
        m_handler->PassKeyMessage(message);
}

void TEditTable::OnGetDlgCode(TMessage& message)
{
    message.Result = DLGC_WANTARROWS | DLGC_WANTTAB | DLGC_WANTALLKEYS | DLGC_WANTCHARS;
}

void TEditTable::OnEditorRequest(TMessage& message)
{
    message.Result = 0;
    if (!m_handler)
        return;
    const TLocalHandler* local = m_handler->ActiveHandler();
    message.Result = (local && local->SendInterfaceCommand(ifcObjectRequest, message.WParam, message.LParam)) ||
                     m_handler->SendInterfaceCommand(ifcObjectRequest, message.WParam, message.LParam);
}

void TEditTable::OnEraseBackground(TMessage& message)
{
    if (std::exchange(EraseOnce, false) || !HandleAllocated())
        DefaultMessage(message);
    else
        message.Result = 1;
}

} // namespace qor::editor
