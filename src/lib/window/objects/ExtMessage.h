#pragma once

#include "lib/window/HandlerTable.h"

namespace qor::window {

/// What has happened to a notification so far.
struct TExtMessageFlags
{
    bool DefaultDone = false;
    bool PassedOn = false;
};

/// Runs a notification handler on a record of its own, through which the default operations find the flags.
void CallHandlerGuarded(TMessageTarget& object, const THandler& handler, gui::TMessage& message,
                        TExtMessageFlags& flags);

/// The flags of the very record that a running notification handler was given; null for any other, a copy included.
TExtMessageFlags* ExtMessageFlags(const gui::TMessage& message);

} // namespace qor::window
