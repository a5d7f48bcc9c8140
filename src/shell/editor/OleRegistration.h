#pragma once

#include <string>

namespace qor::shell {

/// Describes the program to containers as the server of its documents, replacing what was there. Failures are ignored.
void RegisterOleServer(const std::string& programPath);

} // namespace qor::shell
