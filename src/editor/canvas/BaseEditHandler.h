#pragma once

#include "document/editing/GrBaseHandler.h"
#include "editor/canvas/EdScrPort.h"

namespace qor::gui {
struct TMessage;
}

namespace qor::editor {

class TEditTable;
class TEditWnd;

/// The edit handler of a canvas: the ports for marks and feedback, tracking, and zooming and scrolling of the frame.
class TBaseEditHandler : public document::TGrBaseHandler
{
public:
    explicit TBaseEditHandler(TEditTable& table);
    ~TBaseEditHandler() override;

    TEditTable& Table() const { return m_table; }
    TEditWnd& Frame() const;

    gui::HWND WindowHandle() const override;
    void LogicalToDevice(std::span<TPoint> points) override;
    void DeviceToLogical(std::span<TPoint> points) override;

    /// Paints at once, unless a batch is open.
    void InvalidateRect(const TRect& rect, bool erase = true) override;
    void InvalidateAll() override;
    void FlushPaint() override;

    void OpenMarkPort() override;
    void CloseMarkPort() override;
    void OpenFeedbackPort() override;
    void CloseFeedbackPort() override;
    void OpenTrackingMarkPort() override;
    void CloseTrackingMarkPort() override;
    void AttachPort(graphics::TDCPort& port) override;
    void DetachPort(graphics::TDCPort& port) override;
    void ShowFeedback(graphics::TGraphPort& port) override;
    void HideFeedback(graphics::TGraphPort& port) override;

    void BeginTracking() override;
    void BeginBufferedTracking(const TRect* repaint) override;
    void FlushTracking() override;
    void EndTracking() override;
    void CaptureMouse() override;
    void ReleaseMouse() override;
    /// While tracking it scrolls one step towards the mouse.
    void MouseLeave() override;
    void UpdateCursor() override;
    void RefreshMouse() override;
    /// Turns WM_KEYDOWN, WM_KEYUP or WM_CHAR into the call of that name.
    void PassKeyMessage(const gui::TMessage& message);

    void ZoomIn() override;
    void ZoomInAt(TPoint point) override;
    void ZoomBack() override;
    void SetZoomKeepView(int zoom) override;
    void ApplyZoomState(const document::TZoomState& state) override;
    void ZoomToRect(const TRect& rect) override;
    void ZoomToFit(document::TZoomFit fit) override;
    void ScrollIntoView(const TRect& rect) override;

private:
    void AttachToCanvas(TEdScrPort& port);
    void ResumeFeedback();
    void AutoScroll();
    void ZoomAround(const TRect& rect);

    TEditTable& m_table;
    TEdScrPort m_feedbackScreen;
    TEdScrPort m_markScreen;
    std::unique_ptr<TEdScrPort> m_trackingMarks;
    /// What buffered tracking has put on the screen, in logical units.
    TRect m_flushedArea;
    bool m_destroying = false;
    bool m_feedbackEnabled = true;
};

} // namespace qor::editor
