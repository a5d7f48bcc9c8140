#pragma once

#include "document/editing/GrBaseHandler.h"
#include "document/editing/TemplateObjectInfo.h"
#include "shell/templates/TemplateDocBase.h"

namespace qor::shell {

/// How the user has left the template window: with an object, with a file to open, or with neither.
struct TTemplateChoice
{
    std::unique_ptr<document::TTemplateObjectInfo> Object;
    document::TLocalHandler* Mode = nullptr; ///< The editor's mode that is to place the object.
    std::string FileToOpen;
};

/// Lets the user browse the templates and pick an object, with the pickers that the editor's modes offer.
TTemplateChoice RunTemplateWindow(document::TGrBaseHandler& editor, TTemplateDocBase& templates);

} // namespace qor::shell
