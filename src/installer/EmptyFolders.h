#pragma once

#include <string>

namespace qor::installer {

/// Removes the folder and those below it as far as they hold no file. A link counts as a file and is not followed.
/// False when an empty one could not be removed.
bool DeleteEmptyDirs(const std::string& folder);

} // namespace qor::installer
