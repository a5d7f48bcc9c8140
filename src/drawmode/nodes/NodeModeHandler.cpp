#include "drawmode/nodes/NodeModeHandler.h"

#include "drawmode/modes/Cursors.h"
#include "drawmode/nodes/NodeCommands.h"
#include "drawmode/nodes/PolyHand.h"
#include "drawmode/nodes/ShapeHands.h"
#include "editor/drawing/DrawLocalHandler.h"
#include "platform/gui/Messages.h"

#include <algorithm>
#include <numeric>

namespace qor::drawmode {

using namespace document;
using namespace editor;
using namespace graphics;

// The edited object

std::unique_ptr<TNodeObjHandler> TNodeModeHandler::CreateObjectHandler(TGraphObject* object) const
{
    using enum TObjectType;
    auto* shape = dynamic_cast<TBaseDrawObject*>(object);
    switch (shape ? shape->TypeCode() : None) {
    case Line:
    case Polyline:
    case Polygon:
        return std::make_unique<TPolyHand>(DrawHandler(), *shape);
    case Rectangle:
    case RoundRect:
        return std::make_unique<TRectHand>(DrawHandler(), *shape);
    case Arc:
        return std::make_unique<TArcHand>(DrawHandler(), *shape);
    case Brackets:
        return std::make_unique<TBracketsHand>(DrawHandler(), *shape);
    case Callout:
        return std::make_unique<TCalloutHand>(DrawHandler(), *shape);
    default:
        return nullptr;
    }
}

void TNodeModeHandler::SetObjectHandler(std::unique_ptr<TNodeObjHandler> handler)
{
    SetHighlight(nullptr);
    DrawNodeMarks();
    if (EditedObject())
        m_handler->EndEdit();
    m_handler = std::move(handler);
    if (m_handler)
        m_handler->BeginEdit();
    DrawNodeMarks();
    DrawHandler().UpdateCommandStates();
    UpdateModeCommandStates();
}

/// Takes indexes, because the end of the present editing may replace one of the objects.
void TNodeModeHandler::EditFirstOf(const std::vector<int>& indexes)
{
    SetObjectHandler(nullptr);
    for (const int index : indexes)
        if (auto handler = CreateObjectHandler(EditHandler().Picture->ObjectAt(index)))
            return SetObjectHandler(std::move(handler));
}

void TNodeModeHandler::Activate()
{
    if (EditedObject())
        return;
    const TObjectList selected = Selector().Objects();
    Selector().Clear();
    TakeOverSelection(selected);
}

void TNodeModeHandler::Deactivate()
{
    if (m_state == TState::Dragging)
        EndDrag();
    else if (m_state == TState::Band)
        EndBand();
    m_state = TState::Idle;

    const int index = EditedObject() ? EditHandler().Picture->IndexOf(EditedObject()) : -1;
    SetObjectHandler(nullptr);
    if (index >= 0)
        Selector().Add(EditHandler().Picture->ObjectAt(index));
    DrawHandler().EnableCommand(DrawCommand::Delete, true);
}

// The mouse

void TNodeModeHandler::MouseMove(TPoint point, int /*keys*/)
{
    m_lastPoint = point;
    switch (m_state) {
    case TState::Idle:
        return Hover(point);
    case TState::Pressed:
        return DecideDrag(point);
    case TState::Dragging:
        return m_handler->DragTo(point);
    case TState::Band:
        m_band.MoveTo(point);
        if (m_handler)
            m_handler->UpdateBand(m_band.Rect());
    }
}

void TNodeModeHandler::LeftButtonDown(TPoint point, int keys)
{
    if (m_state != TState::Idle)
        return;
    Hover(point);
    m_pressPoint = point;
    m_pressKeys = keys;
    m_state = TState::Pressed;
}

void TNodeModeHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    if (m_state == TState::Dragging) {
        EndDrag();
    } else if (m_state == TState::Band) {
        m_band.MoveTo(point);
        EndBand();
    } else if (m_state == TState::Pressed) {
        Click();
    }
}

void TNodeModeHandler::RightButtonDown(TPoint /*point*/, int /*keys*/)
{
    DrawHandler().EnterSelectMode();
}

void TNodeModeHandler::MouseLeave()
{
    if (m_state == TState::Pressed)
        m_state = TState::Idle;
    SetHighlight(nullptr);
}

void TNodeModeHandler::Hover(TPoint point)
{
    TGraphObject* object = PartAt(point) == TNodePart::None ? FindObjectAt(point) : nullptr;
    SetHighlight(object == EditedObject() ? nullptr : object);
    if (m_handler)
        m_handler->Hover(point);
}

void TNodeModeHandler::Click()
{
    m_state = TState::Idle;
    if (m_handler && (m_pressKeys & gui::MK_SHIFT))
        m_handler->ShiftClick();
    else if (m_handler)
        m_handler->Click();
    UpdateModeCommandStates();

    TGraphObject* other = Highlighted();
    if (!other)
        return;
    SetObjectHandler(CreateObjectHandler(other));
    if (!m_handler) {
        Selector().Add(other);
        DrawHandler().EnterSelectMode();
    }
}

void TNodeModeHandler::DecideDrag(TPoint point)
{
    if (point == m_pressPoint)
        return;
    const TPoint way = point - m_pressPoint;
    if (m_handler && m_handler->BeginDrag()) {
        BeginDrag();
        m_handler->DragTo(point);
    } else if (std::max(std::abs(way.X), std::abs(way.Y)) >= EditHandler().HitTolerance()) {
        SetHighlight(nullptr);
        m_state = TState::Band;
        if (m_handler)
            m_handler->BeginBand(m_pressKeys);
        m_band.Begin(m_pressPoint, point);
    }
}

void TNodeModeHandler::BeginDrag()
{
    DrawHandler().Tracer().RecordAction(TDrawAction::EditNodes, TDrawRecordKind::Selection);
    SetHighlight(nullptr);
    DrawNodeMarks();
    m_state = TState::Dragging;
    DrawNodeMarks();
    EditedObject()->Hidden = true;
    EditHandler().InvalidateRect(EditedObject()->GetBounds());
    EditHandler().BeginTracking();
    if (TGraphPort* port = EditHandler().FeedbackPort)
        m_handler->DrawFeedback(*port);
}

void TNodeModeHandler::EndDrag()
{
    HideHint();
    if (TGraphPort* port = EditHandler().FeedbackPort)
        m_handler->DrawFeedback(*port);
    EditHandler().EndTracking();
    m_handler->EndDrag();
    DrawNodeMarks();
    m_state = TState::Idle;
    DrawNodeMarks();
    EditedObject()->Hidden = false;
    EditHandler().InvalidateRect(EditedObject()->GetBounds());
    UpdateModeCommandStates();
}

void TNodeModeHandler::EndBand()
{
    m_band.End();
    if (m_handler)
        m_handler->EndBand(m_band.Rect());
    m_state = TState::Idle;
    UpdateModeCommandStates();
}

// The screen

void TNodeModeHandler::DrawNodeMarks() const
{
    if (!EditedObject())
        return;
    const TMarksDrawing marks(EditHandler());
    if (m_state != TState::Dragging || m_handler->KeepsMarksWhileDragging())
        m_handler->DrawMarks();
    if (m_state != TState::Dragging)
        m_handler->ToggleHighlight();
}

void TNodeModeHandler::DrawMarks()
{
    TObjectHilighter::DrawMarks();
    DrawNodeMarks();
}

void TNodeModeHandler::DrawFeedback(TGraphPort& port)
{
    m_band.Draw(&port);
    if (m_state == TState::Dragging && EditHandler().IsTracking())
        m_handler->DrawFeedback(port);
}

int TNodeModeHandler::CursorId()
{
    static constexpr std::array Cursors{EditCursor::Arrow, EditCursor::Node, EditCursor::ControlPoint};
    if (m_state == TState::Idle)
        m_cursor = Cursors[static_cast<std::size_t>(PartAt(m_lastPoint))];
    return m_cursor;
}

// Commands

bool TNodeModeHandler::HandleCommand(int command)
{
    if (m_state != TState::Idle)
        return true;
    if (!m_handler || !m_handler->HandleCommand(command))
        return false;
    if (EditedObject())
        UpdateModeCommandStates();
    else
        SetObjectHandler(nullptr);
    return true;
}

void TNodeModeHandler::DisableNodeCommands() const
{
    using namespace NodeCommand;
    using namespace DrawCommand;
    for (const int command : {AddNodes, ConvertToLine, ConvertToCurve, Smooth, Symmetric, Connect, Disconnect, Delete})
        DrawHandler().SetCommandState(command, CommandDisabled);
    for (const int command : VertexAlignCommands)
        DrawHandler().SetCommandState(command, CommandDisabled);
}

bool TNodeModeHandler::UpdateModeCommandStates()
{
    DisableNodeCommands();
    if (EditedObject())
        m_handler->UpdateCommands();
    return true;
}

// The edited object as the selection

bool TNodeModeHandler::GetSelectionBounds(TRect& bounds)
{
    if (EditedObject())
        bounds = EditedObject()->GetBounds();
    return EditedObject();
}

void TNodeModeHandler::CopySelection(TPicture& target)
{
    if (EditedObject())
        target.AddObject(EditedObject()->Clone(&target));
}

void TNodeModeHandler::SelectRange(int first, int count)
{
    std::vector<int> indexes(static_cast<std::size_t>(std::max(count, 0)));
    std::iota(indexes.begin(), indexes.end(), first);
    EditFirstOf(indexes);
}

void TNodeModeHandler::DeleteSelected()
{
    if (!EditedObject())
        return;
    TPicture& picture = *EditHandler().Picture;
    DrawHandler().Tracer().RecordAction(TDrawAction::Delete, TDrawRecordKind::Picture);
    const int index = picture.IndexOf(EditedObject());
    const TRect covered = EditedObject()->GetBounds();
    SetObjectHandler(nullptr);
    picture.DeleteObject(picture.ObjectAt(index));
    EditHandler().InvalidateRect(covered);
}

void TNodeModeHandler::HandOverSelection(TObjectList& objects)
{
    if (EditedObject())
        objects.push_back(EditedObject());
}

void TNodeModeHandler::TakeOverSelection(const TObjectList& objects)
{
    std::vector<int> indexes;
    for (const TGraphObject* object : objects)
        indexes.push_back(EditHandler().Picture->IndexOf(object));
    EditFirstOf(indexes);
}

void TNodeModeHandler::ApplyStyleRecords(std::span<const TDrStyleInfo> records)
{
    const auto isForText = [](const TDrStyleInfo& record) {
        return std::holds_alternative<TGrFontInfo>(record) || std::holds_alternative<TGrParInfo>(record);
    };
    TGraphObject* object = EditedObject();
    if (!object || std::ranges::all_of(records, isForText))
        return;
    DrawHandler().Tracer().RecordAction(TDrawAction::ChangeStyle, TDrawRecordKind::Selection);
    const TRect before = object->GetBounds();
    DrawNodeMarks();
    for (const TDrStyleInfo& record : records)
        object->SetStyleAttribute(record);
    m_handler->StyleChanged();
    DrawNodeMarks();
    EditHandler().InvalidateRect(before.United(object->GetBounds()));
}

} // namespace qor::drawmode
