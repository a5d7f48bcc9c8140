#pragma once

#include "automation/Interfaces.h"

namespace qor::automation {

/// What a running script needs beyond the object model. The editor is enabled again when the script lets go of it.
TRef<IQorVardexQuillet> CreateScriptLink();

} // namespace qor::automation
