#include "document/editing/GrBaseHandler.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"

namespace qor::document {

using namespace graphics;

namespace {

constexpr std::array ZoomSteps{10, 25, 50, 100, 150, 200, 400, 800};

} // namespace

void TGrBaseHandler::SetZoomValue(int zoom)
{
    if (zoom > Zoom)
        m_zoomStack.push_back({Zoom, ViewOrigin});
    Zoom = zoom;
    SendInterfaceCommand(ifcUpdateZoomControl);
}

void TGrBaseHandler::ZoomIn()
{
    if (const auto larger = std::ranges::upper_bound(ZoomSteps, Zoom); larger != ZoomSteps.end())
        SetZoomValue(*larger);
}

void TGrBaseHandler::ZoomBack()
{
    while (!m_zoomStack.empty()) {
        const TZoomState state = m_zoomStack.back();
        m_zoomStack.pop_back();
        if (state.Zoom < Zoom) {
            TGrBaseHandler::ApplyZoomState(state);
            return;
        }
    }
    if (const auto notSmaller = std::ranges::lower_bound(ZoomSteps, Zoom); notSmaller != ZoomSteps.begin())
        SetZoomValue(*std::prev(notSmaller));
}

void TGrBaseHandler::ApplyZoomState(const TZoomState& state)
{
    Zoom = state.Zoom;
    ViewOrigin = state.Origin;
    SendInterfaceCommand(ifcUpdateZoomControl);
}

void TGrBaseHandler::SetZoomRectangleMode(bool on)
{
    // A drag of the local handler has to end first.
    if (on == m_zoomRectangleMode || (on && m_tracking))
        return;
    if (on) {
        MouseLeave();
    } else if (m_tracking) {
        DrawZoomBand(FeedbackPort);
        EndTracking();
    }
    m_zoomRectangleMode = on;
    SendInterfaceCommand(ifcCheckCommand, ViewCommand::ZoomRectangle, on);
    UpdateCursor();
}

void TGrBaseHandler::DrawZoomBand(TGraphPort* port) const
{
    if (!port)
        return;
    const TGrPenInfo pen = port->Pen.Info;
    port->Pen.Define(TLineStyle::Dot, 0, WhiteColor);
    port->DrawFrame(m_zoomBand);
    port->Pen.SetInfo(pen);
}

void TGrBaseHandler::MoveZoomBand(TPoint corner)
{
    DrawZoomBand(FeedbackPort);
    m_zoomBand.Right = corner.X;
    m_zoomBand.Bottom = corner.Y;
    DrawZoomBand(FeedbackPort);
}

void TGrBaseHandler::EndZoomBand()
{
    TRect band = m_zoomBand;
    NormalizeRect(band);
    SetZoomRectangleMode(false);
    // A click is seldom quite still.
    if (std::max(band.Width(), band.Height()) <= HitTolerance() || band.IsEmpty())
        ZoomInAt(band.Centre());
    else
        ZoomToRect(band);
}

} // namespace qor::document
