#pragma once

#include "graphics/ports/DCPort.h"
#include "lib/window/objects/Window.h"

namespace qor::editor {

class TBaseEditHandler;
class TEditTable;

// Where a rectangle goes in the view.
inline constexpr std::uint8_t ViewTopLeft = graphics::AlignLeft | graphics::AlignTop;
inline constexpr std::uint8_t ViewCentre = graphics::AlignCentre | graphics::AlignMiddle;

class TDrawScroller : public window::TScroller
{
public:
    TDrawScroller(window::TWindow& window, TPoint step);

    /// One line on each axis on which the mouse is outside the window.
    void AutoScroll() override;
};

/// The frame of an editor: it holds the canvas, sizes it for the zoom, scrolls it and takes the editor's commands.
/// Make one with `CreateEditWnd`. Rectangles are in logical units.
class TEditWnd : public window::TWindow
{
public:
    static constexpr int MinZoom = 20;

    explicit TEditWnd(gui::TComponent* owner);
    ~TEditWnd() override;

    /// Ends the construction, once the subclass is whole: makes the scroller, the canvas and the canvas's handler.
    virtual void Initialize();

    TEditTable& Table() const { return *m_table; }
    /// Null when the canvas has none.
    TBaseEditHandler* EditHandler() const;
    /// In pixels.
    TPoint ScrollStep() const { return m_step; }
    /// Whether a point of the screen lies in the client area.
    bool ShowsScreenPoint(TPoint point) const { return ClientRect().Contains(ScreenToClient(point)); }

    virtual void CreateScroller();
    /// `gui::Make` of the canvas's class with this frame; `Initialize` does the rest.
    virtual TEditTable& CreateTable();
    virtual void PlaceTable();
    /// Also tells the editor's interface how long the page is.
    virtual void UpdateScrollRange();

    /// The zoom is kept from `MinZoom` up to two pixels for each logical unit.
    virtual void SetZoom(int zoom, bool invalidate);
    void ZoomToRect(const TRect& rect);
    virtual void ScrollIntoView(const TRect& rect);
    /// `align` is one horizontal and one vertical `graphics::Align` value.
    virtual void ScrollToRect(const TRect& rect, std::uint8_t align);
    TRect VisibleRect() const;
    /// The view origin that would show the rectangle at a zoom.
    TPoint ViewOriginForRect(int zoom, const TRect& rect, std::uint8_t align) const;

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "Qor/EDW"; }
    void FillWindowClass(gui::WNDCLASS& windowClass) override;
    void InitWindow() override;
    void WMCommand(gui::TMessage& message) override;
    void WMSize(gui::TMessage& message) override;

private:
    float ScaleOf(int zoom) const;
    TSize InnerSize() const;
    void OnKey(gui::TMessage& message);
    void WMDock(gui::TMessage& message);

    TEditTable* m_table = nullptr;
    graphics::TDCPort m_measurePort;
    TPoint m_step;
    TSize m_size;
};

/// A frame of class `Frame` with its canvas and edit handler. It belongs to the owner that its constructor is given.
template <std::derived_from<TEditWnd> Frame, typename... Args>
Frame& CreateEditWnd(Args&&... args)
{
    Frame& frame = gui::Make<Frame>(std::forward<Args>(args)...);
    frame.Initialize();
    return frame;
}

} // namespace qor::editor
