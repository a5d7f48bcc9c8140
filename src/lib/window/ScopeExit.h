#pragma once

#include <utility>

namespace qor::window {

/// Runs an action at the end of the scope, however that is left.
template <class Action>
class TScopeExit
{
public:
    explicit TScopeExit(Action action) : m_action(std::move(action)) {}
    ~TScopeExit() { m_action(); }
    TScopeExit(const TScopeExit&) = delete;
    TScopeExit& operator=(const TScopeExit&) = delete;

private:
    Action m_action;
};

} // namespace qor::window
