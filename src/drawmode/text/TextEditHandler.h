#pragma once

#include "document/editing/GrBaseHandler.h"
#include "graphics/text/DrawText.h"
#include "graphics/text/MacroEditor.h"

namespace qor::drawmode {

/// Collects the lines of an upright text that its editing has changed, to repaint them together.
class TTextEditHandler : public graphics::TEditHandler
{
public:
    TTextEditHandler(document::TGrBaseHandler& editor, const graphics::TDrawText& text);

    void ParagraphsChanged(const graphics::TTextPos& start, int moreLines) override;
    void RangeChanged(const graphics::TTextPos& start) override;
    void AllChanged() override;

    /// Repaints what was collected; false, and nothing happens, while more keys are waiting.
    bool Flush();
    TRect TakeDirty() { return std::exchange(m_dirty, {}); }

private:
    void AddRows(int top, int bottom);

    document::TGrBaseHandler& m_editor;
    const graphics::TDrawText& m_text;
    TRect m_dirty;
    /// In the text's own units, at the last notice.
    int m_height;
};

} // namespace qor::drawmode
