#include "drawmode/creators/ObjectCreator.h"

#include "document/editing/ViewPref.h"

namespace qor::drawmode {

using editor::TDrawAction;
using editor::TDrawRecordKind;

TRPoint TObjectCreator::Snapped(TPoint point) const
{
    TRPoint snapped = graphics::PointToRealPoint(point);
    EditHandler().SnapToGrid(snapped);
    return snapped;
}

bool TObjectCreator::PlaceObject(TObject object, int index)
{
    if (index < 0)
        index = Picture().Count();
    graphics::TGraphObject* placed = Picture().InsertObjectAt(index, std::move(object));
    if (!placed)
        return false;
    placed->Revalidate();
    Selector().Clear();
    EditHandler().InvalidateFromObject(placed->GetBounds(), placed);
    Selector().Add(placed);
    DrawHandler().Tracer().RecordObjectAction(TDrawAction::Draw, TDrawRecordKind::Create, placed, index);
    return true;
}

void TObjectCreator::EndUse(bool placed)
{
    if (!placed || !document::ViewPref().KeepToolActive)
        DrawHandler().EnterSelectMode();
}

} // namespace qor::drawmode
