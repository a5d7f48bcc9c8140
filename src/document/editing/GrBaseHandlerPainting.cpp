#include "document/editing/GrBaseHandler.h"
#include "document/editing/ViewPref.h"
#include "document/shapes/Shapes.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "graphics/text/DrawText.h"
#include "platform/system/Time.h"

namespace qor::document {

using namespace graphics;

namespace {

constexpr std::uint32_t FlushIntervalMs = 600;
// In pixels from the middle one.
constexpr int LargeMark = 3;
constexpr int SmallMark = 2;

struct THandlePoint
{
    TObjectHandle Handle;
    TPoint Point;
};

/// The corners come first, so that they win on a small object.
std::array<THandlePoint, 8> HandlesOf(const TGraphObject& object, int tolerance)
{
    using enum TObjectHandle;
    const TRect box = RealRectToRect(object.GetExtent()).Inflated(2 * tolerance, 2 * tolerance);
    const TPoint middle = box.Centre();
    return {{{TopLeft, box.TopLeft()},
             {BottomRight, box.BottomRight()},
             {TopRight, {box.Right, box.Top}},
             {BottomLeft, {box.Left, box.Bottom}},
             {Left, {box.Left, middle.Y}},
             {Right, {box.Right, middle.Y}},
             {Top, {middle.X, box.Top}},
             {Bottom, {middle.X, box.Bottom}}}};
}

std::vector<TPoint> FrameAlong(const TDrawLine& line, int margin)
{
    const TRPoint along = UnitDirection(line.Start(), line.End()) * margin;
    const TRPoint across = PerpendicularVector(along);
    const TRPoint start = line.Start() - along;
    const TRPoint end = line.End() + along;
    const std::array corners{start - across, end - across, end + across, start + across};
    return TGeomShape(corners, true).Flatten();
}

} // namespace

void TGrBaseHandler::PrepareForXor(TGraphPort& port)
{
    port.SetRop(gui::R2_XORPEN);
    port.Pen.SetSolid(0, WhiteColor);
    port.Brush.SetInvisible();
}

void TGrBaseHandler::BeginMarksDrawing()
{
    if (m_marksDepth++ > 0 || MarkPort)
        return;
    m_openedPort = FeedbackPort ? TOpenedPort::TrackingMarks : TOpenedPort::Marks;
    if (FeedbackPort)
        OpenTrackingMarkPort();
    else
        OpenMarkPort();
}

void TGrBaseHandler::EndMarksDrawing()
{
    if (m_marksDepth == 0 || --m_marksDepth > 0)
        return;
    const TOpenedPort opened = std::exchange(m_openedPort, TOpenedPort::None);
    if (opened == TOpenedPort::TrackingMarks)
        CloseTrackingMarkPort();
    else if (opened == TOpenedPort::Marks)
        CloseMarkPort();
}

// Invalidating

void TGrBaseHandler::InvalidateFromObject(const TRect& rect, const TGraphObject* /*object*/)
{
    // Antialiased edges would thicken if the objects were drawn over themselves, so the background goes first.
    InvalidateRect(rect, true);
}

bool TGrBaseHandler::AddToInvalidateBatch(const TRect& rect)
{
    if (m_batchDepth == 0)
        return false;
    // The rectangle of an upright line has no area, but it counts.
    if (rect != TRect{})
        m_batchRect = m_batchRect.United(rect.IsEmpty() ? rect.Inflated(1, 1) : rect);
    return true;
}

void TGrBaseHandler::EndInvalidateBatch()
{
    if (m_batchDepth > 0 && --m_batchDepth == 0 && !m_batchRect.IsEmpty())
        InvalidateRect(std::exchange(m_batchRect, {}), true);
}

// Painting

void TGrBaseHandler::BeforePaint()
{
    if (m_activeHandler)
        m_activeHandler->BeforePaint();
}

void TGrBaseHandler::AfterPaint()
{
    if (m_activeHandler)
        m_activeHandler->AfterPaint();
}

void TGrBaseHandler::PaintPicture(TGraphPort& port)
{
    if (!Picture)
        return;
    port.SelectDefaultPalette();
    std::uint32_t lastFlush = system::GetTickCount();
    for (const TGraphObject* object : Picture->Objects) {
        DrawIfVisible(*object, port);
        if (system::GetTickCount() - lastFlush > FlushIntervalMs) {
            FlushPaint();
            lastFlush = system::GetTickCount();
        }
    }
    Picture->LinkedObjects.Draw(port);
}

void TGrBaseHandler::PassMarks(TGraphPort& port, void (TLocalHandler::*operation)())
{
    PrepareForXor(port);
    TGraphPort* const previous = std::exchange(MarkPort, &port);
    if (m_activeHandler)
        (m_activeHandler->*operation)();
    TextMarker.Toggle();
    MarkPort = previous;
    port.SetRop(gui::R2_COPYPEN);
}

void TGrBaseHandler::PaintMarks(TGraphPort& port)
{
    PassMarks(port, &TLocalHandler::DrawMarks);
}

void TGrBaseHandler::ErasePaintedMarks(TGraphPort& port)
{
    PassMarks(port, &TLocalHandler::EraseMarks);
}

void TGrBaseHandler::PassFeedback(TGraphPort& port, void (TLocalHandler::*operation)(TGraphPort&))
{
    TGraphPort* const previous = std::exchange(FeedbackPort, &port);
    if (m_zoomRectangleMode && m_tracking)
        DrawZoomBand(&port);
    else if (!m_zoomRectangleMode && m_activeHandler)
        (m_activeHandler->*operation)(port);
    FeedbackPort = previous;
}

void TGrBaseHandler::ShowFeedback(TGraphPort& port)
{
    PassFeedback(port, &TLocalHandler::DrawFeedback);
    FeedbackShown = m_tracking;
}

void TGrBaseHandler::HideFeedback(TGraphPort& port)
{
    PassFeedback(port, &TLocalHandler::EraseFeedback);
    FeedbackShown = false;
}

// Marks

void TGrBaseHandler::DrawSquare(TPoint point, int halfSide, bool filled)
{
    const TMarksDrawing marks(*this);
    TGraphPort* port = marks.Port();
    if (!port)
        return;
    PrepareForXor(*port);
    TRect square = TRect::At(ToDevice(point), {}).Inflated(halfSide, halfSide);
    if (filled) {
        port->Pen.SetInvisible();
        port->Brush.SetSolid(WhiteColor);
        // Without a pen, a rectangle stops one pixel short of its right and bottom edges.
        ++square.Right;
        ++square.Bottom;
    }
    port->DrawRectangle(square);
    PrepareForXor(*port);
}

void TGrBaseHandler::DrawHandleMark(TPoint point, bool filled)
{
    DrawSquare(point, filled ? SmallMark : LargeMark, filled);
}

void TGrBaseHandler::DrawObjectHandles(const TGraphObject& object)
{
    if (object.KeepsForeignType())
        return;
    const TMarksDrawing marks(*this);
    for (const THandlePoint& handle : HandlesOf(object, HitTolerance()))
        DrawSquare(handle.Point, LargeMark, true);
}

TObjectHandle TGrBaseHandler::HitObjectHandle(const TGraphObject& object, TPoint point, int tolerance) const
{
    for (const THandlePoint& handle : HandlesOf(object, tolerance)) {
        const TPoint distance = point - handle.Point;
        if (std::abs(distance.X) <= tolerance && std::abs(distance.Y) <= tolerance)
            return handle.Handle;
    }
    return object.HitTest(point, tolerance) ? TObjectHandle::Body : TObjectHandle::None;
}

void TGrBaseHandler::DrawHighlight(std::span<const TPoint> outline)
{
    const TMarksDrawing marks(*this);
    TGraphPort* port = marks.Port();
    if (!port || outline.empty())
        return;
    std::vector<TPoint> pixels(outline.begin(), outline.end());
    if (pixels.back() != pixels.front())
        pixels.push_back(pixels.front());
    LogicalToDevice(pixels);

    PrepareForXor(*port);
    port->Pen.SetColor(ViewPref().HighlightColor ^ WhiteColor);
    port->DrawPolyline(pixels);
    port->Pen.SetColor(WhiteColor);
}

void TGrBaseHandler::DrawSelectionFrame(const TRect& rect, int tolerance)
{
    DrawHighlight(RectToPolygon(rect.Inflated(tolerance, tolerance)));
}

void TGrBaseHandler::DrawObjectSelection(const TGraphObject& object)
{
    const auto* line = dynamic_cast<const TDrawLine*>(&object);
    if (line && line->Start() != line->End())
        DrawHighlight(FrameAlong(*line, line->PenWidth() / 2 + HitTolerance()));
    else if (const auto* text = dynamic_cast<const TDrawText*>(&object))
        DrawHighlight(text->MakeOutline().Flatten());
    else
        DrawSelectionFrame(object.GetBounds(), HitTolerance());
}

void TGrBaseHandler::DrawBondHighlight(std::span<const TPoint> outline)
{
    DrawHighlight(outline);
}

} // namespace qor::document
