#pragma once

namespace qor::panels {

/// Hands this folder's dialogs to structure mode and registers its stream types.
void InstallPanels();

} // namespace qor::panels
