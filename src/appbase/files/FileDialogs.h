#pragma once

// Asking the user for a file or a folder. The name is a native path: going in, it proposes the folder and the name, or
// with a closing "/" the folder alone. Name and filter index change only when the answer is true.
//
//     TFileFilters filters;
//     int type = AddFileFilter(filters, "", "*.mol");
//     if (SaveFileDialog(this, name, type, filters, {.Title = IDS_EXPORT, .HelpContext = 1040}))

#include "appbase/files/FileFilters.h"

namespace qor::gui {
class TControl;
}

namespace qor::appbase {

/// A control, a window of any program of the suite, or nothing.
class TDialogOwner
{
public:
    TDialogOwner(const gui::TControl* control = nullptr);
    TDialogOwner(gui::HWND window) : m_window(window) {}

    /// The application's window when there is no other.
    gui::HWND Window() const;

private:
    gui::HWND m_window;
};

struct TFileDialogOptions
{
    core::TTextOrId Title = 0;
    core::TTextOrId DefaultExtension = 0; ///< without its dot
    int HelpContext = 0;
};

/// Both throw std::invalid_argument when the proposed name holds a control character.
bool OpenFileDialog(TDialogOwner owner, std::string& fileName, int& filterIndex, TFileFilters filters = {},
                    const TFileDialogOptions& options = {});
/// The name has its extension before the user is asked whether to replace a file.
bool SaveFileDialog(TDialogOwner owner, std::string& fileName, int& filterIndex, TFileFilters filters = {},
                    const TFileDialogOptions& options = {});

/// The chosen folder has no closing "/", unless it is the root.
bool SelectFolder(TDialogOwner owner, std::string& path, const core::TTextOrId& title);

} // namespace qor::appbase
