#include "drawmode/nodes/NodeObjHandler.h"

#include "editor/drawing/DrawLocalHandler.h"

#include <cmath>

namespace qor::drawmode {

using namespace document;
using namespace graphics;

TGrBaseHandler& TNodeObjHandler::EditHandler() const
{
    return m_drawHandler.EditHandler();
}

void TNodeObjHandler::ReplaceObject(std::unique_ptr<TBaseDrawObject> replacement)
{
    replacement->CopyAppearance(*m_object);
    replacement->RebuildPoints();
    m_object = static_cast<TBaseDrawObject*>(Picture().ReplaceObject(m_object, std::move(replacement)));
}

void TNodeObjHandler::DeleteObject()
{
    Picture().DeleteObject(std::exchange(m_object, nullptr));
}

bool TNodeObjHandler::IsNear(TRPoint node, TPoint point, int tolerance)
{
    const TRPoint offset = node - PointToRealPoint(point);
    return std::max(std::abs(offset.X), std::abs(offset.Y)) <= static_cast<float>(tolerance);
}

void TNodeObjHandler::DrawMark(TRPoint point, bool filled) const
{
    EditHandler().DrawHandleMark(RealPointToPoint(point), filled);
}

void TNodeObjHandler::DrawMarkLine(TRPoint from, TRPoint to, COLORREF colour) const
{
    const TMarksDrawing marks(EditHandler());
    if (TGraphPort* port = marks.Port()) {
        port->Pen.SetColor(colour);
        port->DrawLine(EditHandler().ToDevice(RealPointToPoint(from)), EditHandler().ToDevice(RealPointToPoint(to)));
        port->Pen.SetColor(WhiteColor);
    }
}

void TNodeObjHandler::DrawNodeFrame(TRPoint point) const
{
    const int tolerance = EditHandler().HitTolerance();
    EditHandler().DrawSelectionFrame(TRect::At(RealPointToPoint(point), {}).Inflated(tolerance, tolerance), tolerance);
}

void TNodeObjHandler::RedrawFeedback(int kept, const std::function<void(TGraphPort&)>& draw)
{
    TGraphPort* screen = EditHandler().FeedbackPort;
    const int stale = m_feedback.Count() - kept;
    if (screen)
        m_feedback.ReplayRange(*screen, kept, stale);
    m_feedback.DeleteRange(kept, stale);
    m_feedback.AttachScreenPort(screen);
    draw(m_feedback);
    m_feedback.DetachScreenPort();
}

} // namespace qor::drawmode
