#include "editor/canvas/BaseEditHandler.h"

#include "editor/canvas/EditTable.h"
#include "editor/canvas/EditWnd.h"
#include "graphics/geometry/Rects.h"
#include "lib/window/ScopeExit.h"

namespace qor::editor {

using namespace document;
using namespace graphics;

TBaseEditHandler::TBaseEditHandler(TEditTable& table) : m_table(table), m_feedbackScreen(&table), m_markScreen(&table)
{}

TBaseEditHandler::~TBaseEditHandler()
{
    m_destroying = true;
    FreeLocalHandlers();
    TBaseEditHandler::CloseTrackingMarkPort();
    TBaseEditHandler::CloseMarkPort();
    TBaseEditHandler::CloseFeedbackPort();
}

TEditWnd& TBaseEditHandler::Frame() const
{
    return m_table.Frame();
}

gui::HWND TBaseEditHandler::WindowHandle() const
{
    return m_table.ExistingHandle();
}

void TBaseEditHandler::LogicalToDevice(std::span<TPoint> points)
{
    if (!m_destroying)
        m_table.Port().ToDevicePoints(points);
}

void TBaseEditHandler::DeviceToLogical(std::span<TPoint> points)
{
    if (!m_destroying)
        m_table.Port().ToLogicalPoints(points);
}

// Invalidating

void TBaseEditHandler::InvalidateRect(const TRect& rect, bool erase)
{
    constexpr int MarginPixels = 3;
    if (m_destroying || AddToInvalidateBatch(rect))
        return;
    TRect area = rect;
    NormalizeRect(area);
    const TRect workspace = TRect::At({}, m_table.LogicalExtent());
    const TRect pixels = m_table.Port().ToDevice(area.Inflated(1, 1).Intersected(workspace));
    const TRect grown = pixels.Inflated(MarginPixels, MarginPixels);
    gui::InvalidateRect(WindowHandle(), &grown, erase);
    if (!m_table.IsPainting())
        m_table.Update();
}

void TBaseEditHandler::InvalidateAll()
{
    m_table.Invalidate();
    Frame().Invalidate();
}

void TBaseEditHandler::FlushPaint()
{
    m_table.Port().FlushBuffer();
}

// Ports

void TBaseEditHandler::AttachToCanvas(TEdScrPort& port)
{
    DetachPort(port);
    port.SetLogicalExtent(m_table.LogicalExtent());
    port.AttachDC(WindowHandle() ? gui::GetDC(WindowHandle()) : gui::HDC{});
}

void TBaseEditHandler::AttachPort(TDCPort& port)
{
    port.AttachDC(WindowHandle() ? gui::GetDC(WindowHandle()) : gui::HDC{});
    m_table.Port().ApplyMappingTo(port);
}

void TBaseEditHandler::DetachPort(TDCPort& port)
{
    if (auto* windowPort = dynamic_cast<TWindowPort*>(&port))
        windowPort->EndBuffering();
    if (const gui::HDC dc = port.DC) {
        port.DetachDC();
        gui::ReleaseDC(WindowHandle(), dc);
    }
}

void TBaseEditHandler::OpenMarkPort()
{
    if (MarkPort)
        return;
    AttachToCanvas(m_markScreen);
    PrepareForXor(m_markScreen);
    MarkPort = &m_markScreen;
}

void TBaseEditHandler::CloseMarkPort()
{
    DetachPort(m_markScreen);
    if (MarkPort == &m_markScreen)
        MarkPort = nullptr;
}

void TBaseEditHandler::OpenFeedbackPort()
{
    AttachToCanvas(m_feedbackScreen);
    ResumeFeedback();
}

void TBaseEditHandler::ResumeFeedback()
{
    m_feedbackScreen.UseLogicalUnits();
    PrepareForXor(m_feedbackScreen);
    FeedbackPort = &m_feedbackScreen;
}

void TBaseEditHandler::CloseFeedbackPort()
{
    DetachPort(m_feedbackScreen);
    FeedbackPort = nullptr;
}

void TBaseEditHandler::OpenTrackingMarkPort()
{
    const auto* current = dynamic_cast<const TDCPort*>(FeedbackPort);
    const TDCPort& feedback = current ? *current : m_feedbackScreen;
    if (MarkPort || !feedback.DC)
        return;
    m_trackingMarks = std::make_unique<TEdScrPort>(&m_table);
    m_trackingMarks->SetLogicalExtent(m_table.LogicalExtent());
    m_trackingMarks->SetClipToClient(false);
    m_trackingMarks->AttachDC(feedback.DC);
    m_trackingMarks->TrackChanges = feedback.TrackChanges;
    PrepareForXor(*m_trackingMarks);
    MarkPort = m_trackingMarks.get();
}

void TBaseEditHandler::CloseTrackingMarkPort()
{
    if (!m_trackingMarks)
        return;
    // Both ports drew on one context, so their changed areas are in the same pixels.
    auto* current = dynamic_cast<TDCPort*>(FeedbackPort);
    TDCPort& feedback = current ? *current : m_feedbackScreen;
    feedback.ChangedRect = feedback.ChangedRect.United(m_trackingMarks->ChangedRect);
    m_trackingMarks->DetachDC();
    m_trackingMarks.reset();
    MarkPort = nullptr;
    if (FeedbackPort) {
        FeedbackPort->UseLogicalUnits();
        PrepareForXor(*FeedbackPort);
    }
}

void TBaseEditHandler::ShowFeedback(TGraphPort& port)
{
    if (!m_feedbackEnabled)
        return;
    const bool borrowed = &port != FeedbackPort;
    if (borrowed)
        PrepareForXor(port);
    TGrBaseHandler::ShowFeedback(port);
    if (borrowed)
        port.SetRop(gui::R2_COPYPEN);
}

void TBaseEditHandler::HideFeedback(TGraphPort& port)
{
    if (!m_feedbackEnabled)
        return;
    const bool borrowed = &port != FeedbackPort && IsTracking();
    if (borrowed)
        PrepareForXor(port);
    TGrBaseHandler::HideFeedback(port);
    if (borrowed)
        port.SetRop(gui::R2_COPYPEN);
}

// Tracking

void TBaseEditHandler::BeginTracking()
{
    if (IsTracking())
        return;
    TGrBaseHandler::BeginTracking();
    OpenFeedbackPort();
    CaptureMouse();
}

void TBaseEditHandler::BeginBufferedTracking(const TRect* repaint)
{
    constexpr int FringePixels = 3;
    if (IsTracking())
        return;
    m_table.Update();
    TGrBaseHandler::BeginTracking();
    AttachToCanvas(m_feedbackScreen);
    Buffered = m_feedbackScreen.BeginBuffering(true);
    if (repaint) {
        m_feedbackScreen.SetClipRect(m_feedbackScreen.ToDevice(*repaint).Inflated(FringePixels, FringePixels));
        m_table.RepaintBackground(m_feedbackScreen);
        m_feedbackScreen.UseDeviceUnits();
        PaintMarks(m_feedbackScreen);
        m_feedbackScreen.SetClipRect(std::nullopt);
    }
    ResumeFeedback();
    ShowFeedback(m_feedbackScreen);
    CaptureMouse();
}

void TBaseEditHandler::FlushTracking()
{
    if (!IsTracking() || !Buffered)
        return;
    m_flushedArea = m_flushedArea.United(m_feedbackScreen.GetChangedRect());
    m_feedbackScreen.FlushBuffer();
}

void TBaseEditHandler::EndTracking()
{
    constexpr int FringePixels = 2;
    if (!IsTracking())
        return;
    const TRect covered = std::exchange(m_flushedArea, {}).United(m_feedbackScreen.GetChangedRect());
    if (!covered.IsEmpty()) {
        const TRect pixels = m_feedbackScreen.ToDevice(covered).Inflated(FringePixels, FringePixels);
        gui::InvalidateRect(WindowHandle(), &pixels);
    }
    TGrBaseHandler::EndTracking();
    CloseFeedbackPort();
    ReleaseMouse();
}

void TBaseEditHandler::MouseLeave()
{
    if (IsTracking())
        AutoScroll();
    else
        TGrBaseHandler::MouseLeave();
}

void TBaseEditHandler::AutoScroll()
{
    window::TScroller* scroller = Frame().Scroller();
    if (!scroller)
        return;
    const bool wasShown = FeedbackShown;
    const bool onScreen = wasShown || !Buffered;
    const bool hintShown = TextMarker.IsShown();

    TextMarker.Hide();
    if (onScreen)
        HideFeedback(m_feedbackScreen);
    FlushTracking();
    CloseFeedbackPort();
    {
        m_feedbackEnabled = !onScreen;
        m_table.NoBuffering = !Buffered;
        const window::TScopeExit scrolled([this] {
            m_table.NoBuffering = false;
            m_feedbackEnabled = true;
        });
        scroller->AutoScroll();
    }

    AttachToCanvas(m_feedbackScreen);
    if (Buffered)
        m_feedbackScreen.BeginBuffering(true);
    ResumeFeedback();
    if (hintShown)
        TextMarker.ShowAt(TextMarker.Point());
    if (onScreen)
        ShowFeedback(m_feedbackScreen);
    FlushTracking();
    FeedbackShown = wasShown;
}

// Input

void TBaseEditHandler::CaptureMouse()
{
    gui::SetCapture(WindowHandle());
}

void TBaseEditHandler::ReleaseMouse()
{
    if (gui::GetCapture() == WindowHandle())
        gui::ReleaseCapture();
}

void TBaseEditHandler::UpdateCursor()
{
    if (WindowHandle() && Frame().ShowsScreenPoint(gui::GetCursorPos()))
        TGrBaseHandler::UpdateCursor();
}

void TBaseEditHandler::RefreshMouse()
{
    m_table.RefreshMousePosition();
}

void TBaseEditHandler::PassKeyMessage(const gui::TMessage& message)
{
    const int key = gui::LOWORD(message.WParam);
    const auto keyData = static_cast<std::uint32_t>(message.LParam);
    if (message.Msg == gui::WM_KEYDOWN)
        KeyDown(key, keyData);
    else if (message.Msg == gui::WM_KEYUP)
        KeyUp(key, keyData);
    else
        KeyChar(key, keyData);
}

} // namespace qor::editor
