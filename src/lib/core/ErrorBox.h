#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

namespace qor::core {

/// Shows a message box and gives the button pressed. `owner` is a window handle or 0; style and
/// result are the MB_ and ID values of the window layer.
using TMessageBoxProc =
    std::function<int(std::uint32_t owner, std::string_view text, std::string_view caption, unsigned style)>;

/// Every message box of the core goes through this. Until the window framework replaces it, it
/// writes the text to standard error and gives the answer that declines (Cancel, No, else OK).
extern TMessageBoxProc MessageBoxProc;

/// Shows `text` in a box with the caption "Error".
void ShowErrorText(std::string_view text);
/// Asks whether to go on without a function that is not available; No throws `EAbort`.
void NotImplementedPrompt();

/// Keeps the boxes of unhandled errors from piling up. Times are tick counts in milliseconds.
struct TErrorBoxThrottle
{
    std::uint32_t Interval = 0;
    std::uint32_t LastShown = 0;
    bool HasShown = false;

    bool Allows(std::uint32_t now) const { return !HasShown || now - LastShown >= Interval; }
    void Shown(std::uint32_t now)
    {
        LastShown = now;
        HasShown = true;
    }
};

/// The throttle of the process; the start-up sets its interval.
extern TErrorBoxThrottle ErrorBoxThrottle;

/// True when the interval has passed since the last error box.
bool ExceptionDisplayAllowed();
/// Records that an error box has just been closed.
void ExceptionDisplayed();

} // namespace qor::core
