#include "lib/window/menus/Actions.h"

namespace qor::window {

TQorAction::TQorAction(gui::TComponent* owner, std::string_view caption, int commandId)
    : TAction(owner), CommandId(commandId)
{
    Caption = caption;
}

TQorAction* FindActionByCommand(const gui::TActionList& list, int commandId)
{
    if (commandId == 0)
        return nullptr;
    for (gui::TAction* action : list.Actions()) {
        auto* bound = dynamic_cast<TQorAction*>(action);
        if (bound && bound->CommandId == commandId)
            return bound;
    }
    return nullptr;
}

TQorAction& GetOrCreateAction(gui::TActionList& list, int commandId, std::string_view caption)
{
    TQorAction* known = FindActionByCommand(list, commandId);
    return known ? *known : gui::Make<TQorAction>(&list, caption, commandId);
}

} // namespace qor::window
