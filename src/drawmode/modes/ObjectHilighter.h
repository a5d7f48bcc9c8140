#pragma once

#include "editor/drawing/DrawModeHandler.h"

namespace qor::drawmode {

/// Base of the tools that frame the object under the mouse.
class TObjectHilighter : public editor::TDrawModeHandler
{
public:
    using TDrawModeHandler::TDrawModeHandler;

    /// May be null.
    graphics::TGraphObject* Highlighted() const { return m_highlighted; }

    /// The topmost object that is hit, or null.
    virtual graphics::TGraphObject* FindObjectAt(TPoint point) const;
    /// The next one that is hit below the highlighted object; after the lowest comes the topmost again.
    graphics::TGraphObject* NextObjectBelow(TPoint point) const;
    /// Draws the highlight in XOR.
    virtual void ToggleHighlight();

    /// The handles of the selection, and the highlight.
    void DrawMarks() override;
    void MouseLeave() override { SetHighlight(nullptr); }
    void Deactivate() override { SetHighlight(nullptr); }

    // A selected object is about to change or to go, so each of these first takes its highlight away.
    /// Takes only the commands that come during a drag, and ignores them.
    bool HandleCommand(int command) override;
    void DeleteSelected() override;
    void ApplyStyleRecord(const graphics::TStyleRecord& record) override;
    void ApplyStyleRecords(std::span<const editor::TDrStyleInfo> records) override;

protected:
    /// Moves the highlight on the screen too; null takes it away.
    void SetHighlight(graphics::TGraphObject* object);
    /// For a highlight that is not on the screen.
    void ResetHighlight(graphics::TGraphObject* object = nullptr) { m_highlighted = object; }

private:
    void DropSelectedHighlight();

    graphics::TGraphObject* m_highlighted = nullptr;
};

} // namespace qor::drawmode
