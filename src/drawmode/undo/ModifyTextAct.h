#pragma once

#include "drawmode/undo/BaseDrawActionInfo.h"
#include "drawmode/undo/TextEditSite.h"

#include <optional>

namespace qor::drawmode {

/// Keeps a copy of a text, to go on editing with that.
class TDrawModifyTextAct final : public TBaseDrawActionInfo
{
public:
    /// For the text that is being edited.
    explicit TDrawModifyTextAct(const TDrawStep& step);
    /// For the text that rests at the index, or will when its editing ends.
    TDrawModifyTextAct(const TDrawStep& step, int index, int textModeId);

    // Unlike other records, this one leaves the editing of its text running.
    std::unique_ptr<TBaseActionInfo> Perform() override { return MakeInverse(); }
    bool RestoreView() override { return RestoreTool() && Apply(); }

private:
    std::unique_ptr<TBaseActionInfo> MakeInverse() const override;
    bool Apply() override;
    void KeepEdited(const TTextEditSite& site);

    /// -1 when there is nothing to restore.
    int m_index = -1;
    graphics::TTextAxes m_orientation;
    std::optional<TCaretRange> m_caret;
};

} // namespace qor::drawmode
