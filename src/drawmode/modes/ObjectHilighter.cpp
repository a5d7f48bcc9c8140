#include "drawmode/modes/ObjectHilighter.h"

namespace qor::drawmode {

using namespace document;

TGraphObject* TObjectHilighter::FindObjectAt(TPoint point) const
{
    const TPicture* picture = EditHandler().Picture;
    return picture ? picture->FindObjectAt(point, EditHandler().HitTolerance()) : nullptr;
}

TGraphObject* TObjectHilighter::NextObjectBelow(TPoint point) const
{
    const TPicture& picture = *EditHandler().Picture;
    const int tolerance = EditHandler().HitTolerance();
    for (int index = picture.IndexOf(m_highlighted) - 1; index >= 0; --index)
        if (picture.ObjectAt(index)->HitTest(point, tolerance))
            return picture.ObjectAt(index);
    return FindObjectAt(point);
}

void TObjectHilighter::ToggleHighlight()
{
    if (m_highlighted)
        EditHandler().DrawObjectSelection(*m_highlighted);
}

void TObjectHilighter::DrawMarks()
{
    TDrawModeHandler::DrawMarks();
    ToggleHighlight();
}

void TObjectHilighter::SetHighlight(TGraphObject* object)
{
    if (object == m_highlighted)
        return;
    const TMarksDrawing marks(EditHandler());
    ToggleHighlight();
    m_highlighted = object;
    ToggleHighlight();
}

void TObjectHilighter::DropSelectedHighlight()
{
    if (editor::TDrawSelector::IsSelected(m_highlighted))
        SetHighlight(nullptr);
}

bool TObjectHilighter::HandleCommand(int /*command*/)
{
    if (EditHandler().IsTracking())
        return true;
    DropSelectedHighlight();
    return false;
}

void TObjectHilighter::DeleteSelected()
{
    DropSelectedHighlight();
    TDrawModeHandler::DeleteSelected();
}

void TObjectHilighter::ApplyStyleRecord(const graphics::TStyleRecord& record)
{
    DropSelectedHighlight();
    TDrawModeHandler::ApplyStyleRecord(record);
}

void TObjectHilighter::ApplyStyleRecords(std::span<const editor::TDrStyleInfo> records)
{
    DropSelectedHighlight();
    TDrawModeHandler::ApplyStyleRecords(records);
}

} // namespace qor::drawmode
