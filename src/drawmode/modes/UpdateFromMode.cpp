#include "drawmode/modes/UpdateFromMode.h"

#include "drawmode/DrawToolCommands.h"
#include "drawmode/modes/Cursors.h"
#include "editor/drawing/DrawLocalHandler.h"

namespace qor::drawmode {

void TUpdateFromMode::MouseMove(TPoint point, int /*keys*/)
{
    SetHighlight(FindObjectAt(point));
}

void TUpdateFromMode::LeftButtonDown(TPoint /*point*/, int /*keys*/)
{
    DrawHandler().SendInterfaceCommand(ifcUpdateFromObject, 0, Highlighted());
}

int TUpdateFromMode::CursorId()
{
    return EditCursor::UpdateFrom;
}

void TUpdateFromMode::Deactivate()
{
    TObjectHilighter::Deactivate();
    DrawHandler().SendInterfaceCommand(ifcCancelUpdateFrom);
}

} // namespace qor::drawmode
