#pragma once

#include "shell/templates/TemplateDocBase.h"

#include <optional>

namespace qor::shell {

struct TTemplateName
{
    std::string Name;
    std::string File;
};

enum class TTemplateDlgMode
{
    Create,
    Modify,
    Save ///< The file need not exist yet.
};

/// Asks for a template's name and file; false when the user cancels.
bool AskTemplateName(gui::TComponent* owner, TTemplateDlgMode mode, TTemplateName& names);

/// Lets the user edit the list, and saves it. Answers the file of a template that is to be opened as a document, an
/// empty text for none, and nothing when the user has cancelled.
std::optional<std::string> RunTemplateOrganizer(gui::TComponent* owner, TTemplateDocBase& templates);

/// Tells the user when the list could not be written.
void ReportConfigWritten(bool written, const TTemplateDocBase& templates);

} // namespace qor::shell
