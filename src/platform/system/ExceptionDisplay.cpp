#include "platform/system/ExceptionDisplay.h"

namespace qor::system {

TExceptionDisplayHooks ExceptionDisplayHooks;

} // namespace qor::system
