#include "drawmode/creators/CurveCreators.h"

#include "document/shapes/Shapes.h"
#include "drawmode/res/DrawMode.rh"

#include <cmath>

namespace qor::drawmode {

using namespace document;
using namespace graphics;

namespace {

bool Exceeds(TRPoint offset, int tolerance)
{
    return std::max(std::abs(offset.X), std::abs(offset.Y)) > IntToReal(tolerance);
}

void Close(TGeomShape& chain)
{
    if (chain.First()->IsCurve() || chain.Last()->IsCurve())
        chain.CloseWithCurve(chain.Last()->Incoming, chain.First()->Outgoing);
    else
        chain.CloseWithLine();
}

} // namespace

void TCurveCreator::Change(const std::function<void()>& change)
{
    EraseMarks();
    change();
    if (m_chain.Count() == 0)
        m_tentative.reset();
    DrawMarks();

    TGeomShape shown = m_chain;
    if (m_tentative)
        shown.Append(TVertex(*m_tentative));
    Preview.Show([&](TGraphPort& port) {
        if (shown.Count() > 1)
            DrawChain(port, std::move(shown));
    });
}

void TCurveCreator::LeftButtonDown(TPoint point, int /*keys*/)
{
    if (m_buttonHeld)
        return;
    if (m_chain.Count() == 0)
        Selector().Clear();
    // Nothing is selected, but the key has to arrive.
    DrawHandler().EnableCommand(editor::DrawCommand::Delete, true);
    EditHandler().BeginTracking();
    m_buttonHeld = true;
    Change([&] {
        m_chain.Append(TVertex(Snapped(point)));
        m_tentative.reset();
    });
}

void TCurveCreator::MouseMove(TPoint point, int /*keys*/)
{
    if (m_buttonHeld)
        Change([&] { PullControls(Snapped(point)); });
    else if (m_tentative)
        Change([&] { m_tentative = Snapped(point); });
}

void TCurveCreator::PullControls(TRPoint mouse)
{
    TVertex& vertex = *m_chain.Last();
    const TRPoint pull = mouse - vertex.Position;
    if (!vertex.IsCurve() && !Exceeds(pull, EditHandler().HitTolerance()))
        return;
    if (TVertex* previous = vertex.Prev())
        previous->Flags = TVertex::Curve;
    vertex.Flags = TVertex::Curve;
    vertex.Incoming = vertex.Outgoing = pull;
}

void TCurveCreator::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (!m_buttonHeld)
        return;
    Change([&] {
        if (m_chain.Last()->Outgoing == TRPoint{})
            m_chain.Last()->Flags = TVertex::Straight;
        m_tentative = Snapped(point);
    });
    Release();
}

void TCurveCreator::Release()
{
    if (std::exchange(m_buttonHeld, false))
        EditHandler().EndTracking();
}

void TCurveCreator::DoubleClick(TPoint /*point*/, int /*keys*/)
{
    if (m_buttonHeld || m_chain.Count() == 0)
        return;
    // Each of the two clicks has added a vertex.
    const TVertex* last = m_chain.Last();
    if (last->Prev() && !Exceeds(last->Position - last->Prev()->Position, 2 * EditHandler().HitTolerance()))
        Change([&] { m_chain.DeleteVertex(last); });
    Finish();
}

void TCurveCreator::RightButtonDown(TPoint /*point*/, int /*keys*/)
{
    if (!m_buttonHeld)
        Finish();
}

bool TCurveCreator::HandleCommand(int command)
{
    if (command != editor::DrawCommand::Delete || m_chain.Count() == 0)
        return false;
    Change([this] {
        m_tentative = m_tentative.value_or(m_chain.Last()->Position);
        m_chain.DeleteVertex(m_chain.Last());
        if (TVertex* last = m_chain.Last())
            last->Flags = last->Outgoing == TRPoint{} ? TVertex::Straight : TVertex::Curve;
    });
    Release();
    return true;
}

void TCurveCreator::ExternalNotice(core::TBaseObject* /*record*/)
{
    TakeChain();
}

TGeomShape TCurveCreator::TakeChain()
{
    TGeomShape chain;
    if (m_chain.Count() > 0) {
        Change([&] { std::swap(chain, m_chain); });
        Release();
        DrawHandler().UpdateCommandStates();
    }
    return chain;
}

bool TCurveCreator::PlaceFigure()
{
    TGeomShape chain = TakeChain();
    return chain.Count() > 1 && PlaceObject(CreateObject(std::move(chain)));
}

void TCurveCreator::DrawMarks()
{
    const TMarksDrawing marks(EditHandler());
    Selector().DrawMarks();
    for (const auto& vertex : m_chain) {
        EditHandler().DrawHandleMark(RealPointToPoint(vertex->Position), false);
        if (vertex->IsCurve() && (!vertex->Prev() || !vertex->Next()))
            DrawControls(*vertex);
    }
}

void TCurveCreator::DrawControls(const TVertex& vertex) const
{
    TGrBaseHandler& editor = EditHandler();
    for (const TRPoint control : {vertex.IncomingControl(), vertex.OutgoingControl()}) {
        const TPoint end = RealPointToPoint(control);
        editor.DrawHandleMark(end, true);
        if (editor.MarkPort)
            editor.MarkPort->DrawLine(editor.ToDevice(RealPointToPoint(vertex.Position)), editor.ToDevice(end));
    }
}

int TCurveCreator::CursorId()
{
    return DrawsArrows() ? IDC_POLYLINE_ARROW : IDC_POLYLINE;
}

TObjectCreator::TObject TCurveCreator::CreateObject(TGeomShape chain)
{
    return std::make_unique<TDrawPolyline>(&Picture(), std::move(chain), &DrawHandler().Pen,
                                           DrawHandler().CurrentArrow);
}

void TCurveCreator::DrawChain(TGraphPort& port, TGeomShape chain) const
{
    port.DrawPolyline(chain.Flatten());
}

// Polygons

int TPolygonCreator::CursorId()
{
    return IDC_POLYGON;
}

TObjectCreator::TObject TPolygonCreator::CreateObject(TGeomShape chain)
{
    Close(chain);
    return std::make_unique<TDrawPolygon>(&Picture(), std::move(chain), &DrawHandler().Pen, &DrawHandler().Brush);
}

void TPolygonCreator::DrawChain(TGraphPort& port, TGeomShape chain) const
{
    // The way back along a single straight segment would erase it.
    if (chain.First()->IsCurve() || chain.Count() > 2)
        Close(chain);
    port.DrawPolyline(chain.Flatten());
}

} // namespace qor::drawmode
