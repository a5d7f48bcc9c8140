#pragma once

namespace qor::core {

/// The first call of every main block and library entry: records the memory baseline, hooks the error-box throttle
/// into the display of unhandled exceptions and reads its interval. Further calls do nothing.
void QorSysStartup();

} // namespace qor::core
