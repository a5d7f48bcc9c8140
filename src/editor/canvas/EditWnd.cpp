#include "editor/canvas/EditWnd.h"

#include "controls/Messages.h"
#include "editor/canvas/BaseEditHandler.h"
#include "editor/canvas/EditTable.h"
#include "graphics/geometry/Rects.h"

#include <algorithm>

namespace qor::editor {

using namespace document;
using namespace graphics;
using namespace gui;
using namespace window;

namespace {

constexpr float MaxPixelsPerUnit = 2;
constexpr int MinFitZoom = 10;
constexpr int MaxFitZoom = 1000;
constexpr int VerticalAlignShift = 4;

/// Where a view of that length starts when the span from `start` to `end` is aligned in it.
template <typename Number>
Number AlignedStart(int alignment, Number start, Number end, Number view)
{
    switch (alignment) {
    case AlignRight:
        return end - view;
    case AlignCentre:
        return start + (end - start) / 2 - view / 2;
    default:
        return start;
    }
}

int Horizontal(std::uint8_t align)
{
    return align & AlignCentre;
}

int Vertical(std::uint8_t align)
{
    return Horizontal(align >> VerticalAlignShift);
}

int StepTowards(int mouse, int edge, int line)
{
    return mouse < 0 ? -line : mouse > edge ? line : 0;
}

/// How far a view has to move to take in a span; the span's start wins when it is too long.
int ShiftToShow(int viewStart, int viewEnd, int start, int end)
{
    return std::min(std::max(end - viewEnd, 0), start - viewStart);
}

} // namespace

TDrawScroller::TDrawScroller(TWindow& window, TPoint step) : TScroller(window, step.X, step.Y, 0, 0) {}

void TDrawScroller::AutoScroll()
{
    const TPoint mouse = Window().ScreenToClient(GetCursorPos());
    ScrollBy(StepTowards(mouse.X, Window().ClientWidth(), Line.X),
             StepTowards(mouse.Y, Window().ClientHeight(), Line.Y));
}

TEditWnd::TEditWnd(TComponent* owner)
    : TWindow(owner), m_step{GetSystemMetrics(SM_CXHTHUMB), GetSystemMetrics(SM_CYVTHUMB)}
{
    SetStyle(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | WS_BORDER | WS_VSCROLL | WS_HSCROLL);
    SetColor(GetSysColor(COLOR_APPWORKSPACE));
}

TEditWnd::~TEditWnd()
{
    // The handlers may still use the frame while they end.
    if (m_table)
        m_table->Free();
}

void TEditWnd::Initialize()
{
    CreateScroller();
    m_table = &CreateTable();
    m_table->Initialize();
}

void TEditWnd::CreateScroller()
{
    SetScroller(std::make_unique<TDrawScroller>(*this, m_step));
}

TEditTable& TEditWnd::CreateTable()
{
    return Make<TEditTable>(*this);
}

TBaseEditHandler* TEditWnd::EditHandler() const
{
    return m_table ? m_table->EditHandler() : nullptr;
}

void TEditWnd::FillWindowClass(WNDCLASS& windowClass)
{
    TWindow::FillWindowClass(windowClass);
    windowClass.Background = GetSysColorBrush(COLOR_APPWORKSPACE);
    windowClass.Style &= ~(CS_HREDRAW | CS_VREDRAW);
}

void TEditWnd::InitWindow()
{
    TWindow::InitWindow();
    PlaceTable();
    SetZoom(EditHandler() ? EditHandler()->Zoom : ActualSizeZoom, false);
    ScrollToRect(m_table->GetPageRect(), ViewTopLeft);
}

void TEditWnd::PlaceTable()
{
    // The frame's border stands in for the top and left lines of the page's outline.
    const TPoint scrolled = Scroller() ? Scroller()->UnitsToPixels(Scroller()->Position()) : TPoint{};
    m_table->SetPosition(TPoint{-1, -1} - scrolled);
}

// Zoom

float TEditWnd::ScaleOf(int zoom) const
{
    const float actualSize = static_cast<float>(m_measurePort.Resolution()) / LogicalResolution;
    return actualSize * (static_cast<float>(zoom) / ActualSizeZoom);
}

TSize TEditWnd::InnerSize() const
{
    return BoundsRect().Inflated(-1, -1).Size();
}

void TEditWnd::SetZoom(int zoom, bool invalidate)
{
    const float scale = std::min(ScaleOf(std::max(zoom, MinZoom)), MaxPixelsPerUnit);
    if (TBaseEditHandler* handler = EditHandler())
        handler->SetZoomValue(RoundReal(scale * ActualSizeZoom / ScaleOf(ActualSizeZoom)));

    const TSize extent = m_table->LogicalExtent();
    m_table->SetSize(
        {RoundReal(scale * static_cast<float>(extent.Width)), RoundReal(scale * static_cast<float>(extent.Height))});
    UpdateScrollRange();
    if (invalidate) {
        m_table->Invalidate();
        Invalidate();
    }
}

void TEditWnd::ZoomToRect(const TRect& rect)
{
    TRect target = rect;
    NormalizeRect(target);
    const auto zoomToFit = [this](int pixels, int scrollBar, int length) {
        const float scale = static_cast<float>(pixels - scrollBar - 1) / static_cast<float>(std::max(length, 1));
        return std::min(RealToIntClamped(scale / ScaleOf(ActualSizeZoom) * ActualSizeZoom), MaxFitZoom);
    };
    const int zoomX = zoomToFit(InnerSize().Width, GetSystemMetrics(SM_CXVSCROLL), target.Width());
    const int zoomY = zoomToFit(InnerSize().Height, GetSystemMetrics(SM_CYHSCROLL), target.Height());
    SetZoom(std::min(std::max(zoomX, MinFitZoom), zoomY), true);
    ScrollToRect(target, ViewCentre);
}

// Scrolling

void TEditWnd::UpdateScrollRange()
{
    TScroller* scroller = Scroller();
    if (!scroller || !m_table)
        return;
    const auto range = [](int content, int view, int unit) {
        return std::max(RoundReal(static_cast<float>(content - view) / static_cast<float>(unit)), 0);
    };
    scroller->SetRange(range(m_table->Width() + 2 * m_step.X, InnerSize().Width, scroller->Unit.X),
                       range(m_table->Height() + 2 * m_step.Y, InnerSize().Height, scroller->Unit.Y));
    scroller->SetPageSize();

    if (const TBaseEditHandler* handler = EditHandler()) {
        const TPoint pageEnd = m_table->Port().ToDevice(m_table->GetPageRect().BottomRight() - TPoint{1, 1});
        handler->SendInterfaceCommand(ifcSetRulerOrigin, ToParam(pageEnd));
    }
}

void TEditWnd::ScrollToRect(const TRect& rect, std::uint8_t align)
{
    TScroller* scroller = Scroller();
    if (!scroller)
        return;
    const TRect pixels = m_table->Port().ToDevice(rect);
    scroller->ScrollTo(
        AlignedStart(Horizontal(align), pixels.Left / m_step.X, pixels.Right / m_step.X, scroller->Page.X),
        AlignedStart(Vertical(align), pixels.Top / m_step.Y, pixels.Bottom / m_step.Y, scroller->Page.Y));
}

TRect TEditWnd::VisibleRect() const
{
    TRect visible = m_table->Port().ToLogical(TRect::At(-m_table->BoundsRect().TopLeft(), InnerSize()));
    visible.Right = std::min(visible.Right, m_table->LogicalExtent().Width);
    visible.Bottom = std::min(visible.Bottom, m_table->LogicalExtent().Height);
    return visible;
}

void TEditWnd::ScrollIntoView(const TRect& rect)
{
    const TRect visible = VisibleRect();
    ScrollToRect(visible.Moved({ShiftToShow(visible.Left, visible.Right, rect.Left, rect.Right),
                                ShiftToShow(visible.Top, visible.Bottom, rect.Top, rect.Bottom)}),
                 ViewTopLeft);
}

TPoint TEditWnd::ViewOriginForRect(int zoom, const TRect& rect, std::uint8_t align) const
{
    const TRPoint view = TRPoint(InnerSize().Width, InnerSize().Height) / (zoom > 0 ? ScaleOf(zoom) : 1);
    const TRRect area = RectToRealRect(rect);
    return RealPointToPoint({AlignedStart(Horizontal(align), area.Left, area.Right, view.X),
                             AlignedStart(Vertical(align), area.Top, area.Bottom, view.Y)});
}

// Messages

const THandlerTable& TEditWnd::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TWindow::Handlers(), {
        {{WM_KEYDOWN, WM_CHAR}, &TEditWnd::OnKey},
        {controls::WM_DOCK, &TEditWnd::WMDock},
    }};
    // clang-format on
    return table;
}

void TEditWnd::WMCommand(TMessage& message)
{
    TBaseEditHandler* handler = EditHandler();
    if (handler && !SenderWindow(message) && CommandId(message) < CommandLimit)
        message.Result = handler->HandleCommand(CommandId(message));
    else
        TWindow::WMCommand(message);
}

void TEditWnd::OnKey(TMessage& message)
{
    if (TBaseEditHandler* handler = EditHandler())
        handler->PassKeyMessage(message);
}

void TEditWnd::WMSize(TMessage& message)
{
    TWindow::WMSize(message);
    if (message.WParam != SIZE_MINIMIZED)
        UpdateScrollRange();
    if (message.WParam == SIZE_RESTORED && std::exchange(m_size, BoundsRect().Size()) != BoundsRect().Size() && m_table)
        m_table->EraseOnce = true;
}

void TEditWnd::WMDock(TMessage& message)
{
    const TRect free = std::exchange(*PointerFromParam<TRect>(message.LParam), {});
    if (free != BoundsRect())
        SetBoundsRect(free);
}

} // namespace qor::editor
