#pragma once

#include "editor/structure/handler/SmallHandler.h"

// The one-shot commands that edit the page directly.
namespace qor::editor {

class TToolTable;

void AddEditCommands(TToolTable& table);

/// A command that leaves an undo step only when it has changed something.
class TSnapshotHandler : public TSmallMultiHandler
{
protected:
    TSnapshotHandler(TMolLocalHandler& owner, int commandId, int action);

    void ApplyToSelection(TRect& changed) final;
    /// True when it changed anything.
    virtual bool Change(TRect& changed) = 0;

private:
    int m_action;
};

class TFlipSmallHandler final : public TSmallMultiHandler
{
public:
    using TSmallMultiHandler::TSmallMultiHandler;

private:
    void ApplyToSelection(TRect& changed) override;
};

class TCleanHandler final : public TSmallMultiHandler
{
public:
    using TSmallMultiHandler::TSmallMultiHandler;
    TCommandResult Execute() override;

private:
    void ApplyToSelection(TRect& changed) override;
};

class TAddAromaHandler final : public TSnapshotHandler
{
public:
    TAddAromaHandler(TMolLocalHandler& owner, int commandId);

private:
    bool Change(TRect& changed) override;
};

class TDelAromaHandler final : public TSnapshotHandler
{
public:
    TDelAromaHandler(TMolLocalHandler& owner, int commandId);

private:
    bool Change(TRect& changed) override;
};

class TRemoveHHandler final : public TSnapshotHandler
{
public:
    TRemoveHHandler(TMolLocalHandler& owner, int commandId);

private:
    bool Change(TRect& changed) override;
};

class TAddMonomerHandler : public TSnapshotHandler
{
public:
    TAddMonomerHandler(TMolLocalHandler& owner, int commandId);

private:
    bool Change(TRect& changed) override;
    /// Nothing when the user cancels.
    virtual std::optional<std::string> AskLabel();
};

class TRemoveMonomerHandler final : public TSnapshotHandler
{
public:
    TRemoveMonomerHandler(TMolLocalHandler& owner, int commandId);

private:
    bool Change(TRect& changed) override;
};

class TAutoNumberingHandler final : public TSnapshotHandler
{
public:
    TAutoNumberingHandler(TMolLocalHandler& owner, int commandId);

private:
    bool Change(TRect& changed) override;
};

class TClearNumberingHandler final : public TSnapshotHandler
{
public:
    TClearNumberingHandler(TMolLocalHandler& owner, int commandId);

private:
    bool Change(TRect& changed) override;
};

/// Gives the selected atoms or bonds the colour in the owner's `CommandArgument`.
class TChangeColorHandler final : public TSmallHandler
{
public:
    /// The argument for the palette's field without a colour.
    static constexpr gui::COLORREF NoColorArgument = 0x80000000;

    using TSmallHandler::TSmallHandler;
    TCommandResult Execute() override;

private:
    void ColorParts(gui::COLORREF colour);
    void ColorGraphics(gui::COLORREF colour, bool none);
};

class TExpandShorthandHandler final : public TSmallHandler
{
public:
    using TSmallHandler::TSmallHandler;
    TCommandResult Execute() override;
};

/// Brings the selected bonds over, or sends them under, those that they cross.
class TBringBondHandler final : public TSmallHandler
{
public:
    using TSmallHandler::TSmallHandler;
    TCommandResult Execute() override;
};

} // namespace qor::editor
