#pragma once

#include "editor/drawing/DrawSelector.h"

namespace qor::editor {

/// Base of the tools of drawing mode. It answers all that concerns the selection from the drawing handler's selector.
class TDrawModeHandler : public document::TLocalHandler
{
public:
    explicit TDrawModeHandler(TDrawLocalHandler& drawHandler);

    TDrawLocalHandler& DrawHandler() const { return m_drawHandler; }
    TDrawSelector& Selector() const;
    void HideHint() const;

    /// Both record an undo step and restyle the selection.
    virtual void ApplyStyleRecord(const graphics::TStyleRecord& record);
    virtual void ApplyStyleRecords(std::span<const TDrStyleInfo> records);
    /// The picture has changed and the selection is cleared.
    virtual void Restart() { Activate(); }
    /// True when the tool has set command states of its own.
    virtual bool UpdateModeCommandStates() { return false; }

    /// The handles of the selection.
    void DrawMarks() override { Selector().DrawMarks(); }
    bool GetSelectionBounds(TRect& bounds) override;
    bool IsSelectionEmpty() override;
    void CopySelection(document::TPicture& target) override;
    void SelectNone() override;
    void SelectRange(int first, int count) override;
    void DeleteSelected() override;
    void HandOverSelection(document::TObjectList& objects) override;
    void TakeOverSelection(const document::TObjectList& objects) override;
    void PictureChanging() override { Deactivate(); }

private:
    TDrawLocalHandler& m_drawHandler;
};

} // namespace qor::editor
