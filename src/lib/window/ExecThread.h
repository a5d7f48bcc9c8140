#pragma once

#include <functional>

namespace qor::window {

/// Runs one task on a worker thread while the calling thread goes on handling messages.
class TExecThread
{
public:
    /// The task must not touch windows.
    explicit TExecThread(std::function<int()> task) : m_task(std::move(task)) {}

    /// Answers the task's result, or 0 when it threw. Exceptions of message handlers are dropped, and a request to quit
    /// waits until the task has ended. Unless `disableWindows` is set, the user can start other commands meanwhile.
    int ResumeAndPump(bool disableWindows) const;

private:
    int Execute() const noexcept;

    std::function<int()> m_task;
};

inline int RunAndPump(std::function<int()> task, bool disableWindows)
{
    return TExecThread(std::move(task)).ResumeAndPump(disableWindows);
}

} // namespace qor::window
