#pragma once

#include "shell/editor/EditBaseInter.h"
#include "shell/templates/TemplateDocBase.h"

namespace qor::shell {

/// The editor's interface with the templates, and with the preferences, whose private folder holds their list.
class TInterWithTemplWnd : public TEditBaseInter
{
public:
    explicit TInterWithTemplWnd(TExtEditHandler& handler);

    bool HandleCommand(int code, document::TInterfaceArg first, document::TInterfaceArg second) override;

private:
    void OpenTemplateWindow();
    void OpenTemplateDocument(const std::string& fileName) const;
    void SaveUserTemplate();
    void RunPreferences();

    TTemplateDocBase m_templates;
};

} // namespace qor::shell
