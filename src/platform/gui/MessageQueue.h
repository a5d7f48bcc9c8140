#pragma once

#include "platform/gui/Messages.h"

#include <functional>
#include <string_view>

namespace qor::gui {

/// Runs the window's procedure and answers its result; 0 for a dead window. An exception of the handler goes to
/// TApplication::HandleException. From another thread, or to another program's window, it waits for the answer.
LRESULT SendMessage(HWND window, unsigned message, WPARAM wParam = 0, LPARAM lParam = 0);

/// May be called from any thread.
bool PostMessage(HWND window, unsigned message, WPARAM wParam = 0, LPARAM lParam = 0);
void PostQuitMessage(int exitCode);

/// Runs the call from the message loop. May be called from any thread.
void PostCall(std::function<void()> call);

/// The number is the same in every program of the suite.
unsigned RegisterWindowMessage(std::string_view name);

inline constexpr unsigned PM_NOREMOVE = 0, PM_REMOVE = 1;

/// Posted messages come first, then input, then WM_PAINT, then WM_TIMER. A window takes in its children, and none
/// takes all; so does the range 0 to 0. WM_QUIT passes every filter.
bool PeekMessage(MSG& message, HWND window = {}, unsigned first = 0, unsigned last = 0, unsigned remove = PM_REMOVE);

/// Waits for a message; false for WM_QUIT.
bool GetMessage(MSG& message, HWND window = {}, unsigned first = 0, unsigned last = 0);

/// Sleeps until something happens, for at most the given time when that is not negative.
void WaitMessage(int milliseconds = -1);

/// Posts the character that a key press types.
bool TranslateMessage(const MSG& message);
LRESULT DispatchMessage(const MSG& message);

/// Starts or restarts a timer that brings WM_TIMER with the id in WParam; answers the id, 0 for a dead window.
WPARAM SetTimer(HWND window, WPARAM id, unsigned milliseconds);
bool KillTimer(HWND window, WPARAM id);

/// A timer that needs no window.
class TTimer
{
public:
    explicit TTimer(std::function<void()> onTimer);
    ~TTimer();
    TTimer(const TTimer&) = delete;
    TTimer& operator=(const TTimer&) = delete;

    void Start(unsigned milliseconds);
    void Stop();
    bool IsRunning() const;
    void Fire() const;

private:
    std::function<void()> m_onTimer;
};

} // namespace qor::gui
