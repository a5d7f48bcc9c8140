#include "platform/system/ExceptionDisplay.h"

namespace qor::system {

TExceptionDisplayHooks ExceptionDisplayHooks;

void DisplayException(const std::function<void()>& showBox)
{
    if (ExceptionDisplayHooks.Allowed && !ExceptionDisplayHooks.Allowed())
        return;
    showBox();
    if (ExceptionDisplayHooks.Displayed)
        ExceptionDisplayHooks.Displayed();
}

} // namespace qor::system
