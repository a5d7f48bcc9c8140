#pragma once

// The engine keeps a product's uninstall entry under its product code, so a second installation would replace it.
// Between runs of the engine the entry is therefore kept under a key that names the installation's log file.

#include <string>

namespace qor::installer {

class TSetupPackage;

/// The right to change the machine's list of installed products.
bool IsAdministrator();

/// After an installation: moves the engine's entry to the installation's own key.
void WriteUninstallEntries(const TSetupPackage& package);
/// Before a removal: gives the entry back to the engine, and answers its command. Empty without a product code.
std::string RewriteUninstallEntries(const TSetupPackage& package);

} // namespace qor::installer
