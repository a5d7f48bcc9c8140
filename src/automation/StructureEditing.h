#pragma once

#include "automation/Interfaces.h"

namespace qor::automation {

/// Lets another program use the editor for a file of its own.
TRef<IQorVardexSE> CreateStructureEditor();

} // namespace qor::automation
