#pragma once

#include "editor/structure/modes/picking/PSModeHandler.h"

namespace qor::editor {

/// "Instant Template": a copy of the structure that is clicked becomes the template, attached where it was clicked.
class TChooseTemplateHandler final : public TClickPickHandler
{
public:
    explicit TChooseTemplateHandler(TMolLocalHandler& owner) : TClickPickHandler(owner) {}

    void ApplyPick() override;
    void PickHotObject() override;

private:
    TClicker& Clicker() override { return m_clicker; }

    TFlipClicker m_clicker{*this};
};

} // namespace qor::editor
