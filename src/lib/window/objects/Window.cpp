#include "lib/window/objects/Window.h"

#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/DeviceContext.h"

namespace qor::window {

using namespace gui;

TWindow::TWindow(TComponent* owner, std::string_view title) : TWindowsObject(owner)
{
    SetStyle(owner ? WS_VISIBLE : WS_OVERLAPPEDWINDOW);
    if (owner)
        SetBorderIcons({false, false, false});
    SetText(title);
    SetColor(RGB(255, 255, 255));
}

const THandlerTable& TWindow::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TWindowsObject::Handlers(), {
        {WM_PAINT, &TWindow::WMPaint},
        {WM_LBUTTONDOWN, &TWindow::WMLButtonDown},
    }};
    // clang-format on
    return table;
}

void TWindow::SetScroller(std::unique_ptr<TScroller> scroller)
{
    m_scroller = std::move(scroller);
    if (m_scroller)
        SetNoScrollBars(false);
}

void TWindow::InitWindow()
{
    TWindowsObject::InitWindow();
    if (m_scroller)
        m_scroller->SetBarRanges();
}

void TWindow::Paint(HDC dc)
{
    const PAINTSTRUCT paint{dc, GetClipBox(dc)};
    if (m_scroller)
        m_scroller->BeginPaint(dc);
    DrawContents(dc, paint);
    if (m_scroller)
        m_scroller->EndPaint();
    TWindowsObject::Paint(dc);
}

void TWindow::WMHScroll(TMessage& message)
{
    if (m_scroller && !SenderWindow(message))
        m_scroller->HScroll(LOWORD(message.WParam), HIWORD(message.WParam));
    else
        TWindowsObject::WMHScroll(message);
}

void TWindow::WMVScroll(TMessage& message)
{
    if (m_scroller && !SenderWindow(message))
        m_scroller->VScroll(LOWORD(message.WParam), HIWORD(message.WParam));
    else
        TWindowsObject::WMVScroll(message);
}

void TWindow::WMSize(TMessage& message)
{
    if (m_scroller && message.WParam != SIZE_MINIMIZED)
        m_scroller->SetPageSize();
    TWindowsObject::WMSize(message);
}

void TWindow::WMLButtonDown(TMessage& message)
{
    if (m_scroller && m_scroller->AutoMode)
        TrackAutoScroll();
    else
        DefaultMessage(message);
}

void TWindow::TrackAutoScroll()
{
    constexpr int StepMilliseconds = 30;

    // The capture is also lost when a message frees the window, so nothing of it is touched without that test.
    const HWND window = Handle();
    SetCapture(window);
    for (MSG message; message.Msg != WM_LBUTTONUP && !Application().Terminated();) {
        if (!Application().ProcessMessage(message))
            WaitMessage(StepMilliseconds);
        if (GetCapture() != window)
            return;
        if (m_scroller)
            m_scroller->AutoScroll();
    }
    ReleaseCapture();
}

} // namespace qor::window
