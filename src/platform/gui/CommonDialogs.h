#pragma once

#include "platform/gui/Component.h"
#include "platform/gui/Types.h"

#include <optional>
#include <string>
#include <string_view>

// The dialogs of the desktop. Each disables the program's windows while it runs; no owner means the active window.
namespace qor::gui {

inline constexpr unsigned MB_OK = 0, MB_OKCANCEL = 1, MB_ABORTRETRYIGNORE = 2, MB_YESNOCANCEL = 3, MB_YESNO = 4,
                          MB_RETRYCANCEL = 5, MB_TYPEMASK = 0xF;
inline constexpr unsigned MB_ICONHAND = 0x10, MB_ICONQUESTION = 0x20, MB_ICONEXCLAMATION = 0x30, MB_ICONASTERISK = 0x40,
                          MB_ICONMASK = 0xF0;
inline constexpr unsigned MB_DEFBUTTON2 = 0x100, MB_DEFBUTTON3 = 0x200, MB_DEFBUTTON4 = 0x300, MB_DEFMASK = 0xF00;
inline constexpr unsigned MB_SYSTEMMODAL = 0x1000, MB_TASKMODAL = 0x2000, MB_MODEMASK = 0x3000, MB_TOPMOST = 0x40000;

/// Answers IDOK to IDNO. Without a display the text goes to the error stream, and the answer is the most cautious.
int MessageBox(HWND owner, std::string_view text, std::string_view caption, unsigned flags);
void MessageBeep(unsigned kind = MB_OK);

struct TFileFilter
{
    std::string Description;
    std::string Patterns; ///< separated by ";"; they ignore case, and "*.*" is every file
};

/// All names are native paths.
struct TFileDialog
{
    HWND Owner;
    std::string Title;
    std::string InitialFolder;
    std::string FileName;               ///< in: the proposal; out: the choice
    std::vector<std::string> FileNames; ///< out: every file chosen
    std::vector<TFileFilter> Filters;
    int FilterIndex = 1; ///< in and out, from 1
    std::string DefaultExtension;
    bool MultiSelect = false;

    /// When given, a "Folder" row offers them.
    std::optional<std::vector<std::string>> RecentFolders;

    /// When set, a drop-down beside the name offers these files for the chosen filter.
    std::function<std::vector<std::string>(int filterIndex)> RecentFiles;

    /// Answers the typed name as it should be for a filter: when the filter has changed, and before it is accepted.
    std::function<std::string(const std::string& name, int filterIndex, bool filterChanged)> AdjustName;

    /// When set, there is a Help button.
    TNotifyEvent OnHelp;
};

/// The file must exist.
bool GetOpenFileName(TFileDialog& dialog);

/// Asks before a file is replaced.
bool GetSaveFileName(TFileDialog& dialog);

std::optional<std::string> ChooseFolder(HWND owner, std::string_view title, std::string_view initialFolder);

} // namespace qor::gui
