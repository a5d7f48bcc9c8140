#pragma once

#include "editor/structure/StructureTypes.h"

namespace qor::editor {

class TModeHandler;
class TMolLocalHandler;

enum class TCommandResult
{
    SwitchToDrawing = -3,
    SwitchToSelect = -2,
    Failed = -1,
    Nothing = 0,
    Done = 1,
    DoneWithoutChange = 2
};

/// A one-shot command of structure mode. It lives for one `Execute`, during which it is its owner's running command.
class TSmallHandler : public core::TBaseObject
{
public:
    TSmallHandler(TMolLocalHandler& owner, int commandId);

    TMolLocalHandler& Owner;
    /// The mode that was current when the command was made; may be null.
    TModeHandler* const Mode;
    TGrBaseHandler& EditHandler;
    const int CommandId;

    virtual TCommandResult Execute() { return TCommandResult::Nothing; }
    /// An answer of a companion library, with the parameters of its message. True when it was taken.
    virtual bool HandleLibraryMessage(int /*code*/, std::intptr_t /*data*/) { return false; }

protected:
    TPicture& Picture() const { return *EditHandler.Picture; }
};

/// A command that works on the selection, or on everything when nothing is selected.
class TSmallMultiHandler : public TSmallHandler
{
public:
    using TSmallHandler::TSmallHandler;

    TCommandResult Execute() override;

protected:
    /// Does the work, and widens `changed` by what it touched.
    virtual void ApplyToSelection(TRect& /*changed*/) {}
};

} // namespace qor::editor
