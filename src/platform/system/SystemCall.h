#pragma once

#include "platform/system/Errors.h"

#include <cerrno>

namespace qor::system {

/// Keeps the cause of a failed system call for GetLastError; private to this library.
inline bool Succeeded(long result)
{
    if (result < 0)
        SetLastError(errno);
    return result >= 0;
}

inline bool FailWith(int error)
{
    SetLastError(error);
    return false;
}

/// Repeats a call that a signal has interrupted.
template <typename Call>
auto Uninterrupted(Call&& call)
{
    auto result = call();
    while (result < 0 && errno == EINTR)
        result = call();
    return result;
}

} // namespace qor::system
