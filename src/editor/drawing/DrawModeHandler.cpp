#include "editor/drawing/DrawModeHandler.h"

#include "editor/drawing/DrawLocalHandler.h"

namespace qor::editor {

using namespace document;

TDrawModeHandler::TDrawModeHandler(TDrawLocalHandler& drawHandler)
    : TLocalHandler(drawHandler.EditHandler()), m_drawHandler(drawHandler)
{}

TDrawSelector& TDrawModeHandler::Selector() const
{
    return m_drawHandler.Selector();
}

void TDrawModeHandler::HideHint() const
{
    EditHandler().TextMarker.Hide();
}

void TDrawModeHandler::ApplyStyleRecord(const graphics::TStyleRecord& record)
{
    TDrawModeHandler::ApplyStyleRecords({&record, 1});
}

void TDrawModeHandler::ApplyStyleRecords(std::span<const TDrStyleInfo> records)
{
    if (Selector().IsEmpty() || records.empty())
        return;
    m_drawHandler.Tracer().RecordAction(TDrawAction::ChangeStyle, TDrawRecordKind::Selection);
    Selector().ApplyStyleRecords(records);
}

bool TDrawModeHandler::GetSelectionBounds(TRect& bounds)
{
    if (Selector().IsEmpty())
        return false;
    bounds = graphics::RealRectToRect(Selector().Bounds());
    return true;
}

bool TDrawModeHandler::IsSelectionEmpty()
{
    return Selector().IsEmpty();
}

void TDrawModeHandler::CopySelection(TPicture& target)
{
    Selector().CopyTo(target);
}

void TDrawModeHandler::SelectNone()
{
    Selector().Clear();
}

void TDrawModeHandler::SelectRange(int first, int count)
{
    TObjectList objects;
    for (int index = first; index < first + count; ++index)
        objects.push_back(EditHandler().Picture->ObjectAt(index));
    TDrawModeHandler::TakeOverSelection(objects);
}

void TDrawModeHandler::DeleteSelected()
{
    if (Selector().IsEmpty())
        return;
    m_drawHandler.Tracer().RecordAction(TDrawAction::Delete, TDrawRecordKind::Picture);
    Selector().DeleteSelected();
}

void TDrawModeHandler::HandOverSelection(TObjectList& objects)
{
    objects.insert(objects.end(), Selector().Objects().begin(), Selector().Objects().end());
}

void TDrawModeHandler::TakeOverSelection(const TObjectList& objects)
{
    {
        const TMarksDrawing marks(EditHandler());
        for (TGraphObject* object : objects)
            Selector().AddQuiet(object);
    }
    Selector().RecomputeBounds();
    m_drawHandler.UpdateCommandStates();
}

} // namespace qor::editor
