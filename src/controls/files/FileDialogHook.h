#pragma once

// What the suite adds to the Open and Save dialogs: recent folders and files, and an extension that follows the type.

#include "platform/gui/CommonDialogs.h"

namespace qor::controls {

using TFileFilters = std::vector<gui::TFileFilter>;

struct FileDialogHookData
{
    int HelpContext = 0; ///< 0 for no Help button
    bool IsOpen = false;
};

/// A setting, read once.
bool ExtendFileDialogsEnabled();

/// Equips a dialog whose filters are set.
void FileDialogHook(gui::TFileDialog& dialog, const FileDialogHookData& data);
/// Enters the file that the user has confirmed, and its folder, in the histories.
void FileDialogConfirmed(const gui::TFileDialog& dialog);

// Filters count from 1.

/// Gives a name without an extension that of the filter. With `forced` it also replaces that of another filter.
std::string AdjustExtensionToType(const std::string& name, const TFileFilters& filters, int filterIndex, bool forced);
/// The newest files of the history that the filter lets pass.
std::vector<std::string> RecentFilesOfType(const TFileFilters& filters, int filterIndex);

/// Empty when there is no such filter.
std::string_view PatternsOf(const TFileFilters& filters, int filterIndex);
/// The end of the file's own name from its last dot on; empty when that has no dot.
std::string_view ExtensionWithDot(std::string_view path);

} // namespace qor::controls
