#include "drawmode/nodes/PolyHand.h"

#include "graphics/geometry/Rects.h"
#include "platform/gui/Messages.h"

#include <algorithm>

namespace qor::drawmode {

using namespace document;
using namespace graphics;

// Pointing

TVertex* TPolyHand::VertexAt(TPoint point) const
{
    constexpr float Generosity = 1.2F;
    const int tolerance = RealToIntClamped(Generosity * static_cast<float>(EditHandler().HitTolerance()));
    for (const auto& vertex : Chain())
        if (IsNear(vertex->Position, point, tolerance))
            return vertex.get();
    return nullptr;
}

std::vector<TPolyHand::TControlPoint> TPolyHand::ShownControls() const
{
    std::vector<TControlPoint> controls;
    if (m_selected.size() != 1)
        return controls;
    // Of two that coincide, the earlier is picked.
    TVertex* vertex = m_selected.front();
    if (vertex->IsCurve() && vertex->Next())
        controls.insert(controls.end(), {{vertex->Next(), false}, {vertex, true}});
    if (vertex->Prev() && vertex->Prev()->IsCurve())
        controls.insert(controls.end(), {{vertex->Prev(), true}, {vertex, false}});
    return controls;
}

std::optional<TPolyHand::TControlPoint> TPolyHand::ControlAt(TPoint point) const
{
    for (const TControlPoint& control : ShownControls())
        if (IsNear(control.Position(), point, EditHandler().HitTolerance()))
            return control;
    return std::nullopt;
}

TNodePart TPolyHand::PartAt(TPoint point) const
{
    return ControlAt(point) ? TNodePart::ControlPoint : VertexAt(point) ? TNodePart::Node : TNodePart::None;
}

void TPolyHand::Hover(TPoint point)
{
    if (TVertex* vertex = VertexAt(point); vertex != m_hovered) {
        ToggleHighlight();
        m_hovered = vertex;
        ToggleHighlight();
    }
    m_control = ControlAt(point);
}

// Selecting

bool TPolyHand::IsSelected(const TVertex* vertex) const
{
    return std::ranges::find(m_selected, vertex) != m_selected.end();
}

TPolyHand::TVertices TPolyHand::SelectedSegments() const
{
    TVertices starts = m_selected;
    std::erase_if(starts, [this](const TVertex* vertex) { return !IsSelected(vertex->Next()); });
    return starts;
}

void TPolyHand::Select(TVertices vertices)
{
    if (vertices == m_selected)
        return;
    DrawSelectionMarks();
    m_selected = std::move(vertices);
    DrawSelectionMarks();
}

void TPolyHand::Click()
{
    Select(m_hovered ? TVertices{m_hovered} : TVertices{});
}

void TPolyHand::ShiftClick()
{
    TVertices vertices = m_selected;
    if (m_hovered && std::erase(vertices, m_hovered) == 0)
        vertices.push_back(m_hovered);
    Select(std::move(vertices));
}

void TPolyHand::BeginBand(int keys)
{
    if (!(keys & gui::MK_SHIFT))
        Select({});
    m_bandStartCount = m_selected.size();
}

void TPolyHand::SelectInRect(const TRect& rect, bool final)
{
    if (!final && EditHandler().SendInterfaceCommand(ifcPeekCanvasMessage, gui::WM_MOUSEMOVE))
        return;
    TVertices kept = m_selected;
    kept.resize(m_bandStartCount);
    TVertices vertices = kept;
    for (const auto& vertex : Chain())
        if (PointInRealRect(RectToRealRect(rect), vertex->Position) && std::ranges::count(kept, vertex.get()) == 0)
            vertices.push_back(vertex.get());
    Select(std::move(vertices));
}

// Dragging

bool TPolyHand::BeginDrag()
{
    if (!m_control && !m_hovered)
        return false;
    if (m_control)
        Select({m_control->Vertex});
    else if (!IsSelected(m_hovered))
        Select({m_hovered});
    m_dragPoint = m_control ? m_control->Position() : m_hovered->Position;
    BuildRedrawRecords();
    RedrawChangedSegments();
    return true;
}

void TPolyHand::DragTo(TPoint point)
{
    TRPoint target = PointToRealPoint(point);
    EditHandler().SnapToGrid(target);
    if (target == m_dragPoint)
        return;
    DrawDragMarks();
    if (!m_control) {
        for (TVertex* vertex : m_selected)
            vertex->Position += target - m_dragPoint;
        ApplyRulesAroundSelection();
    } else if (m_control->Outgoing) {
        m_control->Vertex->SetOutgoingControl(target);
    } else {
        m_control->Vertex->SetIncomingControl(target);
    }
    m_dragPoint = target;
    Object()->RebuildPoints();
    RedrawChangedSegments();
    DrawDragMarks();
}

void TPolyHand::ApplyRulesAroundSelection() const
{
    for (TVertex* vertex : m_selected) {
        vertex->ApplyRules();
        for (TVertex* neighbour : {vertex->Prev(), vertex->Next()})
            if (neighbour && !IsSelected(neighbour))
                neighbour->ApplyRules();
    }
}

void TPolyHand::BuildRedrawRecords()
{
    // The controls of a smooth or symmetric vertex follow its neighbours.
    const auto changes = [this](const TVertex* vertex) {
        return IsSelected(vertex) || ((vertex->IsSmooth() || vertex->IsSymmetric()) &&
                                      (IsSelected(vertex->Prev()) || IsSelected(vertex->Next())));
    };
    std::vector<TRedrawRec> steady;
    m_changing.clear();
    const std::vector<TRedrawRec>* previous = nullptr;
    for (const auto& vertex : Chain()) {
        if (!vertex->Next())
            break;
        auto& runs = changes(vertex.get()) || changes(vertex->Next()) ? m_changing : steady;
        if (std::exchange(previous, &runs) != &runs)
            runs.push_back({vertex.get()});
        ++runs.back().Segments;
    }
    for (const TRedrawRec& run : steady)
        Feedback().DrawPolyline(TGeomShape::Flatten(*run.Start, run.Segments));
    m_steadyFigures = Feedback().Count();
}

void TPolyHand::RedrawChangedSegments()
{
    RedrawFeedback(m_steadyFigures, [this](TGraphPort& port) {
        for (const TRedrawRec& run : m_changing)
            port.DrawPolyline(TGeomShape::Flatten(*run.Start, run.Segments));
    });
}

// Marks

void TPolyHand::DrawSelectionMarks() const
{
    const TMarksDrawing marks(EditHandler());
    for (const TVertex* vertex : m_selected)
        DrawMark(vertex->Position, true);
    for (const TControlPoint& control : ShownControls()) {
        DrawMark(control.Position(), true);
        DrawMarkLine(control.Vertex->Position, control.Position());
    }
}

/// The marks that a drag moves.
void TPolyHand::DrawDragMarks() const
{
    const TMarksDrawing marks(EditHandler());
    for (const TVertex* vertex : m_selected)
        DrawMark(vertex->Position, false);
    DrawSelectionMarks();
}

void TPolyHand::DrawMarks() const
{
    const TMarksDrawing marks(EditHandler());
    for (const auto& vertex : Chain())
        DrawMark(vertex->Position, false);
    DrawSelectionMarks();
}

void TPolyHand::ToggleHighlight() const
{
    if (m_hovered)
        DrawNodeFrame(m_hovered->Position);
}

} // namespace qor::drawmode
