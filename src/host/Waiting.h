#pragma once

#include <cstdint>
#include <functional>

namespace qor::host {

/// Handles messages, and with them the calls of the programs, until the condition holds. False when the time ran out
/// or the host is ending.
bool WaitUntil(std::uint32_t milliseconds, const std::function<bool()>& condition);

} // namespace qor::host
