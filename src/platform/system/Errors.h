#pragma once

#include <string>

namespace qor::system {

/// Why the thread's last failed file, process or library call failed, as an errno value.
int GetLastError();
void SetLastError(int code);

/// The system's sentence for an error code, in English.
std::string SystemErrorText(int code);

} // namespace qor::system
