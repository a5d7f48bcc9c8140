#include "lib/window/ExecThread.h"

#include "lib/window/ScopeExit.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"

#include <atomic>
#include <thread>

namespace qor::window {

namespace {

/// False when no message was waiting.
bool PumpOneMessage()
{
    try {
        gui::MSG message;
        return gui::Application().ProcessMessage(message);
    } catch (...) {
        return true;
    }
}

} // namespace

int TExecThread::Execute() const noexcept
{
    try {
        return m_task();
    } catch (...) {
        return 0;
    }
}

int TExecThread::ResumeAndPump(bool disableWindows) const
{
    const gui::HWND applicationWindow = gui::Application().Handle();
    const int token = disableWindows ? DisableApplicationWindows() : 0;
    const TScopeExit enable([token] { EnableApplicationWindows(token); });

    int result = 0;
    std::atomic<bool> ended = false;
    const std::jthread worker([&] {
        result = Execute();
        ended = true;
        gui::PostMessage(applicationWindow, gui::WM_NULL);
    });
    while (!ended)
        if (!PumpOneMessage())
            gui::WaitMessage();
    return result;
}

} // namespace qor::window
