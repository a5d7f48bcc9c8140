#pragma once

namespace qor::host {

class TQorPackage;

/// Closes the programs one after the other, the active one first, until one of them cancels. True when none is left.
bool CloseAllPrograms(TQorPackage& package);

} // namespace qor::host
