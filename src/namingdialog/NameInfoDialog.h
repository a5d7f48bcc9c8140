#pragma once

#include "naming/driver/MolfileNaming.h"
#include "platform/gui/Types.h"

namespace qor::naming {

/// Like `NameMolfile`. With a parent window, that is disabled meanwhile and a dialog shows the progress and can stop
/// it.
TNamingResult NameWithProgress(const std::string& path, gui::HWND parent);

} // namespace qor::naming
