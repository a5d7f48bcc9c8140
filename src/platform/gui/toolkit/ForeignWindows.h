#pragma once

// The windows of the suite's other programs. Each program takes a numbered socket in the user's runtime folder, and
// that number is the top byte of all its window handles.

#include "platform/gui/Types.h"

namespace qor::gui {

inline constexpr int ProgramShift = 24;

/// Takes a number on first use; 0 when the program can be reached by no other.
std::uint32_t OwnProgramNumber();

enum class TForeignRequest : std::uint32_t
{
    Answer,
    Post,
    Send,
    Exists,
    IsVisible,
    IsIconic,
    IsZoomed,
    IsEnabled,
    Enable,
    Show,
    Foreground
};

/// Serves the requests of others while it waits. Answers 0 when the program has gone or does not respond.
LRESULT AskForeignWindow(TForeignRequest request, HWND window, unsigned message = 0, WPARAM wParam = 0,
                         LPARAM lParam = 0);
bool PostToForeignWindow(HWND window, unsigned message, WPARAM wParam, LPARAM lParam);

} // namespace qor::gui
