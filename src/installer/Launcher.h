#pragma once

#include <string>
#include <vector>

namespace qor::installer {

/// One argument that is no switch names a response file: to be played when it exists, else to be recorded.
std::vector<std::string> BuildSetupSwitches(const std::vector<std::string>& arguments);

/// Installs the package in the folder or, when that is an installed product's folder, removes the product.
/// Answers the exit status: 1 when a check failed, the error code when a program could not be started, else the
/// status of the engine or of the uninstall command.
int RunLauncher(const std::string& folder, const std::vector<std::string>& arguments);

} // namespace qor::installer
