#pragma once

#include "controls/files/FileDialogHook.h"
#include "lib/core/ResourceStrings.h"

namespace qor::appbase {

/// The file types of a dialog. They count from 1.
using controls::TFileFilters;

/// Adds or replaces the description that filters take for an extension, which has no dot.
void RegisterFileType(std::string_view extension, std::string_view description);

/// Answers the number of the new filter. An empty description is that of the pattern's file type; one without
/// brackets gets the pattern added.
int AddFileFilter(TFileFilters& filters, const core::TTextOrId& description, const core::TTextOrId& pattern);

bool FilterContainsExtension(const TFileFilters& filters, std::string_view extensionWithDot);
/// Adds and selects a filter for the file's type unless one names it. An empty list also gets one for all files.
void EnsureFilterForFile(std::string_view fileName, TFileFilters& filters, int& filterIndex);

} // namespace qor::appbase
