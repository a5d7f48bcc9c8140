#pragma once

#include "platform/gui/Types.h"

#include <functional>

namespace qor::gui {

// The frame of a captioned window, as the suite reckons with it. The real one is the window manager's affair.
inline constexpr int FrameWidth = 3;
inline constexpr int CaptionHeight = 19;
inline constexpr int MenuBarHeight = 24;
inline constexpr int ScrollBarWidth = 16;

/// True on the thread that started the toolkit, and on every thread before that.
bool IsInterfaceThread();

/// Ends the sleep of the interface thread.
void WakeToolkit();

/// Lets Qt work; with a time other than 0 it first sleeps until there is something to do, without limit for -1.
void RunToolkit(int milliseconds = 0);

/// One instance that outlives the destructors of statics, which may still free windows.
template <typename T>
T& Immortal()
{
    union TStorage {
        TStorage() : Value() {}
        ~TStorage() {}
        T Value;
    };
    static TStorage storage;
    return storage.Value;
}

/// Runs a call at the end of a scope, however that is left.
class TScopeExit
{
public:
    explicit TScopeExit(std::function<void()> call) : m_call(std::move(call)) {}
    ~TScopeExit() { m_call(); }
    TScopeExit(const TScopeExit&) = delete;
    TScopeExit& operator=(const TScopeExit&) = delete;

private:
    std::function<void()> m_call;
};

} // namespace qor::gui
