#pragma once

namespace qor::panels {

/// Gives structure mode its dialogs for labels, atom properties, numbering and results.
void InstallStructureDialogs();

} // namespace qor::panels
