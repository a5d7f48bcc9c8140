#pragma once

#include "appbase/files/FileFilters.h"
#include "controls/panels/GrDialog.h"

namespace qor::drawmode {

/// What the two hyperlink dialogs share: fields that name files relative to the document.
class TLinkDialogBase : public controls::TGrModalDialog
{
protected:
    /// `basePath` is the document's file; empty while it has none.
    TLinkDialogBase(gui::TComponent* owner, int dialogId, std::string basePath)
        : TGrModalDialog(owner, dialogId), m_basePath(std::move(basePath))
    {}

    const std::string& BasePath() const { return m_basePath; }

    /// `typed` runs when the user changes the text.
    void BindField(int id, std::function<void()> typed = {});
    // File names are native paths.
    void ShowFileName(int id, const std::string& name);
    std::string FileNameIn(int id) const;
    /// Answers the number of the filter used; 0 when the user cancels.
    int Browse(int id, int titleId, appbase::TFileFilters filters, int filter = 1);

    /// Reports a blank field and gives it the focus.
    bool RequireText(int id, int messageId);
    void Refuse(int id, int messageId);

private:
    std::string m_basePath;
};

} // namespace qor::drawmode
