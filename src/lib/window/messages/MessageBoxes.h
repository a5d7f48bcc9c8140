#pragma once

#include "lib/core/ResourceStrings.h"
#include "platform/gui/CommonDialogs.h"

#include <vector>

namespace qor::window {

/// The options of a message dialog. The codes of the buttons are also its answers.
namespace Box {

inline constexpr int Failed = -1;

inline constexpr int OK = 1, Yes = 2, No = 3, Abort = 4, Retry = 5, Ignore = 6, YesToAll = 7, NoToAll = 8,
                     IgnoreAll = 9, Cancel = 10, Help = 11;
inline constexpr int Default = 0x100; ///< added to a button: Enter presses it
inline constexpr int Escape = 0x200;  ///< added to a button: Escape presses it

/// Each icon brings a caption, for a caller that gives none.
inline constexpr int Warning = 21, Information = 22, Error = 23, Question = 24;

inline constexpr int OKCancel = 31, AbortRetryIgnore = 32, YesNoCancel = 33, YesNo = 34, RetryCancel = 35;

inline constexpr int CountDown = 100;     ///< the next entry is the seconds until the default button is pressed
inline constexpr int Beep = 101;          ///< every second, until the user reacts
inline constexpr int Unstoppable = 0x100; ///< added to `CountDown` or `Beep`

inline constexpr int Topmost = 0x400; ///< alone or added to any option

} // namespace Box

using TBoxOptions = std::vector<int>;

/// Makes the message dialog the `core::MessageBoxProc` of this module. Touches no display.
void QorMsgBoxStartup();

/// Answers the code of the button, or `Box::Failed`. With an answer key the user may have the answer remembered, and
/// later calls give it without showing anything.
int QorMessageBox(gui::HWND owner, std::string_view text, std::string_view caption, const TBoxOptions& options,
                  int helpContext, std::string_view answerKey);
int MessageDialog(gui::HWND owner, std::string_view text, std::string_view caption, const TBoxOptions& options);
int MessageDialogWithKey(std::string_view text, std::string_view caption, const TBoxOptions& options,
                         std::string_view answerKey, int helpContext = 0);

/// The options that stand for the `MB_` bits.
TBoxOptions BoxOptionsFromStyle(unsigned style);
/// The message dialog with `MB_` bits for options; answers IDOK to IDNO, or -1.
int MessageBoxAdapter(gui::HWND owner, std::string_view text, std::string_view caption, unsigned style);

/// Shows a box through `core::MessageBoxProc` and answers IDOK to IDNO. No owner means the main window, and `insert`
/// takes the place of each "%s" in caption and text.
int ShowMessageBox(gui::HWND owner, const core::TTextOrId& caption, const core::TTextOrId& text, unsigned style,
                   std::string_view insert = {});
int InfoMessageBox(gui::HWND owner, const core::TTextOrId& caption, const core::TTextOrId& text,
                   std::string_view insert = {});
int WarningMessageBox(gui::HWND owner, const core::TTextOrId& caption, const core::TTextOrId& text,
                      std::string_view insert = {});
int ErrorMessageBox(gui::HWND owner, const core::TTextOrId& caption, const core::TTextOrId& text,
                    std::string_view insert = {});

/// Both take a native path.
void LoadFileErrorBox(std::string_view fileName);
void SaveFileErrorBox(std::string_view fileName);

/// Lets the user decide about remembered answers, and clear them.
void ShowMessageBoxPreferences(gui::HWND owner);

} // namespace qor::window
