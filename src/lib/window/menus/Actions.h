#pragma once

#include "platform/gui/Menus.h"

namespace qor::window {

/// An action bound to a command id.
class TQorAction : public gui::TAction
{
public:
    TQorAction(gui::TComponent* owner, std::string_view caption, int commandId);

    /// Commands find their own way to a handler, so any target will do.
    bool HandlesTarget(const gui::TComponent* /*target*/) const { return true; }

    int CommandId = 0;
};

/// The first action of the list with that id; null when there is none, and for the id 0.
TQorAction* FindActionByCommand(const gui::TActionList& list, int commandId);
/// That action, or else a new one that the list owns.
TQorAction& GetOrCreateAction(gui::TActionList& list, int commandId, std::string_view caption);

} // namespace qor::window
