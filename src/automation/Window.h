#pragma once

#include "automation/Interfaces.h"

namespace qor::automation {

/// A new object each time, with a `LastResult` of its own.
TRef<IQorVardexWindow> WrapEditorWindow();

} // namespace qor::automation
