#include "drawmode/modes/ObjectHilighter.h"

namespace qor::drawmode {

using namespace document;

TGraphObject* TObjectHilighter::FindObjectAt(TPoint point) const
{
    return EditHandler().Picture->FindObjectAt(point, EditHandler().HitTolerance());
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

} // namespace qor::drawmode
