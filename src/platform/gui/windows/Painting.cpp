#include "platform/gui/MessageQueue.h"
#include "platform/gui/ScrollBar.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/Surface.h"
#include "platform/gui/toolkit/CanvasPeer.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QWindow>

namespace qor::gui {
namespace {

QRect RectOrAll(const TPeer& peer, const TRect* rect)
{
    return rect ? QtRect(*rect).normalized() : peer.Client().rect();
}

/// Paints a tree of windows, and collects them.
void PaintInvalid(HWND window, std::vector<HWND>& painted)
{
    if (const TCanvasPeer* canvas = CanvasOf(window); canvas && !canvas->InvalidRegion().isEmpty())
        SendMessage(window, WM_PAINT);
    painted.push_back(window);
    for (const HWND child : ChildWindows(window))
        if (IsWindowVisible(child))
            PaintInvalid(child, painted);
}

/// A window that has just been shown takes no pixels until the window manager has mapped it.
void PresentNow(QWidget& window)
{
    constexpr int LongestWait = 200, Step = 5;
    const QPointer<QWindow> shown = window.windowHandle();
    const auto awaited = [&] { return shown && shown->isVisible() && !shown->isExposed() && !window.isMinimized(); };
    for (const QDeadlineTimer deadline(LongestWait); awaited() && !deadline.hasExpired();)
        RunToolkit(Step);
    if (shown)
        QCoreApplication::sendPostedEvents(&window, QEvent::UpdateRequest);
}

} // namespace

HDC GetDC(HWND window)
{
    EnsureToolkit();
    const TCanvasPeer* canvas = CanvasOf(window);
    return CreateSurfaceDC(canvas ? canvas->Surface() : nullptr);
}

void ReleaseDC(HWND, HDC dc)
{
    DeleteDC(dc);
}

HDC BeginPaint(HWND window, PAINTSTRUCT& paint)
{
    TCanvasPeer* canvas = CanvasOf(window);
    if (!canvas) {
        paint = {GetDC({}), {}};
        return paint.DC;
    }
    const QRegion invalid = canvas->InvalidRegion();
    const bool erase = canvas->TakeEraseRequest();
    canvas->Validate(invalid);
    paint = {CreateSurfaceDC(canvas->Surface(), invalid), SuiteRect(invalid.boundingRect())};
    if (erase)
        SendMessage(window, WM_ERASEBKGND, paint.DC.Value);
    return paint.DC;
}

void EndPaint(HWND, const PAINTSTRUCT& paint)
{
    DeleteDC(paint.DC);
}

void InvalidateRect(HWND window, const TRect* rect, bool erase)
{
    if (TCanvasPeer* canvas = CanvasOf(window))
        canvas->Invalidate(RectOrAll(*canvas, rect), erase);
    else if (const TPeer* peer = PeerOf(window))
        peer->Widget().update(RectOrAll(*peer, rect));
}

void ValidateRect(HWND window, const TRect* rect)
{
    if (TCanvasPeer* canvas = CanvasOf(window))
        canvas->Validate(RectOrAll(*canvas, rect));
}

TRect GetUpdateRect(HWND window)
{
    const TCanvasPeer* canvas = CanvasOf(window);
    return canvas ? SuiteRect(canvas->InvalidRegion().boundingRect()) : TRect{};
}

void UpdateWindow(HWND window)
{
    std::vector<HWND> painted;
    PaintInvalid(window, painted);
    if (const TPeer* peer = PeerOf(window); peer && !peer->Widget().paintingActive()) {
        for (const HWND each : painted)
            if (TCanvasPeer* canvas = CanvasOf(each))
                canvas->Present();
        PresentNow(*peer->Widget().window());
    }
}

void ScrollWindow(HWND window, int dx, int dy)
{
    const TControl* control = FindControl(window);
    if (!control)
        return;
    for (TControl* child : std::vector(control->Controls()))
        child->SetPosition(child->BoundsRect().TopLeft() + TPoint{dx, dy});
    InvalidateRect(window);
}

SCROLLINFO GetScrollInfo(HWND window, int bar)
{
    if (const auto* control = FindControlAs<TScrollBar>(window))
        return {control->Min(), control->Max(), control->PageSize(), control->Position(), control->TrackPosition()};
    const TCanvasPeer* canvas = CanvasOf(window);
    return canvas && bar != SB_CTL ? canvas->ScrollInfo(bar) : SCROLLINFO{};
}

void SetScrollInfo(HWND window, int bar, const SCROLLINFO& info)
{
    if (auto* control = FindControlAs<TScrollBar>(window)) {
        control->SetPageSize(info.Page);
        control->SetParams(info.Pos, info.Min, std::max(info.Min, info.Max));
    } else if (TCanvasPeer* canvas = CanvasOf(window); canvas && bar != SB_CTL) {
        canvas->SetScrollInfo(bar, info);
    }
}

void SetScrollPos(HWND window, int bar, int position)
{
    SCROLLINFO info = GetScrollInfo(window, bar);
    info.Pos = position;
    SetScrollInfo(window, bar, info);
}

} // namespace qor::gui
