#pragma once

#include <functional>

namespace qor::system {

/// What the application object calls around the box of an unhandled exception. Either may be null.
struct TExceptionDisplayHooks
{
    bool (*Allowed)() = nullptr;   ///< before: false suppresses the box
    void (*Displayed)() = nullptr; ///< after the box has closed
};

extern TExceptionDisplayHooks ExceptionDisplayHooks;

/// Runs `showBox` between the hooks.
void DisplayException(const std::function<void()>& showBox);

} // namespace qor::system
