#pragma once

#include "editor/canvas/EdScrPort.h"
#include "lib/window/objects/Window.h"

#include <optional>

namespace qor::editor {

class TBaseEditHandler;
class TEditWnd;

/// The canvas: a window as large as the whole zoomed workspace, which paints the page and passes input to its edit
/// handler. Scrolling moves it within its frame, so its coordinates never depend on the view.
class TEditTable : public window::TWindow
{
public:
    explicit TEditTable(TEditWnd& frame);
    ~TEditTable() override;

    /// Ends the construction: makes and initialises the handler. After an `EFail` the canvas has none.
    void Initialize();

    TEditWnd& Frame() const { return m_frame; }
    TEdScrPort& Port() const { return *m_port; }
    /// May be null.
    TBaseEditHandler* EditHandler() const { return m_handler.get(); }

    /// Paints draw straight on the screen.
    bool NoBuffering = false;
    /// The next background erase really erases.
    bool EraseOnce = false;

    bool IsPainting() const { return m_painting; }
    /// The MK_ flags of the latest button message.
    int LastKeyState() const { return m_lastKeys; }

    TSize LogicalExtent() const { return m_port->LogicalExtent(); }
    /// Each side is at least 1. The window takes the new size with the next `TEditWnd::SetZoom`.
    void SetLogicalExtent(TSize extent) { m_port->SetLogicalExtent(extent); }
    static void ClampLogicalPoint(TPoint& point);
    /// Repeats a mouse move when the mouse is over the canvas or captured by it.
    void RefreshMousePosition();
    /// Paints all but marks and feedback.
    void RepaintBackground(TEdScrPort& port);

    /// (0, 0, page width, page height).
    virtual TRect GetPageRect() const;

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "Qor/EDT"; }
    void FillWindowClass(gui::WNDCLASS& windowClass) override;
    void WMPaint(gui::TMessage& message) override;
    void WMLButtonDown(gui::TMessage& message) override;

protected:
    /// Only constructs; `Initialize` initialises it.
    virtual std::unique_ptr<TBaseEditHandler> CreateHandler();

    // The layers of a paint, from the bottom up.
    virtual void PaintContents(TEdScrPort& port);
    /// The page, its shadow and what lies around them, in pixels.
    virtual void PaintWorkspace(TEdScrPort& port);
    virtual void PaintHandlerLayer(TEdScrPort& port);
    virtual void PaintPageFrame(TEdScrPort& port);
    virtual void PaintGrid(TEdScrPort& port);
    virtual void PaintOverlay(TEdScrPort& port);

private:
    struct TFirstClick
    {
        std::uint32_t ReleaseTime = 0;
        TPoint Press;
    };

    TPoint LogicalPointOf(TPoint pixel) const;
    void PaintLayers();
    void PaintSheetBoundaries(TEdScrPort& port) const;
    void TestDoubleClick(TPoint release, int keys);
    void MoveMouse(TPoint pixel, int keys);
    int CurrentKeyState() const;

    void OnMouseMove(gui::TMessage& message);
    void OnLeftButtonUp(gui::TMessage& message);
    void OnDoubleClick(gui::TMessage& message);
    void OnRightButtonDown(gui::TMessage& message);
    void OnKey(gui::TMessage& message);
    void OnMouseLeaveTimer(gui::TMessage& message);
    void OnEditorRequest(gui::TMessage& message);
    void OnGetDlgCode(gui::TMessage& message);
    void OnSetCursor(gui::TMessage& message);
    void OnEraseBackground(gui::TMessage& message);

    TEditWnd& m_frame;
    std::unique_ptr<TEdScrPort> m_port;
    std::unique_ptr<TBaseEditHandler> m_handler;
    bool m_painting = false;
    int m_lastKeys = 0;
    TPoint m_lastPress;
    std::optional<TFirstClick> m_firstClick;
};

} // namespace qor::editor
