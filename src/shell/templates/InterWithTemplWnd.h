#pragma once

#include "shell/editor/EditBaseInter.h"

namespace qor::document {
class TTemplateObjectInfo;
}

namespace qor::shell {

/// The editor's interface with the codes by which templates reach the editor.
class TInterWithTemplWnd : public TEditBaseInter
{
public:
    using TEditBaseInter::TEditBaseInter;

    bool HandleCommand(int code, document::TInterfaceArg first, document::TInterfaceArg second) override;

private:
    void PlacePicked(int handlerIndex, std::unique_ptr<document::TTemplateObjectInfo>* picked) const;
    void OpenTemplateDocument(const char* fileName) const;
};

} // namespace qor::shell
