#pragma once

#include "document/editing/InterfaceCodes.h"
#include "document/editing/LocalHandler.h"
#include "document/editing/TextMarker.h"
#include "document/model/GraphDocument.h"

#include <span>

namespace qor::graphics {
class TDCPort;
}

namespace qor::editor {
class TGraphActionList;
}

namespace qor::document {

/// The commands that the base handler carries out.
namespace ViewCommand {
inline constexpr int ZoomRectangle = 551;
inline constexpr int ZoomBack = 552;
inline constexpr int FitContents = 656;
inline constexpr int FitSelection = 657;
inline constexpr int FitPage = 658;
inline constexpr int ActualSize = 659;
inline constexpr int NextMode = 664;
} // namespace ViewCommand

/// Zoom values are half per cent.
inline constexpr int ActualSizeZoom = 200;

struct TZoomState
{
    int Zoom = ActualSizeZoom;
    TPoint Origin;
};

enum class TZoomFit : std::uint8_t
{
    Page,
    PageWidth,
    PageHeight,
    Contents,
    Selection
};

enum class TObjectHandle : std::uint8_t
{
    None,
    Body,
    TopLeft,
    BottomRight,
    TopRight,
    BottomLeft,
    Left,
    Right,
    Top,
    Bottom
};

/// The part of an editor that needs no window: its documents, its local handlers and the input passed to them, the
/// zoom, and the marks that they draw. A subclass supplies the window; without one, a pixel is a logical unit.
class TGrBaseHandler : public core::TBaseObject
{
public:
    TGrBaseHandler() = default;
    TGrBaseHandler(const TGrBaseHandler&) = delete;
    TGrBaseHandler& operator=(const TGrBaseHandler&) = delete;
    ~TGrBaseHandler() override;

    /// Ends the construction, once the subclass is whole: `NewDocument(true)`, then `CreateInterface`.
    virtual void Initialize();

    // Documents

    core::TColl<TGraphDocument> Documents{10, 10};
    /// What is shown; see `SetCurrentDocument`.
    TGraphDocument* Document = nullptr;
    TPicture* Picture = nullptr;
    graphics::TPageStruct* PageLayout = nullptr;

    /// Points the three at the document and its current page; call it again after turning the page. Null clears them.
    void SetCurrentDocument(TGraphDocument* document);
    /// The base adds an untitled document and makes it current.
    virtual void NewDocument(bool noUndo);
    virtual void FreeDocuments();
    virtual bool OpenDocument(const std::string& /*fileName*/) { return false; }
    virtual bool WriteDocument(TGraphDocument& /*document*/, const std::string& /*fileName*/) { return false; }
    /// The base appends a page to the current document and turns to it.
    virtual TDocumentPage* AddPage();
    void NotifyPictureChanging();
    void NotifyPictureChanged();

    // The user interface and the undo list

    /// May be null.
    std::unique_ptr<TGraphInterface> Interface;

    /// Sets `Interface`.
    virtual void CreateInterface() {}
    /// False without an interface.
    bool SendInterfaceCommand(int code, TInterfaceArg first = {}, TInterfaceArg second = {}) const;
    /// To the active local handler's interface, or to the editor's when none is active.
    virtual bool SendModeCommand(int code, TInterfaceArg first = {}, TInterfaceArg second = {});
    virtual bool HandleRequest(int /*code*/, TInterfaceArg /*first*/, TInterfaceArg /*second*/) { return false; }
    virtual bool HandleCommand(int command);
    /// The selection has changed, and with it what can be cut and copied.
    virtual void UpdateCommandStates() {}
    virtual editor::TGraphActionList* ActionList() { return nullptr; }
    virtual void ActionsChanged() {}
    /// Tells the active local handler of a record that is about to be undone or redone.
    void ExternalNotice(core::TBaseObject* record);

    // Local handlers

    const std::vector<std::unique_ptr<TLocalHandler>>& LocalHandlers() const { return m_localHandlers; }
    /// Null until one is made active.
    TLocalHandler* ActiveHandler() const { return m_activeHandler; }
    /// Null when none has this command id.
    TLocalHandler* FindLocalHandler(int commandId) const;
    /// Lets the handler create its interface and gives it a mode button.
    virtual TLocalHandler& AddLocalHandler(std::unique_ptr<TLocalHandler> handler);
    /// The selection goes over to the new handler. Nothing happens for one that is not registered or already active.
    void SetActiveHandler(TLocalHandler* handler);
    bool ActivateHandlerById(int commandId);
    virtual void ActiveModeChanged() {}
    void HandOverTemplate(std::unique_ptr<TTemplateObjectInfo> info);

    /// An editor takes input only while it is active, which it is not at first.
    bool IsActive() const { return m_active; }
    virtual void Activate();
    virtual void Deactivate();

    // Input

    virtual void MouseMove(TPoint point, int keys);
    virtual void LeftButtonDown(TPoint point, int keys);
    virtual void LeftButtonUp(TPoint point, int keys);
    virtual void DoubleClick(TPoint point, int keys);
    virtual void RightButtonDown(TPoint point, int keys);
    virtual void MouseLeave();
    virtual void KeyDown(int key, std::uint32_t keyData);
    virtual void KeyUp(int key, std::uint32_t keyData);
    virtual void KeyChar(int character, std::uint32_t keyData);
    virtual void UpdateCursor();
    /// Repeats a mouse move where the mouse is.
    virtual void RefreshMouse() {}
    virtual void CaptureMouse() {}
    virtual void ReleaseMouse() {}

    // Tracking: a drag, with the mouse captured and the feedback port open

    bool IsTracking() const { return m_tracking; }
    bool FeedbackShown = false;
    bool Buffered = false;

    virtual void BeginTracking();
    /// Feedback goes through a buffer, in which `repaint`, when given, is first drawn anew.
    virtual void BeginBufferedTracking(const TRect* /*repaint*/) { BeginTracking(); }
    virtual void FlushTracking() {}
    virtual void EndTracking();

    // Coordinates

    virtual gui::HWND WindowHandle() const { return {}; }
    virtual void LogicalToDevice(std::span<TPoint> /*points*/) {}
    virtual void DeviceToLogical(std::span<TPoint> /*points*/) {}
    TPoint ToDevice(TPoint point);
    TPoint ToLogical(TPoint point);
    /// Three pixels, in logical units.
    int HitTolerance();
    /// Changes nothing while snapping is off.
    void SnapToGrid(TPoint& point) const;
    void SnapToGrid(TRPoint& point) const;
    /// Between logical units and the unit that the user measures in.
    [[nodiscard]] TRPoint ToUserUnits(TRPoint lengths) const;
    [[nodiscard]] TRPoint UserUnitsToLogical(TRPoint lengths) const;

    // Painting

    /// The current ports, null while closed. Marks are drawn in pixels and feedback in logical units.
    TGraphPort* MarkPort = nullptr;
    TGraphPort* FeedbackPort = nullptr;
    TTextMarker TextMarker{*this};

    virtual void OpenMarkPort() {}
    virtual void CloseMarkPort() {}
    virtual void OpenFeedbackPort() {}
    virtual void CloseFeedbackPort() {}
    virtual void OpenTrackingMarkPort() {}
    virtual void CloseTrackingMarkPort() {}
    /// Lets a port of the caller draw on the canvas in logical units.
    virtual void AttachPort(graphics::TDCPort& /*port*/) {}
    virtual void DetachPort(graphics::TDCPort& /*port*/) {}
    /// Opens a mark port unless one is current. Pairs nest; see `TMarksDrawing`.
    void BeginMarksDrawing();
    void EndMarksDrawing();
    /// XOR, a white hairline and no brush: how marks and feedback start.
    static void PrepareForXor(TGraphPort& port);

    virtual void InvalidateRect(const TRect& rect, bool /*erase*/ = true) { AddToInvalidateBatch(rect); }
    virtual void InvalidateAll() {}
    /// For a change that left the objects below this one alone.
    void InvalidateFromObject(const TRect& rect, const TGraphObject* object);
    /// The rectangles invalidated in between are invalidated as one at the end. Batches nest.
    void BeginInvalidateBatch() { ++m_batchDepth; }
    void EndInvalidateBatch();

    virtual void BeforePaint();
    virtual void AfterPaint();
    virtual void PaintPicture(TGraphPort& port);
    /// Shows what a long paint has drawn so far.
    virtual void FlushPaint() {}
    void PaintMarks(TGraphPort& port);
    void ErasePaintedMarks(TGraphPort& port);
    virtual void ShowFeedback(TGraphPort& port);
    virtual void HideFeedback(TGraphPort& port);

    // Marks. Each is drawn in XOR, so a second call removes it, and opens a mark port when it has to.

    /// A hollow square of 7 pixels or a filled one of 5.
    void DrawHandleMark(TPoint point, bool filled);
    /// Eight handles around the object's extent.
    void DrawObjectHandles(const TGraphObject& object);
    TObjectHandle HitObjectHandle(const TGraphObject& object, TPoint point, int tolerance) const;
    /// The rectangle, widened by the tolerance, in the highlight colour.
    void DrawSelectionFrame(const TRect& rect, int tolerance);
    /// A frame in the highlight colour that fits the kind of object.
    void DrawObjectSelection(const TGraphObject& object);
    /// A closed outline in the highlight colour.
    void DrawBondHighlight(std::span<const TPoint> outline);

    // Zoom

    int Zoom = ActualSizeZoom;
    /// The logical point at the top left of the view.
    TPoint ViewOrigin;

    /// Records the value, and remembers the view for `ZoomBack` when it grows.
    void SetZoomValue(int zoom);
    void SetViewOrigin(TPoint origin) { ViewOrigin = origin; }
    /// The next drag chooses a rectangle to zoom to.
    bool InZoomRectangleMode() const { return m_zoomRectangleMode; }

    virtual void ZoomIn();
    virtual void ZoomInAt(TPoint /*point*/) { ZoomIn(); }
    /// To the last view that was smaller, else one step out.
    virtual void ZoomBack();
    virtual void SetZoomKeepView(int zoom) { SetZoomValue(zoom); }
    virtual void ApplyZoomState(const TZoomState& state);
    virtual void ZoomToRect(const TRect& /*rect*/) {}
    virtual void ZoomToFit(TZoomFit /*fit*/) {}
    virtual void ScrollIntoView(const TRect& /*rect*/) {}

protected:
    /// True when a batch is open and has taken the rectangle.
    bool AddToInvalidateBatch(const TRect& rect);
    /// For a subclass whose local handlers need it whole while they are destroyed.
    void FreeLocalHandlers();

private:
    enum class TOpenedPort
    {
        None,
        Marks,
        TrackingMarks
    };

    /// The active local handler while input is for it, else null.
    TLocalHandler* InputHandler() const { return m_active && !m_zoomRectangleMode ? m_activeHandler : nullptr; }
    void ActivateNextHandler();
    void PassMarks(TGraphPort& port, void (TLocalHandler::*operation)());
    void PassFeedback(TGraphPort& port, void (TLocalHandler::*operation)(TGraphPort&));
    void DrawSquare(TPoint point, int halfSide, bool filled);
    void DrawHighlight(std::span<const TPoint> outline);
    void SetZoomRectangleMode(bool on);
    void DrawZoomBand(TGraphPort* port) const;
    void MoveZoomBand(TPoint corner);
    void EndZoomBand();

    std::vector<std::unique_ptr<TLocalHandler>> m_localHandlers;
    TLocalHandler* m_activeHandler = nullptr;
    bool m_active = false;
    bool m_tracking = false;

    int m_marksDepth = 0;
    TOpenedPort m_openedPort = TOpenedPort::None;
    int m_batchDepth = 0;
    TRect m_batchRect;

    std::vector<TZoomState> m_zoomStack;
    bool m_zoomRectangleMode = false;
    TRect m_zoomBand;
};

/// Keeps a mark port open for a scope.
class TMarksDrawing
{
public:
    explicit TMarksDrawing(TGrBaseHandler& handler) : m_handler(handler) { handler.BeginMarksDrawing(); }
    TMarksDrawing(const TMarksDrawing&) = delete;
    TMarksDrawing& operator=(const TMarksDrawing&) = delete;
    ~TMarksDrawing() { m_handler.EndMarksDrawing(); }

    /// Null when the editor has no window.
    TGraphPort* Port() const { return m_handler.MarkPort; }

private:
    TGrBaseHandler& m_handler;
};

} // namespace qor::document
