#include "document/shapes/Shapes.h"
#include "drawmode/nodes/NodeCommands.h"
#include "drawmode/nodes/PolyHand.h"
#include "editor/drawing/DrawLocalHandler.h"

#include <algorithm>

namespace qor::drawmode {

using namespace document;
using namespace editor;
using namespace graphics;

namespace {

constexpr std::array ChainCommands{NodeCommand::AddNodes,     NodeCommand::ConvertToLine, NodeCommand::ConvertToCurve,
                                   NodeCommand::Smooth,       NodeCommand::SmoothOff,     NodeCommand::Symmetric,
                                   NodeCommand::SymmetricOff, NodeCommand::Connect,       NodeCommand::Disconnect,
                                   DrawCommand::Delete};

bool IsAlignCommand(int command)
{
    return std::ranges::count(VertexAlignCommands, command) > 0;
}

/// Copies of the vertices from `first` up to `end`, as an open chain.
TGeomShape PartOf(const TGeomShape& chain, int first, int end)
{
    TGeomShape part;
    for (int index = first; index < end; ++index)
        part.Append(*chain.VertexAt(index));
    return part;
}

} // namespace

bool TPolyHand::CanRun(int command) const
{
    switch (command) {
    case NodeCommand::AddNodes:
    case NodeCommand::ConvertToLine:
    case NodeCommand::ConvertToCurve:
        return !SelectedSegments().empty();
    case NodeCommand::Connect:
        return !Chain().IsClosed() && Chain().Count() > 2;
    case NodeCommand::Disconnect:
        return m_selected.size() == 2 && !SelectedSegments().empty() && Chain().Count() > 2;
    default:
        return m_selected.size() > (IsAlignCommand(command) ? 1U : 0U);
    }
}

void TPolyHand::UpdateCommands() const
{
    const auto offer = [this](int command, bool checked = false) {
        if (CanRun(command))
            DrawHandler().SetCommandState(command, checked ? TLocalHandler::CommandChecked : 0);
    };
    const TVertices segments = SelectedSegments();
    const bool onlySegments = std::ranges::all_of(
        m_selected, [this](const TVertex* vertex) { return IsSelected(vertex->Prev()) || IsSelected(vertex->Next()); });

    for (const int command : VertexAlignCommands)
        offer(command);
    for (const int command :
         {NodeCommand::AddNodes, NodeCommand::Connect, NodeCommand::Disconnect, DrawCommand::Delete})
        offer(command);
    offer(NodeCommand::ConvertToLine, onlySegments && std::ranges::none_of(segments, &TVertex::IsCurve));
    offer(NodeCommand::ConvertToCurve, onlySegments && std::ranges::all_of(segments, &TVertex::IsCurve));
    offer(NodeCommand::Smooth, std::ranges::all_of(m_selected, &TVertex::IsSmooth));
    offer(NodeCommand::Symmetric, std::ranges::all_of(m_selected, &TVertex::IsSymmetric));
}

bool TPolyHand::HandleCommand(int command)
{
    if (!IsAlignCommand(command) && std::ranges::count(ChainCommands, command) == 0)
        return false;
    if (!CanRun(command))
        return true;

    TRect covered = Object()->GetBounds();
    ToggleHighlight();
    m_hovered = nullptr;
    m_control.reset();
    DrawMarks();
    Run(command);
    if (Object()) {
        Object()->RebuildPoints();
        covered = covered.United(Object()->GetBounds());
        DrawMarks();
    }
    EditHandler().InvalidateRect(covered);
    return true;
}

void TPolyHand::Run(int command)
{
    switch (command) {
    case NodeCommand::AddNodes:
        return AddVertices();
    case NodeCommand::ConvertToLine:
        return MakeLines();
    case NodeCommand::ConvertToCurve:
        return MakeCurves();
    case NodeCommand::Smooth:
        return MakeSmooth();
    case NodeCommand::Symmetric:
        return MakeSymmetric();
    case NodeCommand::SmoothOff:
        return ClearRule(TVertex::Smooth);
    case NodeCommand::SymmetricOff:
        return ClearRule(TVertex::Symmetric);
    case NodeCommand::Connect:
        return ConnectEnds();
    case NodeCommand::Disconnect:
        return Disconnect();
    case DrawCommand::Delete:
        return DeleteVertices();
    default:
        return AlignVertices(command);
    }
}

void TPolyHand::Record(TDrawAction action, TDrawRecordKind kind) const
{
    DrawHandler().Tracer().RecordAction(action, kind);
}

// Vertices and segments

void TPolyHand::AlignVertices(int command)
{
    Record(TDrawAction::EditNodes);
    const bool horizontal = command == DrawCommand::AlignLeft || command == DrawCommand::AlignRight ||
                            command == DrawCommand::CentreHorizontally;
    const auto axis = horizontal ? &TRPoint::X : &TRPoint::Y;
    const auto along = [axis](const TVertex* vertex) { return vertex->Position.*axis; };
    const auto [lowest, highest] = std::ranges::minmax(m_selected, {}, along);
    float place = (along(lowest) + along(highest)) / 2;
    if (command == DrawCommand::AlignLeft || command == DrawCommand::AlignTop)
        place = along(lowest);
    else if (command == DrawCommand::AlignRight || command == DrawCommand::AlignBottom)
        place = along(highest);

    for (TVertex* vertex : m_selected)
        vertex->Position.*axis = place;
    ApplyRulesAroundSelection();
}

void TPolyHand::AddVertices()
{
    Record(TDrawAction::AddNodes);
    // A line has two vertices.
    if (Object()->TypeCode() == TObjectType::Line) {
        BecomePolyline(Chain(), Object()->Arrow.Get());
        m_selected = {Chain().First(), Chain().Last()};
    }
    for (TVertex* vertex : SelectedSegments())
        m_selected.push_back(Chain().SplitSegment(*vertex, 0.5F));
}

void TPolyHand::MakeLines()
{
    Record(TDrawAction::ConvertToLine);
    for (TVertex* vertex : SelectedSegments())
        vertex->MakeStraight();
}

void TPolyHand::MakeCurves()
{
    Record(TDrawAction::ConvertToCurve);
    for (TVertex* vertex : SelectedSegments()) {
        const TRPoint third = (vertex->Next()->Position - vertex->Position) / 3;
        if (!vertex->IsCurve())
            vertex->MakeCurve(third, third);
    }
}

void TPolyHand::MakeSmooth()
{
    Record(TDrawAction::EditNodes);
    std::ranges::for_each(m_selected, &TVertex::ApplySmooth);
}

void TPolyHand::MakeSymmetric()
{
    Record(TDrawAction::EditNodes);
    std::ranges::for_each(m_selected, &TVertex::ApplySymmetric);
}

void TPolyHand::ClearRule(std::uint8_t flag)
{
    Record(TDrawAction::EditNodes);
    for (TVertex* vertex : m_selected)
        vertex->Flags &= ~flag;
}

// The chain as a whole

void TPolyHand::DeleteVertices()
{
    const bool nothingLeft = Chain().Count() - std::ssize(m_selected) < (Chain().IsClosed() ? 3 : 2);
    Record(TDrawAction::DeleteNodes, nothingLeft ? TDrawRecordKind::Picture : TDrawRecordKind::Selection);
    for (const TVertex* vertex : std::exchange(m_selected, {}))
        Chain().DeleteVertex(vertex);
    if (nothingLeft)
        DeleteObject();
}

void TPolyHand::ConnectEnds()
{
    Record(TDrawAction::ConnectVertices);
    ReplaceObject(std::make_unique<TDrawPolygon>(&Picture(), Chain(), Object()->Pen.Get(), &DrawHandler().Brush));
    m_selected = {Chain().First(), Chain().Last()};
}

void TPolyHand::Disconnect()
{
    Record(TDrawAction::DisconnectVertices, TDrawRecordKind::Picture);
    const TVertex& start = *SelectedSegments().front();
    m_selected.clear();
    if (Chain().IsClosed()) {
        Chain().OpenAfter(&start);
        BecomePolyline(Chain(), DrawHandler().CurrentArrow);
        m_selected = {Chain().First(), Chain().Last()};
    } else if (!start.Prev()) {
        Chain().DeleteVertex(&start);
    } else if (start.Next() == Chain().Last()) {
        Chain().DeleteVertex(start.Next());
    } else {
        SplitAfter(start);
        m_selected = {Chain().First()};
    }
    for (const auto& vertex : Chain())
        vertex->ApplyRules();
}

/// The second part goes on being edited, and the first lies above it.
void TPolyHand::SplitAfter(const TVertex& vertex)
{
    const int second = Chain().IndexOf(&vertex) + 1;
    const TArrowStyle* arrow = Object()->Arrow.Get();
    auto first = std::make_unique<TDrawPolyline>(&Picture(), PartOf(Chain(), 0, second), Object()->Pen.Get(), arrow);
    first->CopyAppearance(*Object());
    Picture().InsertObjectAt(Picture().IndexOf(Object()) + 1, std::move(first));
    BecomePolyline(PartOf(Chain(), second, Chain().Count()), arrow);
}

void TPolyHand::BecomePolyline(TGeomShape chain, const TArrowStyle* arrow)
{
    ReplaceObject(std::make_unique<TDrawPolyline>(&Picture(), std::move(chain), Object()->Pen.Get(), arrow));
}

void TPolyHand::EndEdit()
{
    if (Object()->TypeCode() == TObjectType::Line && Chain().First()->IsCurve())
        BecomePolyline(Chain(), Object()->Arrow.Get());
}

} // namespace qor::drawmode
