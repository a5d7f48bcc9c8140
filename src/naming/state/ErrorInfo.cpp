#include "naming/state/ErrorInfo.h"

#include "lib/core/ResourceStrings.h"

namespace qor::naming {

std::string MessageText(int id)
{
    return core::LoadStringRes(id);
}

} // namespace qor::naming
