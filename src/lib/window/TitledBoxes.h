#pragma once

#include "lib/core/ResourceStrings.h"

#include <optional>

namespace qor::window {

/// The text, or the first 255 characters of the string with that id; none when that is missing.
std::optional<std::string> TextOrResource(const core::TTextOrId& text);
/// The argument takes the place of the first "%s".
std::string FormatTextOrResource(const core::TTextOrId& format, const core::TTextOrId& argument);
/// A task-modal box; `style` holds MB_ bits, and the answer is IDOK to IDNO.
int MessageBoxTextOrResource(const core::TTextOrId& text, const core::TTextOrId& caption, unsigned style);

/// The program's name as the main window shows it: its text up to the blank before the first "-".
std::string MainWindowTitle();

// Boxes with that title. `insert` takes the place of "%s".

bool ErrorBox(const core::TTextOrId& text, const core::TTextOrId& insert = 0);
bool YesNoBox(const core::TTextOrId& text, const core::TTextOrId& insert = 0);
/// IDYES, IDNO or IDCANCEL.
int YesNoCancelBox(const core::TTextOrId& text, const core::TTextOrId& insert = 0);

} // namespace qor::window
