#pragma once

#include "lib/core/StringColl.h"

namespace qor::host {

/// The whole run of the integration host; answers the exit code.
int RunHost(const core::TStringColl& arguments);

} // namespace qor::host
