#include "editor/structure/handler/SmallHandler.h"

#include "editor/structure/handler/MolLocalHandler.h"

namespace qor::editor {

TSmallHandler::TSmallHandler(TMolLocalHandler& owner, int commandId)
    : Owner(owner), Mode(owner.Mode.get()), EditHandler(owner.EditHandler()), CommandId(commandId)
{}

TCommandResult TSmallMultiHandler::Execute()
{
    if (!Mode)
        return TCommandResult::Failed;

    Owner.HideMarks();
    {
        // A paint behind a question of the command must not bring the marks back.
        const TFlagScope noMarks(Owner.SuppressMarks);
        const bool takesEverything = !Owner.HasSelection();
        if (takesEverything)
            Owner.SelectObjects(0, Picture().Count());

        TRect changed = graphics::EmptyBounds;
        ApplyToSelection(changed);
        Mode->FinishEdit(changed);
        if (takesEverything)
            Owner.ClearSelection();
    }
    Owner.ShowMarks();
    Owner.EndWaitCursor();
    Owner.StatusRefreshDue = CrossingsDue = true;
    return TCommandResult::Done;
}

} // namespace qor::editor
