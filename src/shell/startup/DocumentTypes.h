#pragma once

#include "hostlink/Manager.h"

namespace qor::shell {

/// Declares the types of file that the program opens, and registers or removes them when the mode says so.
void DeclareDocumentTypes(hostlink::TRegistrationMode mode);

} // namespace qor::shell
