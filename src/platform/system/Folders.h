#pragma once

// Each folder is given with a closing "/". The suite's own are created when they are asked for.

#include <string>

namespace qor::system {

/// $XDG_CONFIG_HOME/qorsoft/: the registry, and settings files that are named without a folder.
std::string ConfigFolder();
/// $XDG_DATA_HOME/qorsoft/: the user's templates, styles and lists.
std::string DataFolder();
/// $XDG_STATE_HOME/qorsoft/: logs.
std::string StateFolder();
/// Private to the user and shared by the suite's processes: locks and sockets. Empty when none can be had.
std::string RuntimeFolder();

/// $XDG_CONFIG_HOME/ and $XDG_DATA_HOME/ themselves, for desktop entries and file types.
std::string ConfigHome();
std::string DataHome();

std::string HomeFolder();
/// The desktop's documents folder, else the home folder.
std::string DocumentsFolder();

/// A folder that only this process uses (mode 0700), removed with its content when the process ends.
/// Empty when none can be made.
std::string GetTempPath();

} // namespace qor::system
