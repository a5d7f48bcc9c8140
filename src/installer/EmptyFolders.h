#pragma once

#include <string>

namespace qor::installer {

/// Removes the folder and those below it as far as they hold no file. Links and hidden folders count as files.
/// False when an empty one could not be removed.
bool DeleteEmptyDirs(const std::string& folder);

} // namespace qor::installer
