#pragma once

#include "editor/structure/modes/picking/PSModeHandler.h"

namespace qor::editor {

/// A click deletes what it hits, or the whole selection when it hits that.
class TDeleteHandler final : public TClickPickHandler
{
public:
    explicit TDeleteHandler(TMolLocalHandler& owner) : TClickPickHandler(owner) {}

    void ApplyPick() override;

private:
    TClicker& Clicker() override { return m_clicker; }

    TDeleteClicker m_clicker{*this};
};

/// A click on a bond lays it horizontal or vertical, or turns the selection over about it.
class TFlipHandler final : public TClickPickHandler
{
public:
    TFlipHandler(TMolLocalHandler& owner, int command);

    void ApplyPick() override;

private:
    TClicker& Clicker() override { return m_clicker; }
    int ActionCode() const;

    int m_command;
    TFlipClicker m_clicker;
};

} // namespace qor::editor
