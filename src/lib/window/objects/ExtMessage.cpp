#include "lib/window/objects/ExtMessage.h"

#include "lib/window/ScopeExit.h"

namespace qor::window {

namespace {

/// A record under dispatch. Handlers nest, so the records form a stack.
struct TExtMessage
{
    gui::TMessage Message;
    TExtMessageFlags Flags;
    TExtMessage* Outer = nullptr;
};

TExtMessage* innermost = nullptr;

} // namespace

void CallHandlerGuarded(TMessageTarget& object, const THandler& handler, gui::TMessage& message,
                        TExtMessageFlags& flags)
{
    TExtMessage record{message, flags, innermost};
    innermost = &record;
    const TScopeExit unregister{[&] { innermost = record.Outer; }};

    handler(object, record.Message);
    message.Result = record.Message.Result;
    flags = record.Flags;
}

TExtMessageFlags* ExtMessageFlags(const gui::TMessage& message)
{
    for (TExtMessage* record = innermost; record; record = record->Outer)
        if (&record->Message == &message)
            return &record->Flags;
    return nullptr;
}

} // namespace qor::window
