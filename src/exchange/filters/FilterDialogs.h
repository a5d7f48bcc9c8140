#pragma once

#include "lib/core/ResourceStrings.h"
#include "platform/gui/Types.h"

// File dialogs that start in the import folder until the user has first chosen a file in one of them. The file name
// proposes a name and takes the chosen one. No owner means the main window.
namespace qor::exchange {

class TGrExpImpFilter;

void SetImportFolder(std::string folder);

/// Both list the registered filters, starting at the one chosen last time. Null when the user cancels.
TGrExpImpFilter* ChooseImportFilter(gui::HWND owner, std::string& fileName, const core::TTextOrId& title,
                                    int helpContext);
/// A filter whose mask contains `preferredMask` is offered instead of that one.
TGrExpImpFilter* ChooseExportFilter(gui::HWND owner, std::string& fileName, const core::TTextOrId& title,
                                    std::string_view preferredMask, int helpContext);

/// For files of one type, or else all files.
bool ShowOpenFileDialog(gui::HWND owner, std::string& fileName, const core::TTextOrId& title, int helpContext,
                        const core::TTextOrId& description, const core::TTextOrId& mask);
bool ShowSaveFileDialog(gui::HWND owner, std::string& fileName, const core::TTextOrId& title, int helpContext,
                        const core::TTextOrId& description, const core::TTextOrId& mask);

} // namespace qor::exchange
